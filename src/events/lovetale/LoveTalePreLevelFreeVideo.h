#pragma once

#include "economy/BoostType.h"
#include "rewards/OwedGifts.h"
#include "ui/buttons/QivButtonBase.h"

class Image;
class LoveTalePreLevelPopup;

// In the dialog before a level of the love tale: a video that brings a boost for it.
class LoveTalePreLevelFreeVideo : public QivButtonInteractable {
 public:
  static void Describe(Members<LoveTalePreLevelFreeVideo>& members);

  static constexpr const char* EVENT_KEY = "LoveTale_PreLevel_Boost";

  Ref<Image> boosterIcon;  // shows one after the other
  Ref<LoveTalePreLevelPopup> preLevelPopUp;

  void OnClick() override;

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDestroyed() override;
  void Refresh();
  void ShowIcon();
  void ChangeIcon();
  void GiveReward(const OwedGifts::Prize& gems);

  int change = 0;  // the next one of the icon
};
