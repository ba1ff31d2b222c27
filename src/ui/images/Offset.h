#pragma once

#include "core/QivUpdateManager.h"

class Renderer;

// Lets the picture of a renderer run sideways, in widths a second.
class Offset : public QivUpdater {
 public:
  static void Describe(Members<Offset>& members);
  float scrollSpeed = 0.5f;

 private:
  void OnCreated() override;
  void QivUpdate() override;

  Ref<Renderer> rend;
};

// The same in any direction.
class OffsetLoop : public Component {
 public:
  static void Describe(Members<OffsetLoop>& members);
  Vector2 loopSpeed;

 private:
  void OnStarted() override;
  void OnFrame() override;

  Ref<Renderer> renderer;
};
