/*
 * Gives boosts their effect, both as a level begins and while it is played. The first half looks a
 * boost up in one table and from its row starts a visual effect, marks the boost in
 * GameplayController, shows a toast and plays a sound. The second half decides whether a boost
 * would do something now, moves one from the player's stock towards the launcher, and asks
 * GameplayController for the boost's bubble. CanAwardBoost has to be asked before LoadOwn, which
 * doesn't repeat that check.
 */
#include "analytics/LevelPlayMonitor.h"
#include "board/ArrowController.h"
#include "board/bubbles/BubbleIds.h"
#include "economy/BoostManager.h"
#include "economy/boosts/BoostDialogUI.h"
#include "play/gameplay/GameplayController.h"
#include "rewards/quests/QivQuestManager.h"
#include "text/TextStrings.h"
#include "ui/audio/GameAudioManager.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/panels/QivToast.h"

namespace {

using enum BoostType;
using Row = Localization::rowIds;

// The effect is a pointer to a member of the dialog, so a constant table can name objects that
// exist only once there is a dialog. An empty toast means that no text is shown, even when the
// caller asks for one.
struct Award {
  BoostType boost;
  Ref<GameObject> BoostDialogUI::*effect;
  bool changesLevel;
  std::optional<Row> toast;
};
constexpr Award awards[] = {
    {Arrow, &BoostDialogUI::boostPower_Arrow, true, Localization::ID_ARROW_INCREASED},
    {DoubleScore, &BoostDialogUI::boostPower_DoubleScore, true, Localization::ID_DOUBLE_SCORE_DETAILS},
    {ThreeBubbles, &BoostDialogUI::boostPower_ThreeBubble, true, Localization::ID_THREE_BUBBLE_AWARDED},
    {PlusBalls, &BoostDialogUI::boostPower_PlusBalls, true, Localization::ID_PLUS_BALLS_AWARDED},
    {Splash, &BoostDialogUI::boostPower_Splash, true, Localization::ID_SPLASH},
    {ThunderBubble, &BoostDialogUI::boostPower_ThunderBubble, true, {}},
    {Freeze, &BoostDialogUI::boostPower_Freeze, false, {}},
    {Parachute, &BoostDialogUI::boostPower_Parachute, false, {}},
    {SuperBomb, &BoostDialogUI::boostPower_SuperBomb, false, {}},
    {Sheild, &BoostDialogUI::boostPower_Sheild, false, Localization::ID_SHIELD_AWARDED},
    {DoubleCollectiable, &BoostDialogUI::boostPower_DoubleCollectiable, false, Localization::ID_DOUBLE_KEYS_AWARDED},
    {BigBomb_Board, &BoostDialogUI::boostPower_BigBomb, true, {}},
    {Bomb_Board, &BoostDialogUI::boostPower_Bomb, true, {}},
};

// Null for a boost without a row, such as Magic, so callers have to test the result.
const Award* FindAward(BoostType boost) {
  const auto* found =
      std::find_if(std::begin(awards), std::end(awards), [&](const Award& a) { return a.boost == boost; });
  return found == std::end(awards) ? nullptr : found;
}

void ReportUnknown(BoostType boost) { QivLog::Error("Awarding unknown boost: " + EnumName(boost)); }

}  // namespace

// ---- At the start of a level ----

void BoostDialogUI::AwardBoost(BoostType boost, bool showToast) {
  // An unlisted boost ends here with a log line, before any quest or level state has changed.
  const Award* award = FindAward(boost);
  if (!award) return ReportUnknown(boost);
  SpawnPreLevelBoost(boost);
  // Freeze, for example, has false in its row: it gets its effect object and its quest count, but
  // no mark in the level.
  if (award->changesLevel) GameplayController::Instance()->MarkPreLvlBoostActive(boost, true);
  // Only the text about more shots has a number in it.
  if (showToast && award->toast) QivToast::Instance()->Show(TextStrings::GetFmt(*award->toast, 5), 4);
  QivQuestManager::Instance()->BoostUsed(boost);
  if (!myAudio || !GameAudioManager::HasInstance()) return;
  myAudio->Play(GameAudioManager::Instance()->sfxBoosts.prelevelActivation, 1, false);
}

// Marks the level and nothing else: no effect object, toast, quest count or sound, and no look
// into the table.
void BoostDialogUI::AwardCrownrushBoost(BoostType boost) {
  GameplayController::Instance()->MarkPreLvlBoostActive(boost, true);
}

void BoostDialogUI::SpawnPreLevelBoost(BoostType boost) {
  const Award* award = FindAward(boost);
  // The field holds a template that stays as it is; only the copy is destroyed. An empty field
  // just means that nothing is spawned.
  if (award && this->*award->effect) GameObject::Copy(*(this->*award->effect))->Destroy(2);
}

// ---- During a level ----

bool BoostDialogUI::IsGameActive() {
  // Has to come first, because outside a level there may be no controller to ask.
  if (!GameplayController::HasInstance()) return false;
  const auto level = GameplayController::Instance();
  return level->IsGameActive() && level->allLoadingDone && level->HasLoadedBubble();
}

// Whether it would have an effect now.
bool BoostDialogUI::CanAwardBoost(BoostType boost) const {
  // This also makes sure that the controller used below exists.
  if (!IsGameActive()) return false;
  const auto level = GameplayController::Instance();
  switch (boost) {
    case Arrow:
      return level->_shootArrow->CanIncreaseLength();
    case DoubleScore:
    case PlusBalls:
    case Splash:
    case ThunderBubble:
      return !level->IsPreLvlBoostActive(boost);
    case ThreeBubbles:
      return level->CanAwardBonusWaitingBubble();
    case Bomb:
    case Magic:
    case Fireball:
    case Snake:
      // The question is put with the boost's own bubble id, so it is about a ball of the same kind
      // and not about boost balls in general.
      return !level->HasLoadedBoostBall(BubbleIds::GetBoostBubbleId(boost));
    case PeekUp:
      return !level->isPeeking;
    // Boosts without a case, such as Freeze, have no further rule and pass once the level is
    // active.
    default:
      return true;
  }
}

std::string BoostDialogUI::GetBlockingReason(BoostType boost) {
  static const Dictionary<BoostType, Row> reasons = {
      {Arrow, Localization::ID_BOOST_ARROW_WASTE}, {Bomb, Localization::ID_BOOST_BOMB_WASTE},
      {Magic, Localization::ID_BOOST_MAGIC_WASTE}, {PeekUp, Localization::ID_BOOST_PEEK_WASTE},
      {Fireball, Localization::ID_FIREBALL_WASTE}, {Snake, Localization::ID_SNAKE_WASTE}};
  // A boost without a row gives an empty string instead of failing.
  const Row* reason = reasons.Find(boost);
  return reason ? TextStrings::Get(*reason) : std::string();
}

// While another one is on its way it stays in the player's stock.
bool BoostDialogUI::LoadOwn(BoostType boost) {
  if (!GameplayController::Instance()->CanLoadBoostBubble()) return false;
  // Spending stands between the launcher check and the loading: a refusal above costs the player
  // nothing, and an empty stock loads nothing.
  if (!BoostManager::Instance()->SpendBoost(boost, "InLevel")) return false;
  GameplayController::Instance()->LoadOwnBoostBubble(boost, 1.1f);
  return true;
}

void BoostDialogUI::EndWithLevel() {
  if (content->gameObject->IsActive()) ClosePressed();
  GameplayController::Instance()->ReturnOwnBoosts();
}

void BoostDialogUI::SpawingBubble(BoostType boost) { GameplayController::Instance()->LoadBoostBubble(boost, 1.1f); }

void BoostDialogUI::ChangeToBoostBubble(BoostType boost) {
  LevelPlayMonitor::Instance()->BoostUsed(boost);
  QivQuestManager::Instance()->BoostUsed(boost);
  // Leaves before the id lookup, because PeekUp is awarded directly and not as a bubble.
  if (boost == PeekUp) return GameplayController::Instance()->AwardPeekUp();
  const int id = BubbleIds::GetBoostBubbleId(boost);
  if (id < 0) return ReportUnknown(boost);
  GameplayController::Instance()->ConvertToBoostBubble(id);
}
