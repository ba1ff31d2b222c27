/*
 * Checks the delays, button rests and fades of the tween helper, and the layout values derived
 * from the shape of the screen. Frames are driven by hand, and Run steps through them by real
 * time, so stopping the game's time shows which helpers depend on it. Buttons rest in real time,
 * while fades stop with the game.
 */
#include <gtest/gtest.h>

#include "core/helpers/QivTween.h"
#include "core/helpers/QivUILib.h"
#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Time.h"
#include "engine/world/World.h"

namespace {

class TweenTest : public testing::Test {
 protected:
  void SetUp() override { App::Start({.handDriven = true}); }
  void TearDown() override { App::Quit(); }
  static void Run(double seconds) {
    // The small slack keeps a rounding error in the summed frame times from costing an extra
    // frame.
    for (double end = Time::Real() + seconds - 1e-6; Time::Real() < end;) App::Step();
  }
};

TEST_F(TweenTest, AButtonRestsWhileTheGameStandsStill) {
  const Ref<Button> button = GameObject::Create("Play")->Add<Button>();
  const Ref<Button> other = GameObject::Create("Help")->Add<Button>();
  QivTween::Instance()->ButtonInteractable(button, 0);
  // A rest of 0 seconds must leave the button usable.
  EXPECT_TRUE(button->IsInteractable());
  Time::SetScale(0);
  QivTween::Instance()->ButtonInteractable(button, 0.5f);
  QivTween::Instance()->ButtonInteractable(other, 0.5f);
  // Destroyed in the middle of its rest; the end of the rest must cope with a button that is gone.
  other->gameObject->DestroyNow();
  Run(0.4);
  // 0.4 of the 0.5 seconds have passed here, and 0.6 at the next check.
  EXPECT_FALSE(button->IsInteractable());
  Run(0.2);
  EXPECT_TRUE(button->IsInteractable());

  QivTween::Instance()->ButtonInteractable(button, 0.5f);
  button->interactable = false;  // by what the tap has begun
  Run(1);
  // The end of the rest must not switch on a button that other code has switched off in the
  // meantime.
  EXPECT_FALSE(button->IsInteractable());
}

TEST_F(TweenTest, ADelayOutlivesWhoeverAskedForIt) {
  std::string told;
  GameObject* asker = GameObject::Create("Asker");
  QivTween::Instance()->Delay(0.1f, [&] { told += "delay "; });
  // A delay with nothing to call is allowed and must not fail when it ends.
  QivTween::Instance()->Delay(0.1f);
  QivTween::Instance()->DelayFrame([&] { told += "frame "; });
  asker->DestroyNow();
  EXPECT_EQ(told, "");
  App::Step();
  // The frame delay is over after one step, well before the 0.1 seconds.
  EXPECT_EQ(told, "frame ");
  Run(0.2);
  EXPECT_EQ(told, "frame delay ");
}

TEST_F(TweenTest, ACanvasGroupFadesInGameTime) {
  const Ref<CanvasGroup> first = GameObject::Create("First")->Add<CanvasGroup>();
  const Ref<CanvasGroup> second = GameObject::Create("Second")->Add<CanvasGroup>();
  QivTween::Instance()->CrossFadeAlpha(first, 0, 1);
  Run(0.5);
  // From 1 to 0 in one second, so half of it is left after 0.5.
  EXPECT_NEAR(first->alpha, 0.5f, 0.02f);
  Time::SetScale(0);
  Run(0.5);
  EXPECT_NEAR(first->alpha, 0.5f, 0.02f);
  Time::SetScale(1);
  QivTween::Instance()->CrossFadeAlpha(second, 0, 0.2f);
  Run(0.5);
  // There is one fade at a time: starting the second ended the first, which stays where it was
  // although time runs again.
  EXPECT_NEAR(first->alpha, 0.5f, 0.02f);
  EXPECT_EQ(second->alpha, 0);
}

TEST(ScreenTest, TheLayoutFollowsTheShapeOfTheScreen) {
  // The factor runs from 0 at a height of 4/3 of the width to 1 at 16/9 and is held within these
  // limits: the square gives 0 and 2340 by 1080 gives 1. LerpResolution(10, 20) thus gives 10 on
  // the first screen and 20 on the second.
  const struct {
    int width, height;
    float factor;
    QivUILib::ARRange range;
    float offset, board;
  } cases[] = {
      {1536, 2048, 0, QivUILib::ARRange::IPAD_IPHONE, 0, -0.3f},
      {1080, 1920, 1, QivUILib::ARRange::IPAD_IPHONE, 0, -0.3f},
      {1080, 2160, 1, QivUILib::ARRange::MORE_IPHONE, 25, 0.14f},
      {1080, 2340, 1, QivUILib::ARRange::MORE_IPHONE, 40, 0.07f},
      {1000, 1000, 0, QivUILib::ARRange::LOWER_IPAD, 0, 0},
  };
  for (const auto& [width, height, factor, range, offset, board] : cases) {
    SCOPED_TRACE(height);
    // The application is started anew for each shape, as the screen size is given at the start.
    App::Start({.width = width, .height = height, .handDriven = true});
    EXPECT_NEAR(QivUILib::GetMyLerpResolution(), factor, 1e-4f);
    EXPECT_NEAR(QivUILib::LerpResolution(10, 20), 10 + 10 * factor, 1e-3f);
    EXPECT_EQ(QivUILib::ScreenAspectRatio(), range);
    EXPECT_EQ(QivUILib::MinUIOffset(), Vector2(0, offset));
    EXPECT_EQ(QivUILib::MaxUIOffset(), Vector2(0, -offset));
    EXPECT_FLOAT_EQ(QivUILib::BoardAdjustMentValue(), board);
    App::Quit();
  }
}

TEST_F(TweenTest, ARectangleThatWasTurnedOverKeepsAPositiveSize) {
  GameObject* widget = GameObject::Create("Widget");
  widget->MakeRect();
  widget->SetSize({4, 2});
  // The rectangle starts at its upper left corner: 4 by 2 around the origin begins at x = -2, y =
  // 1.
  EXPECT_EQ(QivUILib::GetWorldRect(*widget), (Rect{-2, 1, 4, 2}));
  widget->SetLocalScale({-1, 1, 1});
  Log::Clear();
  // Mirrored, the same corner lies at x = 2. The width stays 4 instead of turning to -4, and the
  // case is logged.
  EXPECT_EQ(QivUILib::GetWorldRect(*widget), (Rect{2, 1, 4, 2}));
  EXPECT_EQ(Log::Lines().size(), 1u);

  const Quaternion turn = QivUILib::Get2DLookAt(*widget, {5, 0, 0});
  // The turn is about the z axis alone, so the widget stays in its plane.
  EXPECT_EQ(turn.x, 0);
  EXPECT_EQ(turn.y, 0);
}

}  // namespace
