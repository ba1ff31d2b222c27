/*
 * Passes moments of a level from whoever reports them to whoever subscribed, without either
 * knowing the other. Each moment has its own private static event, reached through a method to
 * subscribe, one to unsubscribe and one that raises it with its value.
 */
#pragma once

// Declaring the enum is enough to pass it by value; code that names a certain boost needs the full
// definition.
enum class BoostType;

// Moments of a level that offers may listen to. Nothing in the game raises any of them yet: levels tell their news
// through LevelNews, and a win must count once.
class InGameEventsNotifier {
 public:
  // The events belong to the class and not to a level, so a listener that goes away should
  // unsubscribe with the handler it gave.
  static void SubscribeToBoosterUse(const Action<BoostType>& handler) { BoosterUsed->AddOnce(handler); }
  static void UnsubscribeToBoosterUse(const Action<BoostType>& handler) { BoosterUsed->Remove(handler); }
  static void OnBoosterUsed(BoostType boost) { BoosterUsed->Raise(boost); }

  static void SubscribeToLevelStart(const Action<>& handler) { LevelStart->AddOnce(handler); }
  static void UnsubscribeToLevelStart(const Action<>& handler) { LevelStart->Remove(handler); }
  static void OnLevelStart() { LevelStart->Raise(); }

  static void SubscribeToLevelWon(const Action<int>& handler) { LevelWon->AddOnce(handler); }
  static void UnsubscribeToLevelWon(const Action<int>& handler) { LevelWon->Remove(handler); }
  static void OnLevelWon(int stars) { LevelWon->Raise(stars); }

  static void SubscribeToLevelWonInFirstTry(const Action<int>& handler) { LevelWonInFirstTry->AddOnce(handler); }
  static void UnsubscribeToLevelWonInFirstTry(const Action<int>& handler) { LevelWonInFirstTry->Remove(handler); }
  // Does not raise LevelWon as well. Whoever reports a first-try win and wants both groups told
  // must call both methods.
  static void OnLevelWonInFirstTry(int stars) { LevelWonInFirstTry->Raise(stars); }

  static void SubscribeToLevelLost(const Action<>& handler) { LevelLose->AddOnce(handler); }
  static void UnsubscribeToLevelLost(const Action<>& handler) { LevelLose->Remove(handler); }
  static void OnLevelLost() { LevelLose->Raise(); }

  // The number is a level here but stars for the wins. Both are plain ints, so the compiler does
  // not notice a handler given to the wrong event.
  static void SubscribeToGoldPinCollect(const Action<int>& handler) { GoldPinCollected->AddOnce(handler); }
  static void UnsubscribeToGoldPinCollect(const Action<int>& handler) { GoldPinCollected->Remove(handler); }
  static void OnGoldPinCollected(int level) { GoldPinCollected->Raise(level); }

  static void SubscribeToWinLoseMenuShown(const Action<>& handler) { WinLoseMenuShown->AddOnce(handler); }
  static void UnsubscribeToWinLoseMenuShown(const Action<>& handler) { WinLoseMenuShown->Remove(handler); }
  static void OnWinLoseMenuShown() { WinLoseMenuShown->Raise(); }

 private:
  static inline Static<Event<BoostType>> BoosterUsed;
  static inline Static<Event<>> LevelStart;
  static inline Static<Event<int>> LevelWon, LevelWonInFirstTry;
  static inline Static<Event<>> LevelLose;
  static inline Static<Event<int>> GoldPinCollected;
  static inline Static<Event<>> WinLoseMenuShown;
};
