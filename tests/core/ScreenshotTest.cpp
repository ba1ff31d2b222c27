/*
 * Asks for three pictures within one frame and checks that each subscriber gets its own kind, some
 * frames later, in the size asked for. The camera clears to red, so a single pixel shows where the
 * border ends.
 */
#include <gtest/gtest.h>

#include "core/device/QivScreenshot.h"
#include "engine/app/App.h"
#include "engine/picture/Camera.h"

namespace {

TEST(ScreenshotTest, SubscribersGetOnePictureEach) {
  App::Start({.width = 72, .height = 128, .handDriven = true});
  GameObject* eye = GameObject::Create("Eye");
  eye->tag = "MainCamera";
  eye->Add<Camera>()->clearColor = {1, 0, 0, 1};
  const Ref<QivScreenshot> camera = QivScreenshot::Instance();
  List<Ref<Texture>> whole, framed;
  camera->ScreenshotCompleted.Add([&](Texture* texture) { whole.push_back(texture); });
  camera->ScreenCaptured.Add([&](Texture* texture) { framed.push_back(texture); });

  camera->Capture();
  camera->CaptureScreen(10);
  camera->CaptureScreenPixels({2, 3, 4, 5}, 1);
  App::Step();
  // The picture is not there after one step; whoever subscribes must not count on it at once.
  EXPECT_EQ(whole.Count(), 0);
  App::Step();
  App::Step();
  ASSERT_EQ(whole.Count(), 1);
  EXPECT_EQ(whole[0]->Size(), Vector2(72, 128));
  ASSERT_EQ(framed.Count(), 2);
  // The border is added on both sides: 72 + 2 * 10 = 92 and 128 + 2 * 10 = 148.
  EXPECT_EQ(framed[0]->Size(), Vector2(92, 148));
  EXPECT_EQ(framed[1]->Size(), Vector2(6, 7));
  const std::vector<uint8_t> pixels = framed[1]->Pixels();
  // Row 1, column 1 of a picture 6 wide, at 4 bytes a pixel: byte 28 is its red part.
  EXPECT_EQ(pixels[(6 + 1) * 4], 255);  // the corner inside the border is red
  App::Quit();
}

}  // namespace
