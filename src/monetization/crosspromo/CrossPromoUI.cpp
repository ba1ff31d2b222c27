/*
 * Runs a promotion from opening to store visit: Show fills in the texts, asks for a picture and
 * opens the panel, and the picture is put in place once it arrives. The field interstitialUrl ties
 * these steps together, because a download is accepted while its address still equals that field.
 * Closing reports the view, plays the closing animation and then frees the picture. A tap is
 * reported and turned into a list of store addresses in order of preference. The small popup at
 * the end names the unlock level and leads back to the map.
 */
#include "monetization/crosspromo/CrossPromoUI.h"

#include "analytics/QivGoogleAnalytics.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/QivLibSetting.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "core/helpers/QivUILib.h"
#include "core/net/DownloadImage.h"
#include "engine/app/Platform.h"
#include "engine/net/Url.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "map/QivLoading.h"
#include "map/footer/PaginationTabController.h"
#include "map/world/LevelSelectController.h"
#include "monetization/crosspromo/AppInstallChecker.h"
#include "popups/PopupCanvas.h"
#include "services/Services.h"
#include "services/links/Links.h"
#include "social/Communicator.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(CrossPromoUI, Component) {
  FIELDS(titleTxt, myPromoTxt, img, defaultSpriteForCrossPromo);
  OPERATIONS(Click, Close);
}

void CrossPromoUI::OnCreated() {
  QivSingletonSafe::OnCreated();
  myTweener = gameObject->GetBelow<PlaneTweener>(Search::InactiveToo);
  myRect = myTweener->gameObject;
  // The tweener sits on the panel itself and may be inactive, so it is set up by hand before the
  // panel is hidden and is ready for the first Show.
  myTweener->ForcedInitialize();
  myRect->SetActive(false);
}

void CrossPromoUI::OnEnabled() { QivLoading::onSceneChangeRequested->AddOnce(this, &CrossPromoUI::DestroyMe); }

void CrossPromoUI::OnDisabled() {
  Tween::Cancel(gameObject);
  QivLoading::onSceneChangeRequested->Remove(this, &CrossPromoUI::DestroyMe);
}

// The panel goes first, so that the backdrop moves to what lies beneath.
void CrossPromoUI::DestroyMe(int) {
  myRect->SetActive(false);
  gameObject->Destroy();
}

void CrossPromoUI::ShowNextApp() {
  const auto app = AppInstallChecker::Instance()->GetAppToPromote();
  if (!app) return;
  // The callback holds its own share of the app, which keeps the app alive until the screen is
  // handed over.
  PopupCanvas::Instance()->ShowCrossPromoUI(
      [app](Ref<CrossPromoUI> screen) { screen->Show(app, true, QivPivot::None, CrossPromoLocation::Default); });
}

void CrossPromoUI::Show(const Shared<PromoApp>& app, bool, QivPivot pivot, CrossPromoLocation location) {
  using Row = Localization;
  // Takes the former app's picture off at once, since the new one comes later or, if there is no
  // address, not at all.
  img->overrideSprite = nullptr;
  myApp = app;
  myLocation = location;
  // The app's name is used as the title in English; in other languages one of three stock lines is
  // drawn instead.
  titleTxt->Set(TextStrings::Instance()->IsEnglish()
                    ? app->name
                    : TextStrings::Get(QivRandom::pickRandom(Row::ID_UNLOCKED, Row::ID_AWARDED, Row::ID_YOU_WIN)));
  myPromoTxt->Set(TextStrings::Get(QivRandom::pickRandom(Row::ID_NEWAPP_1, Row::ID_NEWAPP_2, Row::ID_NEWAPP_3)));
  // Reads myApp, so it has to follow the assignment above.
  DownloadInterstitial();
  myRect->SetPivot(QivExtensions::ToVector2(pivot));
  myTweener->Show();
}

void CrossPromoUI::DownloadInterstitial() {
  // Assigned even when the result is empty, so that a picture still on its way for an earlier app
  // no longer matches and is dropped on arrival.
  interstitialUrl = AppInstallChecker::Instance()->GetLowestViewed(myApp->interstitialUrls);
  interstitialIconName = PromoApp::PictureName(interstitialUrl, "portrait");
  if (interstitialUrl.empty()) return;
  // Keeps a copy of the address it asked for. By the time the picture arrives the screen may be
  // gone, closed or showing another app; nobody would then take the texture over, so it is
  // destroyed here.
  const auto arrived = [screen = Ref<CrossPromoUI>(this), url = interstitialUrl](Ref<Texture> picture) {
    if (screen && screen->interstitialUrl == url) return screen->ShowInterstitial(picture);
    picture->DestroyNow();
  };
  DownloadImage::Instance()->DownloadValid(interstitialUrl, arrived, false);
}

void CrossPromoUI::ShowInterstitial(const Ref<Texture>& picture) {
  // Frees the picture held so far before the field is overwritten, for instance when the same
  // address was asked for twice. The view is counted here rather than at the request, so a failed
  // download does not count.
  Clean();
  downloadedInterstitial = picture;
  AppInstallChecker::Instance()->Viewed(interstitialUrl);
  img->overrideSprite = QivUILib::SpriteFromTexture2d(picture.Get());
}

void CrossPromoUI::ShowQivGames(CrossPromoLocation) {
  // Disowns a download under way, whose picture would otherwise replace the default one.
  interstitialUrl.clear();
  titleTxt->Set(Communicator::MAKER_NAME);
  img->overrideSprite = defaultSpriteForCrossPromo;
  myPromoTxt->Set(TextStrings::Get(Localization::ID_NEWAPP_3));
  myTweener->Show();
}

// The image lets go of the sprite before its texture is destroyed. img is checked because this
// also runs from OnDestroyed, when the image may already be gone. The exchange empties the field,
// so a second call returns at once.
void CrossPromoUI::Clean() {
  if (!downloadedInterstitial) return;
  if (img) img->overrideSprite = nullptr;
  std::exchange(downloadedInterstitial, nullptr)->DestroyNow();
}

void CrossPromoUI::CancelTween() {
  if (loadViewTimeout) Tween::Cancel(*loadViewTimeout);
  loadViewTimeout.reset();
}

void CrossPromoUI::Report(const std::string& category, const PromoApp& app, const std::string& label, bool isClick,
                          bool isMap) {
  QivGoogleAnalytics::Instance()->SendCrossPromoHit(category, app.getAppName(), label, isClick ? 1 : 0,
                                                    isMap ? "MapScreen" : "WinScreen", isClick ? "Click" : "Viewed");
}

void CrossPromoUI::Close() {
  if (myApp) Report("Interstitial", *myApp, "Interstitial-" + interstitialIconName, false, Constants::Levels::IsMap());
  interstitialUrl.clear();
  // Clean is passed on to run after the closing animation, so the picture stays visible while the
  // panel moves.
  myTweener->Close({this, &CrossPromoUI::Clean});
  // The tabs may not exist where this screen is open, hence HasInstance before Instance.
  if (PaginationTabController::HasInstance() && PaginationTabController::Instance()->IsCrossPromoOpen()) {
    PaginationTabController::Instance()->GoToPage(TABS::MAP);
  }
}

void CrossPromoUI::Click() {
  if (!myApp) return Service<Links>::Get()->OpenUrl(Communicator::QIV_GAMES_WEBSITE_LINK);
  const bool isMapScene = Scenes::Active().index == Constants::Levels::MAP;  // the levels are played in it, too
  // Sent before OpenApp checks the connection, so a tap counts even if no store opens.
  Report("Interstitial", *myApp, "Interstitial-" + interstitialIconName, true, isMapScene);
  OpenApp(myApp, myLocation);
}

// The store's app, else its web page.
void CrossPromoUI::OpenApp(const Shared<PromoApp>& app, CrossPromoLocation) {
  if (!app || PopupCanvas::Instance()->ShowEnableInternet()) return;
  const auto atGoogle = [&](const std::string& path) {
    return GetGoogleStoreUrl(path, app->package, Communicator::PACKAGE());
  };
  // The order is the order of preference. On iOS with an iosId the list becomes the store's app,
  // its web page and then the Google web page added below; without an iosId it stays at the Google
  // app and web page. Amazon builds work the same way with amazonPackage.
  List<std::string> pages{atGoogle("market://details")};
  if (Platform::IsIos() && !app->iosId.empty()) {
    pages = {Communicator::ApplePage("itms-apps", app->iosId), Communicator::ApplePage("https", app->iosId)};
  } else if (QivLibSetting::IsAmazon() && !app->amazonPackage.empty()) {
    const std::string path = "/android?p=" + Url::Escape(app->amazonPackage);
    pages = {"amzn://apps" + path, std::string(Communicator::AMAZON_STORE_SITE) + "/gp/mas/dl" + path};
  }
  pages.push_back(atGoogle(std::string(Communicator::GOOGLE_STORE_SITE) + "/store/apps/details"));
  Service<Links>::Get()->OpenFirst(pages);
}

std::string CrossPromoUI::GetGoogleStoreUrl(const std::string& path, const std::string& package,
                                            const std::string& ownPackage) {
  // The referrer is a single parameter that itself contains pairs, so its inner "=" and "&" are
  // written as %3D and %26. Unescaped, they would split it into separate parameters of the store's
  // address.
  const std::string url = path + "?id=" + Url::Escape(package) + "&referrer=utm_source%3D" + Communicator::MAKER_NAME +
                          "%26utm_medium%3Dinappcross%26utm_campaign%3D" + ownPackage;
  QivLog::Info("Store Url = " + url);
  return url;
}

// ---- The message while it is locked ----

COMPONENT(CrossPromoMessagePopup, Component) {
  FIELDS(CrossPromoMessagePopupText);
  OPERATIONS(Show, Close, PlayLevel);
}

void CrossPromoMessagePopup::Show() {
  CrossPromoMessagePopupText->Set(TextStrings::Get(Localization::ID_UNLOCK_TEXT) + " " +
                                  std::to_string(UnlockManager::CrossPromoteLevelMap()));
  gameObject->SetActive(true);
}

void CrossPromoMessagePopup::CloseDisable() {
  // A popup that is already hidden is left alone, so that no closing animation starts on it.
  if (gameObject->IsActive()) gameObject->Get<PlaneTweener>()->Close();
}

void CrossPromoMessagePopup::Close() {
  CloseDisable();
  PaginationTabController::Instance()->GoToPage(TABS::MAP);
}

void CrossPromoMessagePopup::PlayLevel() {
  // Goes back to the map page first, then opens the play dialog for the highest unlocked level.
  Close();
  LevelSelectController::ShowPlayDialog(UnlockManager::MaxLevelUnlocked());
}
