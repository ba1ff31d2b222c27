#pragma once

#include "core/QivUpdateManager.h"

class Button;
class ClipPlayer;
class Image;
class Material;
class QivButtonInteractable;

// What leads the player's finger in tutorials and dialogs.

// Keeps a button from being tapped before its tutorial has settled.
class ButtonEventBinder : public Component {
 public:
  static void Describe(Members<ButtonEventBinder>& members);

  Ref<QivButtonInteractable> button;

  // The button appears after so many seconds of real time.
  void BindEvent(const Action<>& onClick, float delay);

 private:
  void OnStarted() override;
};

// Darkens everything but one place, where a hand points at a button. Nothing in the game shows it yet.
class OverlayButtonController : public QivUpdater {
 public:
  static void Describe(Members<OverlayButtonController>& members);

  Ref<Image> overlayBg;
  Ref<Button> darkBGOverlay;
  Ref<Material> cutoutMaterial;
  Ref<QivButtonInteractable> overlayButton;
  Ref<GameObject> pointingHand, pointingHand2;
  Ref<ClipPlayer> anim;

  // Stays over the destination, wherever that moves.
  void Show(Ref<GameObject> destination, const Action<>& onClick, bool reverse = false);
  void Reset();

 private:
  void QivUpdate() override;
  void ShowHands(bool first, bool second);

  Ref<GameObject> target;
};

// Points at a place from any side. Nothing in the game uses it yet.
class PointingHand : public Component {
 public:
  static void Describe(Members<PointingHand>& members);

  Ref<GameObject> center;

  // The angle in degrees, from the right on against the clock.
  void Set(float angle, float radius);

 private:
  Task<> Place(float angle, float radius);
};
