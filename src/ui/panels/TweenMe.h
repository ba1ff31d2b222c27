#pragma once

#include <optional>

#include "engine/base/Easing.h"
#include "engine/world/Component.h"
#include "ui/panels/ScaleDimension.h"

class CanvasGroup;
class Tween;

// Shows and closes a panel with a movement, also while the game's time stands still.
class TweenMe : public Component {
 public:
  static void Describe(Members<TweenMe>& members);

  enum class ShowEffect { None, FromLeft, FromRight, FromUp, FromBottom, Scale0to1, ScaleCustom, Alpha };

  Ref<GameObject> tweenObject;  // what is switched on and scaled; none is the own object
  ShowEffect showEffect = ShowEffect::None;
  ScaleDimension scaleDimension = ScaleDimension::ALL;
  bool timeIndependent = true;
  float showTime = 0.4f;
  float closeTime = 0.3f;
  bool startPositionCanChange = false;  // the resting place is looked up again at every show
  bool showOnEnable = false;
  float showDelay = 0;
  Easing enableTweenType = Easing::Linear;
  Easing disableTweenType = Easing::Linear;
  Vector3 startScale{0, 0, 0}, endScale{0, 0, 0};  // of ScaleCustom

  // A panel that was never active before starts its movement one frame later.
  void Show() { Show(nullptr); }
  void Show(Action<> onComplete);
  void Close() { Close(nullptr); }
  void Close(Action<> onClose);
  // Its object is inactive afterwards.
  void CloseDisable();
  void CancelTween();
  bool IsShow() const { return isShow; }

  virtual void Init();
  Vector3 GetScale() const { return StartScale(scaleDimension); }

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Vector2 WayOut() const;
  void PutOutside();
  Tween& Move(bool in);

  Ref<CanvasGroup> cg;
  Vector2 origLocalPos;
  bool isInited = false;
  bool isShow = false;
  std::optional<int> tweenId;
};
