/*
 * Checks the picture that several threads keep up to date against a plain one while a game is
 * being played. CompareAtTimes runs as a task beside the game, refreshes the picture and has
 * CountWrongPixels draw the same list afresh. The two must agree in every pixel, and the first
 * failure ends the task.
 */
#include <gtest/gtest.h>

#include "Player.h"
#include "engine/picture/Screen.h"
#include "engine/picture/ScreenPicture.h"
#include "engine/picture/SharedWork.h"
#include "engine/world/Time.h"

namespace {

// Against the list drawn whole, piece by piece, on this thread alone.
int CountWrongPixels(const engine::ScreenPicture& picture) {
  const engine::Area whole{0, 0, Screen::Width(), Screen::Height()};
  engine::Pixels plain(whole.right, whole.bottom);
  for (int y = 0; y < whole.bottom; y++) std::fill_n(plain.Row(y), whole.right, 0xff000000);
  engine::Raster raster(picture.Listed(), whole);
  for (const engine::Piece& piece : picture.Listed().pieces) raster.Draw(piece, whole, plain);
  int wrong = 0;
  for (int y = 0; y < whole.bottom; y++) {
    const uint32_t *row = plain.Row(y), *shown = picture.Shown().Row(y);
    if (std::equal(row, row + whole.right, shown)) continue;
    for (int x = 0; x < whole.right; x++) wrong += row[x] != shown[x];
  }
  return wrong;
}

Task<> CompareAtTimes(int* compared) {
  while (!testing::Test::HasFailure()) {
    co_await EndOfFrame();
    // Lets through the steps whose remainder is 0 to 3, for example 80 to 83, and skips the next
    // 36.
    if (Time::Steps() % 40 > 3) continue;  // some in a row, so that the later ones change little
    engine::ScreenPicture::Get().Refresh();
    EXPECT_EQ(CountWrongPixels(engine::ScreenPicture::Get()), 0) << "in step " << Time::Steps();
    ++*compared;
  }
}

TEST(DrawnPlayTest, ManyThreadsThatDrawOnlyWhatChangedAndShowsMakeTheSamePicture) {
  int compared = 0;
  Player game({.width = 500, .height = 1000, .prepare = [&] {
                 engine::SharedWork::UseThreads(4);
                 StartFreeTask(CompareAtTimes(&compared));
               }});
  game.SkipTo(130);
  game.PlayUntil(&Player::IsLevelRunning, 120);
  for (const double end = Time::Real() + 12; Time::Real() < end;) game.GoOn();
  // Guards against a test that passes because it compared nothing. At four comparisons in 40
  // steps, more than 80 take over 800 steps.
  EXPECT_GT(compared, 80);
}

}  // namespace
