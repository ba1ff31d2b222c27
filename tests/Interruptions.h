#pragma once

#include <functional>
#include <ostream>
#include <string>

#include "Player.h"

// A way to a prize or a purchase that nothing may spoil. It is played once to its end. Then the game is killed in each
// of its phases, is quit, has the back key pressed, and everything tapped twice; each time it starts again and comes
// back to the map, where the player must own either what they did before the flow or what they did after it. A watched
// video is part of that. A feature lists its flows in a test file of its own:
//   INTERRUPT(Chest, {.name = "Claim", .open = OpenChestPopup, .play = ClaimAndWatch, .gain = "Bomb +2, coins +50"},
//                    {.name = ...});
struct Flow {
  std::string name;  // letters and digits
  int level = 12;    // the highest; few things greet such a player
  // On the title: dates, records, coins, and LetGreet for a feature with a row in Greetings.cpp.
  std::function<void(Player&)> prepare = {};
  // From the map's open curtain up to the tap that decides. Nothing breaks in here.
  std::function<void(Player&)> open = {};
  // From that tap until everything is given and shown.
  std::function<void(Player&)> play = {};
  // What changes of Player::Holds, by name; left empty for a prize that is drawn.
  std::string gain = {};
  // The feature's own state, which must change together with the holdings: "won" or "collected". It is asked after each
  // step and after each new start, so it reads managers and preferences, never a screen.
  std::function<std::string()> record = {};
  // A third of the cost, for a flow that differs from another one in its amounts only.
  bool killsOnly = false;
};

// What went wrong, a line each.
std::string Interrupt(const Flow& flow);

inline void PrintTo(const Flow& flow, std::ostream* to) { *to << flow.name; }

#define INTERRUPT_ALL(Feature, flows)                                  \
  class Feature##Interrupted : public testing::TestWithParam<Flow> {}; \
  TEST_P(Feature##Interrupted, NothingLostNothingTwice) {              \
    const std::string faults = Interrupt(GetParam());                  \
    EXPECT_TRUE(faults.empty()) << faults;                             \
  }                                                                    \
  INSTANTIATE_TEST_SUITE_P(, Feature##Interrupted, testing::ValuesIn(flows), testing::PrintToStringParamName())
#define INTERRUPT(Feature, ...) INTERRUPT_ALL(Feature, (std::vector<Flow>{__VA_ARGS__}))
