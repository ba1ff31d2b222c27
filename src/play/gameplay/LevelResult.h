#pragma once

template <class T>
class Members;

// What a won level brings, booked in one step when the result shows. From the goal on it is kept on the device: a game
// that ends while the last shots burst books it at its next start.
struct LevelResult {
  static void Describe(Members<LevelResult>& members);
  static constexpr int FIRST_WIN_GEMS = 50;

  int Level = 0;
  int Score = 0;
  int Stars = 0;
  bool IsFirstTry = false;  // and the newest level
  int Keys = 0, Coins = 0;  // that its fruits hid for an event

  void Keep() const;
  // Tells whether it has unlocked the next level.
  bool Book() const;

  static bool IsKept();
  static void BookKept();
};
