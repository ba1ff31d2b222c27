/*
 * Plays the flight of gems into the bank on its own copy of the amounts; the manager's numbers are
 * only read. ShowCoinEffect takes the copy and starts Play, which launches the coins one after
 * another, while OnCoinReachedToBank moves the bar by one for each that lands. Play ends in Hide,
 * which closes the panels, and Finish then runs the caller's callback. The amount to add is read
 * from the manager at several points, so it must stay the same until the end.
 */
#include "economy/piggy/PiggyBankCoinEffectUI.h"

#include "economy/Amounts.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/storage/Preferences.h"
#include "text/TextStrings.h"
#include "ui/audio/BaseManager.h"
#include "ui/motion/BezierFollow.h"
#include "ui/panels/TweenMe.h"
#include "ui/progress/ProgressBar_Controller.h"
#include "ui/texts/QivText.h"
#include "ui/texts/ScoreTextUI.h"

COMPONENT(PiggyBankCoinEffectUI, Component) {
  FIELDS(skeletonAnimation, blockerCanvas, coinMovers, emptyBankPath, fullBankPath, sourceScoreText, coinAddTxt,
         coinAddPfx, messageTxt, earnedCoinesTxt, progressBarController, delayInCoins);
}

namespace {

constexpr int mostFlying = 6;
constexpr int allFly = 5;  // of as many as this

}  // namespace

void PiggyBankCoinEffectUI::ShowCoinEffect(bool isBankFull, Action<> onComplete) {
  TakeHeldCoins();
  earnedCoinesTxt->Set(std::to_string(GoldPiggy()->GetCoinsAdded()));
  isPiggyBankFull = isBankFull;
  effectCompleteCallback = std::move(onComplete);
  StartTask(Play());
}

// The free bank's first fill always ends with a full one.
void PiggyBankCoinEffectUI::TakeHeldCoins() {
  maxCoins = GoldPiggy()->MaxCoinToCollect();
  // With room for 20 and 5 to add, the free bank's bar starts at 15 and ends at 20; a paid bank
  // starts from what it holds.
  collectedCoins =
      GoldPiggy()->IsFreePiggyBank() ? maxCoins - GoldPiggy()->GetCoinsAdded() : GoldPiggy()->CollectedCoin();
  AddToBar(0);
}

void PiggyBankCoinEffectUI::AddToBar(int coins) {
  collectedCoins = std::clamp(AddAmounts(collectedCoins, coins), 0, maxCoins);
  progressBarController->SetCurValue(maxCoins > 0 ? static_cast<float>(collectedCoins) / static_cast<float>(maxCoins)
                                                  : 0);
}

Task<> PiggyBankCoinEffectUI::Play() {
  IsEffectInProgress = true;
  SetAnimationState();
  PlayAnimation("Appear", false, 1);
  ShowMessage();
  Preferences::SetInt(PP_MESSAGE_DISPLAY_INDEX, AddAmounts(Preferences::GetInt(PP_MESSAGE_DISPLAY_INDEX), 1));
  blockerCanvas->SetActive(true);
  co_await Seconds(0.6678);

  // The first landing raises this to 0, the index of the first mover.
  counter = -1;
  const int amount = GoldPiggy()->GetCoinsAdded();
  // An amount of 5 sends 5 coins, while 40 sends 6 and the other 34 go onto the bar in one step
  // after the last launch. Zero sends none.
  const int flying = amount > allFly ? mostFlying : amount;
  for (int i = 0; i < flying; i++) {
    if (i < coinMovers.Count()) {
      const Ref<BezierFollow> coin = coinMovers[i];
      coin->gameObject->SetActive(true);
      coin->routes = {isPiggyBankFull ? fullBankPath : emptyBankPath};
      coin->StartMove({this, &PiggyBankCoinEffectUI::OnCoinReachedToBank});
    }
    co_await Seconds(delayInCoins);
  }
  AddToBar(amount - flying);
  co_await Hide();
}

void PiggyBankCoinEffectUI::ShowMessage() {
  const bool isVault = GoldPiggy()->IsVaultActive();
  const auto full = isVault ? Localization::ID_PIGGY_VAULT_FULL : Localization::ID_PIGGY_FULL;
  const auto fill = isVault ? Localization::ID_PIGGY_VAULT_FILL_HALF : Localization::ID_PIGGY_FILL_HALF;
  messageTxt->Set(TextStrings::Get(isPiggyBankFull ? full : fill));
}

void PiggyBankCoinEffectUI::OnCoinReachedToBank() {
  counter++;
  // The callback doesn't say which coin arrived, so this relies on the coins landing in the order
  // in which they started.
  if (counter < coinMovers.Count()) coinMovers[counter]->gameObject->SetActive(false);
  const Ref<GameObject> sparkle = coinAddPfx[counter % 2];
  // Off and then on again, so that a sparkle still showing from two coins ago starts afresh.
  sparkle->SetActive(false);
  if (!isPiggyBankFull) {
    sparkle->SetActive(true);
    BaseManager::PlayClip(&BaseManager::SFXReward::piggyCoinAddition, 1);
    PlayAnimation("Fill", false, 1);
    if (counter == 1) {
      coinAddTxt->Set(sourceScoreText->Position(), "+" + std::to_string(GoldPiggy()->GetCoinsAdded()));
    }
  }
  AddToBar(1);
}

Task<> PiggyBankCoinEffectUI::Hide() {
  co_await Seconds(coinAddTxt->VisibleDuration());
  const auto panels = blockerCanvas->GetAllBelow<TweenMe>();
  // The first panel's close is what calls Finish, so without the expected three the end has to be
  // called directly.
  if (panels.Count() < 3) {
    Finish();
    co_return;
  }
  panels[0]->Close({this, &PiggyBankCoinEffectUI::Finish});
  panels[1]->Close();
  panels[2]->Close();
}

void PiggyBankCoinEffectUI::Finish() {
  blockerCanvas->SetActive(false);
  IsEffectInProgress = false;
  // The callback is taken out before it runs, so it can start a new effect with a callback of its
  // own.
  std::exchange(effectCompleteCallback, nullptr)();
}

void PiggyBankCoinEffectUI::SetAnimationState() {
  if (!skeletonAnimation) return;
  skeletonAnimation->Initialize(true);
  skeletonAnimation->Completed.AddOnce(this, &PiggyBankCoinEffectUI::AnimationCompleted);
  SetSkin();
}

void PiggyBankCoinEffectUI::AnimationCompleted(const std::string& animation) {
  if (animation != "Appear" && animation != "Fill") return;
  progressBarController->gameObject->SetActive(true);
  PlayAnimation("Idle state", true, 1);
}
