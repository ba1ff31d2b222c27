#pragma once

#include "services/StandIn.h"
#include "services/attribution/Attribution.h"

// Keeps the reports in its list of calls: ReportEvent("level_up",{"levelName":"0007","level":7}).
class LocalAttribution : public Attribution, public StandIn {
 public:
  LocalAttribution() : StandIn("Attribution") {}
  void Initialize() override { Record("Initialize"); }
  void SetLinkHandler(Action<const Link&> handler) override { linkHandler = std::move(handler); }
  void SetCustomUserId(const std::string& id) override { Record("SetCustomUserId", id); }
  void SetDeviceToken(const std::string& token) override;
  void ReportEvent(const std::string& name, const std::vector<EventParameter>& attributes) override;
  void ReportPurchase(const Purchase& purchase) override;
  void ReportAdRevenue(const AdRevenue& revenue) override;

  // As if the player had come through this link.
  void OpenLink(const Link& link) { linkHandler(link); }
  std::string deviceToken;

 private:
  Action<const Link&> linkHandler;
};
