/*
 * Fills hits for the web-analytics service and sends them, along with logged errors, and keeps the
 * player's id, the last screen and the app version in the preferences. Init starts a task that
 * finds the user id, sends the device's data once for a client id and then the campaign. The
 * sending methods share one member hit: BeginHit empties it, setters fill it and SendHit passes it
 * on, so one hit must be sent before the next is begun. Screen changes go to Firebase as well.
 */
#include "analytics/QivGoogleAnalytics.h"

#include "analytics/LocalAnalytics.h"
#include "analytics/QivFirebaseAnalytics.h"
#include "backend/Qivas.h"
#include "backend/QivasAPIUserDeviceManager.h"
#include "config/AppVersionReader.h"
#include "config/GlobalData.h"
#include "config/LevelsConfigDownloader.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/QivLibSetting.h"
#include "core/device/QivIdentifiers.h"
#include "core/helpers/QivExtensions.h"
#include "core/net/QivLocationReader.h"
#include "core/net/QivReachability.h"
#include "core/storage/QivSetting.h"
#include "core/time/QivEventManager.h"
#include "engine/app/Platform.h"
#include "engine/base/Utf16.h"
#include "engine/culture/Culture.h"
#include "engine/picture/Screen.h"
#include "engine/storage/Preferences.h"
#include "engine/world/Time.h"
#include "map/MapGameSceneTransitioner.h"
#include "services/Services.h"
#include "social/gameservices/SocialLoginManager.h"
#include "text/TextStrings.h"

using Dimensions = Constants::Analytics::CustomDimensions;
using PromoDimensions = Constants::Analytics::CustomDimensionsCrossPromo;

namespace {

constexpr float newPlayerSeconds = 100;
constexpr double longestWaitForId = 7;
constexpr int longestLabel = 300;
constexpr int longestTitle = 1000;

Shared<WebAnalytics> Web() { return Service<WebAnalytics>::Get(); }

// Amazon is told apart only on Android; whatever isn't Android counts as Ios.
std::string PlatformForPromo() {
  if (!Platform::IsAndroid()) return "Ios";
  return QivLibSetting::IsAmazonRuntime() ? "Amazon" : "Android";
}

std::string Country() { return QivLocationReader::Instance()->CountryName(); }

std::string SizeOfScreen() { return Format("{0}x{1}", Screen::Width(), Screen::Height()); }

std::string DescribeDevice() {
  const PlatformProfile& profile = Platform::Profile();
  return Format(
      "Model={0}, Name={1}, Ram={2}, Type={3}, OS={4}, Processor={5}, Graphics={6}, Screen={7}, Language={8}, "
      "Country={9}",
      profile.deviceModel, profile.deviceName, profile.memoryMegabytes, profile.deviceType, profile.operatingSystem,
      profile.processors, profile.graphics, Format("{0} x {1} @ 60Hz", Screen::Width(), Screen::Height()),
      Platform::SystemLanguage(), Country());
}

// HandleLog drops messages that begin like this. The bracketed form needs its own test, since
// "[EGL]" doesn't start with "EGL".
bool IsNoise(const std::string& message) {
  return message.starts_with("Task not started because the object is inactive") || message.starts_with("[EGL]") ||
         message.starts_with("EGL");
}

}  // namespace

// Runs again from RefreshPause when the session isn't a continued one, so everything here must
// bear being repeated.
void QivGoogleAnalytics::Init() {
  QivSingleton::Init();
  BlockAll = LocalAnalytics::Instance()->IsNewFreshUser(newPlayerSeconds);
  UserId.clear();
  CheckVersion();
  const std::string screen = Preferences::GetText(PP_LAST_SCREEN);
  // The saved screen goes straight to the service and not through SetScreen, so that restoring it
  // sends no screen view to Firebase.
  if (Web()->IsScreenName(screen)) Web()->SetScreenName(screen);
  // A task left from an earlier Init would otherwise go on beside the new one and send the
  // campaign a second time.
  advIdCor.Stop();
  advIdCor = StartTask(WaitForUserId());
}

void QivGoogleAnalytics::OnStarted() {
  Log::Written().AddOnce({this, &QivGoogleAnalytics::HandleLog});
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce({this, &QivGoogleAnalytics::OnSceneSwitched});
  QivFirebaseAnalytics::SendScreenView("Started");
}

// Undoes both registrations of OnStarted; a handler added there has to be removed here too.
void QivGoogleAnalytics::OnDestroyed() {
  Log::Written().Remove(this, &QivGoogleAnalytics::HandleLog);
  MapGameSceneTransitioner::OnSceneSwitched->Remove(this, &QivGoogleAnalytics::OnSceneSwitched);
}

void QivGoogleAnalytics::RefreshPause() {
  QivSingleton::RefreshPause();
  if (!LocalAnalytics::Instance()->IsContinuedSession) Init();
}

void QivGoogleAnalytics::Save() {
  QivSingleton::Save();
  const std::string screen = Web()->ScreenName();
  // Only a name that the service accepts replaces the saved one, which the next Init restores.
  if (Web()->IsScreenName(screen)) Preferences::SetText(PP_LAST_SCREEN, screen);
}

void QivGoogleAnalytics::OnSceneSwitched(ActiveScene mode) {
  if (mode == ActiveScene::Menu) SetScreen("Menu");
  if (mode == ActiveScene::MAP) SetScreen("Map");
}

// Tells three cases apart. The same version does nothing; a first start, with "None" stored, only
// saves the version; a change such as 1.2 to 1.3 saves it and drops the caches. As the new version
// is stored, the next start finds both equal and leaves the caches alone.
void QivGoogleAnalytics::CheckVersion() {
  const std::string before = Preferences::GetText(AppVersionKey, NULL_VERSION);
  const std::string now = Platform::Profile().appVersion;
  if (before == now) return;
  Preferences::SetText(AppVersionKey, now);
  if (before == NULL_VERSION) return;
  QivLog::Warn("App Updated from : " + before + " to " + now);
  DeleteCache(false);
}

void QivGoogleAnalytics::DeleteCache(bool reDownloadNow) {
  QivLog::Warn("--- Delete Cache configs. ReDownloadNow: " + BoolText(reDownloadNow));
  LevelsConfigDownloader::Instance()->DeleteCache();
  QivEventManager::Instance()->NowEvent(QivasAPIUserDeviceManager::EVENT_LAST_FETCH_GAME);
  Preferences::Delete(QivasAPIUserDeviceManager::PP_KEY_LAST_GAME);
  // After an update the caches are only dropped; fetching at once is left to callers that ask for
  // it.
  if (!reDownloadNow) return;
  LevelsConfigDownloader::Instance()->DownloadNow();
  QivasAPIUserDeviceManager::Instance()->GetUserNow();
}

// A saved id is used without waiting. Otherwise the task sleeps until there is something to make
// an id from.
Task<> QivGoogleAnalytics::WaitForUserId() {
  std::string id = Preferences::GetText(PP_KEY_USER_ID);
  if (id.empty()) {
    const double start = Time::Real();
    co_await Until([start] {
      // The time limit of 7 seconds stands in for the advertising id only; the country is needed
      // in either case. With an id after 3 seconds and a country after 9, the wait ends at 9.
      const bool hasId = QivIdentifiers::Instance()->HasAdvId() || Time::Real() - start >= longestWaitForId;
      return hasId && !Country().empty();
    });
    id = QivIdentifiers::Instance()->GetIdentifier();
  }
  SaveUserId(id);
  // Only the campaign is held back for a new player: SaveUserId has already run and sent the
  // system info.
  if (BlockAll) co_await Seconds(10);
  SendCampaignData();
}

void QivGoogleAnalytics::SaveUserId(const std::string& id) {
  // An empty id changes nothing, so neither the service nor the preferences lose the one they
  // have.
  if (id.empty()) {
    QivLog::Error("User id is null");
    return;
  }
  UserId = id;
  Web()->SetUserId(id);
  Preferences::SetText(PP_KEY_USER_ID, id);
  // Comes after SetUserId, so that the service knows the id before these events are sent.
  SubmitOneTimeSystemInfo();
}

void QivGoogleAnalytics::SubmitOneTimeSystemInfo() {
  const std::string client = Web()->ClientId();
  // The client id works as the mark for "already sent": a new one makes the device be described
  // again.
  if (Preferences::GetText(PP_KEY_CLIENT_ID) == client) return;
  BeginHit(WebHit::Event);
  hit.Set("screenResolution", SizeOfScreen());
  hit.Set("viewportSize", SizeOfScreen());
  hit.Set("userLanguage", Platform::SystemLanguage());
  // The last argument keeps the hit begun above; without it SendEventHit would begin a new one and
  // lose the screen size and language. The Ram event below starts afresh.
  SendEventHit("SystemInfo", "Device", DescribeDevice(), -1, {}, {}, true);
  const int memory = Platform::Profile().memoryMegabytes;
  SendEventHit("SystemInfo", "Ram", std::to_string(memory), memory);
  Preferences::SetText(PP_KEY_CLIENT_ID, client);
}

// The backend knows best; the web-analytics client has a campaign of its own.
void QivGoogleAnalytics::SendCampaignData() {
  const Shared<RegisterDeviceRequest> device =
      QivasAPIUserDeviceManager::HasInstance() ? QivasAPIUserDeviceManager::Instance()->lastFetchDevice : nullptr;
  BlockAll = false;
  // The backend's campaign counts only if a device was fetched and its source isn't empty;
  // otherwise the service's own is taken.
  SendCampaignHit(device && !device->CBCampSource.empty() ? device->Campaign() : Web()->Campaign());
}

void QivGoogleAnalytics::SendCampaignHit(const WebCampaign& campaign) {
  BeginHit(WebHit::ScreenView);
  // Without a source the hit still goes out, as a screen view with no campaign fields.
  if (!campaign.source.empty()) {
    SetWhenGiven("campaignSource", campaign.source);
    SetWhenGiven("campaignName", campaign.name);
    SetWhenGiven("campaignMedium", campaign.content);
  }
  SendHit();
}

// Replaces the whole hit, so that no field of the last one slips into the next.
void QivGoogleAnalytics::BeginHit(WebHit::Kind kind) { hit = {kind}; }

void QivGoogleAnalytics::SendHit() { Web()->Send(hit); }

// An empty value leaves the field out of the hit instead of sending it blank.
void QivGoogleAnalytics::SetWhenGiven(const char* field, const std::string& value) {
  if (!value.empty()) hit.Set(field, value);
}

void QivGoogleAnalytics::SetDimension(int index, const std::string& value) {
  // The index becomes part of the field's name: 3 gives "dimension3".
  SetWhenGiven(("dimension" + std::to_string(index)).c_str(), value);
}

// Adds the player's and the game's state to the current hit, so it has to come after BeginHit.
// Values that are empty are left out by SetDimension.
void QivGoogleAnalytics::SetCustomHitDimensions() {
  const std::string screen = Web()->ScreenName();
  if (Web()->IsScreenName(screen)) hit.Set("screenName", screen);
  // The number is padded with zeros to five digits: 42 becomes 00042.
  SetDimension(Dimensions::SESSION_COUNT, Format("{0:d5}", LocalAnalytics::Instance()->GetAppSessionCount()));
  SetDimension(Dimensions::LEVEL_NUM, QivExtensions::ToLevelString(GetMaxLevel()));
  SetDimension(Dimensions::LEVEL_CONFIG_VERSION,
               Format("{0:d3}", LevelsConfigDownloader::Instance()->levelConfigVersion));
  if (QivSetting::HasUserSetting()) {
    SetDimension(Dimensions::COLOR_BLIND_TYPE, std::to_string(QivSetting::Instance()->userSetting->colorBlindMode));
  }
  if (TextStrings::HasInstance()) SetDimension(Dimensions::GAME_LANGUAGE, TextStrings::Instance()->LanguageValue());
  SetDimension(Dimensions::ADVERTISTING_ID, QivIdentifiers::Instance()->QivAdvertiserId());
  SetDimension(Dimensions::DEVICE_ID, QivIdentifiers::DeviceId());
  SetDimension(Dimensions::QIVAS_ID, Qivas::UserId());
  SetDimension(Dimensions::GAME_SERVICE_ID, SocialLoginManager::SignedInPlayGamesId());
}

void QivGoogleAnalytics::SendEventHit(const std::string& category, const std::string& action, const std::string& label,
                                      int value, const std::string& documentTitle, const std::string& screenName,
                                      bool useExistingHit) {
  if (!useExistingHit) BeginHit(WebHit::Event);
  // Has to come before the dimensions, which read the screen name back from the service; the other
  // way round, the event would carry the previous screen.
  SetScreen(screenName);
  SetCustomHitDimensions();
  hit.Set("category", category);
  hit.Set("action", action);
  SetWhenGiven("label", Utf16::Cut(label, 0, longestLabel));
  // Zero is a real value and is sent; only -1 leaves the field out.
  if (value != -1) hit.Set("value", value);
  SetWhenGiven("documentTitle", Utf16::Cut(documentTitle, 0, longestTitle));
  SendHit();
}

void QivGoogleAnalytics::SendTransactionHit(const std::string& transactionId, const std::string& affiliation,
                                            const std::string& currencyCode, float revenue, float shipping, float tax) {
  BeginHit(WebHit::Transaction);
  SetCustomHitDimensions();
  hit.Set("transactionId", transactionId);
  SetWhenGiven("affiliation", affiliation);
  SetWhenGiven("currencyCode", currencyCode);
  // A beta version reports the transaction without its revenue, so that test purchases don't count
  // as income.
  if (revenue != 0 && !AppVersionReader::IsBetaVersion()) hit.Set("revenue", revenue);
  if (shipping != 0) hit.Set("shipping", shipping);
  if (tax != 0) hit.Set("tax", tax);
  SendHit();
}

void QivGoogleAnalytics::SendItemHit(const std::string& transactionId, const std::string& itemName,
                                     const std::string& itemCode, float price, int quantity,
                                     const std::string& category, const std::string& currencyCode) {
  BeginHit(WebHit::Item);
  SetCustomHitDimensions();
  hit.Set("transactionId", transactionId);
  hit.Set("itemName", itemName);
  hit.Set("itemCode", itemCode);
  const bool isSold = !AppVersionReader::IsBetaVersion();
  // Unlike the revenue of a transaction, price and quantity are set even in a beta version, but as
  // 0.
  hit.Set("price", isSold ? price : 0);
  hit.Set("quantity", isSold ? quantity : 0);
  SetWhenGiven("category", category);
  SetWhenGiven("currencyCode", currencyCode);
  SendHit();
}

void QivGoogleAnalytics::SendCrossPromoHit(const std::string& category, const std::string& action,
                                           const std::string& label, int value, const std::string& placement,
                                           const std::string& inGameAction) {
  BeginHit(WebHit::Event);
  // These numbers come from the cross-promotion set, and the general dimensions aren't added to
  // this hit.
  SetDimension(PromoDimensions::PLATFORM, PlatformForPromo());
  SetDimension(PromoDimensions::FROM_APP, "Blossara");
  SetDimension(PromoDimensions::PLACEMENT, placement);
  SetDimension(PromoDimensions::ACTION, inGameAction);
  hit.Set("category", category);
  hit.Set("action", action);
  SetWhenGiven("label", Utf16::Cut(label, 0, longestLabel));
  if (value != -1) hit.Set("value", value);
  SendHit();
}

void QivGoogleAnalytics::SendBatch() { Web()->SendBatch(); }

// Both services learn of a screen here. A name that the web service doesn't accept changes
// nothing, and the same name given twice is sent twice to Firebase.
void QivGoogleAnalytics::SetScreen(const std::string& name) {
  if (!Web()->IsScreenName(name)) return;
  Web()->SetScreenName(name);
  QivFirebaseAnalytics::SendScreenView(name);
}

int QivGoogleAnalytics::GetMaxLevel() { return UnlockManager::MaxLevelUnlocked(); }

int QivGoogleAnalytics::GetCurrentOrMaxLevel() {
  const int current = GlobalData::GetCurrentLevel();
  // A current level below 1 counts as none: 0 gives the highest unlocked level, 5 gives 5.
  return current >= 1 ? current : GetMaxLevel();
}

// What a handler of the log logs itself raises nothing, so that a failing report can't report itself for ever.
void QivGoogleAnalytics::HandleLog(const Log::Line& line) {
  if (line.kind != LogKind::Error && line.kind != LogKind::Exception) return;
  // Errors logged while offline are dropped, not kept for later.
  if (!QivReachability::HasInstance() || !QivReachability::Instance()->IsReachable()) return;
  if (!Service<WebAnalytics>::IsPresent() || line.text.empty() || IsNoise(line.text)) return;
  std::string stack = Trimmed(line.stack);
  if (stack.empty()) stack = Log::StackTrace();
  // The stack is sent as the document title, so it gets the same limit as one.
  stack = Utf16::Cut(stack, 0, longestTitle);
  WebHit report{WebHit::Exception};  // another one may just be on its way
  report.Set("description", line.text);
  report.Set("screenName", Constants::Levels::GetActiveSceneName());
  report.Set("documentTitle", stack);
  // A logged exception counts as fatal, a logged error doesn't.
  report.Set("fatal", line.kind == LogKind::Exception);
  Web()->Send(report);
  QivFirebaseAnalytics::SendLogHit(line.text, stack, EnumName(line.kind));
}
