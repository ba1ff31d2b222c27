#pragma once

#include <optional>

#include "engine/world/Component.h"

class SkeletonView;

// A spider whose bubble is gone flies up and off to one side.
class SpiderDeath : public Component {
 public:
  static void Describe(Members<SpiderDeath>& members);

 private:
  void OnCreated() override;
  void OnFrame() override;
  void FlyAway();

  Ref<SkeletonView> figure;
};

// What is left of a scroller stays for a moment.
class HorizontalScrollerDeath : public Component {
 public:
  static void Describe(Members<HorizontalScrollerDeath>& members);
  void StartContinue();

 private:
  void OnCreated() override;
  void OnDestroyed() override;

  std::optional<int> cacheHorizontalScrollerDeath;
};

// Lights that blink by turns: every second child shines.
class Dromi_LightEffect : public Component {
 public:
  static void Describe(Members<Dromi_LightEffect>& members);
  float delay = 1;
  bool alter = true;
  float timer = 0;

  void BlinkLights();

 private:
  void OnFrame() override;
};
