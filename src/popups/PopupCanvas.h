#pragma once

#include "core/QivSingleton.h"
#include "core/helpers/QivPivot.h"
#include "engine/world/Scenes.h"

class BuyLifeUI;
class CrossPromoUI;
class FBConnectUI;
class InternetWarningPopup;
class PhotoUI;
class PlaneTweener;
class SettingToggle;
class SocialRewardsUI;
class UnlockUI;
enum class ActiveScene;

// The host of the popups that all scenes share. Each is made when it is first asked for and then kept; the order of
// their parents decides which one covers which. Nothing in the game calls ShowSocialRewardUI or HideAll yet.
class PopupCanvas : public QivSingletonSafe<PopupCanvas> {
 public:
  static void Describe(Members<PopupCanvas>& members);

  enum class PopupType { DIAMOND_SHOP, LIFE_SHOP, SETTING, QIVAS_LEADERBOARD, HOW_TO_PLAY };

  static constexpr const char* BUYLIFE_UI = "BuyLifeUI";
  static constexpr const char* SETTING_UI = "Setting";
  static constexpr const char* FBCONNECT_UI = "FBConnectUI";
  static constexpr const char* CROSSPROMO_UI = "CrossPromoUI";
  static constexpr const char* PHOTO_UI = "PhotoUI";
  static constexpr const char* SOCIALREWARD_UI = "SocialRewardsUI";
  static constexpr const char* UNLOCK_UI = "UnlockUI";
  static constexpr const char* NO_INTERNET_UI = "InternetWarningPopup[Off]";

  bool isShowFBLeaderboard = true;  // the friends' leaderboard may show
  Ref<SettingToggle> settingUI;
  Ref<BuyLifeUI> buyLifeUI;
  Ref<PlaneTweener> qivasLeaderboardPlane;
  Ref<FBConnectUI> fbConnectUI;
  Ref<UnlockUI> unlockUI;
  Ref<PhotoUI> photoUI;
  Ref<CrossPromoUI> crossPromeUI;
  Ref<SocialRewardsUI> socialRewardsUI;
  Ref<::InternetWarningPopup> InternetWarningPopup;

  Ref<GameObject> settingParent, buyLifeParent, shopParent, socialRewardParent, aimSettingParent, photoParent,
      crossPromoParent, fbConnectParent, unlockParent, boostDialogParent, freeGiftDialogParent, noInternetParent,
      ShopUIParent;

  void Show(PopupType popup, const std::string& source = {}, QivPivot pivot = QivPivot::None) {
    ShowPopup(popup, source, pivot);
  }
  void ShowPopup(PopupType popup, const std::string& source, QivPivot pivot);
  // On the map the shop is a page of the tab bar; elsewhere, and in the other layout also there, it is a popup.
  void ShowShopUI(const std::string& source, QivPivot pivot);
  void ShowGameShopLayout(const std::string& source, QivPivot pivot = QivPivot::None);
  void ReparentShopForGame();
  void ShowBuyLifeUI(QivPivot pivot);
  void ShowFBConnectUI();
  // The friends' leaderboard, for those who are logged in with Facebook. Order -1 leaves it where it is.
  void ShowFBPopup(const std::string& source = {}, bool highscoreLB = false, int layerOrder = -1);
  void CloseLeaderboard();
  void ShowPhotoUI(const Action<Ref<PhotoUI>>& OnPhotoUILoaded);
  void ShowCrossPromoUI(const Action<Ref<CrossPromoUI>>& OnCrossPromoLoaded);
  void ShowSocialRewardUI(const Action<Ref<SocialRewardsUI>>& OnSocialRewardsUILoaded);
  void ShowUnlockUI(const Action<Ref<UnlockUI>>& OnUnlockUILoaded);

  // For whatever needs the network: true when there is none, and then the player is told so.
  bool ShowEnableInternet();
  void ShowNoInternetPopup(bool immediate = false);
  void HideNoInternetPopup(bool immediate = false);

  void HideAll();
  void DisableAll();

 private:
  void OnStarted() override;
  void OnDestroyed() override;
  void OnSceneLoaded(const Scenes::LoadNotice&) { DisableAll(); }
  void OnSceneSwitched(ActiveScene) { DisableAll(); }
  void ShowSetting(QivPivot pivot);
};
