/*
 * Records each report as one flat call, with the fields in the order of their struct. Event
 * attributes become one JSON object, built by the same function that LocalEventCollector uses.
 */
#include "services/attribution/LocalAttribution.h"

#include "services/Services.h"
#include "services/analytics/LocalEventCollector.h"

STAND_IN(Attribution, LocalAttribution);

void LocalAttribution::SetDeviceToken(const std::string& token) {
  // The call is recorded without the token, which can be read from deviceToken.
  Record("SetDeviceToken");
  deviceToken = token;
}

void LocalAttribution::ReportEvent(const std::string& name, const std::vector<EventParameter>& attributes) {
  Record("ReportEvent", name, ParametersAsJson(attributes));
}

void LocalAttribution::ReportPurchase(const Purchase& purchase) {
  Record("ReportPurchase", purchase.currency, purchase.amount, purchase.sku, purchase.name, purchase.category,
         purchase.quantity, purchase.price);
}

void LocalAttribution::ReportAdRevenue(const AdRevenue& revenue) {
  Record("ReportAdRevenue", revenue.platform, revenue.currency, revenue.amount, revenue.adType, revenue.network,
         revenue.precision, revenue.placement);
}
