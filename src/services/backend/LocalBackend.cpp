/*
 * Answers the game's requests through a local server. PassGate reads user and time from the token,
 * ReplyToGame finds the path, and Answer runs the handler and completes its result. A closed gate,
 * an unknown path or broken JSON ends in a bare HTTP status, while a handler's refusal is an
 * ordinary reply with its own Status.
 */
#include "services/backend/LocalBackend.h"

#include "engine/app/App.h"
#include "engine/base/Crypto.h"
#include "engine/storage/Files.h"
#include "services/backend/BackendPaths.h"

STAND_IN(Backend, LocalBackend);

namespace {

struct Admitted {
  std::string userId;
  DateTime now;
};

// None unless the request comes from the game and from somebody who is signed in.
std::optional<Admitted> PassGate(const LocalRequest& request) {
  const Json own = Json::Parse(Files::Read(App::Options().contentFolder + "/web/backend.json"));
  if (request.method != "POST" || request.Header("bubbleid") != "1") return {};
  const auto bytes = [](const std::string& base64) { return Crypto::FromBase64(base64).value(); };
  // A token that can't be decoded, or whose time can't be read, throws in here and is turned away
  // like one with wrong contents.
  try {
    const Json token = Json::Parse(Crypto::Decrypt(bytes(request.Header("bubble")), bytes(TextOf(own, "cipherKey")),
                                                   bytes(TextOf(own, "cipherVector"))));
    const bool isGame = TextOf(token, "GameId") == TextOf(own, "gameId") &&
                        TextOf(token, "SecretKey") == TextOf(own, "password") && NumberOf(token, "HandlerId") == 1;
    if (!isGame || TextOf(token, "UserId").empty()) return {};
    return Admitted{TextOf(token, "UserId"), DateTime::FromIsoText(TextOf(token, "NowUtcISO") + "Z").value()};
  } catch (const std::exception&) {
    return {};
  }
}

LocalReply ReplyToGame(const LocalRequest& request) {
  const auto admitted = PassGate(request);
  if (!admitted) return {.status = 403};
  // Tables list paths without the leading slash.
  const std::string path = request.path.substr(1);
  // Answer throws for an unknown path, so it is ruled out first.
  if (!BackendPaths::Find(path)) return {.status = 404};
  try {
    return {.body = LocalBackend::Answer(path, admitted->userId, Json::Parse(request.body), admitted->now).ToText()};
  } catch (const JsonError&) {
    return {.status = 400};
  }
}

}  // namespace

LocalBackend::LocalBackend() : StandIn("Backend") { server.Serve("/", &ReplyToGame); }

Json LocalBackend::Answer(const std::string& path, const std::string& userId, const Json& body, DateTime now) {
  const BackendPaths::Handler handler = BackendPaths::Find(path);
  if (!handler) throw std::invalid_argument("the backend has no path " + path);
  Json answer;
  try {
    // A handler that throws leaves this block before Commit, and its writes are dropped.
    SharedFile file;
    answer = handler({userId, now, body, file});
    file.Commit();
    // A Status that the handler has set, such as 1 for a wrong code, stays.
    if (answer["Status"].IsNull()) answer["Status"] = 0;
  } catch (const BackendRefusal& refusal) {
    // The handler threw before its result was assigned, so the answer holds nothing else yet.
    answer["Status"] = refusal.status;
    answer["ErrorMessage"] = refusal.what();
  }
  answer["ServerTime"] = now.ToIsoText();
  return answer;
}
