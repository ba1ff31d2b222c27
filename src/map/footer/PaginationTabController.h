#pragma once

#include "core/QivSingleton.h"

class HideMapUIOnScroll;
class LayoutItem;
class PageController;
class QivEscapeButton;
class QivText;
class ShopUI;

// The tabs at the foot of the map. Each value is also the place of its tab in the bar and of its page in the strip.
enum class TABS { SHOP, GIFT, MAP, TOURNEY, CLAN, CROSSPROMO, DUVESSAPASS };

// The tab bar at the foot of the map. Each tab has a page as large as the screen; the map's own is empty. Nothing in
// the game calls ToggleTap yet.
class PaginationTabController : public QivSingletonScene<PaginationTabController> {
 public:
  static void Describe(Members<PaginationTabController>& members);

  static constexpr TABS NO_TAB = static_cast<TABS>(-1);

  // A switch begins: first the tab that is left, then the one that opens. The last tells that it is there.
  static inline Static<Event<TABS>> onPageCloseBegin, onPageChangeBegin, onPageChange;

  // By tab.
  List<Ref<LayoutItem>> items;
  List<Ref<GameObject>> childItems;  // the icons, which rise and grow
  List<Ref<GameObject>> textItems;   // the labels

  Ref<GameObject> moveableGO;  // the highlight below the chosen tab
  Ref<PageController> pageController;
  Ref<HideMapUIOnScroll> hideMapUIOnScroll;
  Ref<QivEscapeButton> mapEscapeButton;  // leads back to the map
  Ref<QivText> levelNumber;
  Ref<GameObject> blocker;
  float maxItemSize = 350;
  float initialWidth = 0;  // of a tab that isn't chosen
  float heightDifference = 60;
  float itemSizeDifference = 65;
  float tweenTime = 0.25f;
  TABS activatedIndex = NO_TAB;      // the one that was reached last
  TABS selectedScreen = TABS::SHOP;  // the one that was asked for last
  bool canAcceptInput = true;        // no switch is running
  bool TapAllowed = true;

  // On every arrival at the map.
  void Initilize();
  // A switch that can't be made now, or that leads nowhere, drops its callbacks.
  void GoToPage(TABS index, const Action<>& onPageReached = {}, const Action<>& onPageStartMoving = {});
  void GoToPageIndex(TABS index) { GoToPage(index); }
  void GoToPageIndexContinue(bool accept) { canAcceptInput = accept; }

  bool IsStoreOpen() const { return activatedIndex == TABS::SHOP; }
  bool IsMapOpen() const { return activatedIndex == TABS::MAP; }
  bool IsTourneyOpen() const { return activatedIndex == TABS::TOURNEY; }
  bool IsCrossPromoOpen() const { return activatedIndex == TABS::CROSSPROMO; }
  bool IsDuvessaPassOpen() const { return activatedIndex == TABS::DUVESSAPASS; }

  // The shop becomes what its page shows.
  void AddShop(const Ref<ShopUI>& shop);
  void NeedMapUI(bool need);
  void NeedBlocker(bool need);
  void ToggleTap(bool allowed) { TapAllowed = allowed; }
  void OnLanguageChange();
  // The season's tab comes and goes.
  void ToggleButtons();

  // Nothing in the game calls this yet.
  bool IsGiftPageOpen() const { return activatedIndex == TABS::GIFT; }

 private:
  struct Switch;

  void OnDestroyed() override;
  bool CanGoTo(TABS index) const;
  void Begin(TABS index);
  void Move(const Switch& change, float share);
  void Arrive(const Switch& change);
  void ReportFailedStart(TABS index) const;
  void ReportFailedMove(const Switch& change, float share) const;
  void ReportFailedArrival(const Switch& change) const;

  Vector2 initialPosition;  // of an icon that is chosen
  Action<> onPageReached, OnPageMoveStart;
};
