/*
 * Opens the story from the title menu and follows the comic's current frame, once at its own pace
 * and once by skipping.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "play/lessons/ComicStripsManager.h"

namespace {

class ComicTest : public testing::Test {
 protected:
  void SetUp() override {
    game.RunUntil([&] { return game.CanTap("Menu/Buttons/Play"); });
    game.Tap("Menu/Story");
    game.RunUntil([&] { return bool(game.Find("Comic")); });
  }
  int Frame() const { return game.Get<ComicStripsManager>("Comic")->currentFrame; }

  Driver game;
};

}  // namespace

TEST_F(ComicTest, EachFrameStaysLongEnoughToBeRead) {
  game.Run(11.5);  // one second until it slides, one to slide, ten to read
  EXPECT_EQ(Frame(), 0);
  game.Run(1);
  EXPECT_EQ(Frame(), 1);
  // The pause before the first slide isn't repeated, so the second frame ends near 12 + 11 = 23
  // seconds: it still shows at 22.5 and has gone by 23.5.
  game.Run(10);
  EXPECT_EQ(Frame(), 1);
  game.Run(1);
  EXPECT_EQ(Frame(), 2);
}

TEST_F(ComicTest, ImpatientReadersComeBackToTheTitleThroughTheLastPicture) {
  for (int frame = 0; frame < 4; frame++) {
    game.RunUntil([&] { return game.CanTap("Buttons/Skip"); });
    EXPECT_EQ(Frame(), frame);
    game.Tap("Buttons/Skip");
    game.Run(0.6);  // the frame is still sliding
  }
  EXPECT_TRUE(game.Find("Versus/Clash")->IsActive());
  EXPECT_FALSE(game.Find("Buttons/Skip")->IsActive());
  game.Run(1.5);
  game.Tap("Buttons/Menu");
  game.RunUntil([&] { return game.CanTap("Menu/Buttons/Play"); }, 5);
}
