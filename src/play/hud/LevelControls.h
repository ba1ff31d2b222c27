#pragma once

#include "core/QivEscape.h"
#include "engine/world/WidgetEvent.h"
#include "ui/buttons/QivButtonBase.h"

// Begins the level again, after a question when that costs something.
class RestartLevelButton : public QivButtonInteractable {
 public:
  static void Describe(Members<RestartLevelButton>& members);

  void OnClick() override;
};

// Opens the settings in a level, which then stands still. The back key does the same.
class GameSceneSettingsButton : public Component, public IEscape {
 public:
  static void Describe(Members<GameSceneSettingsButton>& members);

  bool canAccept() const;
  void ButtonClicked() { Open("ButtonClick"); }
  void Escaped() override { Open("BackButton"); }

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnStarted() override;
  void Open(const std::string& accessType);

  Ref<Button> button;
};

// The widgets at the lower edge, which make room for a banner.
class InGameBottomHUD : public Component {
 public:
  static void Describe(Members<InGameBottomHUD>& members);

  WidgetEvent<> OnHUDAdjusted;

  void ShiftHUDForBannerAd(bool show);
};

// On short screens a banner would push the boosts over the launcher. There both become smaller and step aside.
class BoostsAboveBanner : public Component {
 public:
  static void Describe(Members<BoostsAboveBanner>& members);

  struct Squeezed {
    static void Describe(Members<Squeezed>& members);
    Ref<GameObject> object;
    Vector2 usualPlace, tightPlace;
    float tightScale = 1;
  };
  List<Squeezed> squeezed;

  void Fit();
};
