#pragma once

#include <functional>
#include <string>

#include "engine/base/Lists.h"

// Makes one lasting identity out of a player's social logins, and lends keys to it. Answers may come on any thread.
class CloudIdentity {
 public:
  // The names of the providers.
  static constexpr const char* FACEBOOK = "facebook";
  static constexpr const char* GOOGLE = "google";
  static constexpr const char* APPLE = "apple";

  struct Credentials {
    std::string pool, region;
    Dictionary<std::string, std::string> logins = {};  // tokens by provider
  };
  struct Keys {
    std::string accessKeyId, secretAccessKey, sessionToken;
  };
  // The service has refused, or the request never got there.
  enum class Failure { None, Service, Client };
  struct Answer {
    Failure failure = Failure::None;
    std::string message = {};
    Keys keys = {};
    std::string identityId = {};
  };
  using Answered = std::function<void(const Answer&)>;

  virtual ~CloudIdentity() = default;
  virtual void GetCredentials(const Credentials& credentials, Answered answered) = 0;
  virtual void GetIdentityId(const Credentials& credentials, Answered answered) = 0;
  // The device forgets which identity it had.
  virtual void Clear() = 0;
  virtual void EnableDiagnostics(int longestLoggedResponse) = 0;
};
