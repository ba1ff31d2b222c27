#pragma once

#include "core/QivSingleton.h"
#include "core/helpers/QivPivot.h"
#include "engine/picture/Picture.h"
#include "monetization/crosspromo/PromoApp.h"

class Image;
class PlaneTweener;
class QivText;

// Where a promotion was opened from.
enum class CrossPromoLocation { Default = 0, Tab = 1, GameWin = 2, MapBottom = 3 };

// The large picture of another app, which leads to its page in the store; without an app, that of the maker. Nothing in
// the game calls ViewLoaded yet.
class CrossPromoUI : public QivSingletonSafe<CrossPromoUI> {
 public:
  static void Describe(Members<CrossPromoUI>& members);

  Ref<QivText> titleTxt, myPromoTxt;
  Ref<Image> img;
  Ref<Sprite> defaultSpriteForCrossPromo;
  std::optional<int> loadViewTimeout;  // a delayed call that a loaded view calls off

  // Opens the screen for the app whose turn it is, if there is any.
  static void ShowNextApp();
  // A tap or a view, for the web analytics.
  static void Report(const std::string& category, const PromoApp& app, const std::string& label, bool isClick,
                     bool isMap);
  static std::string GetGoogleStoreUrl(const std::string& path, const std::string& package,
                                       const std::string& ownPackage);

  void Show(const Shared<PromoApp>& app, bool autoOpen, QivPivot pivot, CrossPromoLocation location);
  void ShowQivGames(CrossPromoLocation location);
  void Click();
  void OpenApp(const Shared<PromoApp>& app, CrossPromoLocation location);
  void Close();
  void Clean();
  void ViewLoaded() { CancelTween(); }
  void CancelTween();
  void DestroyMe(int sceneBuildIndex);

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override { Clean(); }
  void DownloadInterstitial();
  void ShowInterstitial(const Ref<Texture>& picture);

  Ref<PlaneTweener> myTweener;
  Ref<GameObject> myRect;
  Ref<Texture> downloadedInterstitial;  // belongs to this screen
  std::string interstitialUrl;          // the only picture that is still wanted
  std::string interstitialIconName;
  Shared<PromoApp> myApp;
  CrossPromoLocation myLocation = CrossPromoLocation::Default;
};

// Tells at which level the other games are shown.
class CrossPromoMessagePopup : public Component {
 public:
  static void Describe(Members<CrossPromoMessagePopup>& members);

  Ref<QivText> CrossPromoMessagePopupText;

  void Show();
  void Close();
  void CloseDisable();
  void PlayLevel();
};
