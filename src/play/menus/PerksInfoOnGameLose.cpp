/*
 * Tells a player who declines the offer what losing the level costs, and lets them pay or decline
 * once more. Show copies the price from ContinueUI, chooses between pass and combo pack, switches
 * the warnings by the state of the level and the events, and draws a character at random. The taps
 * go back to ContinueUI, which owns the state: ContinuePressed spends the gems there, and
 * ClosePopUp makes the second close, which ends the level.
 */
#include "play/menus/PerksInfoOnGameLose.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "core/helpers/QivRandom.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/records/EnumNames.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/crownrush/CrownRushManager.h"
#include "events/harvest/FlowerHarvestManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "events/wager/WagerEventManager.h"
#include "passes/subscriptions/PlanButtons.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "play/menus/ContinueUI.h"
#include "popups/InternetWarningPopup.h"
#include "ui/panels/TweenMe.h"
#include "ui/texts/QivText.h"

COMPONENT(PerksInfoOnGameLose, Component) {
  FIELDS(myTweener, perksContent, warningHeart, warningGoldPin, continueComboPackSection, royaltyPassSection,
         warningPiggy, warningWager, warningCoinBonanza, warningFlowerHarvest, warningKeyRush, warningCrownRushes,
         description, costText, redCostText, noInternetBtnComboPack, characters);
  OPERATIONS(ContinuePressed, ClosePopUp);
}

void PerksInfoOnGameLose::OnEnabled() { ItemManager::GemsChanged->AddOnce(this, &PerksInfoOnGameLose::GemsChanged); }

// Removed here and not on disabling, so the price text keeps up with the gems while the panel is
// hidden.
void PerksInfoOnGameLose::OnDestroyed() { ItemManager::GemsChanged->Remove(this, &PerksInfoOnGameLose::GemsChanged); }

void PerksInfoOnGameLose::GemsChanged() { ContinueUI::ShowPrice(continuePrice, costText, redCostText); }

void PerksInfoOnGameLose::Show(const Ref<ContinueUI>& continueUI) {
  // Switched off first, since on a wager level the test below stops before Show is called and the
  // section would keep its last state.
  royaltyPassSection->gameObject->SetActive(false);
  const bool showsPass =
      !WagerEventManager::IsWagerLevel && royaltyPassSection->Show(ContinueUI::ContinueShownCountRoyalty);
  continueComboPackSection->SetActive(!showsPass);
  continueComboPackSection->Child(0)->SetActive(true);
  noInternetBtnComboPack->ShowWhileOffline();
  continueUIRef = continueUI;
  // Must be set before GemsChanged runs below, which compares this value with the player's gems.
  continuePrice = continueUI->GetContinuePrice();
  description->Set(ContinueUI::OfferText());
  GemsChanged();
  ShowPerks();
  ShowCharacterBanner(WagerEventManager::IsWagerLevel || GameSceneController::IsCrownRushActive());
  myTweener->Show();
}

void PerksInfoOnGameLose::Hide() {
  if (gameObject->IsActive()) myTweener->CloseDisable();
}

// A win of the newest level would have brought the bank some gems.
static bool IsPiggyPerkValid() {
  // Nothing is lost when the bank is locked, free or full, or when the level isn't the newest.
  const auto bank = GoldPiggyBankManager::Instance();
  return GoldPiggyBankManager::IsUnlocked() && GameplayController::Instance()->IsPlayingMaxUnlockedLevel() &&
         !bank->IsFreePiggyBank() && !bank->IsPiggyBankFull();
}

static bool HasKeysToLose() {
  const auto events = LiveEventManager::Instance();
  return events->IsKeyRushLive() && events->KeysCollectedInCurrentLevel > 0;
}

static bool DoFlowersNeedWater() {
  const auto harvest = FlowerHarvestManager::Instance();
  return harvest->IsEventLive() && harvest->WaterAvailable() < FlowerHarvestManager::MaxWater;
}

// A level of a wager costs nothing but the stake.
void PerksInfoOnGameLose::ShowPerks() {
  const bool losesStake = WagerEventManager::IsWagerLevel;
  const bool losesLife = !losesStake && !ItemManager::Instance()->HasInfiniteLife();
  const bool losesPin = !losesStake && GameplayController::Instance()->LevelClearedInFirstAttempt();
  const bool losesCoins = !losesStake && IsPiggyPerkValid();
  const bool isVault = GoldPiggyBankManager::Instance()->IsVaultActive();
  warningPiggy->SetActive(losesCoins);
  warningPiggy->Child(0)->SetActive(!isVault);
  warningPiggy->Child(1)->SetActive(isVault);
  warningWager->SetActive(losesStake);
  warningHeart->SetActive(losesLife);
  warningGoldPin->SetActive(losesPin);
  const bool losesKeys = !losesStake && HasKeysToLose();
  const int crowns = GameSceneController::IsCrownRushActive() ? CrownRushManager::Instance()->GetCrowns() : 0;
  warningKeyRush->SetActive(losesKeys);
  const bool isNewest = !losesStake && GameplayController::Instance()->IsPlayingMaxUnlockedLevel();
  const bool losesBonanza = isNewest && CoinBonanzaManager::Instance()->IsEventLive();
  warningCoinBonanza->SetActive(losesBonanza);
  warningFlowerHarvest->SetActive(isNewest && DoFlowersNeedWater());  // only beside other perks
  for (int i = 0; i < warningCrownRushes.Count(); i++) {
    // Two crowns light up only index 1, one crown only index 0. Without crowns i is compared with
    // -1, so every entry is hidden.
    warningCrownRushes[static_cast<size_t>(i)]->SetActive(i == crowns - 1);
  }
  // The flower warning isn't counted: if it is the only one on, the whole content stays hidden.
  perksContent->SetActive(losesStake || losesLife || losesPin || losesCoins || losesKeys || losesBonanza || crowns > 0);
  GameSceneController::Instance()->ShowWagerWarningPanel(true);
  ContinueUI::SetCrownRushFooterWarning();
}

// The smaller one leaves room for a warning.
void PerksInfoOnGameLose::ShowCharacterBanner(bool smaller) {
  characters[0]->Parent()->SetLocalScale(smaller ? 0.7f : 1);
  const int drawn = QivRandom::getRandomIndex(characters);
  // The index serves both as picture and as enum value, so the characters must be listed in the
  // order of CharacterUI, or analytics gets the wrong name.
  CurrentCharacterUI = static_cast<CharacterUI>(drawn);
  for (const auto& character : characters) character->SetActive(character == characters[static_cast<size_t>(drawn)]);
  QivFirebaseAnalytics::SetPerkInfoOnGameLoseViewHit(EnumName(CurrentCharacterUI));
}

void PerksInfoOnGameLose::ContinuePressed() {
  QivFirebaseAnalytics::SetPerkInfoOnGameLoseUIClickHit(EnumName(CurrentCharacterUI));
  continueUIRef->ContinuePressed();
}

// ContinueUI is still at PerksLoseUI, so its ClosePressed goes on to ClosePopup. That calls Hide,
// which asks this panel to close again only if it is still active, and waits for closeTime before
// the level ends.
void PerksInfoOnGameLose::ClosePopUp() {
  myTweener->CloseDisable();
  continueUIRef->ClosePressed();
}
