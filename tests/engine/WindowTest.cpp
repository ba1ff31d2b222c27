/*
 * Runs the window on SDL's dummy video driver and checks what it draws and which input and
 * lifecycle signals reach App, Touches and Keys. The fixture keeps both the engine's window and
 * the SDL window behind it. Pictures go in through Show and are read back from the SDL surface,
 * while events are pushed into SDL's queue and take effect once ReportEvents has run.
 */
#include "engine/app/Window.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/input/Keys.h"
#include "engine/input/Touches.h"

namespace {

// A window of the system's stand-in, which nobody sees.
class WindowTest : public testing::Test {
 protected:
  void SetUp() override {
    // The hint has to stand before SDL's video starts, or a real driver could be picked.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
    App::Start({});
    Open(width, height);
  }
  void Open(int pictureWidth, int pictureHeight) {
    // The old window goes first, so that the search by id below cannot find it in place of the new
    // one.
    window.reset();
    window = engine::Window::Open("Test", pictureWidth, pictureHeight);
    ASSERT_TRUE(window);
    system = SDL_GetWindowFromID(1);
    // SDL counts window ids upwards, so a window that is not the first has a higher id than 1.
    for (Uint32 id = 2; !system && id < 100; id++) system = SDL_GetWindowFromID(id);
    ASSERT_TRUE(system);
  }
  void TearDown() override {
    window.reset();
    App::Quit();
    SDL_ResetHint(SDL_HINT_VIDEODRIVER);
  }

  void Report(SDL_Event event) {
    SDL_PushEvent(&event);
    window->ReportEvents();
  }
  void Report(SDL_WindowEventID what) {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = static_cast<Uint8>(what);
    Report(event);
  }
  // The pitch is in bytes and a pixel takes four: with a pitch of 400, the point (50, 150) is at
  // index 150 * 400 / 4 + 50 = 15050. The mask drops the top byte, which holds no colour.
  uint32_t ShownAt(int x, int y) const {
    const SDL_Surface* surface = SDL_GetWindowSurface(system);
    return static_cast<const uint32_t*>(surface->pixels)[y * surface->pitch / 4 + x] & 0xffffff;
  }

  static constexpr int width = 100, height = 200;
  std::unique_ptr<engine::Window> window;
  SDL_Window* system = nullptr;
};

TEST_F(WindowTest, ShowsThePictureAtAnySize) {
  engine::Pixels picture(width, height);
  for (int y = 0; y < height; y++) std::fill_n(picture.Row(y), width, y < height / 2 ? 0xffff0000 : 0xff0000ff);
  window->Show(picture, {{0, 0, width, height}});
  EXPECT_EQ(ShownAt(50, 50), 0xff0000u);
  EXPECT_EQ(ShownAt(50, 150), 0x0000ffu);

  std::fill_n(picture.Row(50), width, 0xff00ff00);
  // The numbers are edges, not sizes: columns 20 to 39 of row 50. The whole row is green in the
  // picture, but column 50 must stay red because it was not reported as changed.
  window->Show(picture, {{20, 50, 40, 51}});
  EXPECT_EQ(ShownAt(30, 50), 0x00ff00u);
  EXPECT_EQ(ShownAt(50, 50), 0xff0000u);

  SDL_SetWindowSize(system, 400, 400);  // the picture takes the middle half
  window->ReportEvents();
  // No part is named as changed, yet after a new size the whole picture has to be drawn again.
  window->Show(picture, {});
  EXPECT_EQ(ShownAt(50, 200), 0x000000u);
  EXPECT_EQ(ShownAt(200, 150), 0xff0000u);
  EXPECT_EQ(ShownAt(200, 250), 0x0000ffu);

  SDL_Event press{};
  press.type = SDL_MOUSEBUTTONDOWN;
  press.button.button = SDL_BUTTON_LEFT;
  press.button.x = 50;  // a black bar, no part of the phone
  press.button.y = 200;
  Report(press);
  // The picture is scaled by 2 and begins at x = 100, so this is its lower left corner. Touches
  // count upwards from there, which gives (0, 0).
  press.button.x = 100;
  press.button.y = 400;
  Report(press);
  Touches::Sample();
  ASSERT_EQ(Touches::Count(), 1);
  EXPECT_EQ(Touches::Pointer(), Vector2(0, 0));
}

TEST_F(WindowTest, APictureThatIsTooTallForTheScreenFillsItsWindow) {
  for (const int wide : {540, 561, 720}) {
    Open(wide, 1000);
    engine::Pixels picture(wide, 1000);
    for (int y = 0; y < 1000; y++) std::fill_n(picture.Row(y), wide, 0xffff0000);
    window->Show(picture, {{0, 0, wide, 1000}});
    int w, h;
    SDL_GetWindowSize(system, &w, &h);
    EXPECT_LT(h, 1000);
    // Bottom left and top right corner must both be red, so rounding may leave no black line at an
    // edge.
    EXPECT_EQ(ShownAt(0, h - 1), 0xff0000u) << wide;
    EXPECT_EQ(ShownAt(w - 1, 0), 0xff0000u) << wide;
  }
}

TEST_F(WindowTest, PausesWhileHiddenAndQuitsWithoutAPause) {
  Report(SDL_WINDOWEVENT_MINIMIZED);
  EXPECT_TRUE(App::IsPaused());
  Report(SDL_WINDOWEVENT_RESTORED);
  EXPECT_FALSE(App::IsPaused());
  SDL_Event event{};
  event.type = SDL_QUIT;
  Report(event);
  EXPECT_TRUE(App::WantsToQuit());
  EXPECT_FALSE(App::IsPaused());
}

TEST_F(WindowTest, EscapeIsTheBackKey) {
  SDL_Event event{};
  event.type = SDL_KEYDOWN;
  event.key.keysym.scancode = SDL_SCANCODE_ESCAPE;
  Report(event);
  Keys::Sample();
  EXPECT_TRUE(Keys::WasPressed(Key::Back));
}

}  // namespace
