/*
 * Fills the panel that tells players what they lose by giving up, and passes their choice back to
 * the ContinueUI that opened it. Show stores that ContinueUI and its price, and the two buttons
 * rely on the stored reference, so Show has to run before either is pressed. The price is drawn
 * again whenever the gems change, from the stored amount.
 */
#include "play/PerksInfoOnGameLose.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "core/QivRandom.h"
#include "economy/ItemManager.h"
#include "engine/base/EnumNames.h"
#include "events/wager/WagerEventManager.h"
#include "play/ContinueUI.h"
#include "play/GameSceneController.h"
#include "play/GameplayController.h"
#include "ui/panels/TweenMe.h"
#include "ui/texts/QivText.h"

COMPONENT(PerksInfoOnGameLose, Component) {
  members("myTweener", &PerksInfoOnGameLose::myTweener);
  members("perksContent", &PerksInfoOnGameLose::perksContent);
  members("warningHeart", &PerksInfoOnGameLose::warningHeart);
  members("warningGoldPin", &PerksInfoOnGameLose::warningGoldPin);
  members("warningWager", &PerksInfoOnGameLose::warningWager);
  members("description", &PerksInfoOnGameLose::description);
  members("costText", &PerksInfoOnGameLose::costText);
  members("redCostText", &PerksInfoOnGameLose::redCostText);
  members("characters", &PerksInfoOnGameLose::characters);
  members.Operation("ContinuePressed", &PerksInfoOnGameLose::ContinuePressed);
  members.Operation("ClosePopUp", &PerksInfoOnGameLose::ClosePopUp);
}

void PerksInfoOnGameLose::OnEnabled() { ItemManager::GemsChanged->AddOnce(this, &PerksInfoOnGameLose::GemsChanged); }

// Hiding the panel doesn't unsubscribe; the listener goes here, so that the event isn't left with
// a destroyed panel.
void PerksInfoOnGameLose::OnDestroyed() { ItemManager::GemsChanged->Remove(this, &PerksInfoOnGameLose::GemsChanged); }

void PerksInfoOnGameLose::GemsChanged() { ContinueUI::ShowPrice(continuePrice, costText, redCostText); }

void PerksInfoOnGameLose::Show(const Ref<ContinueUI>& continueUI) {
  continueUIRef = continueUI;
  continuePrice = continueUI->GetContinuePrice();
  description->Set(ContinueUI::OfferText());
  // Needs continuePrice from above. The tweener comes last, so that the panel opens with its
  // contents in place.
  GemsChanged();
  ShowPerks();
  ShowCharacterBanner();
  myTweener->Show();
}

void PerksInfoOnGameLose::Hide() {
  // A panel that is already inactive is left alone, so that no closing animation starts on it.
  if (gameObject->IsActive()) myTweener->CloseDisable();
}

// A level of a wager costs nothing but the stake.
void PerksInfoOnGameLose::ShowPerks() {
  const bool losesStake = WagerEventManager::IsWagerLevel;
  const bool losesLife = !losesStake && !ItemManager::Instance()->HasInfiniteLife();
  const bool losesPin = !losesStake && GameplayController::Instance()->LevelClearedInFirstAttempt();
  warningWager->SetActive(losesStake);
  warningHeart->SetActive(losesLife);
  warningGoldPin->SetActive(losesPin);
  // The container goes when no warning applies: outside a wager, with infinite life and
  // LevelClearedInFirstAttempt false, all three are off.
  perksContent->SetActive(losesStake || losesLife || losesPin);
  GameSceneController::Instance()->ShowWagerWarningPanel(true);
}

void PerksInfoOnGameLose::ShowCharacterBanner() {
  const int drawn = QivRandom::getRandomIndex(characters);
  // The drawn index doubles as the enum value, so characters must be in the order of CharacterUI
  // and not be empty.
  CurrentCharacterUI = static_cast<CharacterUI>(drawn);
  for (const auto& character : characters) character->SetActive(character == characters[static_cast<size_t>(drawn)]);
  QivFirebaseAnalytics::SetPerkInfoOnGameLoseViewHit(EnumName(CurrentCharacterUI));
}

void PerksInfoOnGameLose::ContinuePressed() {
  // Names the character drawn by the last Show, so that views and clicks can be compared for each
  // character.
  QivFirebaseAnalytics::SetPerkInfoOnGameLoseUIClickHit(EnumName(CurrentCharacterUI));
  continueUIRef->ContinuePressed();
}

void PerksInfoOnGameLose::ClosePopUp() {
  myTweener->CloseDisable();
  continueUIRef->ClosePressed();
}
