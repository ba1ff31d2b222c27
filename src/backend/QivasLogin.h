#pragma once

#include <variant>

#include "backend/MyLoginProvider.h"
#include "core/QivSingleton.h"
#include "services/accounts/CloudIdentity.h"

// Makes an identity in the cloud out of the player's social logins. Scores were kept under it before there were
// accounts, and with a login attached it counts as a real login. Nothing in the game calls RejectProvider yet.
class QivasLogin : public QivSingleton<QivasLogin> {
 public:
  struct CachedCognitoCredentials {
    std::string AccessKeyId, SecretAccessKey, SessionToken;  // never stored
    std::string CognitoId;
    List<std::string> LoginProviders;

    bool IsEmpty() const { return AccessKeyId.empty(); }
    void AddLogin(const std::string& provider);
    void RemoveLogin(const std::string& provider) { LoginProviders.Remove(provider); }
    static void Describe(Members<CachedCognitoCredentials>& members);
  };

  static constexpr const char* FB_PROVIDER = CloudIdentity::FACEBOOK;
  static constexpr const char* GOOGLE_PROVIDER = CloudIdentity::GOOGLE;
  static constexpr const char* APPLE_PROVIDER = CloudIdentity::APPLE;
  static constexpr const char* Region = "us-east-1";
  static constexpr const char* PP_KEY_CACHED_CREDENTIALS = "QivasLogin.PP_KEY_CACHED_CREDENTIALS";

  static inline Static<Event<>> OnQivasLogin, OnQivasLogout;

  // Empty for logins that the cloud doesn't know.
  static std::string GetProviderString(MyLoginProvider provider);
  const CachedCognitoCredentials& CachedCredentials() const { return cached; }
  CloudIdentity::Credentials& CognitoCredentials();
  const std::string& CognitoId() const { return cached.CognitoId; }
  bool IsLoggedIn() const { return !CognitoId().empty(); }
  bool IsAuthLoggedIn();
  bool HasAuth(MyLoginProvider provider);
  MyLoginProvider GetCurrentStyle();

  void Init() override;
  void AppIsQuiting() override;
  void RefreshPause() override;

  void LoginProvider(MyLoginProvider provider);
  void LogoutProvider(MyLoginProvider provider);
  void RejectProvider(MyLoginProvider provider) { RemoveProvider(provider); }
  void LogoutAll();

 private:
  using Continuation = void (QivasLogin::*)(MyLoginProvider, const CloudIdentity::Answer&);

  void FbLoggedIn();
  void FbLoggedOut() { LogoutProvider(MyLoginProvider::FACEBOOK); }
  void GoogleLoggedIn();
  void GoogleLogout() { LogoutProvider(MyLoginProvider::GOOGLE); }
  void LoginWhenDue(MyLoginProvider provider, bool isSilent, const char* timer);
  void AddProvider(MyLoginProvider provider);
  void RemoveProvider(MyLoginProvider provider);
  void SwitchProvider(MyLoginProvider myLogin);
  CloudIdentity::Answered Then(Continuation next, MyLoginProvider myLogin);
  void RefreshCredentialsAsync(MyLoginProvider myLogin);
  void CredentialsRefreshed(MyLoginProvider myLogin, const CloudIdentity::Answer& answer);
  void CredentialsRefused(MyLoginProvider myLogin, const std::string& message);
  void GetCognitoId(MyLoginProvider myLogin);
  void CognitoIdReceived(MyLoginProvider myLogin, const CloudIdentity::Answer& answer);
  void RefreshCredentialsFailure();
  void Retry();
  void UpdateCachedCredentials() const;

  Shared<CloudIdentity::Credentials> credentials;
  CachedCognitoCredentials cached;
  int pendingRetry = 0;
  float retryDelay = 2;  // seconds
  bool googleLoggedIn = false;
};

// The client that calls functions in the cloud, with the keys that the identity has been lent. Nothing in the game uses
// it yet.
class QivasCloud : public QivSingleton<QivasCloud> {
 public:
  struct Client {
    std::string region;
    std::variant<CloudIdentity::Credentials, CloudIdentity::Keys> signsWith;
  };

  Shared<Client> LambdaClient();
  void Logout() { client = nullptr; }

 private:
  Shared<Client> client;
};
