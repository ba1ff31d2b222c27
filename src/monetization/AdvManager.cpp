/*
 * Answers questions about ads and the player from what the backend, an adapter's name and the
 * locale tell. Where these tell nothing, a fallback is returned: 0, Admob or "default".
 */
#include "monetization/AdvManager.h"

#include "backend/QivasAPIUserDeviceManager.h"
#include "config/GlobalData.h"
#include "core/QivIdentifiers.h"
#include "core/QivStringLib.h"
#include "engine/base/Strings.h"

void AdvManager::RefreshPause() {
  QivSingleton::RefreshPause();
  // A blocker seen before the pause no longer counts afterwards.
  IsAnyAdBlocker = false;
}

float AdvManager::GlobalTierValue() {
  if (!QivasAPIUserDeviceManager::HasInstance()) return 0;
  const auto purchases = QivasAPIUserDeviceManager::Instance()->lastFetchPurchases;
  return purchases ? purchases->TierValue : 0;
}

AdNetwork AdvManager::GetAdNetwork(const std::string& adapter) {
  static constexpr std::pair<const char*, AdNetwork> networks[] = {
      {"applovin", AdNetwork::Applovin},   {"admob", AdNetwork::Admob},           {"chartboost", AdNetwork::Chartboost},
      {"facebook", AdNetwork::Facebook},   {"ironsource", AdNetwork::Ironsource}, {"vantix", AdNetwork::VantixAds},
      {"mintegral", AdNetwork::Mintegral}, {"vungle", AdNetwork::Vungle},
  };
  if (adapter.empty()) return AdNetwork::Admob;
  // The first part found wins, and case matters, so the name must come in lower case: "x.vungle.y"
  // gives Vungle.
  for (const auto& [part, network] : networks) {
    if (adapter.find(part) != std::string::npos) return network;
  }
  QivLog::Error("Unknown Adapter: " + adapter);
  return AdNetwork::Admob;
}

std::string AdvManager::GetCountryNameOfLength2() {
  const std::string unknown = "default";
  const Shared<QivLocale> locale = QivIdentifiers::Instance()->UserLocale;
  if (!locale || locale->CountryCode.empty() || SameIgnoringCase(locale->CountryCode, "Unknown")) return unknown;
  std::string code = locale->CountryCode;
  // A code of two letters skips both conversions. Another one tries the table first, which hands
  // it back unchanged if it isn't listed, and then the converter.
  if (code.size() != 2) code = GlobalData::ISO_MAP().Get(code, code);
  if (code.size() != 2) code = QivStringLib::ConvertToISO2Country(code);
  return code.size() == 2 ? LowerCase(code) : unknown;
}
