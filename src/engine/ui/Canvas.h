#pragma once

#include "engine/world/Component.h"
#include "engine/world/GameObject.h"

class Camera;

// Holds widgets. It hangs before a camera, as large as the camera's picture and moving with it, or stands in the world
// at its own size and place; in both its widgets have places in the world. A canvas below another one is a part of it,
// with a touch switch and, when it asks for it, a drawing order of its own.
class Canvas : public Component, private engine::RectDriver {
 public:
  static void Describe(Members<Canvas>& members);

  bool inWorld = false;
  Ref<Camera> worldCamera;  // draws it and is touched through; none is the main camera
  float distance = 5;       // from its camera
  // The size in own units on a screen of this shape. On others the width stays as it is at match 0 and the height at 1.
  Vector2 referenceResolution{720, 1280};
  float match = 0;

  std::string sortingLayer = "Default";
  int order = 0;
  bool overrideSorting = false;  // only asked below another canvas

  bool catchesTouches = true;

  // The widget's own canvas, and the one above all others; missing outside canvases.
  static Ref<Canvas> Of(const Transform& widget);
  static Ref<Canvas> RootOf(const Transform& widget);
  bool IsRoot() const;
  // The one that is asked for, else the main camera; none when there is none.
  Camera* ShownBy() const;

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void Appear(engine::DrawingWalk& walk) override;
  bool IsDriving() const override;
  Vector2 DrivenSize() const override;
  Affine DrivenPlace() const override;
};

// Fades, blocks and unblocks all widgets on and below its object at once.
class CanvasGroup : public Component {
 public:
  static void Describe(Members<CanvasGroup>& members);

  float alpha = 1;
  bool interactable = true;
  bool blocksRaycasts = true;  // without it touches go through

  void SetAlpha(float changed) { alpha = changed; }
  void SetInteractable(bool on) { interactable = on; }
  void SetBlocksRaycasts(bool on) { blocksRaycasts = on; }

  // What all groups around a widget say together.
  static bool IsInteractable(const Transform& widget);
  static bool IsBlocking(const Transform& widget);

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void Appear(engine::DrawingWalk& walk) override;
};
