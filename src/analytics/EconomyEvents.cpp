/*
 * Turns purchases, ad events and changes of gems and boosts into named analytics events with lists
 * of parameters, and hands them to Log. Small helpers build the lists that several events share,
 * so those events keep the same parameter names. The steps in an ad's life, from loading to a
 * click, also leave a line in the crash log. Some features send all their events under one name
 * and tell them apart by the Name or Result parameter.
 */
#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivFirebaseCrashlytics.h"
#include "config/AppConfig.h"
#include "core/Constants.h"
#include "core/device/QivIdentifiers.h"
#include "economy/BoostType.h"
#include "engine/base/Strings.h"
#include "engine/records/EnumNames.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/store/BillingManager.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"

// Events about money, ads and what both buy. Texts of newParameter are cut to what the service takes; the others go as
// they are.

namespace {

using Analytics = QivFirebaseAnalytics;
using Text = Analytics::Text;

// Shared by iap_paid and currency_purchase, so a change here alters both events. The two IDs and
// the currency bypass newParameter and go uncut.
Analytics::Parameters Purchase(const Text& transactionId, const Text& productId, const Text& name, const Text& source,
                               double revenueShare, const Text& currency) {
  return {{"transaction_id", transactionId},         {"item_id", productId},  Analytics::newParameter("Name", name),
          Analytics::newParameter("Source", source), {"value", revenueShare}, {"currency", currency}};
}

// The seven parameters that ad_paid and ad_cancelled have in common; each caller adds its own to
// the list. Source is the ad network here, not the place in the game, which is described by the
// placement's fields.
Analytics::Parameters Ad(const Text& adType, const Text& network, const AdPlacement& placement) {
  return {
      Analytics::newParameter("UIName", placement.UIName),  Analytics::newParameter("Placement", placement.Placement),
      Analytics::newParameter("Category", placement.Type),  {"ViewCount", placement.ViewCount},
      Analytics::newParameter("Source", network),           Analytics::newParameter("Type", adType),
      Analytics::newParameter("Name", placement.ToString())};
}

// The amount goes out twice, as Coins and as value, with its sign as given. Spending and earning
// differ only in the event's name: 50 gems give value 50 in both.
Analytics::Parameters Gems(int64_t amount, const Text& source) {
  return {{"virtual_currency_name", "Gems"},
          {"Name", "Gems"},
          Analytics::newParameter("Source", source),
          {"Coins", amount},
          {"value", amount}};
}

// Decides which ad types get loading and loaded events. Any type other than these two leaves only
// a crash log line at those steps.
bool IsFullScreen(const Text& adType) {
  return adType == Constants::Analytics::Ads::INTERSTITIAL || adType == Constants::Analytics::Ads::VIDEO;
}

// Sends the event and writes the matching crash log line. The sender is plain text, so it has to
// be changed by hand if the calling method is renamed. A type "banner" from network "net" gives
// "banner : SendAdShow : net".
void LogAdLife(const char* event, const char* sender, const Text& adType, const Text& network) {
  Analytics::Log(event, {Analytics::newParameter("Source", network), Analytics::newParameter("Type", adType)});
  QivFirebaseCrashlytics::SendLog(adType + " : " + sender + " : " + network);
}

}  // namespace

void QivFirebaseAnalytics::SendInAppPaidHit(const Text& transactionId, const Text& productId, const Text& name,
                                            const Text& source, double revenueShare, const Text& currency) {
  Log("iap_paid", Purchase(transactionId, productId, name, source, revenueShare, currency));
}

void QivFirebaseAnalytics::SendInAppCurrency(const Text& transactionId, const Text& productId, const Text& name,
                                             const Text& source, double revenueShare, const Text& currency) {
  Log("currency_purchase", Purchase(transactionId, productId, name, source, revenueShare, currency));
}

// Doesn't use Purchase: this event carries the device ID, and neither an amount nor a currency.
void QivFirebaseAnalytics::SendSubscriptionPaidHit(const Text& transactionId, const Text& productId, const Text& name,
                                                   double, const Text&) {
  Log("subscription_paid", {{"transaction_id", transactionId},
                            {"item_id", productId},
                            newParameter("Name", name),
                            newParameter("device_id", QivIdentifiers::DeviceId())});
}

void QivFirebaseAnalytics::SendSubscriptionCancelHit(const Text& productId) {
  Log("subscription_cancel", {{"item_id", productId}, newParameter("device_id", QivIdentifiers::DeviceId())});
}

void QivFirebaseAnalytics::SendPurchaseFailed(const Text& actualProductId, const Text& source,
                                              const Text& currentProductId) {
  Log("PurchaseFailed", {newParameter("Name", actualProductId), newParameter("Source", source),
                         newParameter("CurrentProductId", currentProductId)});
}

void QivFirebaseAnalytics::SendContentSelected(const Text& category, const Text& contentId, int64_t value) {
  Log("select_content", {newParameter("content_type", category), newParameter("item_id", contentId), {"value", value}});
}

void QivFirebaseAnalytics::SendAdPaidHit(const Text& adType, const Text& network, const AdPlacement& placement,
                                         double revenue, const Text& precision, const Text& currency) {
  Parameters parameters = Ad(adType, network, placement);
  // For paid ads Result holds the precision of the revenue, not an outcome. With currency and
  // value the list grows from seven to ten.
  parameters.push_back(newParameter("Result", precision));
  parameters.push_back({"currency", currency});
  parameters.push_back({"value", revenue});
  Log("ad_paid", std::move(parameters));
}

void QivFirebaseAnalytics::SendRewardedAdCancelledHit(const Text& adType, const Text& network,
                                                      const AdPlacement& placement) {
  Parameters parameters = Ad(adType, network, placement);
  parameters.insert(parameters.begin(), {"ad_platform", AppConfig::AD_PLATFORM});
  Log("ad_cancelled", std::move(parameters));
}

void QivFirebaseAnalytics::SendAdViewErrorHit(const Text& adType, const Text& location, const Text& error) {
  Log("ad_error", {newParameter("Type", adType), newParameter("Name", location), newParameter("Result", error)});
}

// The value is 1 for success and 0 otherwise. SendInterstitialHit and SendVideoHit come here only
// after a success, so from them it is 1.
void QivFirebaseAnalytics::SendAdViewHit(const Text& adType, const Text& location, bool success, const Text& result) {
  Log("ad_viewed", {newParameter("Type", adType),
                    newParameter("Name", location),
                    newParameter("Result", result),
                    {"value", success ? 1 : 0}});
}

// The outcome selects the event: a success becomes ad_viewed, a failure ad_error with the result
// as its error text. The Type differs too, "interstitial" in the first and "Interstitial" in the
// second, so a query over both events has to match both spellings.
void QivFirebaseAnalytics::SendInterstitialHit(const Text& location, bool success, const Text& result) {
  if (success) {
    SendAdViewHit("interstitial", location, success, result);
  } else {
    SendAdViewErrorHit("Interstitial", location, result);
  }
}

// Works like SendInterstitialHit, with Type "rewarded" for a success and "Video" for a failure.
void QivFirebaseAnalytics::SendVideoHit(const Text& location, bool success, const Text& result) {
  if (success) {
    SendAdViewHit("rewarded", location, success, result);
  } else {
    SendAdViewErrorHit("Video", location, result);
  }
}

void QivFirebaseAnalytics::SendAdLoading(const Text& adType) {
  if (IsFullScreen(adType)) Log("ad_loading", {newParameter("Type", adType)});
  QivFirebaseCrashlytics::SendLog(adType + " : SendAdLoading");
}

void QivFirebaseAnalytics::SendAdLoaded(const Text& adType, const Text& network) {
  if (IsFullScreen(adType)) Log("ad_loaded", {newParameter("Source", network), newParameter("Type", adType)});
  QivFirebaseCrashlytics::SendLog(adType + " : SendAdLoaded : " + network);
}

// Unlike loading and loaded, an error is sent to analytics for every ad type. The crash log line
// ends with the ad blocker flag as it stands at this moment; the event itself doesn't carry it.
void QivFirebaseAnalytics::SendAdLoadError(const Text& adType, const Text& network, const Text& error) {
  Log("ad_load_error", {newParameter("Source", network), newParameter("Type", adType), newParameter("Result", error)});
  QivFirebaseCrashlytics::SendLog(adType + " : SendAdLoadError : " + network + " : " + error + " : " +
                                  BoolText(AdvManager::IsAnyAdBlocker->load()));
}

void QivFirebaseAnalytics::SendAdShow(const Text& adType, const Text& network) {
  LogAdLife("ad_shown", "SendAdShow", adType, network);
}

void QivFirebaseAnalytics::SendAdOpened(const Text& adType, const Text& network) {
  LogAdLife("ad_opened", "SendAdOpened", adType, network);
}

void QivFirebaseAnalytics::SendAdClosed(const Text& adType, const Text& network) {
  LogAdLife("ad_closed", "SendAdClosed", adType, network);
}

void QivFirebaseAnalytics::SendAdClicked(const Text& adType, const Text& network) {
  LogAdLife("ad_clicked", "SendAdClicked", adType, network);
}

void QivFirebaseAnalytics::SendCurrencySpendHit(int64_t amount, const Text& source) {
  Log("spend_virtual_currency", Gems(amount, source));
}

void QivFirebaseAnalytics::SendCurrencyAddedHit(int64_t amount, const Text& source) {
  Log("earn_virtual_currency", Gems(amount, source));
}

// One call stands for one boost, as the value is fixed at 1.
void QivFirebaseAnalytics::SendBoostSpendHit(BoostType boost) {
  const Text name = "Boost_" + EnumName(boost);
  Log("spend_virtual_currency",
      {newParameter("virtual_currency_name", name), newParameter("Name", name), {"value", 1}});
}

// The value is the number of boosts and Coins their price: three boosts for 50 give value 3 and
// Coins 50. In the gem events both hold the same amount.
void QivFirebaseAnalytics::SendBoostAddedHit(BoostType boost, const Text& source, int64_t count, int64_t price) {
  const Text name = "Boost_" + EnumName(boost);
  Parameters parameters = {newParameter("virtual_currency_name", name),
                           newParameter("Name", name),
                           newParameter("Source", source),
                           {"Coins", price},
                           {"value", count}};
  // Only purchased boosts get a Category. HasInstance is asked first, so that without a billing
  // manager the event still goes out, just without it.
  if (source == EnumName(ReasonLabel::Purchased) && BillingManager::HasInstance()) {
    parameters.push_back({"Category", BillingManager::Instance()->PurchaseSource()});
  }
  Log("earn_virtual_currency", parameters);
}

// The boost shows only in virtual_currency_name; Name is the same for all boosts, so it can be
// used to count every lantern made. SendLanternUsed is built the same way for the spending side.
void QivFirebaseAnalytics::SendLanternGenerated(BoostType boost) {
  Log("earn_virtual_currency",
      {newParameter("virtual_currency_name", "lntrn_gnrate_" + EnumName(boost)), newParameter("Name", "lntrn_gnrate")});
}

void QivFirebaseAnalytics::SendLanternUsed(BoostType boost) {
  Log("spend_virtual_currency",
      {newParameter("virtual_currency_name", "lntrn_used_" + EnumName(boost)), newParameter("Name", "lntrn_used")});
}

void QivFirebaseAnalytics::SendThreeInOneOfferEvent(const Text& result) {
  Log("ThreeInOneOffer", {{"Result", result}});
}

// Shares its event with SendThreeInOneOfferEvent. The fixed Result "Purchased" marks the sale, and
// Name tells which pack it was.
void QivFirebaseAnalytics::SendThreeInOneOfferPurchased(const Text& packName) {
  Log("ThreeInOneOffer", {{"Name", packName}, {"Result", "Purchased"}});
}

void QivFirebaseAnalytics::SendSubscriptionEvent(const Text& buttonAction) {
  Log("Subscription", {{"Result", buttonAction}});
}

void QivFirebaseAnalytics::SendRoyaltyPassEvent(const Text& result) { Log("RoyaltyPass", {{"Result", result}}); }

// The Name "feedback" sets this apart from SendRoyaltyPassEvent, which sends the same event with a
// Result alone.
void QivFirebaseAnalytics::SendRoyaltyPassFeedback(const Text& feedback) {
  Log("RoyaltyPass", {{"Name", "feedback"}, {"Result", feedback}});
}

// The start, end, purchase and reward of this feature are one event, told apart by Name. Result
// comes along only at the end and with a reward.
void QivFirebaseAnalytics::SendAdventureSuppliesEventStarted() { Log("AdventureSupplies", {{"Name", "Started"}}); }

void QivFirebaseAnalytics::SendAdventureSuppliesEventEnded(const Text& result) {
  Log("AdventureSupplies", {{"Name", "Ended"}, {"Result", result}});
}

void QivFirebaseAnalytics::SendAdventureSuppliesBought() { Log("AdventureSupplies", {{"Name", "Bought"}}); }

void QivFirebaseAnalytics::SendAdventureSuppliesRewardCollected(int day) {
  // The day is sent as text, like the other Results: day 3 becomes "3".
  Log("AdventureSupplies", {{"Name", "Reward_Collected"}, {"Result", std::to_string(day)}});
}
