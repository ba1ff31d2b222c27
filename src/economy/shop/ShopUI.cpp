/*
 * Shows the one gem shop either as a page of the map or as a popup, and fits its layout, passes
 * and sale decorations to the place. Show first stores the layer order and arranges the layout,
 * then starts the opening tween, whose completion brings the sale objects. Enabling subscribes to
 * royalty purchases and lays out the rows; disabling undoes the subscriptions and clears the
 * source and the layer order, so that the next opening doesn't inherit them.
 */
#include "economy/shop/ShopUI.h"

#include "config/QivFireConfig.h"
#include "core/Constants.h"
#include "core/helpers/QivExtensions.h"
#include "devtools/EnhancedDebugTool.h"
#include "economy/costumes/CostumePackManager.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/world/Tween.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/footer/PaginationTabController.h"
#include "monetization/offers/SaleManager.h"
#include "monetization/store/BillingManager.h"
#include "passes/subscriptions/PlanButtons.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "passes/subscriptions/SubscriptionManager.h"
#include "ui/audio/BaseManager.h"
#include "ui/panels/PlaneTweener.h"

using Levels = Constants::Levels;

COMPONENT(ShopUI, Component) {
  FIELDS(myPlaneTweener, scrollContainer, productList, closeButton, canvas, centerPoint, costumePackButton,
         mapLayoutObjects, gameLayoutObjects, saleObjects, mapGemCounter, gameGemCounter, royaltyBanner, royaltyItems,
         subscriptionStore);
  OPERATIONS(OnRoyaltyButtonClick, Close);
}

void ShopUI::OnCreated() {
  QivSingletonSafe::OnCreated();
  gameObject->SetActive(false);
}

void ShopUI::OnEnabled() {
  // A purchase may come through either event, and both lead to ForceRefresh, which updates the
  // banner and the offers.
  RoyaltyPassManager::OnPurchasedFromGame->AddOnce(this, &ShopUI::RoyaltyPurchased);
  RoyaltyPassManager::OnPurchased->AddOnce(this, &ShopUI::RoyaltyPurchased);
  SetPosition();
}

void ShopUI::OnDisabled() {
  RoyaltyPassManager::OnPurchasedFromGame->Remove(this, &ShopUI::RoyaltyPurchased);
  RoyaltyPassManager::OnPurchased->Remove(this, &ShopUI::RoyaltyPurchased);
  ShowSaleObjects(false);
  LayerOrder.reset();
  ShopSource.clear();
}

// A sale may begin or end while the shop is open. Its star only comes with the window: on the map's page it would lie
// over the shop's name.
void ShopUI::OnFrame() {
  if (std::exchange(shownSale, SaleManager::GetIAPSale()) == shownSale) return;
  if (shownSale == 0) ShowSaleObjects(false);
  ShowPasses();
  OnForceRefresh.Raise();
}

// During a love tale the shop is a popup even on the map.
bool ShopUI::IsPage() { return Levels::IsMap() && !LoveTaleHandler::IsLoveTaleEventInProgress(); }

void ShopUI::Show(const std::string& source, QivPivot pivot, std::optional<int> layerOrder, bool IsGameLayout) {
  // Has to be stored before HandleExtraUI, which reads it for the close button and the canvas
  // order.
  LayerOrder = layerOrder;
  HandleExtraUI(IsGameLayout);
  ShowPasses();
  SaleManager::SaleViewed();
  if (!BillingManager::IsBillingConnected()) BillingManager::Instance()->ForceInit();
  SetSource(source);
  // Without a pivot, the one from before stays.
  if (!QivExtensions::IsNone(pivot)) gameObject->SetPivot(QivExtensions::ToVector2(pivot));
  // The sale objects stay hidden during the opening tween; ShowCompleted brings them afterwards.
  ShowSaleObjects(false);
  myPlaneTweener->Show({this, &ShopUI::ShowCompleted});
  BaseManager::PlayClip(&BaseManager::SFXUI::coinSalePopUp);
}

void ShopUI::ShowCompleted() {
  constexpr float SALE_DELAY_TIME = 0.3f;
  if (!SaleManager::IsIAPSaleOn()) return;
  // IsRunning is asked when the delay is over and not when it starts, since the shop may have been
  // closed in those 0.3 seconds.
  const auto show = [this] { ShowSaleObjects(IsRunning()); };
  Tween::Call(SALE_DELAY_TIME, show, gameObject);
}

void ShopUI::ShowSaleObjects(bool on) {
  for (const Ref<GameObject>& object : saleObjects) object->SetActive(on);
}

void ShopUI::SetSource(const std::string& source) {
  // The source "Life" becomes "Shop.Life", and on the map "Map.Shop.Life". An empty one gives
  // "Map.Shop", without a trailing dot.
  ShopSource = source.empty() ? "Shop" : "Shop." + source;
  if (Levels::IsGame()) ShopSource = "Game." + ShopSource;
  if (Levels::IsMap()) ShopSource = "Map." + ShopSource;
}

void ShopUI::HandleExtraUI(bool IsGameLayout) {
  const bool isPage = IsPage() && !IsGameLayout;
  // A page is left through the tab bar and needs no close button, unless it was opened with a
  // layer order of its own.
  closeButton->SetActive(!isPage || LayerOrder);
  for (const Ref<GameObject>& object : mapLayoutObjects) object->SetActive(isPage);
  for (const Ref<GameObject>& object : gameLayoutObjects) object->SetActive(!isPage);
  costumePackButton->SetActive(isPage && !CostumePackManager::Instance()->CanShowCostumeButton());
  mapGemCounter->gameObject->SetActive(isPage);
  gameGemCounter->gameObject->SetActive(!isPage);
  centerPoint->SetLocalPosition({});
  // The same object serves as page and as popup, so scale and offsets are set in both cases;
  // otherwise a page opened after a popup would keep the popup's 0.85 and its lower edge at -300.
  centerPoint->SetLocalScale(isPage ? Vector3{1, 1, 1} : Vector3{0.85f, 0.85f, 1});
  centerPoint->SetOffsetMin({0, isPage ? 0.0f : -300.0f});
  centerPoint->SetOffsetMax({});
  canvas->overrideSorting = LayerOrder.has_value();
  if (LayerOrder) canvas->order = *LayerOrder;
}

void ShopUI::SetPosition() {
  // Remembers the sale that this layout was made for, as OnFrame compares with it.
  shownSale = SaleManager::GetIAPSale();
  scrollContainer->SetAnchoredPosition({});
  productList->reverse = QivFireConfig::IAP_PACK_ORDER_ABTEST() || EnhancedDebugTool::ShopCoinPackOrderABTest;
  ShowPasses();
}

// The popups of the weekly pass belong to the map.
void ShopUI::ShowPasses() {
  using Subscriptions::SubscriptionManager;
  // Without the royalty manager everything below stays as it was, the subscription store included.
  if (!RoyaltyPassManager::HasInstance()) return;
  const auto royalty = RoyaltyPassManager::Instance();
  royaltyItems->SetActive(royalty->CanShowShopOffer());
  // The list's parent is switched opposite to the royalty items, so that one of the two fills the
  // place.
  scrollContainer->Parent()->SetActive(!royaltyItems->IsActive());
  royaltyBanner->SetActive(royalty->CanShow() && !royalty->IsHolder());
  if (IsPage() && SubscriptionManager::Instance()->CanShow()) return subscriptionStore->Show();
  subscriptionStore->gameObject->SetActive(false);
}

void ShopUI::OnRoyaltyButtonClick() {
  // In a level the purchase starts at once, while elsewhere the pass's popup comes first.
  if (Levels::IsGame()) return RoyaltyPassManager::Buy("Buy Attempted game shop", "Buy Button game");
  RoyaltyPassManager::Instance()->ShowSpecificPopupForBtn();
}

void ShopUI::ForceRefresh() {
  SetPosition();
  // Raised last, so that listeners find the rows already laid out.
  OnForceRefresh.Raise();
}

void ShopUI::HideHUD() { (Levels::IsMap() ? mapGemCounter : gameGemCounter)->gameObject->SetActive(false); }

void ShopUI::Close() {
  ShopSource.clear();
  const auto goBackToItsPage = [] {
    // Runs as the tweener's callback and puts the shop back into the map's layout, from which a
    // popup may have taken it.
    if (IsPage()) ShowAdPopup::Instance()->AddShopInLayout();
  };
  myPlaneTweener->Close(goBackToItsPage);
  if (IsPage()) PaginationTabController::Instance()->GoToPageIndex(TABS::MAP);
}
