/*
 * Plays a small scene through the Driver as a player would, addressing objects by name, and checks
 * which taps it refuses and what outlives a restart. The expected messages and paths belong to the
 * scene in the content folder, so both have to change together.
 */
#include "Driver.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Button.h"
#include "engine/world/Time.h"

namespace {

// Turns a refusal into its message; an empty result means that the call threw nothing.
std::string WhatFails(const std::function<void()>& call) {
  try {
    call();
  } catch (const std::exception& error) {
    return error.what();
  }
  return "";
}

TEST(DriverTest, TapsOnlyWhatAFingerReaches) {
  Driver game({.content = "tests/engine/data"});
  EXPECT_EQ(WhatFails([&] { game.Tap("Popup/Close"); }), "Canvas.Popup.Close is not active");
  EXPECT_EQ(WhatFails([&] { game.Tap("Shut"); }), "there is no object \"Shut\"");
  game.Tap("Open");
  EXPECT_TRUE(game.Find("Popup")->IsActive());
  EXPECT_EQ(WhatFails([&] { game.Tap("Open"); }), "Canvas.Open is covered by Canvas.Popup");
  game.Get<Button>("Close")->interactable = false;
  EXPECT_EQ(WhatFails([&] { game.Tap("Close"); }), "Canvas.Popup.Close is not interactable");
  game.Get<Button>("Close")->interactable = true;
  game.Tap("Close");
  EXPECT_FALSE(game.Find("Popup")->IsActive());
  EXPECT_TRUE(game.CanTap("Canvas/Open"));
}

TEST(DriverTest, ARestartKeepsWhatTheDeviceKeeps) {
  Driver game({.content = "tests/engine/data"});
  game.SetDate(DateTime(2024, 5, 1, 12, 0, 0, DateKind::Utc));
  game.SetZone(TimeSpan(2, 0, 0));
  Preferences::SetInt("lives", 4);
  game.Tap("Open");
  game.Run(10);
  EXPECT_NEAR(Time::Real(), 10, 0.2);
  game.Restart();
  EXPECT_EQ(Preferences::GetInt("lives"), 4);
  EXPECT_FALSE(game.Find("Popup")->IsActive());
  EXPECT_LT(Time::Real(), 0.2);
  // Noon UTC plus two hours of zone plus the ten seconds run: the clock goes on over the restart,
  // while Time::Real starts anew.
  EXPECT_EQ(DateTime::Now().ToText("yyyy-MM-dd HH:mm:ss"), "2024-05-01 14:00:10");

  Log::Message("hello");
  EXPECT_EQ(game.ReadLog(), "hello\n");
  EXPECT_EQ(game.ReadLog(), "");
  EXPECT_NE(WhatFails([&] { game.RunUntil([] { return false; }, 1); }), "");
}

}  // namespace
