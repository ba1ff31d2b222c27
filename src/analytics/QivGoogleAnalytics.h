#pragma once

#include <string>

#include "core/QivSingleton.h"
#include "engine/base/Log.h"
#include "services/analytics/WebAnalytics.h"

enum class ActiveScene;

// Reports events, purchases, screens and errors to the web-analytics endpoint.
class QivGoogleAnalytics : public QivSingleton<QivGoogleAnalytics> {
 public:
  static Ref<QivGoogleAnalytics> Client() { return Instance(); }

  std::string UserId;     // empty until it is known
  bool BlockAll = false;  // holds the campaign back in the first moments of a new player

  // A value of -1 is none.
  void SendEventHit(const std::string& category, const std::string& action, const std::string& label = {},
                    int value = -1, const std::string& documentTitle = {}, const std::string& screenName = {},
                    bool useExistingHit = false);
  void SendTransactionHit(const std::string& transactionId, const std::string& affiliation,
                          const std::string& currencyCode, float revenue, float shipping, float tax);
  void SendItemHit(const std::string& transactionId, const std::string& itemName, const std::string& itemCode,
                   float price, int quantity, const std::string& category, const std::string& currencyCode);
  void SendCrossPromoHit(const std::string& category, const std::string& action, const std::string& label, int value,
                         const std::string& placement, const std::string& inGameAction);
  // A screen view that tells through which campaign the player came.
  void SendCampaignHit(const WebCampaign& campaign);
  void SendBatch();
  void SetScreen(const std::string& name);

  static int GetMaxLevel();
  static int GetCurrentOrMaxLevel();
  // Forgets the downloaded configurations.
  void DeleteCache(bool reDownloadNow);

  void Init() override;
  void RefreshPause() override;
  void Save() override;

 private:
  void OnStarted() override;
  void OnDestroyed() override;
  void OnSceneSwitched(ActiveScene mode);
  void HandleLog(const Log::Line& line);

  void CheckVersion();
  Task<> WaitForUserId();
  void SaveUserId(const std::string& id);
  void SubmitOneTimeSystemInfo();
  void SendCampaignData();
  void BeginHit(WebHit::Kind kind);
  void SetCustomHitDimensions();
  void SetDimension(int index, const std::string& value);
  void SetWhenGiven(const char* field, const std::string& value);
  void SendHit();

  static constexpr const char* PP_KEY_USER_ID = "AnalyticsUserId";
  static constexpr const char* AppVersionKey = "Version";
  static constexpr const char* NULL_VERSION = "None";
  static constexpr const char* PP_LAST_SCREEN = "QivGoogleAnalytics.PP_LAST_SCREEN";
  static constexpr const char* PP_KEY_CLIENT_ID = "QivGoogleAnalytics.PP_KEY_LAST_SAVED_CLIENT_ID";

  WebHit hit;  // the one that is being filled
  TaskHandle advIdCor;
};
