/*
 * Copies the sprite renderer's current sprite to the image every frame and hides the image when
 * there is none.
 */
#include "ui/images/LegacyImageToSprite.h"

#include "engine/picture/SpriteRenderer.h"
#include "engine/ui/Image.h"

COMPONENT(LegacyImageToSprite, Component) {}

void LegacyImageToSprite::OnStarted() {
  img = gameObject->Get<Image>();
  sr = gameObject->Get<SpriteRenderer>();
  sr->SetEnabled(false);
}

void LegacyImageToSprite::OnFrame() {
  img->sprite = sr->sprite;
  img->SetEnabled(static_cast<bool>(sr->sprite));
}
