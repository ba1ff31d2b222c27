#pragma once

#include "engine/world/Component.h"

class AspectRatioFitter;
class Image;
class SetBorder;

// Hands the shape of something shown to the fitter on its object, in the frame after a change was reported.
class AspectRatioFollower : public Component {
 public:
  static void Describe(Members<AspectRatioFollower>& members);
  void QueueRefresh() { triggerRefresh = true; }

 protected:
  void OnCreated() override;
  void OnEnabled() override { QueueRefresh(); }
  virtual Vector2 Shape() const = 0;  // without height there is none

 private:
  void OnFrame() override;
  void Refresh();

  Ref<AspectRatioFitter> myFitter;
  float existingRatio = 0;
  bool triggerRefresh = false;
};

// The image on the same object keeps the shape of its sprite.
class SetAspectRatio : public AspectRatioFollower {
 public:
  static void Describe(Members<SetAspectRatio>& members);

 private:
  void OnCreated() override;
  Vector2 Shape() const override;

  Ref<Image> myImage;
};

// Keeps the shape of another image, with a border around it.
class SetTargetAspectRatio : public AspectRatioFollower {
 public:
  static void Describe(Members<SetTargetAspectRatio>& members);

  Ref<SetBorder> borderValueObj;
  Ref<Image> targetImage;

 private:
  void OnRectResized() override { QueueRefresh(); }
  Vector2 Shape() const override;
};
