#pragma once

#include "engine/world/Component.h"

class LayoutGroup;

// Places, spacings and sizes that lie between those for a 4:3 tablet and those for a 16:9 phone.

// Stretches its object to the width of the screen, which was drawn for 480 by 800.
class MultiResolution : public Component {
 public:
  static void Describe(Members<MultiResolution>& members);
  static constexpr float BASE_WIDTH = 480, BASE_HEIGHT = 800;

 private:
  void OnStarted() override;
};

class ResolutionPositioner : public Component {
 public:
  static void Describe(Members<ResolutionPositioner>& members);

  Vector2 iphonePos, ipadPos;
  Ref<GameObject> element;  // none is the own object

 private:
  void OnCreated() override;
  void OnEnabled() override;
};

// Each minimum is for tablets, each maximum for phones.
class ResolutionLayout : public Component {
 public:
  static void Describe(Members<ResolutionLayout>& members);

  bool isGridLayout = false;  // else a row or a column, spaced by x
  Vector3 minPosition, maxPosition;
  Vector2 minSpacing, maxSpacing;
  Ref<LayoutGroup> layoutGroup;

 private:
  void OnEnabled() override;
};

// Keeps the hole in a dark overlay above an icon. Here each minimum is for phones.
class IconHighlightController : public Component {
 public:
  static void Describe(Members<IconHighlightController>& members);

  Vector2 minTiling{-5.58f, 10.25f}, maxTiling{-6.3f, 8.75f};
  Vector2 minOffset, maxOffset;
  Vector2 minOverlayAnchor, maxOverlayAnchor;

 private:
  void OnEnabled() override;
};

// Shows one object on narrow screens and another on wide ones.
class ResolutionItem : public Component {
 public:
  static void Describe(Members<ResolutionItem>& members);

  float threshold = 0.74f;  // width through height from which a screen is wide
  Ref<GameObject> minObj, maxObj;

 private:
  void OnEnabled() override;
};

// Keeps its content away from the upper and lower edges of tall screens, or lets it reach beyond them.
class iPhoneXContainer : public Component {
 public:
  static void Describe(Members<iPhoneXContainer>& members);
  bool reverse = false;

 private:
  void OnEnabled() override;
};
