/*
 * Copies the shown picture into textures and PNG files. A capture first refreshes the one
 * ScreenPicture, then divides its rows back into plain bytes. SavePng captures the whole picture
 * and encodes what that returns.
 */
#include "engine/picture/Screen.h"

#include <fstream>

#include "engine/app/App.h"
#include "engine/picture/ScreenPicture.h"

int Screen::Width() { return App::Options().width; }
int Screen::Height() { return App::Options().height; }

Texture* Screen::Capture() { return Capture({0, 0, static_cast<float>(Width()), static_cast<float>(Height())}); }

Texture* Screen::Capture(const Rect& area) {
  engine::ScreenPicture& picture = engine::ScreenPicture::Get();
  picture.Refresh();
  const int width = std::max(1, static_cast<int>(area.width)), height = std::max(1, static_cast<int>(area.height));
  // The area counts from below, the rows from above: with a height of 1080, an area at 100 that is
  // 200 high starts in row 780.
  const int left = static_cast<int>(area.x), top = Height() - static_cast<int>(area.y) - height;
  std::vector<uint8_t> copied(static_cast<size_t>(width) * height * 4);
  // What lies outside the screen is skipped and stays zero, thus transparent.
  for (int y = std::max(0, -top); y < height && top + y < Height(); y++) {
    const int first = std::max(0, -left), last = std::min(width, Width() - left);
    if (first >= last) break;
    engine::Pixels::Divide(picture.Shown().Row(top + y) + left + first,
                           &copied[(static_cast<size_t>(y) * width + first) * 4], last - first);
  }
  return new Texture(width, height, copied);
}

void Screen::SavePng(const std::string& path) {
  const std::unique_ptr<Texture> picture(Capture());
  std::ofstream file(path, std::ios::binary);
  file << picture->EncodePng();
  if (!file.flush()) throw std::runtime_error("the picture can't be written to " + path);
}
