#include <gtest/gtest.h>

#include "Driver.h"
#include "core/Constants.h"
#include "engine/world/Scenes.h"
#include "services/web/LocalWebServers.h"

namespace {

// Steps from the start to the title, with web servers that answer so.
int StepsToTitle(LocalReply reply) {
  Driver game({.prepare = [&] {
    const auto servers = Service<WebServers>::As<LocalWebServers>();
    for (const char* path : {"/", "/data/", "/location/"}) servers->server.Serve(path, reply);
  }});
  int steps = 0;
  game.RunUntil([&] {
    steps++;
    return Scenes::Active().index == Constants::Levels::MenuScene();
  });
  return steps;
}

TEST(StartTest, TheGameStartsAsFastWithoutANetwork) {
  const int online = StepsToTitle({.body = "{}"});
  EXPECT_EQ(StepsToTitle({.breaksOff = true}), online);
  EXPECT_EQ(StepsToTitle({.delay = 1000}), online);
}

TEST(StartTest, NothingOfTheTitleIsTouchedBehindTheLoadingScreen) {
  Driver game;
  game.RunUntil([&] {
    const bool isLoading = static_cast<bool>(Scenes::FindObject("Loader"));
    for (const char* button : {"Menu/Settings", "Menu/Language"}) {
      if (!game.Find(button)) continue;
      EXPECT_NE(game.CanTap(button), isLoading) << button;
    }
    return Constants::Levels::IsMenu() && !isLoading;
  });
}

}  // namespace
