/*
 * Opens the game's popups and keeps the ones it has made. Most are built from their template by
 * CreateOnce at the first request and reused afterwards, each under its own parent. The shop takes
 * another path: it is either a page reached through the footer or a panel laid over the screen.
 * The leaderboard and the network warning have their own conditions for appearing and can be
 * closed from here as well.
 */
#include "popups/PopupCanvas.h"

#include "backend/Qivas.h"
#include "core/QivFire.h"
#include "core/net/QivReachability.h"
#include "economy/dialogs/BuyLifeUI.h"
#include "economy/shop/ShopUI.h"
#include "engine/records/EnumNames.h"
#include "events/keyrush/LiveEventManager.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/arrival/UnlockUI.h"
#include "map/footer/PaginationTabController.h"
#include "monetization/crosspromo/CrossPromoUI.h"
#include "popups/InternetWarningPopup.h"
#include "settings/SettingToggle.h"
#include "social/connect/FBConnectUI.h"
#include "social/friends/QivasLBCanvas.h"
#include "social/network/FacebookManager.h"
#include "social/rewards/SocialRewardsUI.h"
#include "social/sharing/PhotoUI.h"
#include "text/LaterTexts.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/panels/QivToast.h"
#include "ui/popups/MakePopup.h"

COMPONENT(PopupCanvas, Component) {
  FIELDS(qivasLeaderboardPlane, settingParent, buyLifeParent, shopParent, socialRewardParent, aimSettingParent,
         photoParent, crossPromoParent, fbConnectParent, unlockParent, boostDialogParent, freeGiftDialogParent,
         noInternetParent, ShopUIParent);
}

namespace {

// Makes the popup out of its template at the first time. False while there is no such template.
template <class T>
bool CreateOnce(Ref<T>& popup, const Ref<GameObject>& prefab, const Ref<GameObject>& parent, bool active = true) {
  // A popup that has been destroyed, as the network warning is after an animated close, leaves the
  // Ref empty, so a new one is made.
  if (popup) return true;
  if (!prefab) return false;
  const Ref<GameObject> made = MakePopup(prefab, parent);
  // ShowNoInternetPopup passes false because it takes an active popup for one already on show and
  // would return without showing the new one.
  if (active) made->SetActive(true);
  popup = made->Get<T>();
  return true;
}

}  // namespace

void PopupCanvas::OnStarted() {
  DisableAll();
  // Both listeners are taken off again in OnDestroyed; one added here needs its counterpart there.
  Scenes::Loaded->AddOnce(this, &PopupCanvas::OnSceneLoaded);
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &PopupCanvas::OnSceneSwitched);
}

void PopupCanvas::OnDestroyed() {
  Scenes::Loaded->Remove(this, &PopupCanvas::OnSceneLoaded);
  MapGameSceneTransitioner::OnSceneSwitched->Remove(this, &PopupCanvas::OnSceneSwitched);
}

void PopupCanvas::ShowPopup(PopupType popup, const std::string& source, QivPivot pivot) {
  switch (popup) {
    case PopupType::DIAMOND_SHOP:
      return ShowShopUI(source, pivot);
    case PopupType::LIFE_SHOP:
      return ShowBuyLifeUI(pivot);
    case PopupType::SETTING:
      return ShowSetting(pivot);
    default:
      QivLog::Error("Invalid popup:" + EnumName(popup));
  }
}

void PopupCanvas::ShowShopUI(const std::string& source, QivPivot pivot) {
  // Where the shop is not a page it simply opens as a popup. Otherwise the footer leads to it, and
  // the pivot goes unused on that way.
  if (!ShopUI::IsPage()) return ShopUI::Instance()->Show(source, pivot);
  // While an arrival goes on, the footer stays where it is.
  const Ref<PaginationTabController> footer = PaginationTabController::Instance();
  if (!footer->TapAllowed) return ShowGameShopLayout(source, pivot);
  // The source is copied into the callback, since the caller's string may be gone when the footer
  // runs it.
  footer->GoToPage(TABS::SHOP, [source] {
    const Ref<ShopUI> shop = ShopUI::Instance();
    shop->gameObject->SetActive(true);
    shop->HandleExtraUI(false);
    shop->SetSource(source);
  });
}

void PopupCanvas::ShowGameShopLayout(const std::string& source, QivPivot pivot) {
  ReparentShopForGame();
  ShopUI::Instance()->Show(source, pivot, {}, true);
}

void PopupCanvas::ReparentShopForGame() {
  if (!ShopUI::HasInstance()) return;
  GameObject& shop = *ShopUI::Instance()->gameObject;
  // The shop is switched off while it moves from its page to the overlay parent;
  // ShowGameShopLayout shows it afterwards. As last sibling it lies above the others there.
  shop.SetActive(false);
  shop.SetParent(shopParent.Get(), Keep::Local);
  shop.StretchToParent();
  shop.SetLastSibling();
}

void PopupCanvas::ShowSetting(QivPivot pivot) {
  // A kept settings popup may have been switched off by DisableAll, so it is activated before
  // Show; a new one is activated by CreateOnce.
  if (settingUI) settingUI->gameObject->SetActive(true);
  if (CreateOnce(settingUI, PopUpAssetLoader::GetPopUp(SETTING_UI), settingParent)) settingUI->Show(pivot);
}

void PopupCanvas::ShowBuyLifeUI(QivPivot pivot) {
  if (CreateOnce(buyLifeUI, PopUpAssetLoader::GetPopUp(BUYLIFE_UI), buyLifeParent)) buyLifeUI->Show(pivot);
}

// The callback runs at each request, not just the first, but not at all when the template is
// missing. The photo, cross promotion and social reward popups follow the same rule.
void PopupCanvas::ShowUnlockUI(const Action<Ref<UnlockUI>>& OnUnlockUILoaded) {
  if (CreateOnce(unlockUI, PopUpAssetLoader::GetPopUp(UNLOCK_UI), unlockParent)) OnUnlockUILoaded(unlockUI);
}

void PopupCanvas::ShowFBConnectUI() {
  if (!QivFire::IsReady()) return QivToast::Instance()->Show(TextStrings::Get(LaterTexts::ID_SIGN_IN_NOT_READY));
  if (CreateOnce(fbConnectUI, PopUpAssetLoader::GetPopUp(FBCONNECT_UI), fbConnectParent)) fbConnectUI->Show();
}

void PopupCanvas::ShowFBPopup(const std::string& /*source*/, bool highscoreLB, int layerOrder) {
  // PreLevelPopUp sets isShowFBLeaderboard when it draws its form, so some forms never bring up
  // the leaderboard.
  if (LiveEventManager::Instance()->IsKeyRushLive() || !isShowFBLeaderboard) return;
  // -1 leaves the canvas order alone. Any other order is applied even if the login check below
  // then stops the leaderboard.
  if (layerOrder != -1) QivasLBCanvas::Instance()->SetCanvasOrder(layerOrder);
  if (!Qivas::ENABLED || !FacebookManager::Instance()->IsLoggedIn()) return;
  // The plane is closed first and shown again only from the leaderboard's callback, which holds
  // the plane itself and so doesn't need this canvas.
  qivasLeaderboardPlane->CloseWithoutDisable();
  QivasLBCanvas::Instance()->Show([plane = qivasLeaderboardPlane] { plane->Show(); }, highscoreLB);
}

void PopupCanvas::CloseLeaderboard() {
  // A request still waiting for its callback is cancelled first; otherwise it could open the plane
  // again after it was closed.
  if (QivasLBCanvas::HasInstance()) QivasLBCanvas::Instance()->CancelShow();
  if (qivasLeaderboardPlane && qivasLeaderboardPlane->gameObject->IsActive()) qivasLeaderboardPlane->Close();
}

void PopupCanvas::ShowPhotoUI(const Action<Ref<PhotoUI>>& OnPhotoUILoaded) {
  if (CreateOnce(photoUI, PopUpAssetLoader::GetPopUp(PHOTO_UI), photoParent)) OnPhotoUILoaded(photoUI);
}

void PopupCanvas::ShowCrossPromoUI(const Action<Ref<CrossPromoUI>>& OnCrossPromoLoaded) {
  if (!CreateOnce(crossPromeUI, PopUpAssetLoader::GetCrossPromoPopUp(CROSSPROMO_UI), crossPromoParent)) return;
  OnCrossPromoLoaded(crossPromeUI);
}

void PopupCanvas::ShowSocialRewardUI(const Action<Ref<SocialRewardsUI>>& OnSocialRewardsUILoaded) {
  if (!CreateOnce(socialRewardsUI, PopUpAssetLoader::GetStorePopup(SOCIALREWARD_UI), socialRewardParent)) return;
  OnSocialRewardsUILoaded(socialRewardsUI);
}

// True means offline and the warning has been asked for, so the caller can give up what it was
// about to do.
bool PopupCanvas::ShowEnableInternet() {
  const bool isOffline = QivReachability::Instance()->IsOffline();
  if (isOffline) ShowNoInternetPopup();
  return isOffline;
}

void PopupCanvas::ShowNoInternetPopup(bool immediate) {
  const auto prefab = PopUpAssetLoader::GetPopUp(NO_INTERNET_UI);
  if (!CreateOnce(InternetWarningPopup, prefab, noInternetParent, false)) return;
  if (InternetWarningPopup->gameObject->IsActive()) return;
  InternetWarningPopup->gameObject->SetLastSibling();
  InternetWarningPopup->gameObject->SetActive(true);
  InternetWarningPopup->Show(immediate);
  // Reset has to follow Show, because the first Show records the parent that Reset compares with.
  // Called earlier on a new popup, it would move it to an empty parent.
  InternetWarningPopup->Reset();
}

void PopupCanvas::HideNoInternetPopup(bool immediate) {
  if (!InternetWarningPopup || !InternetWarningPopup->gameObject->IsActive()) return;
  // Takes the warning back from a page that borrowed it and restores its buttons, so that one
  // merely hidden by an immediate close is complete at its next showing.
  InternetWarningPopup->Reset();
  InternetWarningPopup->Close(immediate);
}

// Closes through each popup's own Close, while DisableAll switches the objects off directly. Both
// cover only the life shop, the settings and the leaderboard; other popups stay as they are.
void PopupCanvas::HideAll() {
  if (buyLifeUI) buyLifeUI->Close();
  if (settingUI) settingUI->Close();
  if (qivasLeaderboardPlane) qivasLeaderboardPlane->CloseWithoutDisable();
}

void PopupCanvas::DisableAll() {
  if (buyLifeUI) buyLifeUI->gameObject->SetActive(false);
  if (settingUI) settingUI->gameObject->SetActive(false);
  if (qivasLeaderboardPlane) qivasLeaderboardPlane->gameObject->SetActive(false);
}
