#pragma once

#include "rewards/OwedGifts.h"
#include "ui/buttons/QivButtonBase.h"

// Fills the lantern for a video, in the dialog that would sell its boost.
class FreeLanternFillButton : public QivButtonInteractable {
 public:
  static void Describe(Members<FreeLanternFillButton>& members);

  void OnClick() override;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  bool CanShowFreeButton() const;
  void CheckVisibility();
  void OnRewardedVideoAdClosed(const std::string&) { CheckVisibility(); }
  void WacthAd();
  void FillLantern(const OwedGifts::Prize& boost);
  void HidePopup();
};
