#pragma once

#include <functional>
#include <string>

#include "engine/base/Lists.h"
#include "engine/base/ProcessState.h"

// A window of the layer itself over the game, in place of what a phone shows there: a full-screen ad, the store, a
// login. The game is paused under it and goes on when it closes. For its first half second it takes no answer from the
// player, whose second tap was meant for the game.
class Cover {
 public:
  std::string title;
  std::string message;
  List<std::string> buttons;
  float countdown = 0;  // seconds of real time after which it closes by itself; 0 is never
  bool pausesGame = true;
  bool fillsScreen = false;  // as ads do; a cross in the corner closes it
  bool mustChoose = false;   // else the back key closes it as the cross or the last button does

  // The button that closed the window, by its place in the list, or `timeUp`.
  static constexpr int timeUp = -1;
  using Answer = std::function<void(int button)>;

  // One that is asked for while another is open comes after it. The answer arrives in the next step of the game, in
  // order with whatever else services have reported meanwhile.
  static void Show(Cover cover, Answer answer);
  static bool IsOpen();

  // Answers every cover at once, without a window and without a pause. None brings the windows back.
  static void AnswerBy(std::function<int(const Cover&)> script);

  // For the step: counts down. While the game is paused it also follows the fingers and the keys.
  static void RunStep(double real);
  // Before the game can hear of the back key.
  static void TakeBackKey();
  static void RunPausedStep(double real);
};
