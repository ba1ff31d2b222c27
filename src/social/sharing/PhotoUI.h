#pragma once

#include <optional>

#include "core/QivSingleton.h"
#include "engine/world/Tween.h"

class Image;
class PlaneTweener;
class RawImage;
class Scene;
class Sprite;
class Texture;

// Shares a line about the game. Where the phone allows it, a photo of the screen flashes up first; it is never sent.
class PhotoUI : public QivSingletonSafe<PhotoUI> {
 public:
  static void Describe(Members<PhotoUI>& members);

  Ref<RawImage> myImageToShow;
  Ref<PlaneTweener> myTweener;
  Ref<Image> blackBground;
  Ref<GameObject> screenshotItems;  // seen on the photo only
  Easing scaleEase = Easing::InCirc;
  float initialScale = 2.2f;
  float scaleTweenTime = 0.9f;
  bool canSharePhoto = true;

  void Show(bool withPhoto, bool fbShare);
  // Takes the photo, shows it and then shares.
  void Capture();
  void ShareNow();
  void Close();
  bool IsShowing() const;

 private:
  void OnStarted() override;
  void OnDisabled() override;
  void OnSceneChanged(const Scene&);
  void OnCaptured(Texture* photo);
  void AfterFlash();
  void DropPhoto();

  bool isCapturing = false;
  Ref<Texture> prevTex;
  int tweenId = 0;
};

// The badge on a photo of the screen.
class ScreenshotBanner : public Component {
 public:
  static void Describe(Members<ScreenshotBanner>& members);

  Ref<Sprite> plain;
  List<Ref<Sprite>> badges;

 private:
  void OnEnabled() override;
};
