/*
 * Finds out which of the promoted apps are missing on the device and draws one of them by weight.
 * A new config sets each status back to NONE, OnFrame then asks the device step by step and fills
 * canPromote, and GetAppToPromote draws from that list. The drawn app is held until Viewed counts
 * one of its pictures and drops it. The view counts are kept in storage, so the choice of pictures
 * carries over to the next start.
 */
#include "monetization/crosspromo/AppInstallChecker.h"

#include "config/ConfigDownloader.h"
#include "core/QivLibSetting.h"
#include "core/device/QivPlatformUtility.h"
#include "core/helpers/QivRandom.h"
#include "core/net/DownloadImage.h"
#include "core/storage/QivJsonConvert.h"
#include "engine/app/Platform.h"
#include "engine/picture/Picture.h"
#include "engine/storage/Files.h"
#include "social/Communicator.h"

using InstallStatus = PromoApp::Status;

namespace {

InstallStatus AskDeviceFor(const std::string& package) {
  // Without a name there is nothing to ask, and NONE tells OnFrame that no question was spent.
  if (package.empty()) return InstallStatus::NONE;
  QivLog::Dbg("CheckIsPackageInstalled: " + package);
  return QivPlatformUtility::IsPackageInstalled(package) ? InstallStatus::INSTALLED : InstallStatus::NOT_INSTALLED;
}

}  // namespace

void AppInstallChecker::Init() { viewCount = QivJsonConvert::DeserializeObscuredPrefs<decltype(viewCount)>(PP_KEY); }

void AppInstallChecker::Save() { QivJsonConvert::SerializeObscuredPrefs(PP_KEY, viewCount); }

void AppInstallChecker::OnStarted() {
  // The config may already be there or come later, so the apps are reset now as well as on the
  // event.
  ConfigDownloader::ConfigUpdated->AddOnce(this, &AppInstallChecker::UpdatePromoApps);
  UpdatePromoApps();
}

void AppInstallChecker::AppIsQuiting() {
  ConfigDownloader::ConfigUpdated->Remove(this, &AppInstallChecker::UpdatePromoApps);
}

// ---- What the device lacks ----

List<AppInstallChecker::App> AppInstallChecker::toPromote() {
  // The list is a copy, but its pointers are shared with the config, so a status that is set
  // through it is still there in the next frame.
  return ConfigDownloader::HasInstance() ? ConfigDownloader::Instance()->config()->toPromote : List<App>();
}

const std::string& AppInstallChecker::GetPackage(const PromoApp& app) {
  return QivLibSetting::IsAmazon() ? app.amazonPackage : app.package;
}

// The list is stored with what an earlier start has found, and the player may have installed something since.
void AppInstallChecker::UpdatePromoApps() {
  for (const App& app : toPromote()) {
    if (app) app->status = InstallStatus::NONE;
  }
  AllChecked = false;
}

// One question to the device in a frame. An app that it can't be asked about holds up no other.
void AppInstallChecker::OnFrame() {
  if (AllChecked) return;
  for (const App& app : toPromote()) {
    if (!IsValidApp(app)) continue;
    if (app->status == InstallStatus::NONE) {
      Check(*app);
      // An answer ends the frame, and the app is dealt with in the next one. With three unknown
      // apps, frames 1 to 3 ask one question each, and frame 4 asks none, sets AllChecked and
      // draws.
      if (app->status != InstallStatus::NONE) return;
    }
    if (app->status == InstallStatus::NOT_INSTALLED && !CanPromoteContains(*app)) AddtoCanPromote(*app);
  }
  AllChecked = true;
  GetAppToPromote();
}

// The game itself counts as installed and so is never added to those to promote. On platforms
// other than Android and iOS every app counts as missing.
void AppInstallChecker::Check(PromoApp& app) {
  if (Platform::IsAndroid()) {
    app.status = GetPackage(app) == Communicator::PACKAGE() ? InstallStatus::INSTALLED : AskDeviceFor(GetPackage(app));
  } else if (Platform::IsIos()) {
    app.status = app.iosId == Communicator::IOS_APP_ID ? InstallStatus::INSTALLED : AskDeviceFor(app.iosUrl);
  } else {
    app.status = InstallStatus::NOT_INSTALLED;
  }
}

bool AppInstallChecker::CanPromoteContains(const PromoApp& app) const {
  return std::ranges::any_of(
      canPromote, [&](const App& known) { return known->iosId == app.iosId && known->package == app.package; });
}

void AppInstallChecker::AddtoCanPromote(const PromoApp& app) {
  // A new object is made with the picture folder, and the one in the config stays as it is.
  canPromote.push_back(MakeShared<PromoApp>(app, ConfigDownloader::Instance()->config()->PromoAppDir));
}

// ---- The draw ----

AppInstallChecker::App AppInstallChecker::GetAppToPromote() {
  if (!toPromoteNext) toPromoteNext = CalculateNextAppToPromote();
  return toPromoteNext;
}

AppInstallChecker::App AppInstallChecker::CalculateNextAppToPromote() const {
  if (canPromote.empty()) return nullptr;
  int total = 0;
  for (const App& app : canPromote) total += app->weightage;
  // Each weight is taken off the drawn number until nothing is left. With weights 2 and 3, a draw
  // of 3 leaves 1 after the first app and -2 after the second, so the second is chosen.
  int left = Random::Range(0, total);
  for (const App& app : canPromote) {
    left -= app->weightage;
    if (left <= 0) return CacheApp(app);
  }
  return CacheApp(QivRandom::pickRandom(canPromote));
}

// ---- Pictures ----

AppInstallChecker::App AppInstallChecker::CacheApp(const App& app) const {
  // The pictures that are next in turn are fetched as soon as the app is drawn.
  CacheOnFile(GetLowestViewed(app->iconUrls));
  CacheOnFile(GetLowestViewed(app->interstitialUrls));
  return app;
}

void AppInstallChecker::CacheOnFile(const std::string& url) {
  const auto images = DownloadImage::Instance();
  if (!url.empty() && !Files::Exists(images->GetPersistentFilePath(url))) images->DownloadValid(url, CacheOnly, false);
}

// Only the file is wanted, so the texture that comes with it is given up at once.
void AppInstallChecker::CacheOnly(Ref<Texture> picture) { picture->DestroyNow(); }

std::string AppInstallChecker::GetLowestViewed(const List<std::string>& urls) const {
  if (urls.empty()) return {};
  // With counts 2, 1 and 1 this is the second picture. The test for an empty list has to come
  // first, as there would be no element to read.
  return *std::ranges::min_element(urls, {}, [this](const std::string& url) { return GetViewCount(url); });
}

void AppInstallChecker::Viewed(const std::string& url) {
  // The higher count puts the picture behind those seen less: of two unseen ones the first goes to
  // 1, and the second is next.
  viewCount.Set(url, GetViewCount(url) + 1);
  toPromoteNext = nullptr;
  if (CanSave) Save();
}
