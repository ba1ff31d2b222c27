#pragma once

#include "engine/world/Component.h"
#include "rewards/GiftReward.h"

class Canvas;
class TweenMe;

// The player's counters above the map. While gifts fly to them the bar rises above all popups.
class TopBar : public Component {
 public:
  static void Describe(Members<TopBar>& members);

  std::string sortingLayerName = "UI";
  int sortingOrder = 103;
  Ref<GameObject> heartDialoguePlaypopup;  // hidden while the bar is up
  Ref<TweenMe> heartHUD;                   // shown while lives fly to it

  // Each gift raises the bar once, and each Reset takes one of them back.
  void ShowGift(const Shared<GiftReward>& gift);
  void Reset();
  void Hide();
  bool IsUpForGift() const;
  // The love tale has counters of its own.
  void NeedHUDInLoveTale(bool uiRequired);
  Ref<Canvas> MyCanvas();

 private:
  void OnCreated() override { Reset(); }
  void OnEnabled() override;
  void ShowOthers(bool show);

  Ref<Canvas> canvas;
  int counter = 0;
};

// What stands in the bar's place or shows the same. It can't be seen while the bar has come for a gift.
class YieldsToTopBar : public Component {
 public:
  static void Describe(Members<YieldsToTopBar>& members);

 private:
  void OnEnabled() override;
  void OnLateFrame() override;
  void Fade(float most);

  static constexpr float FADE_TIME = 0.2f;
};
