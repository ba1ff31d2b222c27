/*
 * Shows the icon of a promoted app on a button and opens that app's screen or store page on a
 * click. ShowCrossPromoBtn asks AppInstallChecker for an app and decides whether the button is
 * visible, then DownloadPromoAppIcons fetches the icon and IconDownloaded puts it on and counts
 * the view. myApp, iconUrl and icon always belong to this one button, and the click uses myApp
 * rather than asking again. The tab takes another way, through CheckAndShowPopup.
 * AppPromoController keeps a parent object in step with the button during a level.
 */
#include "monetization/crosspromo/AppPromoAdButton.h"

#include "analytics/QivGoogleAnalytics.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/helpers/QivUILib.h"
#include "core/net/DownloadImage.h"
#include "engine/animation/Animator.h"
#include "engine/base/Random.h"
#include "engine/ui/Image.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/footer/PaginationTabController.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/crosspromo/AppInstallChecker.h"
#include "popups/PopupCanvas.h"
#include "text/TextStrings.h"
#include "ui/texts/QivText.h"

namespace {

constexpr const char* noAppToShow = "Showing cross promotion icon for null advertisement";
constexpr int lastLevelWithPromoScreen = 40;

}  // namespace

COMPONENT(AppPromoAdButton, CancelAutoPlayButton) {
  FIELDS(img, anim, directAppStore, pivot, gameName, location, comingSoonPopUp);
  OPERATIONS(OnCrossPromoTabClick);
}

void AppPromoAdButton::OnCreated() {
  CancelAutoPlayButton::OnCreated();
  if (!img) img = gameObject->Get<Image>();
}

void AppPromoAdButton::OnEnabled() {
  CancelAutoPlayButton::OnEnabled();
  ShowCrossPromoBtn(true);
}

void AppPromoAdButton::OnDestroyed() {
  // The button owns the downloaded texture and must give it up itself.
  if (icon) icon->DestroyNow();
}

// A level in play and the map each have their own limit.
int AppPromoAdButton::GetMinCrossPromoteLevel() {
  const bool isLevel = MapGameSceneTransitioner::HasInstance() && MapGameSceneTransitioner::Instance()->IsGameModeOn();
  return isLevel ? UnlockManager::CrossPromoteLevelGame : UnlockManager::CrossPromoteLevelMap();
}

bool AppPromoAdButton::IsUnlocked() { return UnlockManager::MaxLevelUnlocked() >= GetMinCrossPromoteLevel(); }

void AppPromoAdButton::ShowCrossPromoBtn(bool show) {
  const auto app = show && IsUnlocked() ? AppInstallChecker::Instance()->GetAppToPromote() : nullptr;
  canShowCrossPromo = static_cast<bool>(app);
  // Read before SetActive, which can change it. If the button was hidden, SetActive makes it
  // appear and OnEnabled comes back here to load the icon, so this outer call must not load it
  // too.
  const bool isOnScreen = gameObject->IsActiveInTree();
  // A tab stays visible even without an app, since it can still lead to the list of games.
  if (location != CrossPromoLocation::Tab) gameObject->SetActive(canShowCrossPromo);
  if (app && isOnScreen) DownloadPromoAppIcons(app);  // else when it appears: only what was seen counts
}

std::string AppPromoAdButton::GetRandomName(const std::string& name) {
  const float drawn = Random::Value();
  // A draw of 0.5 gives the app's own name, 0.8 the text for a free game and 0.95 the one for a
  // new game.
  if (drawn < 0.75f) return name;
  return TextStrings::Get(drawn > 0.75f && drawn < 0.9f ? Localization::ID_FREE_GAME : Localization::ID_NEW_GAME);
}

void AppPromoAdButton::DownloadPromoAppIcons(const Shared<PromoApp>& app) {
  if (std::exchange(myApp, app) != app) img->overrideSprite = nullptr;  // no app wears the icon of another
  if (gameName) gameName->Set(GetRandomName(app->name));
  iconUrl = AppInstallChecker::Instance()->GetLowestViewed(app->iconUrls);
  iconName = PromoApp::PictureName(iconUrl, "icons");
  if (iconUrl.empty()) return;
  // An icon that comes late may be that of the app before.
  const auto arrived = [self = Ref<AppPromoAdButton>(this), url = iconUrl](Ref<Texture> downloaded) {
    // The button may be gone by now, or may want another icon. The texture then has no owner and
    // is destroyed below.
    if (self && self->iconUrl == url) return self->IconDownloaded(downloaded);
    downloaded->DestroyNow();
  };
  DownloadImage::Instance()->DownloadValid(iconUrl, arrived, false);
}

void AppPromoAdButton::IconDownloaded(const Ref<Texture>& downloaded) {
  // The new texture is in place before the old one is destroyed, so icon never points to a
  // destroyed one.
  if (const Ref<Texture> before = std::exchange(icon, downloaded)) before->DestroyNow();
  img->overrideSprite = QivUILib::SpriteFromTexture2d(icon.Get());
  if (anim) anim->Play();
  const auto checker = AppInstallChecker::Instance();
  // Counting comes before the next line, so that the lowest count there already takes this view
  // into account. It also makes the checker draw again, while myApp stays the app whose icon is
  // seen.
  checker->Viewed(iconUrl);
  AppInstallChecker::CacheOnFile(checker->GetLowestViewed(myApp->iconUrls));
  for (const std::string& url : myApp->interstitialUrls) AppInstallChecker::CacheOnFile(url);
}

void AppPromoAdButton::OnClick() {
  CancelAutoPlayButton::OnClick();
  if (!myApp) {
    QivLog::Error(noAppToShow);
    return AdvManager::Instance()->ShowRewardedVideo(AdPlacement("AppPromoAdButton"));
  }
  CrossPromoUI::Report("IconClicked", *myApp, "Icon-" + iconName, true, Constants::Levels::IsMap());
  // Both conditions are needed: with directAppStore set, a highest level of 40 still leads to the
  // promo screen and 41 goes straight to the store.
  const bool toStore = directAppStore && QivGoogleAnalytics::GetMaxLevel() > lastLevelWithPromoScreen;
  PopupCanvas::Instance()->ShowCrossPromoUI(
      [toStore, app = myApp, from = pivot, place = location](Ref<CrossPromoUI> screen) {
        if (toStore) return screen->OpenApp(app, place);
        screen->Show(app, false, from, place);
      });
}

void AppPromoAdButton::OnCrossPromoTabClick() {
  const auto footer = PaginationTabController::Instance();
  // On the open page the popup comes at once. Otherwise the footer goes to the page first and gets
  // the popup as its callback.
  if (footer->IsCrossPromoOpen()) return CheckAndShowPopup();
  footer->GoToPage(TABS::CROSSPROMO, {this, &AppPromoAdButton::CheckAndShowPopup});
}

void AppPromoAdButton::CheckAndShowPopup() {
  canShowCrossPromo = IsUnlocked();
  // An unlocked player with an app to show gets that app. A locked one, or one for whom no app is
  // left, gets the list of games, and only the second case is logged.
  if (canShowCrossPromo && AppInstallChecker::Instance()->GetAppToPromote()) return CrossPromoUI::ShowNextApp();
  if (canShowCrossPromo) QivLog::Warn(noAppToShow);
  PopupCanvas::Instance()->ShowCrossPromoUI(
      [place = location](Ref<CrossPromoUI> screen) { screen->ShowQivGames(place); });
}

void AppPromoAdButton::CloseComingSoonPopup() {
  if (comingSoonPopUp) comingSoonPopUp->CloseDisable();
}

// ---- Its controller ----

COMPONENT(AppPromoController, Component) { FIELDS(showAll, appPromoAdButton, parent); }

// A screen is used again, and a button that hid the last time doesn't notice that by itself.
void AppPromoController::OnEnabled() {
  QivUpdater::OnEnabled();
  if (!appPromoAdButton->gameObject->IsActive()) Initialize();
}

void AppPromoController::Initialize() {
  // The button has to settle its own visibility first, because SetParent copies it.
  appPromoAdButton->ShowCrossPromoBtn(true);
  if (showAll) QivUpdate();
}

void AppPromoController::QivUpdate() {
  // Outside a level the parent is left as it is.
  if (Constants::Levels::IsGame()) SetParent();
}

void AppPromoController::SetParent() { parent->SetActive(appPromoAdButton->gameObject->IsActive()); }
