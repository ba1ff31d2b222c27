/*
 * Answers identity requests from the shared file. Both kinds of request run through Ask, which
 * records them, settles whether the answer is scripted and otherwise leaves it to Resolve. Resolve
 * starts from the remembered identity, matches it against the logins and stores the result for the
 * next request.
 */
#include "services/accounts/LocalCloudIdentity.h"

#include "engine/base/Crypto.h"
#include "engine/net/Reachability.h"
#include "services/accounts/People.h"
#include "services/shared/SharedFile.h"

STAND_IN(CloudIdentity, LocalCloudIdentity);

LocalCloudIdentity::LocalCloudIdentity() : StandIn("CloudIdentity") {
  AnswerOnWorker();
  Recall(kept);
}

void LocalCloudIdentity::GetCredentials(const Credentials& credentials, Answered answered) {
  Ask("GetCredentials", credentials, std::move(answered));
}

void LocalCloudIdentity::GetIdentityId(const Credentials& credentials, Answered answered) {
  Ask("GetIdentityId", credentials, std::move(answered));
}

void LocalCloudIdentity::Clear() {
  Record("Clear");
  const std::lock_guard lock(keptGuard);
  Remember(kept = {});
}

void LocalCloudIdentity::Ask(const std::string& request, const Credentials& credentials, Answered answered) {
  // Only the names of the providers are recorded, not their tokens.
  List<std::string> providers;
  for (const auto& [provider, token] : credentials.logins) providers.push_back(provider);
  Record(request, providers);
  std::optional<Answer> scripted;
  // A scripted answer goes before the network check, so it is given even when there is no network.
  // Both are settled when the request is made, not when it is answered.
  if (!nextAnswers.empty()) {
    scripted = nextAnswers.front();
    nextAnswers.pop_front();
  } else if (Reachability::Get() == NetworkKind::None) {
    scripted = {Failure::Client, "There is no network."};
  }
  Begin(request, 0.2, [=, this] { answered(scripted ? *scripted : Resolve(credentials)); });
}

// An identity holds the person of each of its providers.
CloudIdentity::Answer LocalCloudIdentity::Resolve(const Credentials& credentials) {
  const std::lock_guard lock(keptGuard);
  SharedFile file;
  std::string id = kept.identityId;
  Json identity = file.Get("identity", id);
  if (identity.IsNull()) id.clear();
  for (const auto& [provider, token] : credentials.logins) {
    const auto person = People::OwnerOf(file, provider, token);
    if (!person) return {Failure::Service, "Invalid login token."};
    for (const auto& [otherId, other] : file.All("identity")) {
      if (otherId == id || TextOf(other, provider) != person->id) continue;
      // An identity without logins gives way to the one that already holds this person; one with
      // logins can't.
      if (!identity.IsNull() && !identity.Entries().empty())
        return {Failure::Service, "Cannot merge these identities."};
      id = otherId;
      identity = other;
    }
    const std::string before = TextOf(identity, provider);
    // Returning before the Put below leaves the file and the remembered identity as they were.
    if (!before.empty() && before != person->id) return {Failure::Service, "Logins don't match."};
    identity[provider] = person->id;
  }
  if (id.empty()) id = credentials.region + ":" + std::to_string(file.NextId("identity"));
  // Without logins there is still an identity to store, as an empty object.
  file.Put("identity", id, identity.IsNull() ? Json::EmptyObject() : identity);
  file.Commit();
  Remember(kept = {id});
  const auto key = [] { return Crypto::Hex(Crypto::RandomBytes(12)); };
  return {.keys = {key(), key(), key()}, .identityId = id};
}
