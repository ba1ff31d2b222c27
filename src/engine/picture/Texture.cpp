#include <SDL_image.h>

#include <atomic>
#include <cmath>
#include <regex>
#include <unordered_set>

#include "engine/base/Log.h"
#include "engine/base/Threads.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Pixels.h"

using engine::Pixels;

namespace {

constexpr int bytesPerPixel = 4;
constexpr int largestSide = 16384;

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

std::unique_ptr<Pixels> ToPixels(const SDL_Surface& surface, float scale) {
  auto pixels = std::make_unique<Pixels>(surface.w, surface.h, scale);
  for (int y = 0; y < surface.h; y++) {
    Pixels::Multiply(static_cast<const uint8_t*>(surface.pixels) + static_cast<ptrdiff_t>(y) * surface.pitch,
                     pixels->Row(y), surface.w);
  }
  pixels->RepeatEdges();
  return pixels;
}

// The size that an SVG file names for itself, without drawing it.
Vector2 NamedSize(const std::string& curves) {
  static const std::regex head("<svg[^>]*>"), box("viewBox\\s*=\\s*[\"']\\s*\\S+\\s+\\S+\\s+([0-9.]+)\\s+([0-9.]+)");
  static const std::regex width("\\swidth\\s*=\\s*[\"']([0-9.]+)(px)?[\"']"),
      height("\\sheight\\s*=\\s*[\"']([0-9.]+)(px)?[\"']");
  std::smatch found, first, second;
  if (!std::regex_search(curves, found, head)) return {};
  const std::string tag = found.str();
  if (std::regex_search(tag, first, width) && std::regex_search(tag, second, height)) {
    return {std::stof(first[1]), std::stof(second[1])};
  }
  if (std::regex_search(tag, first, box)) return {std::stof(first[1]), std::stof(first[2])};
  return {};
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
  const engine::Pixels& from = Copy(0);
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
  Copy(0);
  engine::Pixels& to = *copies[0];
  for (int y = 0; y < partHeight; y++) {
    engine::Pixels::Multiply(&changed[static_cast<size_t>(y) * partWidth * bytesPerPixel], to.Row(row + y) + column,
                             partWidth);
  }
  to.RepeatEdges();
  std::erase_if(copies, [](const auto& copy) { return copy.first != 0; });
  curves.clear();
  version = ++lastVersion;
}

Texture* Texture::Decode(const std::string& bytes, const std::string& name) {
  try {
    Texture* made;
    const Reader reader = Read(bytes);
    const Vector2 size = reader && IMG_isSVG(reader.get()) ? NamedSize(bytes) : Vector2{};
    if (size.x >= 1 && size.y >= 1) {
      InOurFormat(IMG_LoadSizedSVG_RW(reader.get(), 1, 0));  // a broken file is found now, not when it is first seen
      made = new Texture(static_cast<int>(std::ceil(size.x)), static_cast<int>(std::ceil(size.y)), bytes);
    } else {
      const Surface surface = InOurFormat(IMG_Load_RW(reader.get(), 0));
      made = new Texture(surface->w, surface->h, std::string());
      made->copies[0] = ToPixels(*surface, 1);
    }
    made->name = name;
    return made;
  } catch (const std::exception& error) {
    Log::Error("The picture " + name + " can't be read: " + error.what());
    return nullptr;
  }
}

const engine::Pixels& Texture::Copy(int halvings) const {
  auto& copy = copies[halvings];
  if (copy) return *copy;
  drawn.insert(this);
  hasCopies = true;
  if (curves.empty()) {
    copy = std::make_unique<engine::Pixels>(Copy(halvings - 1).Halved());
    return *copy;
  }
  const int wanted = std::max(1, static_cast<int>(std::lround(std::ldexp(width, -halvings))));
  try {
    const Surface drawn = InOurFormat(IMG_LoadSizedSVG_RW(Read(curves).get(), wanted, 0));
    copy = ToPixels(*drawn, static_cast<float>(wanted) / width);
  } catch (const std::exception& error) {
    Log::Error("The picture " + name + " can't be drawn: " + error.what());
    copy = std::make_unique<engine::Pixels>(wanted, wanted);
  }
  return *copy;
}

const engine::Pixels& Texture::Fitting(float density) const {
  const int smallest = std::ilogb(static_cast<float>(std::min(width, height)));
  const int largest = curves.empty() ? 0 : -std::max(0, std::ilogb(2048.0f / std::max(width, height)));
  const int halvings = density > 0 ? static_cast<int>(std::floor(std::log2(density) + 0.01f)) : 0;
  return Copy(std::clamp(halvings, std::min(largest, smallest), smallest));
}

std::string Texture::EncodePng() const {
  std::vector<uint8_t> pixels = Pixels();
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

void Texture::DestroyNow() {
  if (IsMissing()) return;
  BecomeMissing();
  copies.clear();
  DeleteSprites();
  Threads::OnMain([this] { delete this; });  // a caller may still be inside it
}

void Texture::ForgetCopies() {
  for (const Texture* texture : std::exchange(drawn, {})) {
    texture->hasCopies = false;
    std::erase_if(texture->copies, [&](const auto& copy) { return copy.first != 0 || !texture->curves.empty(); });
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
