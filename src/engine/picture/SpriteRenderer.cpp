/*
 * Hands a sprite to the painter as one quad, with its place and its part of the texture both
 * mirrored by the flips.
 */
#include "engine/picture/SpriteRenderer.h"

COMPONENT(SpriteRenderer, Renderer) { FIELDS(sprite, flipX, flipY); }

Rect SpriteRenderer::Bounds() const {
  if (!sprite) return {};
  Rect bounds = sprite->Bounds();
  // Mirrored around 0: what went from -1 to 3 goes from -3 to 1.
  if (flipX) bounds.x = -bounds.Right();
  if (flipY) bounds.y = -bounds.Top();
  return bounds;
}

void SpriteRenderer::Draw(Painter& painter) {
  if (!sprite || !sprite->texture) return;
  Rect part = sprite->TextureArea();
  if (flipX) part = {part.Right(), part.y, -part.width, part.height};
  if (flipY) part = {part.x, part.Top(), part.width, -part.height};
  painter.Quad(sprite->texture.Get(), material.Get(), Bounds(), part, color);
}
