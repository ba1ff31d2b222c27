#pragma once

#include "engine/culture/DateTime.h"

// One wager of a weekend: so many levels in a row for so many times the stake.
struct WagerEventData {
  static void Describe(Members<WagerEventData>& members);

  WagerEventData() = default;
  // Of the weekend that is; on other days the record stays without levels.
  WagerEventData(int levels, int multiplier, int entryCost);

  DateTime StartTime, EndTime;
  int CurrentLevel = 0;  // place in the run from 1 on; above MaxLevel once the run is won
  int MaxLevel = 0;      // 0 for a record that is none
  int Attempts = 0;      // failed tries; a level that has begun counts until it is won
  int Multiplier = 0;
  int EntryCost = 0;  // in gems
  bool EndPopupShown = false;
  bool CoolDownPopupShown = false;
  bool IntroShowed = false;
  bool Entered = false;             // the stake of this try is paid
  bool PiggyCoinAvailable = false;  // a part of the lost stake is still to go into the piggy bank
  DateTime CoolDown;                // its end, or the smallest date for none
  bool IsEventEnded = false;        // before its time: all runs are done

  bool IsLive() const;
  bool IsEventOver() const;
  bool IsWon() const { return CurrentLevel > MaxLevel; }
  // Won and not collected yet. No date takes it away.
  bool HasPrize() const { return IsWon() && !IsEventEnded; }
  int Prize() const { return Multiplier * EntryCost; }
  void SetOnCoolDown(DateTime until) { CoolDown = until; }
  void EndNow() { IsEventEnded = true; }
  void MigrateToNewEconomy();
};
