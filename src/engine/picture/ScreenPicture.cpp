#include "engine/picture/ScreenPicture.h"

#include "engine/picture/Camera.h"
#include "engine/picture/Graphic.h"
#include "engine/picture/ListPainter.h"
#include "engine/picture/Screen.h"
#include "engine/picture/SharedWork.h"

namespace engine {
namespace {

constexpr int tilesForAThread = 120;  // for fewer it isn't worth waking one
constexpr std::chrono::milliseconds moment(2);

Static<ScreenPicture> screenPicture;

const Texture* TableOf(const std::vector<Camera*>& cameras) {
  for (const Camera* camera : cameras) {
    const Ref<ColorFilter> filter = camera->gameObject->Get<ColorFilter>();
    if (filter && filter->IsRunning() && filter->table) return filter->table.Get();
  }
  return nullptr;
}

void UseStandIn(Piece& piece) {
  const float by = piece.pixels->standIn->scale / piece.pixels->scale;
  piece.pixels = piece.pixels->standIn;
  piece.column = piece.column * by;
  piece.row = piece.row * by;
}

}  // namespace

ScreenPicture& ScreenPicture::Get() { return *screenPicture; }

Area ScreenPicture::Refresh(Patience patience) {
  if (!pixels) pixels = std::make_unique<Pixels>(Screen::Width(), Screen::Height());
  const std::vector<Camera*> cameras = Camera::InOrder();
  List(cameras);
  AwaitPixels(patience);
  if (table.Use(TableOf(cameras))) tiles.Forget();
  tiles.Sort(list, {0, 0, pixels->width, pixels->height});
  if (tiles.ChangedCount() == 0) return {};
  SharedWork::Run(tiles.Rows(), 1 + tiles.ChangedCount() / tilesForAThread, [this](int row) {
    const std::vector<Area> changed = tiles.ChangedIn(row);
    if (!changed.empty()) tiles.DrawRow(row, list, *pixels);
    for (const Area& area : changed) table.Apply(*pixels, area);
  });
  return tiles.Changed();
}

void ScreenPicture::List(const std::vector<Camera*>& cameras) {
  walk.Run();
  list.pieces.clear();
  list.masks.clear();
  ListPainter painter(list, walk, {static_cast<float>(pixels->width), static_cast<float>(pixels->height)});
  for (Camera* camera : cameras) {
    painter.Use(*camera);
    for (const engine::Shown& one : walk.InOrder()) {
      if (one.camera && one.camera != camera) continue;
      if (camera->layers >> one.graphic->gameObject->layer & 1) painter.Show(one);
    }
  }
}

// All that the list needs was begun while it was taken down, so it is drawn side by side.
void ScreenPicture::AwaitPixels(Patience patience) {
  const SharedWork::Moment latest = std::chrono::steady_clock::now() + moment;
  const auto await = [&](Piece& piece) {
    if (!piece.pixels || piece.pixels->IsReady()) return;
    if (patience == Patience::Hurry && piece.pixels->standIn) {
      piece.pixels->making->WaitUntil(latest);
      if (!piece.pixels->IsReady()) UseStandIn(piece);
    }
    piece.pixels->Ready();
  };
  for (Piece& piece : list.pieces) await(piece);
  for (PieceMask& mask : list.masks) await(mask.shape);
}

}  // namespace engine
