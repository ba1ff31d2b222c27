#pragma once

#include <optional>

#include "core/QivSingleton.h"
#include "core/helpers/QivPivot.h"

class Canvas;
class LayoutGroup;
class PlaneTweener;
class SubscriptionStore;
class TweenMe;

// The shop for gems. There is one of it: on the map it is a page of the tab bar, over a level a popup.
class ShopUI : public QivSingletonSafe<ShopUI> {
 public:
  static void Describe(Members<ShopUI>& members);

  // What has led the player here, for the reports of purchases; empty while the shop is closed.
  std::string ShopSource;
  std::optional<int> LayerOrder;  // of its canvas, when it has to cover something else
  Event<> OnForceRefresh;         // after the rows were laid out again

  Ref<PlaneTweener> myPlaneTweener;
  Ref<GameObject> scrollContainer;
  Ref<LayoutGroup> productList;
  Ref<GameObject> closeButton;
  Ref<Canvas> canvas;
  Ref<GameObject> centerPoint;
  List<Ref<GameObject>> mapLayoutObjects, gameLayoutObjects;
  Ref<GameObject> costumePackButton;  // its screen belongs to the map
  List<Ref<GameObject>> saleObjects;  // come a moment after the rest, while a sale runs
  Ref<TweenMe> mapGemCounter, gameGemCounter;
  Ref<GameObject> royaltyBanner;
  Ref<GameObject> royaltyItems;  // in place of the list while the sale of the royalty pass runs
  Ref<SubscriptionStore> subscriptionStore;

  // Whether it is a page here and not a popup.
  static bool IsPage();
  void Show(const std::string& source, QivPivot pivot = QivPivot::None, std::optional<int> layerOrder = {},
            bool IsGameLayout = false);
  // Dresses it for where the player is.
  void HandleExtraUI(bool IsGameLayout);
  // The place in the game that leads here, as "Life"; the map or the level is added to it.
  void SetSource(const std::string& source);
  void Close();
  void HideHUD();
  void SetPosition();
  void ForceRefresh();
  void OnRoyaltyButtonClick();

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  void RoyaltyPurchased() { ForceRefresh(); }
  void ShowPasses();
  void ShowCompleted();
  void ShowSaleObjects(bool on);

  int shownSale = 0;  // in percent
};
