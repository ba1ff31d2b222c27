#pragma once

#include "engine/base/Easing.h"
#include "engine/world/Component.h"

class AnyText;
class RichText;
class SelfDestroy;

// A short text that pops up at a point, rises a little while it grows, and disappears by itself.
class RisingText : public Component {
 public:
  static void Describe(Members<RisingText>& members);

  float visibleDuration = 0;
  Ref<SelfDestroy> selfDestroy;
  bool changeColor = false, useRandomColor = false;  // only together
  bool changeAlpha = false;
  float heightFactor = 0.5f;  // how far it rises, in its parent's units
  Easing tweenType = Easing::InOutBack;
  float fadeDelay = 0;  // above 0 it stays opaque for longer

  float VisibleDuration() const { return visibleDuration; }
  void Set(Vector3 position, const std::string& text);

 private:
  void OnEnabled() override;
  virtual AnyText& Shown() const = 0;
  void TakeRandomColor();

  Vector3 start;
};

// On a canvas.
class ScoreTextUI : public RisingText {
 public:
  static void Describe(Members<ScoreTextUI>& members);

  Ref<RichText> txt;

 private:
  AnyText& Shown() const override;
};
