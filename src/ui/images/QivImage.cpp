/*
 * Puts sprites on an Image, a SpriteRenderer or both, as found on the same object. QivImage does
 * this for any sprite it is given, RandomImage picks from a list on request, and ResourceImage
 * fetches its picture through ResourceLoader on enabling and clears it on disabling.
 */
#include "ui/images/QivImage.h"

#include "core/helpers/QivRandom.h"
#include "core/helpers/QivStringLib.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/ui/Image.h"
#include "ui/lookups/ResourceLoader.h"

COMPONENT(QivImage, Component) {}

void QivImage::OnCreated() {
  img = gameObject->Get<Image>();
  sr = gameObject->Get<SpriteRenderer>();
  // One of the two is enough; with neither, the component logs and switches itself off.
  if (img || sr) return;
  QivLog::Error(gameObject->Name() + "  must have image or sprite");
  SetEnabled(false);
}

void QivImage::Set(Ref<Sprite> sprite) {
  if (img) img->sprite = sprite;
  if (sr) sr->sprite = sprite;
}

Ref<Sprite> QivImage::Get() const {
  // Set writes to both targets, but the image answers when both exist.
  if (img) return img->sprite;
  return sr ? sr->sprite : nullptr;
}

COMPONENT(RandomImage, Component) { FIELDS(images); }

void RandomImage::OnCreated() {
  img = gameObject->Get<Image>();
  sr = gameObject->Get<SpriteRenderer>();
  if (img || sr) return;
  QivLog::Error(QivStringLib::GetPath(gameObject, true) + " RandomImage must have image or sprite");
  SetEnabled(false);
}

void RandomImage::SetNow() {
  if (img) {
    img->sprite = QivRandom::pickRandom(images);
  } else if (sr) {
    sr->sprite = QivRandom::pickRandom(images);
  } else {
    OnCreated();
  }
}

COMPONENT(ResourceImage, QivImage) { FIELDS(path, memory); }

void ResourceImage::OnCreated() {
  QivImage::OnCreated();
  if (path.empty()) QivLog::Error(gameObject->Name() + " ResourceImage must have valid path");
}

void ResourceImage::OnEnabled() { Set(ResourceLoader::Instance()->GetSprite(path, memory)); }

// Lets go of the picture here; with memory set, ResourceLoader still keeps it.
void ResourceImage::OnDisabled() { Set(nullptr); }
