/*
 * Keeps the count of crowns and the intro flag, and stores both whenever one changes. Wins and
 * losses also set flags that tell the map there is news, until PopUpShownForStreakChange() clears
 * them. What the crowns bring depends on IsLive(), so the count can be above 0 while
 * GetCurrentCrownLevel() gives -1.
 */
#include "events/crownrush/CrownRushManager.h"

#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "engine/storage/Preferences.h"
#include "events/keyrush/LiveEventManager.h"
#include "map/MapFlow.h"

void CrownRushManager::Init() {
  QivSingleton::Init();
  // A missing key means that nothing was saved here yet. TakeOverStreak() saves at once, so this
  // branch isn't taken again while the key exists.
  if (!Preferences::Has(PP_KEY_CURRENT_STREAK)) return TakeOverStreak();
  CrownRushCurrentStreak = std::clamp(Preferences::GetInt(PP_KEY_CURRENT_STREAK), 0, MAX_STREAK);
  IsCrownRushIntroShown = Preferences::GetBool(PP_KEY_INTRO_SHOWN);
}

int CrownRushManager::GetCrownRushLevel() { return LiveEventManager::Instance()->GetCrownRushStreakLevel(); }

// Its count was once kept with the live events, and who had a crown knows about them.
void CrownRushManager::TakeOverStreak() {
  CrownRushCurrentStreak = std::clamp(GetCrownRushLevel(), 0, MAX_STREAK);
  IsCrownRushIntroShown = CrownRushCurrentStreak > 0;
  SaveLocal();
}

void CrownRushManager::SaveLocal() const {
  Preferences::SetInt(PP_KEY_CURRENT_STREAK, CrownRushCurrentStreak);
  Preferences::SetBool(PP_KEY_INTRO_SHOWN, IsCrownRushIntroShown);
}

bool CrownRushManager::IsCrownRushAvailable() { return QivFireConfig::ENABLE_CROWNRUSH(); }

bool CrownRushManager::IsUnlocked() {
  return IsCrownRushAvailable() && UnlockManager::MaxLevelUnlocked() >= UnlockManager::CROWN_RUSH_UNLOCK_LEVEL();
}

bool CrownRushManager::IsLive() const { return IsLiveIn(MapFlow::QueuedLevel); }

bool CrownRushManager::IsLiveIn(int level) const {
  return IsUnlocked() && UnlockManager::MaxLevelUnlocked() == level && IsCrownRushIntroShown;
}

void CrownRushManager::SetIntroShown(bool shown) {
  IsCrownRushIntroShown = shown;
  SaveLocal();
}

bool CrownRushManager::CanShowCrownRushInfo() const {
  // Until the intro is shown this is true at every call, whatever the streak.
  return !IsCrownRushIntroShown || (CrownRushCurrentStreak > 0 && IsStreakChanged) || IsStreakReset;
}

void CrownRushManager::CrownRushLevelUP() {
  // A win with three crowns changes nothing, so there is no news and nothing to save.
  IsStreakChanged = CrownRushCurrentStreak < MAX_STREAK;
  if (!IsStreakChanged) return;
  CrownRushCurrentStreak++;
  SaveLocal();
}

void CrownRushManager::Reset() {
  if (!IsUnlocked()) return;
  OldCrownRushStreak = std::exchange(CrownRushCurrentStreak, 0);
  QivLog::Dbg("Crownrush Resetted!");
  IsStreakReset = true;
  SaveLocal();
}

List<BoostType> CrownRushManager::GetBoostForCurrentLevel() const {
  const List<BoostType> boosts = {BoostType::ThunderBubble, BoostType::Bomb_Board, BoostType::BigBomb_Board};
  const int crowns = std::clamp(GetCurrentCrownLevel(), 0, MAX_STREAK);
  // Two crowns give ThunderBubble and Bomb_Board. The clamp turns -1 into an empty list; without
  // it the end would lie before the beginning.
  return {boosts.begin(), boosts.begin() + crowns};
}
