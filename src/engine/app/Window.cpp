/*
 * Puts the finished picture into an SDL window and passes the player's input on to the game.
 * HasDisplay starts SDL's video part, Open makes the window on top of it, and the destructor takes
 * both down again. Show copies pixels to the window's surface, and ReportEvents empties SDL's
 * queue into App, Touches, Keys and Typing. Both rest on Frame, which says where the picture lies,
 * so what is drawn and what is touched agree. The flag needsAll links them too: events set it, and
 * the next Show that gets a surface redraws everything and clears it.
 */
#include "engine/app/Window.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cmath>

#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/input/Keys.h"
#include "engine/input/Touches.h"
#include "engine/input/Typing.h"

namespace engine {
namespace {

constexpr struct {
  SDL_Scancode code;
  Key key;
} watchedKeys[] = {{SDL_SCANCODE_ESCAPE, Key::Back},
                   {SDL_SCANCODE_AC_BACK, Key::Back},
                   {SDL_SCANCODE_H, Key::H},
                   {SDL_SCANCODE_V, Key::V}};

constexpr struct {
  SDL_Keycode code;
  EditKey key;
} editKeys[] = {{SDLK_BACKSPACE, EditKey::Backspace}, {SDLK_DELETE, EditKey::Delete}, {SDLK_LEFT, EditKey::Left},
                {SDLK_RIGHT, EditKey::Right},         {SDLK_HOME, EditKey::Home},     {SDLK_END, EditKey::End},
                {SDLK_RETURN, EditKey::Enter},        {SDLK_KP_ENTER, EditKey::Enter}};

void ReportKey(const SDL_KeyboardEvent& event) {
  for (const auto& edit : editKeys) {
    // Editing keys go by the symbol on the keyboard's layout and act again on each repeat, so a
    // held Backspace goes on deleting. The watched keys below go by their position and skip
    // repeats.
    if (edit.code == event.keysym.sym && event.type == SDL_KEYDOWN) Typing::Press(edit.key);
  }
  for (const auto& watched : watchedKeys) {
    if (watched.code != event.keysym.scancode) continue;
    if (watched.key != Key::Back && Typing::Target()) continue;  // a letter of a text
    if (event.type == SDL_KEYDOWN && event.repeat) continue;
    if (event.type == SDL_KEYDOWN) {
      Keys::Press(watched.key);
    } else {
      Keys::Release(watched.key);
    }
  }
}

// Small enough for the screen, in the picture's own shape.
SDL_Rect FirstSize(int width, int height) {
  SDL_Rect room;
  float scale = 1;
  if (SDL_GetDisplayUsableBounds(0, &room) == 0) {
    // The factor 0.94 leaves a margin on the screen, and the 1 keeps the window from growing
    // beyond the picture.
    scale = std::min({1.0f, 0.94f * static_cast<float>(room.w) / width, 0.94f * static_cast<float>(room.h) / height});
  }
  const int shownHeight = std::max(1, static_cast<int>(height * scale));
  // The width is rounded up. A picture of 720 by 1280 on a usable 1920 by 1080 gets scale 0.793,
  // so height 1015 and width 571, from 570.94.
  return {0, 0, (width * shownHeight + height - 1) / height, shownHeight};
}

std::unique_ptr<Window> NoWindow(const std::string& why) {
  Log::Warning("No window can be opened: " + why);
  return nullptr;
}

}  // namespace

bool Window::HasDisplay() {
  // Video that already runs is not started a second time, so a single SDL_QuitSubSystem ends it.
  if (SDL_WasInit(SDL_INIT_VIDEO)) return true;
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a finger is reported once
  SDL_SetHint(SDL_HINT_VIDEO_MINIMIZE_ON_FOCUS_LOSS, "0");
  // X11 comes first, since it needs no graphics driver. Wayland can't work without that folder, and would complain on
  // the terminal.
  if (!SDL_GetHint(SDL_HINT_VIDEODRIVER)) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, SDL_getenv("XDG_RUNTIME_DIR") ? "x11,wayland,kmsdrm" : "x11,kmsdrm");
  }
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
  // The driver is known only after the start, and the hint below must be set before Open asks for
  // the window's surface.
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  // The picture is ready, so a graphics driver only costs memory; but Wayland shows nothing without one.
  if (driver == "x11") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
  if (driver != "offscreen") return true;
  // The offscreen driver starts without any screen, so it counts as no display and is shut down
  // again.
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  return false;
}

std::unique_ptr<Window> Window::Open(const std::string& title, int width, int height) {
  if (!HasDisplay()) return NoWindow("there is no display");
  const SDL_Rect size = FirstSize(width, height);
  SDL_Window* const made = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.w,
                                            size.h, SDL_WINDOW_RESIZABLE);
  // Asking for the surface here tests whether plain pixels can be shown at all. The new Window
  // takes over both the SDL window and the running video part.
  if (made && SDL_GetWindowSurface(made)) return std::unique_ptr<Window>(new Window(made, width, height));
  const std::string why = made ? "it would show nothing without a graphics driver" : SDL_GetError();
  if (made) SDL_DestroyWindow(made);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  return NoWindow(why);
}

Window::Window(SDL_Window* window, int width, int height) : window(window), width(width), height(height) {}

// The window goes first, since it lives in the video part that is shut down after it.
Window::~Window() {
  SDL_DestroyWindow(window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Rect Window::Frame() const {
  int w, h;
  SDL_GetWindowSize(window, &w, &h);
  const auto windowWidth = static_cast<float>(w), windowHeight = static_cast<float>(h);
  // The smaller factor lets the whole picture fit. In a window of 1000 by 1280, a picture of 720
  // by 1280 keeps scale 1 and gets a bar of 140 on each side.
  const float scale = std::min(windowWidth / PictureSize().x, windowHeight / PictureSize().y);
  const Vector2 size = PictureSize() * scale;
  return {(windowWidth - size.x) / 2, (windowHeight - size.y) / 2, size.x, size.y};
}

Vector2 Window::OnPicture(float x, float y) const {
  const Rect frame = Frame();
  // Turns y around, since the picture's y runs up: the frame's upper edge becomes the picture's
  // height, its lower edge 0. A point on a bar gives a place outside the picture.
  return {(x - frame.x) / frame.width * PictureSize().x, (1 - (y - frame.y) / frame.height) * PictureSize().y};
}

void Window::SetIcon(const std::string& file) {
  const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> icon(IMG_Load(file.c_str()), SDL_FreeSurface);
  if (icon) SDL_SetWindowIcon(window, icon.get());
}

void Window::Show(const Pixels& picture, const std::vector<Area>& changed) {
  if (changed.empty() && !needsAll) return;
  // Fetched anew each time, because SDL makes the old surface invalid when the window changes its
  // size.
  SDL_Surface* surface = SDL_GetWindowSurface(window);
  if (!surface) {  // hidden, or between two sizes
    // The areas of this call are lost, so the next call must draw everything.
    needsAll = true;
    return;
  }
  // Where the window's pixels are laid out like the picture's, the picture takes the window's
  // format and needs no conversion. Otherwise SDL converts from RGB888.
  const Uint32 format = surface->format->BytesPerPixel == 4 && surface->format->Rmask == 0xff0000
                            ? surface->format->format
                            : static_cast<Uint32>(SDL_PIXELFORMAT_RGB888);
  // Only wraps the picture's memory without copying it, so the picture must outlive this call. The
  // stride counts pixels, SDL wants bytes.
  const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> from(
      SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint32_t*>(picture.Row(0)), picture.width, picture.height, 32,
                                         picture.stride * 4, format),
      SDL_FreeSurface);
  // Without this, a format with alpha would be blended with what the window showed before.
  SDL_SetSurfaceBlendMode(from.get(), SDL_BLENDMODE_NONE);
  const Rect frame = Frame();
  // A pixel that the picture fills in part belongs to it: else a window of nearly its shape has a black edge.
  const auto filled = [](float length) { return static_cast<int>(std::ceil(length - 0.01f)); };
  // In a window of 571 by 1015 the frame is 570.94 wide and begins at 0.03. Here it begins at 0
  // and takes all 571 columns.
  const SDL_Rect whole{static_cast<int>(frame.x), static_cast<int>(frame.y), filled(frame.width), filled(frame.height)};
  std::vector<SDL_Rect> shown;
  if (needsAll) SDL_FillRect(surface, nullptr, 0);
  if (whole.w == width && whole.h == height) {
    for (const Area& area : needsAll ? std::vector<Area>{{0, 0, width, height}} : changed) {
      SDL_Rect part{area.left, area.top, area.right - area.left, area.bottom - area.top};
      // SDL clips this rectangle to what it really drew, and the clipped one is then used for the
      // update below.
      SDL_Rect& to = shown.emplace_back(whole.x + part.x, whole.y + part.y, part.w, part.h);
      SDL_BlitSurface(from.get(), &part, surface, &to);
    }
  } else {
    // Once scaled, a pixel also colours its neighbours, so any change redraws the whole picture.
    SDL_Rect& to = shown.emplace_back(whole);
    // The linear stretch demands the same format on both sides.
    if (surface->format->format == format) {
      SDL_SoftStretchLinear(from.get(), nullptr, surface, &to);
    } else {
      SDL_BlitScaled(from.get(), nullptr, surface, &to);
    }
  }
  if (needsAll) {
    SDL_UpdateWindowSurface(window);
  } else {
    SDL_UpdateWindowSurfaceRects(window, shown.data(), static_cast<int>(shown.size()));
  }
  needsAll = false;
}

void Window::ReportEvents() {
  constexpr int mouse = 0;
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    // SDL gives a finger's place as a share of the window from 0 to 1, so it is multiplied by the
    // size first. Only finger events may call this.
    const auto fingerPlace = [&] {
      int w, h;
      SDL_GetWindowSize(window, &w, &h);
      return OnPicture(event.tfinger.x * static_cast<float>(w), event.tfinger.y * static_cast<float>(h));
    };
    const auto mousePlace = [&](int x, int y) { return OnPicture(static_cast<float>(x), static_cast<float>(y)); };
    // One more than SDL's id, so that finger 0 is not taken for the mouse.
    const int finger = static_cast<int>(event.tfinger.fingerId) + 1;
    // The black bars lie outside the phone. The margin is for pixels that the picture fills in part.
    const auto press = [&](Vector2 place, int pressing) {
      const Rect phone{-2, -2, PictureSize().x + 4, PictureSize().y + 4};
      if (phone.Contains(place)) Touches::Press(place, pressing);
    };
    switch (event.type) {
      case SDL_QUIT:
        App::AskToQuit();
        break;
      case SDL_APP_LOWMEMORY:
        App::LowMemory();
        break;
      case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) App::Pause();
        if (event.window.event == SDL_WINDOWEVENT_RESTORED) App::Resume();
        if (event.window.event == SDL_WINDOWEVENT_EXPOSED || event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
          needsAll = true;
        }
        break;
      case SDL_MOUSEBUTTONDOWN:
        if (event.button.button == SDL_BUTTON_LEFT) press(mousePlace(event.button.x, event.button.y), mouse);
        break;
      case SDL_MOUSEMOTION:
        // Moves are not held to the phone's area, so a drag goes on across the bars.
        if (event.motion.state & SDL_BUTTON_LMASK) Touches::Move(mousePlace(event.motion.x, event.motion.y), mouse);
        break;
      case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT) Touches::Release(mouse);
        break;
      case SDL_FINGERDOWN:
        press(fingerPlace(), finger);
        break;
      case SDL_FINGERMOTION:
        Touches::Move(fingerPlace(), finger);
        break;
      case SDL_FINGERUP:
        Touches::Release(finger);
        break;
      case SDL_KEYDOWN:
      case SDL_KEYUP:
        ReportKey(event.key);
        break;
      case SDL_TEXTINPUT:
        Typing::Text(event.text.text);
        break;
      default:
        break;
    }
  }
}

}  // namespace engine
