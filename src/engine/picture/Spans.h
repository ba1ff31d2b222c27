#pragma once

#include <cstdint>

#include "engine/picture/Pixels.h"

namespace engine {

// The work on a few pixels of one row, in the order in which it is done. All pixels are multiplied with their alpha.
// It goes by whole groups of pixels: behind the last one must be room for the rest of its group, which a picture that
// is drawn on keeps as it was.
constexpr int spanLength = 256;

// Where a span reads: 65536 for one pixel.
struct Reading {
  int32_t column, row;
  int32_t columnStep, rowStep;
};

// Mixes the four pixels around each place. The places must lie inside the picture.
void ReadInside(const Pixels& from, Reading at, uint32_t* to, int count);
// Any place: beyond the edge the picture is repeated or its edge goes on.
void ReadAnywhere(const Pixels& from, Reading at, uint32_t* to, int count, bool repeated, bool point);
void FillWhite(uint32_t* to, int count);

void Grey(uint32_t* pixels, int count, uint32_t brightness);  // 256 leaves it
// Blue, green, red and alpha, 65536 for 1, and what each pixel adds.
void Tint(uint32_t* pixels, int count, const int32_t color[4], const int32_t step[4]);
void ApplyMask(uint32_t* pixels, const uint32_t* mask, int count);
// The table has a square of colours for each red, side + 1 along each edge: green runs down, blue to the right.
void Recolor(uint32_t* pixels, int count, const uint32_t* table, int side);

void PutOver(uint32_t* to, const uint32_t* pixels, int count);
void Add(uint32_t* to, const uint32_t* pixels, int count);
void Erase(uint32_t* to, const uint32_t* pixels, int count);

}  // namespace engine
