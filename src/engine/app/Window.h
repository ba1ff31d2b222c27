#pragma once

#include <memory>
#include <string>

#include "engine/base/Math.h"
#include "engine/picture/Raster.h"

struct SDL_Window;

namespace engine {

// The window on the player's screen. It shows the finished picture at any size, with black bars where the shapes
// differ, and reports what the player does in it.
class Window {
 public:
  static bool HasDisplay();
  // None when there is no display; the log then says so.
  static std::unique_ptr<Window> Open(const std::string& title, int width, int height);
  ~Window();

  // In the window's frame and among the running programs; without such a file it stays the system's own.
  void SetIcon(const std::string& file);
  // The picture has changed there; an empty area draws only what the window has lost.
  void Show(const Pixels& picture, const std::vector<Area>& changed);
  // Hands over what has happened since the last call.
  void ReportEvents();

 private:
  explicit Window(SDL_Window* window, int width, int height);
  Vector2 PictureSize() const { return {static_cast<float>(width), static_cast<float>(height)}; }
  // Where the picture lies in the window, whose y runs down.
  Rect Frame() const;
  Vector2 OnPicture(float x, float y) const;

  SDL_Window* window;
  const int width, height;  // of the picture
  bool needsAll = true;
};

}  // namespace engine
