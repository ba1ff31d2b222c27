/*
 * Two mirrors that copy from a reference when enabled and then compare every frame, writing only
 * when something differs. Without a reference, their own content stays as it is.
 */
#include "ui/effects/Duplicates.h"

#include "engine/text/Text.h"
#include "engine/ui/Image.h"

COMPONENT(DuplicateImage, Component) { FIELDS(referenceImage, selfImage); }

void DuplicateImage::Set() {
  if (referenceImage) selfImage->sprite = referenceImage->sprite;
}

void DuplicateImage::OnEnabled() {
  if (!selfImage) selfImage = gameObject->Get<Image>();
  Set();
}

void DuplicateImage::OnFrame() {
  if (referenceImage && !(referenceImage->sprite == selfImage->sprite)) Set();
}

COMPONENT(DuplicateLabel, Component) { FIELDS(referenceLabel, selfLabel); }

void DuplicateLabel::Set() {
  if (selfLabel && referenceLabel) selfLabel->text = referenceLabel->text;
}

void DuplicateLabel::OnEnabled() {
  // An assigned selfLabel wins; the object is searched only when none is set.
  if (!selfLabel) selfLabel = gameObject->Get<RichText>();
  Set();
}

void DuplicateLabel::OnFrame() {
  if (referenceLabel && selfLabel && referenceLabel->text != selfLabel->text) Set();
}
