#pragma once

#include <map>
#include <random>

#include "PlayedMap.h"

// Plays the game as its players do: goes on from whatever screen shows, chooses boosts, and aims with the game's own
// prediction of where a shot will land.
class Player : public PlayedMap {
 public:
  using PlayedMap::PlayedMap;

  // Does what comes next on the screen, and lets some time pass.
  void GoOn();
  // Goes on until it is so.
  void PlayUntil(const std::function<bool()>& condition, double atMostSeconds);
  // Taps and drags anywhere, with a liking for buttons, presses back, leaves the game for a moment, begins levels anew,
  // and lets the love tale end while he plays it.
  void ActWildly(std::mt19937& chance);

  // Closes whatever greets the player on the map.
  void CloseGreetings();
  // The map shows, and nothing is open or on its way.
  bool IsMapFree() const;
  // The paths of the map's event buttons, errands and tabs.
  std::vector<std::string> DoorsOfMap() const;
  // Each does nothing unless its screen is open.
  void JoinClan();
  void WatchQuestVideos();
  // Scrolls there first.
  void TapOnMap(const std::string& path);
  // Presses back a few times, and tells whether that has led to the free map.
  bool BackOut();

  // From the title on, as somebody who has come so far.
  void SkipTo(int level);

  static bool IsReady();
  // All that must never be lost or given twice, by name; the game must be ready. What runs out is counted in minutes
  // from `since` to its end, in fives.
  using Holdings = std::map<std::string, int64_t>;
  static Holdings Holds(DateTime since);
  // The same as a text.
  static std::string Belongings();
  static bool IsLevelRunning();
  // Whether the player has any choice now: a shot or a button.
  bool CanGoOn() const;
  int Losses() const { return losses; }
  // What shows, for whoever wonders why nothing goes on.
  std::string Situation() const;

 private:
  bool PointsAtPiggyBank() const;
  void WaitForOpenMap();
  void RestartLevel(double pause);
  bool TapFirst();
  bool WaitForLives();
  bool ChooseBoost();
  bool LeaveOtherPage();
  void ScrollTowards(const std::string& path);
  bool EnterLevelOnMap();
  void Shoot();
  void Paint();

  const char* lastWay = "nothing";
  int losses = 0;
  int dialogs = 0;
  int waysIntoLevels = 0;
  int lastShotsLeft = 0;
  int freeShots = 0;           // in a row
  bool isBoostChosen = false;  // for the next level
  bool hasSwapped = false;     // since the last shot
};
