#pragma once

#include <cstdint>
#include <cstdlib>
#include <memory>
#include <vector>

namespace engine {

class SharedWork;

// What the painter reads and writes: rows from the top down, blue in the lowest byte and alpha in the highest, the
// colours multiplied with their alpha. A frame of one pixel repeats the edge, so that reading between pixels needs no
// tests, and behind each row is room for a group of pixels that reaches beyond its end.
struct Pixels {
  static constexpr int group = 8;  // so many are worked on at once

  enum class Memory {
    Clear,
    AsFound,  // for those who clear the rows themselves, where that holds up nobody
  };
  Pixels(int width, int height, float scale = 1, Memory memory = Memory::Clear);
  ~Pixels();
  Pixels(const Pixels&) = delete;
  // Of pixels with four bytes each (red, green, blue, alpha) that are not multiplied.
  static void Multiply(const uint8_t* from, uint32_t* to, int count);
  static void Divide(const uint32_t* from, uint8_t* to, int count);

  uint32_t* Row(int y) { return &data[static_cast<size_t>(y + 1) * stride + 1]; }
  const uint32_t* Row(int y) const { return &data[static_cast<size_t>(y + 1) * stride + 1]; }
  // With the frame around them, if they reach it.
  void ClearRows(int top, int bottom);
  // After these rows of a texture were written. Threads may do that side by side, each for its own rows.
  void FinishRows(int top, int bottom);
  std::unique_ptr<Pixels> Halved() const;
  size_t Bytes() const { return static_cast<size_t>(stride) * (height + 2) * sizeof(uint32_t); }

  // Curves become pixels on other threads. Until then only the size may be read.
  bool IsReady() const;
  const Pixels& Ready() const;

  struct Columns {
    int left = 0, right = 0;
  };

  const int width, height, stride;
  const float scale;            // pixels for one of the texture
  std::vector<Columns> opaque;  // the longest such stretch of each row
  std::shared_ptr<SharedWork> making;
  const Pixels* standIn = nullptr;  // while it is not ready: the same picture in another size, which will be sooner
  int64_t lastUse = 0;              // the step in which the painter last asked for it

 private:
  std::unique_ptr<uint32_t[], decltype(&std::free)> data;
};

}  // namespace engine
