#pragma once

#include "core/QivSingleton.h"

class TP_ComingSoon;
class TP_InfoPopUp;
class TP_PurchasePopUp;
class TP_TiersPopUp;
struct GiftReward;

// Makes and keeps the popups of the season, as long as the map is there.
class DuvessaPassHelper : public QivSingletonScene<DuvessaPassHelper> {
 public:
  static void Describe(Members<DuvessaPassHelper>& members);

  static constexpr const char* START_POPUP_NAME = "DuvessaPassStartPopup[off]";
  static constexpr const char* END_POPUP_NAME = "DuvessaPassEndPopup[off]";
  static constexpr const char* INFO_POPUP_NAME = "DuvessaPassInfo[off]";
  static constexpr const char* BUY_POPUP_NAME = "DuvessaPassBuy[off]";
  static constexpr const char* MAIN_POPUP_NAME = "DuvessaPassMain[off]";
  static constexpr const char* COMINGSOON_POPUP_NAME = "DuvessaPassMessagePopup[Off]";

  // These do nothing away from the map.
  static void ShowBuyPopup() { onShowBuyPopup->Raise(); }
  static void ShowInfoPopup() { onShowInfoPopup->Raise(); }
  static void ShowEndPopup() { onShowEndPopup->Raise(); }
  // They fly from the offer if that is still open.
  static void GivePurchaseGifts(const List<Shared<GiftReward>>& gifts);

  void ShowStartPopup();
  void ShowInfo();
  void ShowBuy();
  void ShowEndPopUp();
  void ShowComingSoon();
  void ShowTierPopup();

  void HideEnd();
  void HideInfo();
  void HideBuy();
  void HideStartPopUp();
  void HideComingSoon();

 private:
  void OnEnabled() override;
  void OnDisabled() override;

  static inline Static<Event<>> onShowBuyPopup, onShowInfoPopup, onShowEndPopup;

  Ref<TP_InfoPopUp> startPopup, infoPopup, endPopup;
  Ref<TP_PurchasePopUp> buyPopup;
  Ref<TP_ComingSoon> comingSoonPopup;
  Ref<TP_TiersPopUp> tiersPopup;
};
