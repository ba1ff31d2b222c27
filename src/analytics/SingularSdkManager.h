#pragma once

#include "core/QivSingleton.h"
#include "services/attribution/Attribution.h"

// Reports to the service that credits players and what they bring in to the campaigns through which they came.
class SingularSdkManager : public QivSingleton<SingularSdkManager> {
 public:
  void SetCustomerId(const std::string& userId);
  void SetFCMDeviveToken(const std::string& token);
  void ReportGoal(const std::string& goal);
  void ReportLevelCompleted(int level);
  void ReportIAP(const std::string& productId, const std::string& title, const std::string& source, double revenueShare,
                 int priceTier, bool isFirstPurchase);
  void ReportAdPaid(const std::string& adType, const std::string& network, const std::string& placement, double revenue,
                    const std::string& precision, const std::string& currency);

  void Init() override;

 private:
  void OnLink(const Attribution::Link& link);
};
