/*
 * Keeps the device's record, the purchase summary and the game's configuration in step with the
 * backend, all in one request. The last answers are stored on the device and recalled at the
 * start; together with a timer for each they decide what to ask for. RefreshPause leads through
 * SyncWhenDue to GetUserNow, and the answer comes back through Answered, which lets only a
 * successful one reach the records. Timers are reset only when their part has arrived, so a failed
 * request leaves them due.
 */
#include "backend/QivasAPIUserDeviceManager.h"

#include "analytics/QivGoogleAnalytics.h"
#include "backend/Qivas.h"
#include "backend/QivasAPI.h"
#include "core/device/QivIdentifiers.h"
#include "core/net/QivLocationReader.h"
#include "core/net/QivReachability.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/base/Strings.h"
#include "engine/world/Tween.h"

namespace {

template <class T>
void Recall(const char* key, Shared<T>& record) {
  record = QivJsonConvert::DeserializeObscuredPrefs<Shared<T>>(key);
}

template <class T>
void Store(const char* key, const Shared<T>& record) {
  // A record that never came isn't written, so an empty one doesn't replace what is stored.
  if (record) QivJsonConvert::SerializeObscuredPrefs(key, record);
}

bool IsDue(const char* timer) { return QivEventManager::Instance()->IsReady(timer, true); }

}  // namespace

// The records must be recalled before the first request is built, since it is compared with them.
// The delayed start is only a fallback for when RefreshPause isn't called sooner.
void QivasAPIUserDeviceManager::Initialize() {
  Recall(PP_KEY_LAST_SAVE_DEVICE, lastFetchDevice);
  Recall(PP_KEY_LAST_PURCHASES, lastFetchPurchases);
  Recall(PP_KEY_LAST_GAME, lastFetchConfig);
  pendingStart = Tween::Call(DELAY_REGISTER, {this, &QivasAPIUserDeviceManager::RefreshPause}, gameObject);
}

// Reached from the delayed start, from the game's own refresh and when the clock catches up.
// Whichever comes first cancels the delayed start.
void QivasAPIUserDeviceManager::RefreshPause() {
  Tween::Cancel(pendingStart);
  QivUnbiasedTime::TimeCaughtUp->AddOnce(this, &QivasAPIUserDeviceManager::RefreshPause);
  // The wait for a player can be long. Without this check each further refresh would add another
  // waiting task, and all would send at once when it ends.
  if (!waitingSync.IsRunning()) waitingSync = StartTask(SyncWhenDue());
}

// In the first seconds neither the device nor its player is known yet.
Task<> QivasAPIUserDeviceManager::SyncWhenDue() {
  co_await Until(&Qivas::IsInitialized);
  // The configuration's timer alone decides whether to ask from here. If only the purchases are
  // due, they wait until the configuration is due too and then go along in the same request.
  if (IsDue(EVENT_LAST_FETCH_GAME)) GetUserNow();
}

void QivasAPIUserDeviceManager::Save() {
  Tween::Cancel(pendingStart);
  StoreRecords();
}

void QivasAPIUserDeviceManager::StoreRecords() const {
  Store(PP_KEY_LAST_SAVE_DEVICE, lastFetchDevice);
  Store(PP_KEY_LAST_PURCHASES, lastFetchPurchases);
  Store(PP_KEY_LAST_GAME, lastFetchConfig);
}

// A part is asked for when there is no record of it or its time has come. With purchases on record
// and not yet due, but no configuration, OpGetPurchase is false and OpGetGameConfig true.
GetUserRequest QivasAPIUserDeviceManager::newGetUserRequest() const {
  GetUserRequest request;
  request.AdvId = QivIdentifiers::Instance()->QivAdvertiserId();
  request.GameId = QivasAPI::Instance()->QivasGameId;
  request.ConfigColName = ConfigDownloader::ConfigColName;
  request.OpGetPurchase = !lastFetchPurchases || IsDue(EVENT_LAST_FETCH_PURCHASES);
  request.OpGetGameConfig = !lastFetchConfig || IsDue(EVENT_LAST_FETCH_GAME);
  request.OpGetDevice = !lastFetchDevice || IsDue(EVENT_LAST_SAVED_DEVICE);

  const auto device = MakeShared<RegisterDeviceRequest>();
  device->Initialize();
  // Compared while the new record is still complete; removing the duplicates first would change
  // what is compared.
  if (device->HasNewDataToUpload(lastFetchDevice)) {
    device->RemoveDuplicates(lastFetchDevice);
    request.ToSaveDevice = device;
    // Asked back even when its timer isn't due. Only a device that was asked for is taken over
    // from the answer, and without that the same differences would be found and uploaded again
    // next time.
    request.OpGetDevice = true;
  }
  return request;
}

void QivasAPIUserDeviceManager::GetUserNow() {
  const GetUserRequest request = newGetUserRequest();
  const bool wants = request.OpGetDevice || request.OpGetPurchase || request.OpGetGameConfig || request.ToSaveDevice;
  if (!wants || !QivIdentifiers::Instance()->HasAdvId()) {
    QivLog::Error("QivasGetUserReader: Not Reading User Data: " + BoolText(wants) + ". qivAdv =" + request.AdvId);
    return;
  }
  // Gives up quietly. No timer has been touched, so a later refresh tries again.
  if (QivReachability::Instance()->IsOffline()) return;
  // The request is copied into the callback, so the answer is measured against what was asked and
  // not against what is due by then. The task runs on this component and ends with it, which keeps
  // the captured pointer valid.
  StartTask(QivasAPI::CallGlobalLambdaProxy(
      QivasAPI::USER_DEVICE_API, request.ToJson(),
      [this, request](bool success, const std::string& text) { Answered(request, success, text); }));
}

// A failed call, an answer without an object and a refusal by the backend all return before any
// record or timer changes.
void QivasAPIUserDeviceManager::Answered(const GetUserRequest& request, bool success, const std::string& text) {
  QivLog::Warn("GetUserReader: Success= " + BoolText(success));
  if (!success) {
    QivLog::Warn("GetUserReader: Failed to get: " + text);
    return;
  }
  const auto response = QivJsonConvert::Deserialize<Shared<GetUserResponse>>(text);
  if (!response) return;
  if (!response->IsSuccess()) {
    QivLog::Error("GetUserReader : Failed: " + QivasAPI::Masked(response->ToJson()));
    return;
  }
  RetrievedUserDataFromCloud(request, *response);
}

// Each part is taken only if it was asked for and has come, and its timer starts anew with it. If
// purchases were asked for but are missing in the answer, the old summary stays and its timer
// remains due, while the other parts are still taken.
void QivasAPIUserDeviceManager::RetrievedUserDataFromCloud(const GetUserRequest& request,
                                                           const GetUserResponse& response) {
  QivLog::Info("GetUser Response= " + QivasAPI::Masked(response.ToJson()));
  const auto timers = QivEventManager::Instance();
  if (request.OpGetDevice && response.MyDevice) {
    lastFetchDevice = response.MyDevice;
    RetrievedSavedDeviceFromCloud(*lastFetchDevice);
    timers->ResetRegisterEventHours(EVENT_LAST_SAVED_DEVICE, REFRESH_HOURS_SAVE_DEVICE);
  }
  if (request.OpGetPurchase && response.MyPurchase) {
    lastFetchPurchases = response.MyPurchase;
    timers->ResetRegisterEventHours(EVENT_LAST_FETCH_PURCHASES, REFRESH_HOURS_PURCHASE);
  }
  if (request.OpGetGameConfig && response.GameConfig) {
    lastFetchConfig = response.GameConfig;
    ConfigDownloader::Instance()->ConfigDownloaded(lastFetchConfig);
    timers->ResetRegisterEventHours(EVENT_LAST_FETCH_GAME, REFRESH_HOURS_GAME);
  }
  StoreRecords();  // together with their timers
  // Has no flag in the request, so it is passed on whenever the answer contains it.
  if (response.viewerData) QivLocationReader::Instance()->LocationFetched(response.viewerData);
}

void QivasAPIUserDeviceManager::RetrievedSavedDeviceFromCloud(const RegisterDeviceRequest& device) {
  // Runs for each device record that is taken over, not just the first. Without a source there is
  // no campaign to report.
  if (!device.CBCampSource.empty()) QivGoogleAnalytics::Client()->SendCampaignHit(device.Campaign());
}
