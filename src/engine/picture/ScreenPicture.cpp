#include "engine/picture/ScreenPicture.h"

#include "engine/picture/Camera.h"
#include "engine/picture/Graphic.h"
#include "engine/picture/ListPainter.h"
#include "engine/picture/Screen.h"

namespace engine {
namespace {

Static<ScreenPicture> screenPicture;

const Texture* TableOf(const std::vector<Camera*>& cameras) {
  for (const Camera* camera : cameras) {
    const Ref<ColorFilter> filter = camera->gameObject->Get<ColorFilter>();
    if (filter && filter->IsRunning() && filter->table) return filter->table.Get();
  }
  return nullptr;
}

}  // namespace

ScreenPicture& ScreenPicture::Get() { return *screenPicture; }

Area ScreenPicture::Refresh() {
  const Area whole{0, 0, Screen::Width(), Screen::Height()};
  const bool isFirst = !pixels;
  if (isFirst) pixels = std::make_unique<Pixels>(whole.right, whole.bottom);

  walk.Run();
  list.pieces.clear();
  list.masks.clear();
  ListPainter painter(list, walk, {static_cast<float>(whole.right), static_cast<float>(whole.bottom)});
  const std::vector<Camera*> cameras = Camera::InOrder();
  for (Camera* camera : cameras) {
    painter.Use(*camera);
    for (const engine::Shown& one : walk.InOrder()) {
      if (one.camera && one.camera != camera) continue;
      if (camera->layers >> one.graphic->gameObject->layer & 1) painter.Show(one);
    }
  }

  const bool hasNewColors = table.Use(TableOf(cameras));
  const Area changed = isFirst || hasNewColors ? whole : list.Changed(last, whole);
  if (!changed.IsEmpty()) {
    for (int y = changed.top; y < changed.bottom; y++) {
      std::fill(pixels->Row(y) + changed.left, pixels->Row(y) + changed.right,
                0xff000000);  // the bars around the cameras
    }
    Draw(list, *pixels, changed);
    table.Apply(*pixels, changed);
  }
  std::swap(list, last);
  return changed;
}

}  // namespace engine
