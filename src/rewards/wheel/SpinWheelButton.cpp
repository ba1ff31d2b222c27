/*
 * Keeps the map's wheel button up to date and opens the wheel. Check redraws the texts and marks
 * for a locked wheel, a waiting or buyable spin, or the jackpot wheel. It runs on enabling, after
 * a click, on changes of spins or language, and a second after the jackpot spin is bought.
 * QivUpdate hands out due spins and calls Check when the jackpot spin is no longer offered.
 */
#include "rewards/wheel/SpinWheelButton.h"

#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "economy/ItemManager.h"
#include "engine/culture/Culture.h"
#include "engine/ui/Button.h"
#include "engine/world/Tween.h"
#include "monetization/store/BillingManager.h"
#include "rewards/PlayGiftManager.h"
#include "rewards/wheel/SpinWheelUI.h"
#include "text/TextStrings.h"
#include "ui/texts/QivText.h"

COMPONENT(SpinWheelButton, QivUpdater) {
  FIELDS(parent, _description, _price, _freePriceGO, _freePriceText, _freeButton, _paidButton, _button, unlockMaterial,
         lockMaterial);
  OPERATIONS(OnClick);
}

bool SpinWheelButton::IsLocked() {
  return !AppConfig::TEST && UnlockManager::MaxLevelUnlocked() < UnlockManager::SPIN_WHEEL_UNLOCK_LEVEL();
}

void SpinWheelButton::OnEnabled() {
  SetUpdateConfig(1, true);
  QivUpdater::OnEnabled();
  const bool isLocked = IsLocked();
  // The look and the button's state are set on enabling only; Check doesn't touch them.
  for (const auto& image : gameObject->GetAllBelow<Image>(Search::InactiveToo)) {
    image->material = isLocked ? lockMaterial : unlockMaterial;
  }
  _button->SetEnabled(!isLocked);
  // What is added here is removed in OnDisabled, so Check runs once by hand for changes missed in
  // between.
  ItemManager::SpinsChanged->AddOnce(this, &SpinWheelButton::Check);
  TextStrings::LanguageChanged->AddOnce(this, &SpinWheelButton::Check);
  BillingManager::ProductAwarded->AddOnce(this, &SpinWheelButton::OnProductAwarded);
  Check();
}

void SpinWheelButton::OnDisabled() {
  QivUpdater::OnDisabled();
  BillingManager::ProductAwarded->Remove(this, &SpinWheelButton::OnProductAwarded);
  ItemManager::SpinsChanged->Remove(this, &SpinWheelButton::Check);
  TextStrings::LanguageChanged->Remove(this, &SpinWheelButton::Check);
}

void SpinWheelButton::QivUpdate() {
  if (!IsLocked()) PlayGiftManager::Instance()->GiveDueSpin(false);
  // Videos may have earned the jackpot spin, of which no store tells.
  if (_paidButton->IsActive() && !PlayGiftManager::Instance()->IsPremiumSpinwheelAvailable()) Check();
}

void SpinWheelButton::Check() {
  const bool isLocked = IsLocked();
  _description->Set(
      isLocked ? Format(TextStrings::Get(Localization::ID_CARD_UNLOCK_LEVEL), UnlockManager::SPIN_WHEEL_UNLOCK_LEVEL())
               : TextStrings::Get(Localization::ID_COLLECT_SPINWHEEL));
  _price->Set(TextStrings::Get(Localization::ID_SPIN_NOW));
  // SpinWheelUI writes this key as soon as it is created, so the coin price appears once the wheel
  // has been opened, even without a spin.
  const bool hasSpun = Preferences::Has(SpinWheelUI::PRICE_KEY);
  _freePriceGO->SetActive(!isLocked && ItemManager::Spins < 1 && hasSpun);
  _freePriceText->Set(std::to_string(SpinWheelUI::GetSpinPrice()));  // a sale may have begun since then

  const auto gifts = PlayGiftManager::Instance();
  // Ordinary spins go first: while one is left, the jackpot wheel isn't offered.
  const bool isJackpot = !isLocked && ItemManager::Spins < 1 && gifts->IsPremiumSpinwheelAvailable();
  _freeButton->SetActive(!isJackpot);
  _paidButton->SetActive(isJackpot);
  if (!isJackpot) return;
  _description->Set(TextStrings::Get(Localization::ID_JACKPOT_SPIN_WHEEL));
  _freePriceGO->SetActive(false);  // coins don't buy this one
  // The store's price is asked only when the store is connected and videos can't earn the spin;
  // otherwise the text set above stays.
  if (gifts->CanShowAdBasedPremiumSpin() || !BillingManager::IsBillingConnected()) return;
  _price->Set(BillingManager::GetPrice(BillingManager::Ids::MAGIC_SPIN_WHEEL));
}

void SpinWheelButton::OnProductAwarded(const std::string& productId) {
  if (productId == BillingManager::Ids::MAGIC_SPIN_WHEEL) Tween::Call(1, {this, &SpinWheelButton::Check}, gameObject);
}

void SpinWheelButton::OnClick() {
  PlayGiftManager::Instance()->ShowSpinWheel(parent);
  Check();
}
