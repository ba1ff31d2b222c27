#include <SDL_image.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <unordered_set>

#include "engine/base/Log.h"
#include "engine/base/Threads.h"
#include "engine/picture/Curves.h"
#include "engine/picture/Photo.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Pixels.h"
#include "engine/world/Time.h"

using engine::Pixels;

namespace {

constexpr int bytesPerPixel = 4;
constexpr int largestSide = 16384;
constexpr float mostStretch = 1.15f;       // nobody sees it, and the next larger copy costs four times as much
constexpr int quicklyDrawn = 200 * 200;    // pixels; a larger copy of curves needs a stand-in
constexpr size_t bytesInUse = 16'000'000;  // the copies that were shown last are worth keeping up to this size

std::atomic<uint32_t> lastVersion;         // no two pictures share one
std::unordered_set<const Texture*> drawn;  // those that have made copies; only the main thread draws

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// Throws when there is none; the caller says which picture it was.
Surface InOurFormat(SDL_Surface* loaded) {
  const Surface surface(loaded, SDL_FreeSurface);
  if (!surface) throw std::runtime_error(SDL_GetError());
  if (surface->w < 1 || surface->h < 1 || surface->w > largestSide || surface->h > largestSide) {
    throw std::runtime_error("its size is not usable");
  }
  Surface converted(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_ABGR8888, 0), SDL_FreeSurface);
  if (!converted) throw std::runtime_error(SDL_GetError());
  return converted;
}

using Reader = std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)>;

Reader Read(const std::string& bytes) {
  return Reader(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), SDL_RWclose);
}

std::unique_ptr<Pixels> ToPixels(const SDL_Surface& surface) {
  auto pixels = std::make_unique<Pixels>(surface.w, surface.h);
  for (int y = 0; y < surface.h; y++) {
    Pixels::Multiply(static_cast<const uint8_t*>(surface.pixels) + static_cast<ptrdiff_t>(y) * surface.pitch,
                     pixels->Row(y), surface.w);
  }
  pixels->FinishRows(0, surface.h);
  return pixels;
}

// What is shown many times larger than it was drawn is a sky, a shade or a glow, and has no edges to keep sharp.
int MostDoublings(int side) {
  const int largestCopy = std::clamp(4 * side, 512, 2048);
  return std::max(0, std::ilogb(static_cast<float>(largestCopy) / static_cast<float>(side)));
}

using Copies = std::map<int, std::unique_ptr<Pixels>>;

// The picture that is being listed may point to them, so they are freed only when the next step begins.
template <class Test>
void DropCopies(Copies& copies, Test isDropped) {
  for (auto& [halvings, copy] : copies) {
    if (isDropped(halvings, *copy)) Threads::OnMain([kept = std::shared_ptr(std::move(copy))] {});
  }
  std::erase_if(copies, [](const auto& copy) { return !copy.second; });
}

// The sharper one of two that are equally near.
const Pixels* NearestReady(const Copies& copies, int halvings) {
  const Pixels* nearest = nullptr;
  int distance = 3;
  for (const auto& [other, copy] : copies) {
    if (!copy->IsReady() || std::abs(other - halvings) >= distance) continue;
    nearest = copy.get();
    distance = std::abs(other - halvings);
  }
  return nearest;
}

std::string EncodePng(std::vector<uint8_t> pixels, int width, int height) {
  const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), width, height, 32, width * bytesPerPixel,
                                                           SDL_PIXELFORMAT_ABGR8888),
                        SDL_FreeSurface);
  std::string written;
  SDL_RWops writer{};
  writer.hidden.unknown.data1 = &written;
  writer.write = [](SDL_RWops* to, const void* data, size_t size, size_t count) {
    static_cast<std::string*>(to->hidden.unknown.data1)->append(static_cast<const char*>(data), size * count);
    return count;
  };
  if (!surface || IMG_SavePNG_RW(surface.get(), &writer, 0) != 0) throw std::runtime_error(SDL_GetError());
  return written;
}

}  // namespace

Texture::Texture(int width, int height, const std::vector<uint8_t>& pixels)
    : width(width), height(height), version(++lastVersion) {
  if (width < 1 || height < 1) throw std::invalid_argument("a texture needs a size");
  copies[0] = std::make_unique<engine::Pixels>(width, height);
  SetPixels(pixels);
}

Texture::Texture(int width, int height, std::string curves)
    : width(width), height(height), version(++lastVersion), curves(std::move(curves)) {}

Texture::~Texture() {
  if (hasCopies) drawn.erase(this);
  DeleteSprites();
}

void Texture::DeleteSprites() {
  for (const Ref<Sprite>& sprite : std::exchange(sprites, {})) delete sprite.Get();
}

std::vector<uint8_t> Texture::Pixels() const {
  const engine::Pixels& from = Copy(0).Ready();
  std::vector<uint8_t> all(static_cast<size_t>(width) * height * bytesPerPixel);
  for (int y = 0; y < height; y++) {
    engine::Pixels::Divide(from.Row(y), &all[static_cast<size_t>(y) * width * bytesPerPixel], width);
  }
  return all;
}

void Texture::SetPixels(const std::vector<uint8_t>& changed) { SetPixels(0, 0, width, height, changed); }

void Texture::SetPixels(int column, int row, int partWidth, int partHeight, const std::vector<uint8_t>& changed) {
  const size_t needed = static_cast<size_t>(partWidth) * partHeight * bytesPerPixel;
  if (column < 0 || row < 0 || column + partWidth > width || row + partHeight > height || changed.size() < needed) {
    throw std::invalid_argument("the pixels don't fit into the texture");
  }
  Copy(0).Ready();
  engine::Pixels& to = *copies[0];
  for (int y = 0; y < partHeight; y++) {
    engine::Pixels::Multiply(&changed[static_cast<size_t>(y) * partWidth * bytesPerPixel], to.Row(row + y) + column,
                             partWidth);
  }
  to.FinishRows(row, row + partHeight);
  DropCopies(copies, [](int halvings, const engine::Pixels&) { return halvings != 0; });
  curves.clear();
  version = ++lastVersion;
}

// Only these formats: the library's readers of others write over the game's memory when a file is broken.
Texture* Texture::Decode(const std::string& bytes, const std::string& name, From from) {
  try {
    Texture* made;
    if (engine::IsPhoto(bytes)) {
      const std::string photo = engine::OnlyPixels(bytes);
      const auto load = photo.starts_with('\x89') ? IMG_LoadPNG_RW : IMG_LoadJPG_RW;
      const Surface surface = InOurFormat(load(Read(photo).get()));
      made = new Texture(surface->w, surface->h, std::string());
      made->copies[0] = ToPixels(*surface);
    } else {
      if (from == From::Web) throw std::runtime_error("it is neither PNG nor JPEG");
      const Vector2 size = engine::SizeOfCurves(bytes);
      if (size.x < 1 || size.y < 1 || size.x > largestSide || size.y > largestSide) {
        throw std::runtime_error("its size is not usable");
      }
      // A broken file is found now, not when it is first seen.
      InOurFormat(IMG_LoadSizedSVG_RW(Read(bytes).get(), 1, 0));
      made = new Texture(static_cast<int>(std::ceil(size.x)), static_cast<int>(std::ceil(size.y)), bytes);
    }
    made->name = name;
    return made;
  } catch (const std::exception& error) {
    Log::Error("The picture " + name + " can't be read: " + error.what());
    return nullptr;
  }
}

// One of curves may not be ready yet.
const engine::Pixels& Texture::Copy(int halvings) const {
  if (const auto found = copies.find(halvings); found != copies.end()) return *found->second;
  drawn.insert(this);
  hasCopies = true;
  if (curves.empty()) return *copies.emplace(halvings, Copy(halvings - 1).Halved()).first->second;
  const int columns = std::max(1, static_cast<int>(std::lround(std::ldexp(width, -halvings))));
  const int rows = (height * columns + width - 1) / width;
  auto copy = std::make_unique<engine::Pixels>(columns, rows, static_cast<float>(columns) / width,
                                               engine::Pixels::Memory::AsFound);
  engine::BeginToDrawCurves(curves, name, *copy);
  return *copies.emplace(halvings, std::move(copy)).first->second;
}

const engine::Pixels& Texture::Fitting(float density) const {
  const int smallest = std::ilogb(static_cast<float>(std::min(width, height)));
  const int largest = curves.empty() ? 0 : -MostDoublings(std::max(width, height));
  const int fitting = density > 0 ? std::ilogb(density * (curves.empty() ? 1.007f : mostStretch)) : 0;
  const int halvings = std::clamp(fitting, std::min(largest, smallest), smallest);
  const auto found = copies.find(halvings);
  const engine::Pixels* standIn = nullptr;
  if (!curves.empty() && (found == copies.end() || !found->second->IsReady())) {
    standIn = NearestReady(copies, halvings);
    const bool isLarge = std::ldexp(width * height, -2 * halvings) > quicklyDrawn;
    if (!standIn && isLarge) standIn = &Copy(halvings + 2);  // it is begun first, and takes a sixteenth of the time
  }
  if (found == copies.end()) Copy(halvings);
  engine::Pixels& copy = found == copies.end() ? *copies.at(halvings) : *found->second;
  copy.standIn = standIn;
  copy.lastUse = Time::Steps();
  return copy;
}

std::string Texture::EncodePng() const { return ::EncodePng(Pixels(), width, height); }

void Texture::DestroyNow() {
  if (IsMissing()) return;
  BecomeMissing();
  DeleteSprites();
  Threads::OnMain([this] { delete this; });  // a caller may still be inside it, and a list may point to its pixels
}

// Not those that were shown last: they are on the screen, or will be when the curtain opens.
void Texture::ForgetCopies() {
  std::vector<const engine::Pixels*> all;
  for (const Texture* texture : drawn) {
    for (const auto& [halvings, copy] : texture->copies) all.push_back(copy.get());
  }
  std::ranges::sort(all, std::greater(), &engine::Pixels::lastUse);
  size_t bytes = 0;
  const auto tooMuch = std::ranges::find_if(all, [&](auto* copy) { return (bytes += copy->Bytes()) > bytesInUse; });
  if (tooMuch == all.end()) return;
  const int64_t tooOld = (*tooMuch)->lastUse;
  for (const Texture* texture : drawn) {
    DropCopies(texture->copies, [&](int halvings, const engine::Pixels& copy) {
      return copy.lastUse <= tooOld && (halvings != 0 || !texture->curves.empty());
    });
  }
}

Sprite* Sprite::Whole(Texture* texture) { return Part(texture, {0, 0, texture->Size().x, texture->Size().y}); }

Sprite* Sprite::Part(Texture* texture, const Rect& area) {
  for (const Ref<Sprite>& made : texture->sprites) {
    if (made && made->area == area && *made == SpriteShape()) return made.Get();
  }
  auto* sprite = new Sprite;
  texture->sprites.emplace_back(sprite);
  sprite->texture = texture;
  sprite->area = area;
  return sprite;
}

Rect Sprite::Bounds() const {
  const Vector2 size = Size();
  return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

Rect Sprite::TextureArea() const {
  if (!texture) return {0, 0, 1, 1};
  const Vector2 whole = texture->Size();
  return {area.x / whole.x, area.y / whole.y, area.width / whole.x, area.height / whole.y};
}
