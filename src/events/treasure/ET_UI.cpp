/*
 * Shows the current box of the ladder with the two after it, and moves them up when the tier has
 * changed. Three box objects are used in turn: moveToFirst slides the waiting two forward and
 * brings the freed one in behind them, then Refresh fills all three and renames them. QivUpdate
 * counts down and closes the panel at the end.
 */
#include "events/treasure/ET_UI.h"

#include "engine/world/Tween.h"
#include "events/timed/Countdown.h"
#include "events/treasure/ET_Box.h"
#include "events/treasure/EndlessTreasureManager.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

namespace {

// Fills the box with the tier that lies so many steps ahead, or hides it when the ladder ends before.
bool ShowTier(const Ref<ET_Box>& box, int ahead) {
  // With 25 tiers and the player at 24, one step ahead gives the last box, and two steps give 26,
  // which hides it.
  const int tier = EndlessTreasureManager::Instance()->CurrentTier() + ahead;
  const bool exists = tier <= ET_Constants::Tiers();
  exists ? box->SetData(ET_Constants::Box(tier), ahead > 0) : box->Hide();
  return exists;
}

}  // namespace

COMPONENT(ET_UI, QivUpdater) {
  FIELDS(timerText, currentTierBox, lockedTierBox1, lockedTierBox2, pos1, pos2, pos3, pos4, rewardPos);
  OPERATIONS(Close);
}

void ET_UI::Show() {
  Countdown::Show(timerText, EndlessTreasureManager::Instance()->RemainingTime());
  SlideIn(currentTierBox, pos1, 0, 0.25f);
  SlideIn(lockedTierBox1, pos2, 1, 0.5f);
  SlideIn(lockedTierBox2, pos3, 2, 0.75f);
}

// In the panel's own units, because the panel is still growing.
void ET_UI::SlideIn(const Ref<ET_Box>& box, const Ref<GameObject>& slot, int ahead, float seconds) {
  box->gameObject->SetLocalPosition(slot->LocalPosition() + Vector3(1000, 0, 0));
  if (ShowTier(box, ahead)) StartOwnedTask(mover(box, slot, seconds, false));
}

Task<> ET_UI::mover(Ref<ET_Box> box, Ref<GameObject> target, float seconds, bool refresh) {
  co_await Seconds(0.15);
  Tween& slide = Tween::MoveLocal(box->gameObject, target->LocalPosition(), seconds).Ease(Easing::OutQuad);
  // The task ends while the box is still sliding, so Refresh hangs on the end of the tween.
  if (refresh) slide.OnComplete({this, &ET_UI::Refresh});
}

// The last box that moves brings the refresh.
void ET_UI::moveToFirst() {
  constexpr float seconds = 0.35f;
  // The manager already stands at the new tier here. At tier 24 of 25 one box follows:
  // lockedTierBox2 brings the refresh, and the freed box stays hidden.
  const int following = ET_Constants::Tiers() - EndlessTreasureManager::Instance()->CurrentTier();
  currentTierBox->Hide();
  currentTierBox->gameObject->SetLocalPosition(pos4->LocalPosition());
  StartOwnedTask(mover(lockedTierBox1, pos1, seconds, following == 0));
  if (following == 0) return lockedTierBox2->Hide();
  StartOwnedTask(mover(lockedTierBox2, pos2, seconds, following == 1));
  if (following > 1) StartOwnedTask(mover(currentTierBox, pos3, seconds, true));
}

void ET_UI::Refresh() {
  // Filled under the old names: lockedTierBox1 now lies at pos1 and takes the current tier. The
  // two swaps then turn the boxes A, B, C into B, C, A.
  ShowTier(lockedTierBox1, 0);
  ShowTier(lockedTierBox2, 1);
  ShowTier(currentTierBox, 2);
  std::swap(currentTierBox, lockedTierBox1);
  std::swap(lockedTierBox1, lockedTierBox2);
}

void ET_UI::QivUpdate() {
  const TimeSpan left = EndlessTreasureManager::Instance()->RemainingTime();
  Countdown::Show(timerText, left);
  if (left.TotalSeconds() <= 1) Close();
}

void ET_UI::Close() {
  // QivUpdate may call again while the panel is closing; only the first call gets through.
  if (std::exchange(closing, true)) return;
  gameObject->Get<PlaneTweener>()->CloseDestroy(
      {EndlessTreasureManager::Instance(), &EndlessTreasureManager::ClosePopUp});
}
