#pragma once

#include "engine/base/Easing.h"
#include "engine/world/Component.h"

// Unfolds a panel along one side.
class TweenSize : public Component {
 public:
  static void Describe(Members<TweenSize>& members);

  enum class ToTween { Width, Height };

  int final = 0;  // the size when shown
  int start = 0;  // and when hidden
  float time = 0;
  ToTween toTween = ToTween::Width;
  bool tweenOnEnable = false;

  // Both return the seconds that the caller has to wait.
  float Show(bool animated, Action<> callback);
  float Hide(bool animated, Action<> callback);
  void ShowAnimated() { Show(true, nullptr); }
  void HideAnimated() { Hide(true, nullptr); }
  void Initialize() { SetVal(static_cast<float>(start)); }
  void SetVal(float value);
  bool IsVisible() const;

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  float Resize(int from, int to, bool animated, Easing ease, Action<> callback);
};
