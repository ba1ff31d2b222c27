/*
 * Passes the player's id, the push token, goals, purchases and ad revenue on to the attribution
 * service, and logs the links that come back from it. Init connects the push token's event and the
 * link handler; the reporting methods each turn their arguments into one call or two and keep
 * nothing themselves.
 */
#include "analytics/SingularSdkManager.h"

#include "analytics/notifications/QivFirePushNotification.h"
#include "config/AppConfig.h"
#include "core/helpers/QivExtensions.h"
#include "services/Services.h"

namespace {

constexpr const char* revenueCurrency = "USD";

}  // namespace

void SingularSdkManager::Init() {
  QivSingleton::Init();
  QivFirePushNotification::PushTokenLoaded->AddOnce(this, &SingularSdkManager::SetFCMDeviveToken);
  Service<Attribution>::Get()->Initialize();
  Service<Attribution>::Get()->SetLinkHandler({this, &SingularSdkManager::OnLink});
}

void SingularSdkManager::SetCustomerId(const std::string& userId) {
  Service<Attribution>::Get()->SetCustomUserId(userId);
}

void SingularSdkManager::SetFCMDeviveToken(const std::string& token) {
  // An empty token is ignored, so it can't replace one that was set before.
  if (!token.empty()) Service<Attribution>::Get()->SetDeviceToken(token);
}

void SingularSdkManager::ReportGoal(const std::string& goal) { Service<Attribution>::Get()->ReportEvent(goal, {}); }

void SingularSdkManager::ReportLevelCompleted(int level) {
  // The level goes along twice, as the game's level text and as a plain number.
  Service<Attribution>::Get()->ReportEvent(
      "level_up", {{"levelName", QivExtensions::ToLevelString(level)}, {"level", int64_t{level}}});
}

void SingularSdkManager::ReportIAP(const std::string& productId, const std::string& title, const std::string& source,
                                   double revenueShare, int priceTier, bool isFirstPurchase) {
  const auto service = Service<Attribution>::Get();
  // What is reported is the share passed in, taken as US dollars. With a quantity of 1, the same
  // amount fills both money fields: a share of 0.7 is given as 0.7 twice.
  service->ReportPurchase({revenueCurrency, revenueShare, productId, title, source, 1, revenueShare});
  // A first purchase is reported twice over, as a purchase and as an event of its own.
  if (!isFirstPurchase) return;
  service->ReportEvent("first_purchase", {{"product", productId}, {"tier", int64_t{priceTier}}, {"source", source}});
}

void SingularSdkManager::ReportAdPaid(const std::string& adType, const std::string& network,
                                      const std::string& placement, double revenue, const std::string& precision,
                                      const std::string& currency) {
  // The currency is the caller's and the amount isn't converted, unlike purchases, which are
  // always given in dollars.
  Service<Attribution>::Get()->ReportAdRevenue(
      {AppConfig::AD_PLATFORM, currency, revenue, adType, network, precision, placement});
}

// A link is only written to the log; it opens nothing in the game.
void SingularSdkManager::OnLink(const Attribution::Link& link) {
  QivLog::Dbg(" deeplink:" + link.deepLink + " passthrough:" + link.passthrough +
              " isLinkDeferred:" + BoolText(link.isDeferred));
}
