#pragma once

#include "core/QivSingleton.h"

class CanvasGroup;
class Tween;

// The dark veil behind popups. There is one for all: it lies behind the popup that opened last and goes when none is
// left.
class FrostOverlay : public QivSingleton<FrostOverlay> {
 public:
  static void Describe(Members<FrostOverlay>& members);

  float maxBGAlpha = 1;
  float maxFrostScale = 1.5f;
  Ref<GameObject> frostPanel;
  float showTime = 0.4f;
  float closeTime = 0.3f;
  bool showOnEnable = true;
  bool isTimeIndependent = true;

  static bool IsAnyPopupOpen();
  // What holds the popup in front, and the veil behind it; missing when no popup is open.
  static Ref<GameObject> FrontHolder();
  void ReportOpen(Ref<GameObject> popup);
  void ReportClose(Ref<GameObject> popup);
  // Forgets all popups at once, as before another scene.
  void ResetFrostOverlay();
  void Show();
  void Close();

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void CreateFrostPanel();
  void PlaceUnder(const Ref<GameObject>& popup);
  void LeaveShade();
  void CancelTweens();
  Tween& Move(float alpha, float frostScale, float seconds);

  Ref<CanvasGroup> canvasGroup;
  int tweenIdAlpha = 0, tweenIdScale = 0;
  bool isActive = false;
  List<Ref<GameObject>> popUps;  // in the order in which they opened
};
