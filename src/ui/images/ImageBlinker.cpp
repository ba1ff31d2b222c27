/*
 * Runs two kinds of picture sequence: a blinker stepped by QivUpdateManager while it is enabled,
 * and a component with an endless task of its own.
 */
#include "ui/images/ImageBlinker.h"

#include "engine/assets/Resources.h"
#include "engine/ui/Image.h"
#include "ui/lookups/ResourceLoader.h"

COMPONENT(ImageBlinker, QivImage) { FIELDS(images, blinkTime); }

void ImageBlinker::OnEnabled() {
  count = 0;
  Register();
}

void ImageBlinker::OnDisabled() { updateId = QivUpdateManager::DeRegister(updateId); }

void ImageBlinker::Register() {
  // Drops the old registration first, so a new blink time does not leave two running.
  QivUpdateManager::DeRegister(updateId);
  updateId = QivUpdateManager::Register(this, blinkTime, true);
}

void ImageBlinker::UpdateBlinkTime(float time) {
  blinkTime = time;
  if (IsRunning()) Register();
}

void ImageBlinker::CopyFrom(const ImageBlinker& other) {
  images = other.images;
  UpdateBlinkTime(other.blinkTime);
}

// The remainder wraps the index: with three pictures the ticks show 1, 2, 0, 1. The list must not
// be empty, which QivUpdate checks first.
int ImageBlinker::IncrementCount() { return count = (count + 1) % images.Count(); }

void ImageBlinker::QivUpdate() {
  if (!images.empty()) Set(images[IncrementCount()]);
}

COMPONENT(ResourceImageBlinker, ImageBlinker) { FIELDS(folderPath); }

void ResourceImageBlinker::Initialize() {
  if (images.empty()) images = Resources::GetAll<Sprite>(folderPath);
}

void ResourceImageBlinker::OnStarted() {
  isStarted = true;
  Initialize();
}

void ResourceImageBlinker::OnEnabled() {
  ImageBlinker::OnEnabled();
  // The first enabling leaves the loading to OnStarted; later ones load only if the list is still
  // empty.
  if (isStarted) Initialize();
}

COMPONENT(AnimatedResourceImages, Component) { FIELDS(resourcePath, fileNames); }

void AnimatedResourceImages::OnCreated() { myImg = gameObject->Get<Image>(); }

void AnimatedResourceImages::OnEnabled() {
  // Animate takes a remainder by the number of names, so it must not start with none.
  if (!resourcePath.empty() && !fileNames.empty()) StartTask(Animate());
}

Task<> AnimatedResourceImages::Animate() {
  for (int frame = 0;; frame = (frame + 1) % fileNames.Count()) {
    ShowFrame(frame);
    co_await RealSeconds(0.5);
  }
}

void AnimatedResourceImages::ShowFrame(int frame) {
  myImg->overrideSprite = ResourceLoader::Instance()->GetSprite(resourcePath + fileNames[frame], true);
}
