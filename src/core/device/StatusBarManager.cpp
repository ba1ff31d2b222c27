#include "core/device/StatusBarManager.h"

#include "engine/world/Tween.h"
#include "social/Communicator.h"

void StatusBarManager::Init() {
  QivSingleton::Init();
  RefreshPause();
}

void StatusBarManager::HandleOpenUrl(const std::string& openUrl) {
  if (!openUrl.empty() && IsLaunchUrlFB(openUrl)) ShowBar();
}

// The log gets the address without query and fragment: after a login they carry its token.
bool StatusBarManager::IsLaunchUrlFB(const std::string& url) {
  Log::Message("Launch URL = " + url.substr(0, url.find_first_of("?#")));
  if (url.empty()) return false;
  return url.find("fb_app_id") != std::string::npos ||
         url.find(std::string("fb") + Communicator::FB_APP_ID) != std::string::npos;
}

void StatusBarManager::ShowBar() {
  if (tweenId) Tween::Cancel(*tweenId);
  tweenId = Tween::Call(SHOW_TIME, [] {});
}
