/*
 * Brings the one picture up to date with what the cameras see. Refresh takes down a list of
 * pieces, waits for pixels that are still being made, lets the tiles find what differs from the
 * last time, and draws those tiles on several threads. The list before is kept to judge whether
 * things moved slowly, which decides how many threads are woken.
 */
#include "engine/picture/ScreenPicture.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/picture/Camera.h"
#include "engine/picture/Graphic.h"
#include "engine/picture/ListPainter.h"
#include "engine/picture/Screen.h"
#include "engine/picture/SharedWork.h"
#include "engine/world/Time.h"

namespace engine {
namespace {

constexpr int tilesForAThread = 120;       // for fewer it isn't worth waking one
constexpr int calmTilesForAThread = 1000;  // there is time, and one core alone needs less power
constexpr std::chrono::milliseconds moment(2);

Static<ScreenPicture> screenPicture;

// The first camera with a running filter that has a table decides for the whole picture.
const Texture* TableOf(const std::vector<Camera*>& cameras) {
  for (const Camera* camera : cameras) {
    const Ref<ColorFilter> filter = camera->gameObject->Get<ColorFilter>();
    if (filter && filter->IsRunning() && filter->table) return filter->table.Get();
  }
  return nullptr;
}

// Small things may go faster before the eye minds. Both are shares of the picture's width.
constexpr float smallSide = 0.09f;
constexpr float slow = 1.0f / 300, slowWhenSmall = 1.0f / 150;
constexpr float slowFade = 0.05f, hardlySeen = 0.15f;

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
  // Another colour table changes pixels whose pieces are the same, so what the tiles remember no
  // longer counts.
  if (table.Use(TableOf(cameras))) tiles.Forget();
  tiles.Sort(list, {0, 0, pixels->width, pixels->height});
  // A second refresh within one step would give 0 and counts as 1; a long pause counts as 4 at
  // most.
  steps = static_cast<int>(std::clamp<int64_t>(Time::Steps() - std::exchange(step, Time::Steps()), 1, 4));
  isCalm = tiles.ChangedCount() == 0 || MovesSlowly();
  if (tiles.ChangedCount() == 0) return {};
  // With 500 changed tiles this asks for 5 threads, or for 1 when the picture is calm.
  const int threads = 1 + tiles.ChangedCount() / (isCalm ? calmTilesForAThread : tilesForAThread);
  SharedWork::Run(tiles.Rows(), threads, [this](int row) {
    const std::vector<Area> changed = tiles.ChangedIn(row);
    if (!changed.empty()) tiles.DrawRow(row, list, *pixels);
    // The table goes over the areas just drawn and no others, as the rest of the row already has
    // its final colours.
    for (const Area& area : changed) table.Apply(*pixels, area);
  });
  return tiles.Changed();
}

void ScreenPicture::List(const std::vector<Camera*>& cameras) {
  walk.Run();
  // The old pieces move over for MovesSlowly, and the new list reuses the memory of the one before
  // that.
  std::swap(list.pieces, piecesBefore);
  list.pieces.clear();
  list.masks.clear();
  ListPainter painter(list, walk, {static_cast<float>(pixels->width), static_cast<float>(pixels->height)});
  for (Camera* camera : cameras) {
    painter.Use(*camera);
    for (const engine::Shown& one : walk.InOrder()) {
      if (one.camera && one.camera != camera) continue;
      // Each bit of the camera's layers stands for one layer: 5 shows layers 0 and 2.
      if (camera->layers >> one.graphic->gameObject->layer & 1) painter.Show(one);
    }
  }
}

bool ScreenPicture::IsSlow(const Piece& piece, const Piece& before) const {
  if (piece.version != before.version) return false;
  const Area bounds = BoundsOf(piece.corners);
  const auto width = static_cast<float>(pixels->width);
  const bool isSmall = std::max(bounds.right - bounds.left, bounds.bottom - bounds.top) < smallSide * width;
  // At a width of 1920, one step allows 6.4 pixels, or 12.8 for a piece smaller than 172.8.
  const float farthest = (isSmall ? slowWhenSmall : slow) * width * static_cast<float>(steps);
  for (size_t i = 0; i < 4; i++) {
    const Vector2 way = piece.corners[i] - before.corners[i];
    const float fade = std::abs(piece.color[i].start - before.color[i].start);
    if (way.SquaredLength() > farthest * farthest || fade > slowFade * static_cast<float>(steps)) return false;
  }
  return true;
}

// The order changes little between two pictures, so what a piece was before is mostly found at the first try.
bool ScreenPicture::MovesSlowly() const {
  const Area whole{0, 0, pixels->width, pixels->height};
  size_t shift = 0;
  for (size_t i = 0; i < list.pieces.size(); i++) {
    const Piece& piece = list.pieces[i];
    // What stands still or is nearly transparent can't make the picture look hurried.
    if (tiles.IsStill(i) || piece.color[3].start < hardlySeen) continue;
    if (i + shift < piecesBefore.size() && IsSlow(piece, piecesBefore[i + shift])) continue;
    if (BoundsOf(piece.corners).Shared(whole).IsEmpty()) continue;
    const auto found = std::ranges::find_if(piecesBefore, [&](const Piece& before) { return IsSlow(piece, before); });
    if (found == piecesBefore.end()) return false;
    // How far the order has moved holds for the pieces that follow too. When a new piece came in
    // before, piece 5 was number 4 and the shift is -1; as size_t it wraps around, and so does the
    // sum above.
    shift = static_cast<size_t>(found - piecesBefore.begin()) - i;
  }
  return true;
}

// All that the list needs was begun while it was taken down, so it is drawn side by side.
void ScreenPicture::AwaitPixels(Patience patience) {
  // One moment for the whole list, so many unfinished pictures together don't wait longer than
  // one.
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
