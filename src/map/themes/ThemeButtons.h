#pragma once

#include "map/hud/CancelAutoPlayButton.h"

// Leads from the map to the skins.
class ThemeButton : public CancelAutoPlayButton {
 public:
  static void Describe(Members<ThemeButton>& members);

  void OnClick() override;
};

// Tells how many of the stars that were to be had the player has won.
class StarThemeButton : public CancelAutoPlayButton {
 public:
  static void Describe(Members<StarThemeButton>& members);

  void OnClick() override;
  void ShowTotalStar();
  void ShowThemeUI();
};
