#include "backend/Qivas.h"

#include "backend/QivasAPI.h"
#include "core/device/QivIdentifiers.h"
#include "core/net/QivReachability.h"
#include "social/account/QivFireAuthManager.h"

std::string Qivas::GameId() { return QivasAPI::Instance()->QivasGameId; }

std::string Qivas::FireAuthId() {
  return QivFireAuthManager::HasInstance() ? QivFireAuthManager::Instance()->UserId() : "";
}

bool Qivas::IsInitialized() { return IsUserAuthorized() && QivIdentifiers::Instance()->HasAdvId(); }

bool Qivas::IsConnected() { return IsInitialized() && QivReachability::Instance()->IsReachable(); }

bool Qivas::IsAuthConnected() {
  return QivFireAuthManager::HasInstance() && QivFireAuthManager::Instance()->IsAuthLoggedIn();
}

void Qivas::Init() {
  QivSingleton::Init();
  QivIdentifiers::Instance()->Initialize();
}
