#pragma once

#include <cstdint>

// The clocks of the game's steps. None of them moves inside a step.
class Time {
 public:
  static constexpr double step = 1.0 / 60;
  static constexpr float fixedStep = 0.02f;  // of game time

  // Game time follows the time scale and stands still at 0.
  static double Game();
  static float Delta();
  // Real time since the start is never scaled.
  static double Real();
  static float RealDelta();
  static double RealSinceSceneLoad();
  static int64_t Steps();

  static float Scale();
  static void SetScale(float scale);

  // For the step: real time moves by `real`, game time by one step at most.
  static void Advance(double real);
  // Real time goes on while the game is paused.
  static void PassPaused(double real);
  static void SceneLoaded();
};
