#include "backend/QivasAPI.h"

#include "analytics/QivFirebaseCrashlytics.h"
#include "backend/Qivas.h"
#include "backend/QivasAPIAuth.h"
#include "backend/QivasAPISetting.h"
#include "backend/QivasAPIUserDeviceManager.h"
#include "core/device/QivIdentifiers.h"
#include "engine/base/Strings.h"
#include "engine/net/WebRequest.h"
#include "engine/records/Json.h"
#include "services/Services.h"
#include "services/backend/Backend.h"

namespace {

constexpr std::string_view privateMembers[] = {"FirebasePushToken", "FbEmail", "GoogEmail", "GoogAccounts",
                                               "Username",          "Otp",     "Secret"};

void Mask(Json& json) {
  if (json.IsArray()) {
    for (Json& item : json.Items()) Mask(item);
  } else if (json.IsObject()) {
    for (auto& [name, value] : json.Entries()) {
      const bool isPrivate = std::count(std::begin(privateMembers), std::end(privateMembers), name) > 0;
      if (isPrivate && !value.IsNull()) {
        value = "***";
      } else {
        Mask(value);
      }
    }
  }
}

// One-time passwords and the secrets of accounts go through these.
bool IsSecret(const std::string& endpoint) { return endpoint.starts_with("CredentialAPI/"); }

}  // namespace

void QivasAPI::Init() {
  RefreshQivasAPISetting();
  QivIdentifiers::Instance()->Initialize();
  QivasAPIUserDeviceManager::Instance()->Initialize();
}

void QivasAPI::RefreshQivasAPISetting() { QivasGameId = Trimmed(QivasAPISetting::Instance()->getGameId()); }

std::string QivasAPI::GLOBAL_QIVAS_API_PATH() {
  const std::string& given = QivasAPISetting::Instance()->backendUrl;
  return given.empty() ? Service<Backend>::Get()->Url() : given;
}

std::string QivasAPI::Masked(const std::string& json) {
  try {
    Json masked = Json::Parse(json);
    Mask(masked);
    return masked.ToText();
  } catch (const JsonError&) {
    return "(" + std::to_string(json.size()) + " bytes)";
  }
}

Task<> QivasAPI::CallGlobalLambdaProxy(std::string endpoint, std::string json, Answered callback) {
  const std::string url = GLOBAL_QIVAS_API_PATH() + endpoint;
  const auto count = [] { return std::to_string(Instance()->requests); };
  Instance()->requests++;
  QivLog::WarnOrange(count() + "============Qivas API CallGlobalLambdaProxy: " + url +
                     (IsSecret(endpoint) ? "" : " with " + Masked(json)));
  co_await Until(&Qivas::IsInitialized);

  WebCall call;
  call.url = url;
  call.method = "POST";
  call.headers = {{"Content-Type", "application/json; charset=utf-8"}};
  call.body = std::move(json);
  call.timeOut = CLIENT_TIMEOUT;
  QivasAPIAuth::SetAuthToken(call.headers);
  QivFirebaseCrashlytics::LastActivity("API Call with API " + url);
  const WebRequest request(std::move(call));
  co_await request;

  if (request.IsSuccess()) {
    QivLog::WarnYellow(
        count() + "============Success GlobalLambda Result: " + (IsSecret(endpoint) ? "" : Masked(request.Body())));
    callback(true, request.Body());
  } else {
    QivLog::WarnYellow(
        count() + "============Error GlobalLambda: " + BoolText(request.Result() == WebResult::ConnectionError) +
        " : " + BoolText(request.Result() == WebResult::HttpError) + " : " + request.Error() + " at " + url);
    callback(false, request.Error());
  }
}
