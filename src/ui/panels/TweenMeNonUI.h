#pragma once

#include "engine/base/Easing.h"
#include "engine/world/Component.h"
#include "ui/panels/ScaleDimension.h"

class SpriteRenderer;
class Tween;
class WorldText;

// Shows and closes an object of the world, such as a sprite or a text on the board.
class TweenMeNonUI : public Component {
 public:
  static void Describe(Members<TweenMeNonUI>& members);

  enum class ShowEffect { None, Scale0to1, Alpha };

  ShowEffect showEffect = ShowEffect::None;
  ScaleDimension scaleDimension = ScaleDimension::ALL;
  bool timeIndependent = true;
  float showTime = 0.4f;
  float closeTime = 0.3f;
  bool showOnEnable = false;
  float showDelay = 0;
  Easing enableTweenType = Easing::Linear;
  Easing disableTweenType = Easing::Linear;

  // An object that was never active before starts its movement one frame later.
  void Show() { Show(nullptr); }
  void Show(Action<> onComplete);
  void Close() { Close(nullptr); }
  void Close(Action<> onClose);
  // The object is inactive afterwards.
  void CloseDisable();

  virtual void Init();
  void SetMyAlpha(float alpha);
  Vector3 GetScale() const { return StartScale(scaleDimension); }

 protected:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  Tween& Move(bool in, float seconds);

  Ref<SpriteRenderer> mySprite;
  Ref<WorldText> myMesh;
  bool isInited = false;
};
