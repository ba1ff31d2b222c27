/*
 * Picks a product for a map button, draws its icon and tagline, and opens the purchase on a tap.
 * Enabling the button forgets the former product, applies the level lock and, if unlocked,
 * schedules Set, which has GetProduct choose anew. The choice then stays in productToShow for the
 * tagline, the countdown and the tap, until the button is enabled again.
 */
#include "monetization/offers/IAPProductAdButton.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "economy/shop/SeasonalPackManager.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "passes/offers/WelcomePackHandler.h"
#include "popups/PopupCanvas.h"
#include "text/TextStrings.h"
#include "ui/InMemoryMap.h"
#include "ui/objects/PrefabSpawner.h"
#include "ui/texts/QivText.h"

using Ids = BillingManager::Ids;
using Texts = Localization;

COMPONENT(IAPProductAdButton, CancelAutoPlayButton) {
  FIELDS(productToShow, img, spawner, remainingTime, unlockMaterial, lockMaterial, footer);
  OPERATIONS(SetUI);
}

void IAPProductAdButton::OnCreated() {
  CancelAutoPlayButton::OnCreated();
  if (!img) img = gameObject->Get<Image>();
  if (!spawner) spawner = gameObject->GetBelow<PrefabSpawner>(Search::InactiveToo);
  // Subscribed from creation to destruction rather than while enabled, so a change of language
  // also reaches a hidden button.
  TextStrings::LanguageChanged->Add(this, &IAPProductAdButton::OnLanguageChanged);
}

void IAPProductAdButton::OnDestroyed() {
  TextStrings::LanguageChanged->Remove(this, &IAPProductAdButton::OnLanguageChanged);
}

void IAPProductAdButton::OnLanguageChanged() {
  // Before Set has run there is no product to look up, and Set will write the tagline itself.
  if (remainingTime && !productToShow.empty()) ShowTagline();
}

void IAPProductAdButton::OnEnabled() {
  CancelAutoPlayButton::OnEnabled();
  productToShow.clear();
  if (WelcomePackHandler::IsOfferRunning()) return Show(false);
  ApplyLock();
}

void IAPProductAdButton::Show(bool on) { gameObject->SetActive(on); }

bool IAPProductAdButton::IsLocked() {
  // Reaching the unlock level exactly is enough; test mode ignores the level.
  return !AppConfig::TEST && UnlockManager::MaxLevelUnlocked() < UnlockManager::InAppProductUnlockLevel;
}

void IAPProductAdButton::ApplyLock() {
  const bool isLocked = IsLocked();
  for (const auto& image : gameObject->GetAllBelow<Image>(Search::InactiveToo)) {
    image->material = isLocked ? lockMaterial : unlockMaterial;
  }
  footer->SetActive(!isLocked);
  button->SetEnabled(!isLocked);
  // The button can be tapped from here on, but the product is chosen 0.2 seconds later.
  if (!isLocked) Tween::Call(0.2f, {this, &IAPProductAdButton::Set}, gameObject);
}

void IAPProductAdButton::SetUI() {
  ApplyLock();
  // Unlike enabling, which leaves a locked button visible in its lock material, this hides it.
  if (IsLocked()) Show(false);
}

std::string IAPProductAdButton::GetProduct() {
  if (productToShow.empty()) productToShow = BuyDialog::GetProbableProductSku();
  return productToShow;
}

void IAPProductAdButton::Set() {
  const std::string product = GetProduct();
  const auto shown = InMemoryMap::Instance();
  // The last product is remembered under the object's name, outside the button, so the effect is
  // spawned when the product differs from that and not on every redraw.
  if (shown->Get<std::string>(gameObject->Name()) != product) {
    if (spawner) spawner->Spawn();
    shown->Set(gameObject->Name(), product);
  }
  img->sprite = BuyDialog::GetItemIcon(product);
  if (remainingTime) ShowTagline();
  const bool isAlmostOver = SeasonalPackManager::GetChristmasSaleTimeRemaining().Days() <= 3;
  // The ticking countdown is for the last days of the Christmas sale: 3 days left starts it, 4 do
  // not. The check for being active matters because Set runs delayed and the button may be hidden
  // by then.
  if (product == Ids::CHRISTMAS_PACK && isAlmostOver && gameObject->IsActiveInTree()) StartTask(UpdateTime());
}

void IAPProductAdButton::ShowTagline() {
  std::string text = SeasonalPackManager::GetSaleTimeRemaining(BillingManager::GetPack(productToShow));
  if (text.empty()) {
    List<Texts::rowIds> lures = {Texts::ID_GIFT, Texts::ID_LOVE, Texts::ID_SALE, Texts::ID_TRY_ME};
    // Without a running sale one of four words is drawn, or one of five for products other than
    // the welcome pack.
    if (productToShow != Ids::WELCOME_PACK) lures.push_back(Texts::ID_GOLD);
    text = TextStrings::Get(QivRandom::pickRandom(lures));
  }
  remainingTime->Set(text);
}

// To the end of the sale.
Task<> IAPProductAdButton::UpdateTime() {
  while (true) {
    const std::string left = SeasonalPackManager::GetSaleTimeRemaining(BillingManager::GetPack(productToShow));
    // An empty text marks the end of the sale. The time is read again each second instead of being
    // counted down, so it cannot drift.
    if (left.empty()) break;
    remainingTime->Set(left);
    co_await Seconds(1);
  }
  remainingTime->gameObject->Parent()->SetActive(false);
  Show(false);
}

void IAPProductAdButton::OnClick() {
  CancelAutoPlayButton::OnClick();
  if (PopupCanvas::Instance()->ShowEnableInternet()) return;
  QivGoogleAnalytics::Instance()->SendEventHit("Button", "MapButtonClicked", "MapInAppProduct");
  QivFirebaseAnalytics::SendButtonHit("InAppProduct", "MapButton");
  // Possible when the tap comes before the delayed Set has chosen a product; a fixed gem pack is
  // sold instead.
  if (productToShow.empty()) {
    QivLog::Error(gameObject->Name() + " Clicking when product id is empty..");
    productToShow = Ids::GOLD_XL;
  }
  BuyDialog::Instance()->BuyItem(productToShow, {.source = "InAppButton"});
}
