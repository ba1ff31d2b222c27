#include "monetization/AdvManager.h"

void AdvManager::RefreshPause() {
  QivSingleton::RefreshPause();
  IsAnyAdBlocker = false;
}

AdNetwork AdvManager::GetAdNetwork(const std::string& adapter) {
  static constexpr std::pair<const char*, AdNetwork> networks[] = {
      {"applovin", AdNetwork::Applovin},   {"admob", AdNetwork::Admob},           {"chartboost", AdNetwork::Chartboost},
      {"facebook", AdNetwork::Facebook},   {"ironsource", AdNetwork::Ironsource}, {"vantix", AdNetwork::VantixAds},
      {"mintegral", AdNetwork::Mintegral}, {"vungle", AdNetwork::Vungle},
  };
  if (adapter.empty()) return AdNetwork::Admob;
  for (const auto& [part, network] : networks) {
    if (adapter.find(part) != std::string::npos) return network;
  }
  QivLog::Error("Unknown Adapter: " + adapter);
  return AdNetwork::Admob;
}
