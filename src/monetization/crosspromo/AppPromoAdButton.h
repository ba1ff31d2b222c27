#pragma once

#include "core/QivUpdateManager.h"
#include "map/hud/CancelAutoPlayButton.h"
#include "monetization/crosspromo/CrossPromoUI.h"

class ClipPlayer;
class Image;

// The icon of another app. It takes the next app whenever it appears, and hides while there is none for this player.
class AppPromoAdButton : public CancelAutoPlayButton {
 public:
  static void Describe(Members<AppPromoAdButton>& members);

  Ref<Image> img;
  Ref<ClipPlayer> anim;
  bool directAppStore = false;  // for players who have come far
  QivPivot pivot = QivPivot::None;
  Ref<QivText> gameName;
  Shared<PromoApp> myApp;
  CrossPromoLocation location = CrossPromoLocation::Default;
  Ref<CrossPromoMessagePopup> comingSoonPopUp;

  static int GetMinCrossPromoteLevel();
  // Mostly the name itself, at times "Free Game" or "New Game".
  static std::string GetRandomName(const std::string& name);
  void ShowCrossPromoBtn(bool show);
  void OnClick() override;
  void OnCrossPromoTabClick();
  void CheckAndShowPopup();
  void CloseComingSoonPopup();

  // Nothing in the game calls this yet.
  bool IsPromoEnabled() const { return canShowCrossPromo; }

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDestroyed() override;
  static bool IsUnlocked();
  void DownloadPromoAppIcons(const Shared<PromoApp>& app);
  void IconDownloaded(const Ref<Texture>& downloaded);

  bool canShowCrossPromo = false;
  std::string iconUrl, iconName;
  Ref<Texture> icon;  // belongs to this button
};

// Refreshes such a button when its screen starts. In a level, what is around the button comes and goes with it.
class AppPromoController : public QivUpdater {
 public:
  static void Describe(Members<AppPromoController>& members);

  bool showAll = false;
  Ref<AppPromoAdButton> appPromoAdButton;
  Ref<GameObject> parent;

  void Initialize();
  void SetParent();

  // Nothing in the game calls this yet.
  static bool CanShowNativeAds() { return false; }

 private:
  void OnCreated() override { SetUpdateConfig(1, false); }
  void OnStarted() override { Initialize(); }
  void OnEnabled() override;
  void QivUpdate() override;
};
