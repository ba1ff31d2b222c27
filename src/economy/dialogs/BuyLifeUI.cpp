/*
 * Shows either that the lives are full or endless, or an offer to refill them for gems. Show fixes
 * the price and draws the state. After that each update gives the lives that have come due, and
 * ItemManager::LifeChanged leads back to CheckLifeStatus, which picks the view. BuyLife takes the
 * fixed price, asks GiftManager for the lives and closes the dialog after a delay.
 */
#include "economy/dialogs/BuyLifeUI.h"

#include "config/AppConfig.h"
#include "core/helpers/QivTween.h"
#include "economy/ItemManager.h"
#include "economy/displays/LifeTimer.h"
#include "events/timed/Countdown.h"
#include "popups/PopupCanvas.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(BuyLifeUI, QivUpdater) {
  FIELDS(title, description, cost, lifeCountFull, lifeCount, timeStatement, timer, fullLifeText, refillLives, livesFull,
         lifeCountInfinite, disableButton, tweener);
  OPERATIONS(BuyLife, Close);
}

namespace {

void SetShown(const Ref<QivText>& text, bool shown) { text->gameObject->SetActive(shown); }

}  // namespace

void BuyLifeUI::OnCreated() { SetUpdateConfig(1, false); }

void BuyLifeUI::OnEnabled() {
  QivUpdater::OnEnabled();
  // The dialog listens only while it is enabled, so Show has to draw the state itself and cannot
  // wait for an event.
  ItemManager::LifeChanged->AddOnce(this, &BuyLifeUI::CheckLifeStatus);
}

void BuyLifeUI::OnDisabled() {
  QivUpdater::OnDisabled();
  ItemManager::LifeChanged->Remove(this, &BuyLifeUI::CheckLifeStatus);
}

void BuyLifeUI::Show(QivPivot) {
  offeredCost = GetCost();  // also when a sale ends while the dialog is open
  CheckLifeStatus();
  tweener->Show();
}

void BuyLifeUI::Close() {
  if (tweener) tweener->Close();
}

// Over a level nothing else refills the lives.
void BuyLifeUI::QivUpdate() {
  LifeTimer::GiveDueLifes();
  timeStatement->Set(TextStrings::Get(Localization::ID_TIME_TO_FULL));
  Countdown::Show(timer, ItemManager::Instance()->GetTimeToFullLife());
}

void BuyLifeUI::CheckLifeStatus() {
  // The makers may give endless lives to all, also to those who have lost some.
  const bool isFull = ItemManager::Instance()->IsLifeFull() || ItemManager::Instance()->HasInfiniteLife();
  if (isFull) {
    ShowFull();
  } else {
    ShowOffer();
  }
  SetShown(timer, !isFull);
  SetShown(timeStatement, !isFull);
  SetShown(fullLifeText, isFull);
  disableButton->SetActive(!isFull);
  refillLives->SetActive(!isFull);
  livesFull->SetActive(isFull);
  const std::string lives = std::to_string(ItemManager::Lifes) + "/" + std::to_string(ItemManager::CapOfLife());
  lifeCountFull->Set(lives);
  lifeCount->Set(lives);
}

void BuyLifeUI::ShowFull() {
  title->Set(TextStrings::Get(Localization::ID_FULL_LIFE));
  description->Set(TextStrings::Get(Localization::ID_LIFE_FULL));
  const bool isInfinite = ItemManager::Instance()->HasInfiniteLife();
  SetShown(lifeCountFull, !isInfinite);
  lifeCountInfinite->SetActive(isInfinite);
}

void BuyLifeUI::ShowOffer() {
  title->Set(TextStrings::Get(Localization::ID_REFILL_LIFE));
  description->Set(
      TextStrings::Get(ItemManager::Lifes > 0 ? Localization::ID_BUY_FULL_LIFE_TEXT : Localization::ID_OUT_OF_LIVES));
  if (cost) cost->Set(std::to_string(offeredCost));
}

int BuyLifeUI::GetCost() const {
  // The cast drops the fraction before the multiplier is applied: a factor of 1.5 on a cost of 25
  // gives 37, and a multiplier of 2 then makes 74, not 75.
  return static_cast<int>(AppConfig::ConfigAdjustFactor() * AppConfig::FULL_LIFE_COST) * AppConfig::coinMultipyer;
}

void BuyLifeUI::BuyLife() {
  if (ItemManager::Instance()->HasInfiniteLife()) return CheckLifeStatus();  // since the offer was made
  // The gems are taken before any life is given. If that fails, the shop opens and the offer stays
  // as it was.
  if (!ItemManager::Instance()->TrySpendGems(offeredCost, ReasonLabel::LifeBuy)) {
    return PopupCanvas::Instance()->ShowGameShopLayout("Life");
  }
  disableButton->SetActive(false);  // the lives are still on their way
  // Asks for the whole cap, not for the number that is missing: with 2 of 5 lives left, the amount
  // is still 5.
  GiftManager::Instance()->AddLife(ItemManager::CapOfLife(), ReasonLabel::LifeBuy);
  QivTween::Instance()->Delay(1, {this, &BuyLifeUI::Close});
}
