/*
 * Runs the tab bar and carries a switch from the request to the new page. GoToPage asks CanGoTo,
 * then Begin locks input and starts two tweens of equal length: the strip of PageController and
 * the bar's own, which calls Move at its steps and Arrive at its end. What the start found travels
 * along in a Switch. Here activatedIndex changes in Arrive but selectedScreen already in Begin, so
 * the two differ while a switch runs. Initilize has to come before the first switch, as it
 * measures the tabs and pages.
 */
#include "map/footer/PaginationTabController.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivFirebaseCrashlytics.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "economy/shop/ShopUI.h"
#include "engine/records/EnumNames.h"
#include "engine/ui/Layout.h"
#include "engine/ui/MovingPanels.h"
#include "engine/world/Tween.h"
#include "map/footer/PageController.h"
#include "map/hud/HideMapUIOnScroll.h"
#include "passes/season/TundrelPassButtons.h"
#include "passes/season/TundrelPassManager.h"
#include "rewards/GiftUI.h"
#include "text/TextStrings.h"
#include "ui/buttons/QivEscapeButton.h"
#include "ui/scrolling/TouchScroller.h"
#include "ui/texts/QivText.h"

COMPONENT(PaginationTabController, Component) {
  FIELDS(items, childItems, textItems, moveableGO, pageController, hideMapUIOnScroll, mapEscapeButton, levelNumber,
         blocker, maxItemSize, heightDifference, itemSizeDifference, tweenTime);
  OPERATIONS(GoToPageIndex);
}

// What a switch finds at its start.
struct PaginationTabController::Switch {
  TABS from, to;
  bool cameFromMap;
  float highlight;  // how far it still is from its tab
  // What a tab gains when chosen: with maxItemSize 350 and initialWidth 200 it is 150.
  float widthDifference;
  // Sizes at the start. Move computes from these and not from the current size, so its steps don't
  // add up.
  Vector2 newIcon, oldIcon;

  size_t New() const { return static_cast<size_t>(to); }
  size_t Old() const { return static_cast<size_t>(from); }
  bool HasOld() const { return from != NO_TAB; }
};

void PaginationTabController::OnDestroyed() {
  TundrelPassManager::OnEventStart->Remove(this, &PaginationTabController::ToggleButtons);
  TundrelPassManager::OnEventEnd->Remove(this, &PaginationTabController::ToggleButtons);
  TextStrings::LanguageChanged->Remove(this, &PaginationTabController::OnLanguageChange);
  QivSingletonScene::OnDestroyed();
}

void PaginationTabController::Initilize() {
  NeedBlocker(false);
  pageController->InitilizePages();
  // Measured once only. On a later arrival the first tab may be the chosen one, already widened to
  // maxItemSize.
  if (initialWidth == 0) initialWidth = items[0]->preferredWidth;
  // AddOnce, because Initilize runs again on each arrival at the map while the handlers stay
  // registered until OnDestroyed.
  TextStrings::LanguageChanged->AddOnce(this, &PaginationTabController::OnLanguageChange);
  TundrelPassManager::OnEventStart->AddOnce(this, &PaginationTabController::ToggleButtons);
  TundrelPassManager::OnEventEnd->AddOnce(this, &PaginationTabController::ToggleButtons);
  OnLanguageChange();
  ToggleButtons();
}

void PaginationTabController::ToggleButtons() {
  const bool hasTab = TundrelPassButton::HasTab();
  items[static_cast<size_t>(TABS::DUVESSAPASS)]->gameObject->SetActive(hasTab);
  // The open page has just lost its tab, so the player is led back to the map.
  if (!hasTab && IsDuvessaPassOpen()) GoToPage(TABS::MAP);
}

void PaginationTabController::OnLanguageChange() {
  if (!levelNumber) return;
  levelNumber->Set(TextStrings::Get(Localization::ID_LEVEL) + " " + std::to_string(UnlockManager::MaxLevelUnlocked()));
}

void PaginationTabController::AddShop(const Ref<ShopUI>& shop) { pageController->AddShop(shop->gameObject); }

void PaginationTabController::NeedMapUI(bool need) { hideMapUIOnScroll->NeedMapUI(need); }

void PaginationTabController::NeedBlocker(bool need) {
  if (blocker) blocker->SetActive(need);
}

// canAcceptInput is false from Begin until a moment after Arrive, so a second switch can't start
// over a running one. Before the first arrival activatedIndex is NO_TAB, which lets every real tab
// pass the last test.
bool PaginationTabController::CanGoTo(TABS index) const {
  if (GiftUI::HasInstance() && !GiftUI::Instance()->IsNotAwardingGift()) return false;
  return TapAllowed && canAcceptInput && index != activatedIndex;
}

void PaginationTabController::GoToPage(TABS index, const Action<>& whenReached, const Action<>& whenMoving) {
  if (!CanGoTo(index)) return;
  // Stored only after the check above, so a refused request leaves the callbacks of the running
  // switch alone.
  onPageReached = whenReached;
  OnPageMoveStart = whenMoving;
  try {
    Begin(index);
  } catch (const std::exception&) {
    ReportFailedStart(index);
    NeedBlocker(false);
    // Without this a failed start would leave the bar and the scrolling locked, since Arrive may
    // never come. Begin doesn't touch activatedIndex, so the same tab can be asked for again.
    canAcceptInput = TouchScroller::Enabled = true;
  }
}

void PaginationTabController::Begin(TABS index) {
  // Stores the new tab and compares the former one in a single step.
  const bool cameFromMap = std::exchange(selectedScreen, index) == TABS::MAP;
  if (cameFromMap) mapEscapeButton->SetEnabled(true);
  NeedBlocker(cameFromMap);  // what is tapped on the leaving map would open over the new page
  QivFirebaseAnalytics::SendButtonHit(EnumName(index), "MapFooter");
  TouchScroller::Enabled = false;
  canAcceptInput = false;

  // The highlight's distance is filled in below, once it hangs on its new tab.
  Switch change{activatedIndex, index, cameFromMap, 0, maxItemSize - initialWidth, {}, {}};
  // Only x is kept from here; Move overwrites y before it places the icon.
  initialPosition = childItems[0]->AnchoredPosition();
  change.newIcon = childItems[change.New()]->Size();
  if (change.HasOld()) change.oldIcon = childItems[change.Old()]->Size();
  moveableGO->SetParent(items[change.New()]->gameObject);
  moveableGO->SetSiblingIndex(1);
  // Must be read after SetParent: it is now the distance from the new tab, which Move shrinks to
  // 0. From 300, half the way leaves 150.
  change.highlight = moveableGO->OffsetMin().x;

  // Gives the strip the same duration as the bar's tween below.
  pageController->SetTweenTime(tweenTime);
  pageController->ChangePage(static_cast<int>(index));
  NeedMapUI(index == TABS::MAP);
  // activatedIndex still names the tab that is left. On the first switch the listeners get NO_TAB.
  onPageCloseBegin->Raise(activatedIndex);
  onPageChangeBegin->Raise(index);
  // Emptied before it is called, so it runs once and isn't kept for the next switch.
  std::exchange(OnPageMoveStart, {})();

  // The switch is captured by value, since the local one is gone when the tween runs.
  Tween& slide = Tween::Value(
      0, 1, tweenTime, [this, change](float share) { Move(change, share); }, gameObject);
  slide.Ease(Easing::Spring).OnComplete([this, change] { Arrive(change); });
  MovingPanels::Add(pageController->gameObject, slide);
}

// Sets the bar to a share of the way, 0 at the start and 1 at the end. What the new tab gains the
// old one loses: with widths 200 and 350, a share of 0.5 puts both at 275, so the bar keeps its
// total width.
void PaginationTabController::Move(const Switch& change, float share) {
  try {
    const float highlight = change.highlight * (1 - share);
    moveableGO->SetOffsetMin({highlight, -120});
    moveableGO->SetOffsetMax({highlight, 0});

    // With a height of 60 and a share of 0.25 the new icon stands at 15 and the old one, further
    // down, at 45.
    initialPosition.y = heightDifference * share;
    const Vector2 growth = Vector2{itemSizeDifference, itemSizeDifference} * share;
    items[change.New()]->preferredWidth = initialWidth + share * change.widthDifference;
    childItems[change.New()]->SetAnchoredPosition(initialPosition);
    childItems[change.New()]->SetSize(change.newIcon + growth);
    textItems[change.New()]->SetLocalScale(share);
    // Without an old tab Old() would turn -1 into a huge index, so the first switch only lets the
    // new tab grow.
    if (!change.HasOld()) return;
    items[change.Old()]->preferredWidth = maxItemSize - share * change.widthDifference;
    childItems[change.Old()]->SetAnchoredPosition({0, heightDifference - initialPosition.y});
    childItems[change.Old()]->SetSize(change.oldIcon - growth);
    textItems[change.Old()]->SetLocalScale(1 - share);
  } catch (const std::exception&) {
    // The exception ends here and doesn't reach the tween, so Arrive can still follow.
    ReportFailedMove(change, share);
  }
}

// Ends the switch. Input is freed by a delayed call, so with a tweenTime of 0.25 the next tap
// counts about half a second after the start. A callback or listener that asks for another page
// from here is still refused by CanGoTo.
void PaginationTabController::Arrive(const Switch& change) {
  NeedBlocker(false);
  try {
    const auto accept = [this] { GoToPageIndexContinue(true); };
    // Scheduled before the steps that run foreign code, so an exception there doesn't keep the bar
    // locked.
    MovingPanels::Add(pageController->gameObject, Tween::Call(0.25f, accept, gameObject));
    // Set before the callback and the event, so that IsMapOpen and its like already answer for the
    // new tab.
    activatedIndex = change.to;
    mapEscapeButton->SetEnabled(change.to != TABS::MAP);
    std::exchange(onPageReached, {})();
    onPageChange->Raise(change.to);
  } catch (const std::exception&) {
    ReportFailedArrival(change);
  }
  // Outside the try block, so scrolling comes back after a failure too.
  TouchScroller::Enabled = true;
}

// --- reports of what a scene lacks

namespace {

template <class Getter>
std::string IsNull(Getter getter) {
  // The getter is handed over uncalled, so the read happens inside GetSafeValue and not while the
  // report is being put together. The text tells whether the value is missing.
  return QivExtensions::GetSafeValue([&] { return !getter(); });
}

std::string Joined(const std::vector<std::string>& entries) {
  std::string report;
  // The separator goes before every entry but the first: "a" and "b" become "a, b".
  for (const std::string& entry : entries) report += (report.empty() ? "" : ", ") + entry;
  return report;
}

// "1: ...", "2: ..." and so on.
std::string Numbered(std::vector<std::string> entries) {
  for (size_t i = 0; i < entries.size(); i++) entries[i] = std::to_string(i + 1) + ": " + entries[i];
  return Joined(entries);
}

}  // namespace

// Names each reference that a start needs and whether it is missing. For the lists, empty counts
// as null.
void PaginationTabController::ReportFailedStart(TABS index) const {
  const auto at = static_cast<size_t>(index);
  QivFirebaseCrashlytics::SendErrorReport(
      "paginationtabcontroller.gotopageindex",
      Joined({"moveableGO==null: " + IsNull([&] { return moveableGO; }),
              "items==null: " + IsNull([&] { return !items.empty(); }),
              "items[index]==null: " + IsNull([&] { return items[at]; }),
              "childItems==null: " + IsNull([&] { return !childItems.empty(); }),
              "childItems[index]==null: " + IsNull([&] { return childItems[at]; }),
              "textItems==null: " + IsNull([&] { return !textItems.empty(); }),
              "textItems[index]==null: " + IsNull([&] { return textItems[at]; }),
              "pageController==null: " + IsNull([&] { return pageController; }),
              "hideMapUIOnScroll==null: " + IsNull([&] { return hideMapUIOnScroll; }),
              "mapEscapeButton==null: " + IsNull([&] { return mapEscapeButton; })}));
}

// Entries 1 to 8 are four pairs, each with the value found and then the one Move wanted: the
// highlight's two offsets, the new tab's width and the old tab's width. The rest are the inputs
// and the references. Only its number identifies an entry, so one added in the middle shifts the
// meaning of those after it.
void PaginationTabController::ReportFailedMove(const Switch& change, float share) const {
  const auto value = [](auto getter) { return QivExtensions::GetSafeValue(getter); };
  const auto place = [&](auto getter) {
    return value([&] {
      const Vector2 read = getter();
      return "(" + std::to_string(read.x) + ", " + std::to_string(read.y) + ")";
    });
  };
  // Repeats the sums of Move, so a change to the formulas there has to be made here as well.
  const float highlight = change.highlight * (1 - share);
  const float growth = itemSizeDifference * share;
  QivFirebaseCrashlytics::SendErrorReport(
      "paginationtabcontroller.gotopageindex.setonupdate",
      Numbered({place([&] { return moveableGO->OffsetMin(); }),
                place([&] {
                  return Vector2{highlight, -120};
                }),
                place([&] { return moveableGO->OffsetMax(); }),
                place([&] {
                  return Vector2{highlight, 0};
                }),
                value([&] { return items[change.New()]->preferredWidth; }),
                value([&] { return initialWidth + share * change.widthDifference; }),
                value([&] { return items[change.Old()]->preferredWidth; }),
                value([&] { return maxItemSize - share * change.widthDifference; }),
                IsNull([&] { return !items.empty(); }),
                value([&] { return items.Count(); }),
                value([&] { return static_cast<int>(change.to); }),
                value([&] { return static_cast<int>(change.from); }),
                place([&] { return initialPosition; }),
                value([&] { return heightDifference * share; }),
                place([&] { return change.newIcon; }),
                value([&] { return growth; }),
                place([&] { return change.oldIcon; }),
                IsNull([&] { return !childItems.empty(); }),
                IsNull([&] { return childItems[change.New()]; }),
                IsNull([&] { return childItems[change.Old()]; }),
                IsNull([&] { return !textItems.empty(); }),
                IsNull([&] { return textItems[change.Old()]; }),
                place([&] {
                  const Vector3 scale = textItems[change.Old()]->LocalScale();
                  return Vector2{scale.x, scale.y};
                })}));
}

// If the first two numbers are equal, the failure came after activatedIndex was set, that is, from
// the escape button, the callback or a listener.
void PaginationTabController::ReportFailedArrival(const Switch& change) const {
  const auto text = [](auto value) { return QivExtensions::GetSafeValue([&] { return value; }); };
  QivFirebaseCrashlytics::SendErrorReport(
      "paginationtabcontroller.gotopageindex.setoncomplete",
      Numbered({text(static_cast<int>(activatedIndex)), text(static_cast<int>(change.to)), text(change.cameFromMap),
                text(change.to == TABS::MAP), IsNull([&] { return mapEscapeButton; }), text(change.to == TABS::MAP),
                text(TouchScroller::Enabled = true)}));
}
