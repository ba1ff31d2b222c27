/*
 * Sends JSON requests to the backend and hands the answer to a callback. A call first builds its
 * address and refuses one that could be read on the way, then waits until player and device are
 * known, adds the token and posts. What goes to the log passes through the masking first, and for
 * endpoints that carry credentials the bodies are left out altogether. The singleton itself holds
 * only the game's id and a running count of requests for the log.
 */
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

// The reader takes them in any case.
constexpr std::string_view privateMembers[] = {"FirebasePushToken", "FbEmail", "GoogEmail", "GoogAccounts",
                                               "Username",          "Otp",     "Secret"};

// Works in place and at any depth. {"fbemail":"a","Data":[{"Otp":null}]} becomes
// {"fbemail":"***","Data":[{"Otp":null}]}: case doesn't matter, and null stays visible because it
// tells that nothing was given.
void Mask(Json& json) {
  if (json.IsArray()) {
    for (Json& item : json.Items()) Mask(item);
  } else if (json.IsObject()) {
    for (auto& [name, value] : json.Entries()) {
      const bool isPrivate = std::ranges::any_of(
          privateMembers, [&name = name](std::string_view secret) { return SameIgnoringCase(name, secret); });
      if (isPrivate && !value.IsNull()) {
        // Replaces the whole value, also when it is a list or an object, so nothing inside it
        // needs a look.
        value = "***";
      } else {
        Mask(value);
      }
    }
  }
}

// One-time passwords and the secrets of accounts go through these.
bool IsSecret(const std::string& endpoint) { return endpoint.starts_with("CredentialAPI/"); }

// Only this machine may be spoken to in the clear.
bool CanBeOverheard(const std::string& url) {
  constexpr std::string_view secure = "https://", plain = "http://";
  if (SameIgnoringCase(url.substr(0, secure.size()), secure)) return false;
  // An address with another scheme or none, also an empty one, counts as open to listeners.
  if (!SameIgnoringCase(url.substr(0, plain.size()), plain)) return true;
  const std::string server = url.substr(plain.size(), url.find_first_of("/?#", plain.size()) - plain.size());
  const std::string address = server.substr(server.rfind('@') + 1);  // behind a name and password
  const std::string host = address.substr(0, address.rfind(':'));
  return host != "127.0.0.1" && host != "localhost";
}

}  // namespace

void QivasAPI::Init() {
  RefreshQivasAPISetting();
  QivIdentifiers::Instance()->Initialize();
  QivasAPIUserDeviceManager::Instance()->Initialize();
}

// A trimmed copy: after a change of the id in the settings this must run again, or requests built
// from QivasGameId keep the old one.
void QivasAPI::RefreshQivasAPISetting() { QivasGameId = Trimmed(QivasAPISetting::Instance()->getGameId()); }

// Read anew for each request, so a changed address holds from the next one on. The endpoint is
// appended as it is, with no slash put between.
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
    // What can't be parsed can't be masked either, so the log gets no more than its size.
    return "(" + std::to_string(json.size()) + " bytes)";
  }
}

// The texts are taken by value because the task outlives the call that started it; references
// could dangle after the first wait.
Task<> QivasAPI::CallGlobalLambdaProxy(std::string endpoint, std::string json, Answered callback) {
  const std::string url = GLOBAL_QIVAS_API_PATH() + endpoint;
  const auto count = [] { return std::to_string(Instance()->requests); };
  Instance()->requests++;
  QivLog::WarnOrange(count() + "============Qivas API CallGlobalLambdaProxy: " + url +
                     (IsSecret(endpoint) ? "" : " with " + Masked(json)));
  // Comes before the wait and before a token is made, so a refused address gets neither token nor
  // body. The callback still hears of it.
  if (CanBeOverheard(url)) {
    QivLog::Error("The backend's address must begin with https: " + url);
    co_return callback(false, "The backend's address isn't secure.");
  }
  // The token names both the account and the device. This wait has no limit of its own; the
  // timeout below covers only the request.
  co_await Until(&Qivas::IsInitialized);

  WebCall call;
  call.url = url;
  call.method = "POST";
  call.headers = {{"Content-Type", "application/json; charset=utf-8"}};
  // Moved away, so the text must have been logged before this.
  call.body = std::move(json);
  call.timeOut = CLIENT_TIMEOUT;
  // Made only now, after the wait, so that the token carries the present time and the user who is
  // signed in at sending.
  QivasAPIAuth::SetAuthToken(call.headers);
  QivFirebaseCrashlytics::LastActivity("API Call with API " + url);
  const WebRequest request(std::move(call));
  co_await request;

  // Success means that the request went through. The callers still have to look into the body for
  // a refusal by the backend.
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
