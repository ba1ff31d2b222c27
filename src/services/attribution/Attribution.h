#pragma once

#include "services/analytics/EventCollector.h"

// Tells through which campaign players have come, and what they were worth.
class Attribution {
 public:
  struct Purchase {
    std::string currency;
    double amount = 0;
    std::string sku;
    std::string name;
    std::string category;
    int quantity = 1;
    double price = 0;
  };
  struct AdRevenue {
    std::string platform;
    std::string currency;
    double amount = 0;
    std::string adType;
    std::string network;
    std::string precision;
    std::string placement;
  };
  struct Link {
    std::string deepLink;
    std::string passthrough;
    bool isDeferred = false;  // the player installed the game after the tap on it
  };

  virtual ~Attribution() = default;
  virtual void Initialize() = 0;
  virtual void SetLinkHandler(Action<const Link&> handler) = 0;
  virtual void SetCustomUserId(const std::string& id) = 0;
  virtual void SetDeviceToken(const std::string& token) = 0;
  virtual void ReportEvent(const std::string& name, const std::vector<EventParameter>& attributes) = 0;
  virtual void ReportPurchase(const Purchase& purchase) = 0;
  virtual void ReportAdRevenue(const AdRevenue& revenue) = 0;
};
