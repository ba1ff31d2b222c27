#include "social/account/QivFireAuthManager.h"

#include "core/QivMainThreadDispatcher.h"
#include "core/net/QivReachability.h"
#include "engine/storage/Preferences.h"
#include "services/Services.h"

std::string QivFireAuthManager::UserId() const {
  const auto user = CurrentUser();
  return user ? user->id : "";
}

bool QivFireAuthManager::IsAuthLoggedIn() const {
  const auto user = CurrentUser();
  return user && std::ranges::any_of(user->providers, [](const auto& id) { return id != Authentication::ANONYMOUS; });
}

void QivFireAuthManager::Init() {
  QivSingleton::Init();
  Auth = Service<Authentication>::Get();
  stateChanged = [follow = Action<>(this, &QivFireAuthManager::AuthStateChanged)] { Threads::OnMain(follow); };
  if (Auth) Auth->StateChanged.Add(stateChanged);
  AuthStateChanged();
  if (QivReachability::HasInstance() && QivReachability::Instance()->IsOffline()) {
    QivReachability::InternetAvailable->AddOnce(this, &QivFireAuthManager::StartFirebaseAuth);
  } else {
    StartFirebaseAuth();
  }
}

void QivFireAuthManager::OnDestroyed() {
  if (Auth) Auth->StateChanged.Remove(stateChanged);
  Auth = nullptr;
}

void QivFireAuthManager::StartFirebaseAuth() {
  Log("StartFirebaseAuth isAuthValid:" + BoolText(isAuthValid()) + " IsLoggedIn:" + BoolText(IsLoggedIn()));
  if (!IsLoggedIn()) SignInAnonymously();
}

void QivFireAuthManager::SignInAnonymously() {
  if (!Auth) return;
  Auth->SignInAnonymously([self = Ref(this)](const Authentication::Outcome& outcome) {
    Threads::OnMain([self, outcome] {
      if (!self) return;
      if (outcome.isCancelled) return LogError("SignInAnonymously is cancelled");
      if (!outcome.user) return LogError("SignInAnonymously  encountered an error: " + EnumName(outcome.error));
      self->mUser = outcome.user;
      self->LoginSuccess(MyLoginProvider::ANONYMOUS);
      Log("SignInAnonymously Success");
    });
  });
}

void QivFireAuthManager::AuthStateChanged() {
  const auto user = CurrentUser();
  if (!user || user->id == userID) return;
  mUser = user;
  userID = user->id;
  Log("SUCCESS SIGN-in " + userID + " , Auth:" + BoolText(IsAuthLoggedIn()));
}

void QivFireAuthManager::LoginSuccess(MyLoginProvider provider) {
  QivMainThreadDispatcher::Instance()->Enqueue([provider] {
    ::Log::Message("LoginSuccess " + EnumName(provider));
    Preferences::SetText(lastLoginPPKey, EnumName(provider));
    Preferences::Save();
    if (provider == MyLoginProvider::ANONYMOUS) return;
    Log("firebase login called");
    onLogin->Raise();
  });
}

void QivFireAuthManager::Log(const std::string& message) {
  const std::string line = "[QivFireAuthManager]\t[" + message + "]";
  ::Log::Message(line);
  QivLog::InfoOrange(line);
}

void QivFireAuthManager::LogError(const std::string& message) {
  const std::string line = "[QivFireAuthManager]\t[Error: " + message + "]";
  ::Log::Message(line);
  QivLog::WarnOrange(line);
}
