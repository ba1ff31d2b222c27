#pragma once

#include "core/QivSingleton.h"
#include "economy/BoostType.h"

// Each newest level that the player wins gives him a crown, up to three, and the next one begins with a boost for each.
// A lost level takes them all.
class CrownRushManager : public QivSingleton<CrownRushManager> {
 public:
  static constexpr int MAX_STREAK = 3;
  static constexpr const char* PP_KEY_CURRENT_STREAK = "CrownRushManager.PP_KEY_CURRENT_STREAK";
  static constexpr const char* PP_KEY_INTRO_SHOWN = "CrownRushManager.PP_KEY_INTRO_SHOWN";

  bool IsCrownRushIntroShown = false;                   // crowns count only for players who know about them
  bool IsStreakChanged = false, IsStreakReset = false;  // and the map hasn't told yet
  int CrownRushCurrentStreak = 0;
  int OldCrownRushStreak = 0;  // before the last loss

  static bool IsCrownRushAvailable();
  static bool IsUnlocked();
  // Only while the play dialog was last open for the newest level.
  bool IsLive() const;  // in the level that was chosen last
  bool IsLiveIn(int level) const;
  bool IsStreakAvailable() const { return IsLive() && CrownRushCurrentStreak > 0; }
  int GetCurrentCrownLevel() const { return IsLive() ? CrownRushCurrentStreak : -1; }
  int GetCrowns() const { return CrownRushCurrentStreak; }
  bool IsIntroShown() const { return IsCrownRushIntroShown; }
  void SetIntroShown(bool shown);

  bool CanShowCrownRushInfo() const;
  void PopUpShownForStreakChange() { IsStreakChanged = IsStreakReset = false; }

  void CrownRushLevelUP();
  void Reset();
  List<BoostType> GetBoostForCurrentLevel() const;
  void SaveLocal() const;

  void Init() override;

  // Nothing in the game calls this yet.
  bool IsStreatResetToZero() const { return IsStreakReset; }

 private:
  static int GetCrownRushLevel();
  void TakeOverStreak();
};
