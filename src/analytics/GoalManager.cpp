/*
 * Reports player milestones and income to several analytics and advertising services, and adds the
 * income to the player's local record. Level milestones become goal names, such as COMPLETE_LEVEL_
 * plus the level text, which go to QivFireAnalyticsManager with the player's total dollar value.
 * IapPaid and AdPaid first add the revenue to LocalAnalytics and then pass the same payment on to
 * Firebase, Singular and, when it is ready, Facebook. Testers are kept out of goals, conversions
 * and payments by a check in each of those methods. Init must run before LevelCompleted, because
 * it fills the list of achieved goals that conversions are checked against.
 */
#include "analytics/GoalManager.h"

#include "analytics/LocalAnalytics.h"
#include "analytics/QivFireAnalyticsManager.h"
#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/SingularSdkManager.h"
#include "core/helpers/QivExtensions.h"
#include "devtools/EnhancedDebugTool.h"
#include "economy/shop/ShopUI.h"
#include "engine/storage/Preferences.h"
#include "monetization/ads/AdPlacement.h"
#include "monetization/store/QivBillingSettings.h"
#include "services/Services.h"
#include "services/analytics/SocialEvents.h"
#include "social/network/SPFacebook.h"

namespace {

// Level 25 is both here and in CONVERSION_LEVELS, so finishing it can send a goal and a
// conversion, while level 10 sends only the goal.
constexpr int COMPLETE_LEVELS[] = {10, 25, 50, 100, 200};
constexpr const char* PP_AD_COUNT = "ad_count";
constexpr const char* CURRENCY = "USD";

// Levels whose completion campaigns pay for, and what Facebook calls it.
struct Conversion {
  int level;
  // Null means that no social event goes with the level; ReportConversion then tells Singular
  // alone, as for level 200.
  const char* socialEvent;
};
constexpr Conversion CONVERSION_LEVELS[] = {{25, "fb_mobile_complete_registration"},
                                            {50, "fb_mobile_tutorial_completion"},
                                            {100, "fb_mobile_achievement_unlocked"},
                                            {200, nullptr}};

// Buying one of these product ids also sends an in-app currency hit, provided the shop is open for
// the same purchase source.
constexpr std::string_view gemPacks[] = {"GemSmall", "GemMedium", "GemLarge", "GemExtraLarge", "GemExtraExtraLarge"};

std::string CompletedGoal(int level) { return "COMPLETE_LEVEL_" + QivExtensions::ToLevelString(level); }

bool IsShopOpenFor(const std::string& source) {
  // HasInstance() comes first so that Instance() is asked only when a shop exists.
  return ShopUI::HasInstance() && ShopUI::Instance()->ShopSource == source;
}

void SendWithRevenue(const std::string& goal) {
  QivFireAnalyticsManager::Instance()->SendUniqueGoal(goal, LocalAnalytics::Instance()->GetTotalDollarsValue());
}

void ReportConversion(const Conversion& conversion) {
  SingularSdkManager::Instance()->ReportGoal(CompletedGoal(conversion.level));
  if (conversion.socialEvent) Service<SocialEvents>::Get()->LogEvent(conversion.socialEvent);
}

}  // namespace

void GoalManager::Init() {
  QivSingleton::Init();
  alreadyAchieved = QivFireAnalyticsManager::Instance()->alreadyAchieved;
}

bool GoalManager::IsTester() { return QivFireAnalyticsManager::IsTester(); }
int GoalManager::AdCount() { return Preferences::GetInt(PP_AD_COUNT); }

void GoalManager::LevelStarted(int level) {
  if (level <= 10 && !IsTester()) SendWithRevenue("START_LEVEL_" + QivExtensions::ToLevelString(level));
}

void GoalManager::LevelCompleted(int level) {
  // This stands before the early return, so Singular also hears of levels finished by testers and
  // of levels above 9999.
  SingularSdkManager::Instance()->ReportLevelCompleted(level);
  if (level > 9999 || IsTester()) return;
  for (const Conversion& conversion : CONVERSION_LEVELS) {
    if (conversion.level == level && !alreadyAchieved.Contains(CompletedGoal(level))) ReportConversion(conversion);
  }
  if (QivExtensions::Contains(COMPLETE_LEVELS, level)) SendWithRevenue(CompletedGoal(level));
}

void GoalManager::SendGoal(const std::string& goal) {
  const auto goals = QivFireAnalyticsManager::Instance();
  if (goals->HasAlreadySent(goal) || IsTester()) return;
  // The goal is added and saved before the hit goes out, so an interruption in between costs a hit
  // rather than risking a second one.
  goals->alreadyAchieved.push_back(goal);
  goals->Save();
  QivFirebaseAnalytics::SendGoalHit(goal);
}

void GoalManager::IapPaid(const std::string& transactionId, const std::string& productId,
                          const std::string& productName, const std::string& purchaseSource, double revenueShare,
                          int priceTier, bool isFirstPurchase) {
  if (IsTester() || EnhancedDebugTool::IsShown()) return;
  const auto record = LocalAnalytics::Instance()->LocalData();
  record->IapRevenue += revenueShare;
  // A subscription worth 5 dollars raises IapRevenue by 5 and leaves IapRevenueWithoutSubscription
  // alone; another purchase worth 5 raises both.
  if (QivBillingExtensions::IsSubscription(productId)) {
    QivFirebaseAnalytics::SendSubscriptionPaidHit(transactionId, productId, productName, revenueShare, CURRENCY);
  } else {
    record->IapRevenueWithoutSubscription += revenueShare;
  }
  // Subscriptions reach this line too, so they send this hit on top of the subscription hit.
  QivFirebaseAnalytics::SendInAppPaidHit(transactionId, productId, productName, purchaseSource, revenueShare, CURRENCY);
  if (QivExtensions::Contains(gemPacks, productId) && IsShopOpenFor(purchaseSource)) {
    QivFirebaseAnalytics::SendInAppCurrency(transactionId, productId, productName, purchaseSource, revenueShare,
                                            CURRENCY);
  }
  Dictionary<std::string, std::string> details;
  for (const auto& [name, value] : {std::pair{"fb_content_id", transactionId}, std::pair{"fb_content_type", productId},
                                    std::pair{"fb_location", purchaseSource}}) {
    // Empty values are left out, so a purchase without a source has no fb_location entry at all.
    if (!value.empty()) details.Set(name, value);
  }
  if (SPFacebook::IsReady()) Service<SocialEvents>::Get()->LogPurchase(revenueShare, CURRENCY, details);
  SingularSdkManager::Instance()->ReportIAP(productId, productName, purchaseSource, revenueShare, priceTier,
                                            isFirstPurchase);
}

void GoalManager::AdPaid(AdFormat format, const std::string& network, const AdPlacement& placement, double revenue,
                         const std::string& precision, const std::string& currency) {
  if (IsTester()) return;
  LocalAnalytics::Instance()->LocalData()->AdRevenue += revenue;
  const std::string type = EnumName(format);
  QivFirebaseAnalytics::SendAdPaidHit(type, network, placement, revenue, precision, currency);
  SingularSdkManager::Instance()->ReportAdPaid(type, network, placement.ToString(), revenue, precision, currency);
  // Banner, App_Open and Native ads end here: their revenue is booked and reported, but they
  // neither raise the ad count nor reach Facebook.
  if (format != AdFormat::Interstitial && format != AdFormat::Video) return;
  // Counting comes before the Facebook check, so AdCount() does not depend on whether Facebook is
  // ready.
  Preferences::SetInt(PP_AD_COUNT, AdCount() + 1);
  if (!SPFacebook::IsReady()) return;
  Service<SocialEvents>::Get()->LogPurchase(
      revenue, CURRENCY, {{"fb_ad_type", type}, {"fb_ad_network", network}, {"fb_location", placement.ToString()}});
}
