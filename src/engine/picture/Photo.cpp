#include "engine/picture/Photo.h"

#include <zlib.h>

#include <algorithm>
#include <cstdint>
#include <stdexcept>
#include <string_view>
#include <vector>

namespace engine {
namespace {

constexpr size_t largestSide = 2048;
constexpr size_t largestFile = 4 << 20;  // bytes; photos of that size have fewer, and more would take their time

using Bytes = std::string_view;

size_t Number(Bytes from, size_t at, size_t length) {
  size_t number = 0;
  for (const char byte : from.substr(std::min(at, from.size()), length))
    number = number << 8 | static_cast<uint8_t>(byte);
  return number;
}

void MustBeModest(size_t width, size_t height) {
  if (width > largestSide || height > largestSide) throw std::runtime_error("it is too large");
}

// --- PNG: chunks of a length, a name, so many bytes and a sum

constexpr size_t signature = 8, aroundChunk = 12;

// The library unpacks also what follows the last pixel, and that can be gigabytes.
void MustUnpackToPixels(Bytes packed, size_t width, size_t height) {
  constexpr size_t largestPixel = 8, spare = 16;  // each row has some bytes of its own, also when it is interlaced
  std::vector<Bytef> unpacked((width * largestPixel + spare) * (height + spare));
  uLongf size = unpacked.size();
  if (uncompress(unpacked.data(), &size, reinterpret_cast<const Bytef*>(packed.data()), packed.size()) != Z_OK) {
    throw std::runtime_error("its pixels can't be unpacked");
  }
}

std::string OnlyPixelsOfPng(Bytes png) {
  constexpr Bytes needed[] = {"IHDR", "PLTE", "tRNS", "IDAT", "IEND"};
  std::string kept(png.substr(0, signature)), packed;
  Bytes name;
  for (size_t at = signature; name != "IEND"; at += aroundChunk) {
    const size_t length = Number(png, at, 4);
    if (at + aroundChunk + length > png.size()) throw std::runtime_error("it breaks off");
    name = png.substr(at + 4, 4);
    if (std::ranges::count(needed, name) > 0) kept += png.substr(at, aroundChunk + length);
    if (name == "IDAT") packed += png.substr(at + 8, length);
    at += length;
  }
  const size_t width = Number(kept, signature + 8, 4), height = Number(kept, signature + 12, 4);
  MustBeModest(width, height);
  MustUnpackToPixels(packed, width, height);
  return kept;
}

// --- JPEG: marks, most of which begin a part that tells its length

void CheckJpeg(Bytes jpeg) {
  constexpr int mostScans = 50;  // each goes through the whole picture; photos have some ten at most
  int scans = 0;
  for (size_t at = 2; (at = jpeg.find('\xff', at)) != Bytes::npos;) {
    const size_t mark = Number(jpeg, ++at, 1);
    if (mark == 0xd9) return;                                                     // phones put a film behind the end
    if (mark < 0xc0 || mark == 0xff || (mark >= 0xd0 && mark <= 0xd7)) continue;  // without a length
    const bool hasSize = mark <= 0xc2, isTable = mark == 0xc4;
    if (hasSize) MustBeModest(Number(jpeg, at + 6, 2), Number(jpeg, at + 4, 2));
    // The rest are rare kinds, of which one is so slow that a few bytes take minutes.
    if (!hasSize && !isTable && mark < 0xd0) throw std::runtime_error("it is of a rare kind");
    if (mark == 0xda && ++scans > mostScans) throw std::runtime_error("it takes too long to unpack");
    at += 1 + std::max<size_t>(2, Number(jpeg, at + 1, 2));
  }
}

bool IsPng(const std::string& file) { return file.starts_with("\x89PNG"); }

}  // namespace

bool IsPhoto(const std::string& file) { return IsPng(file) || file.starts_with("\xff\xd8\xff"); }

std::string OnlyPixels(const std::string& photo) {
  if (photo.size() > largestFile) throw std::runtime_error("it is too large");
  if (IsPng(photo)) return OnlyPixelsOfPng(photo);
  CheckJpeg(photo);
  return photo;
}

}  // namespace engine
