#pragma once

#include "config/ConfigDownloader.h"
#include "core/ViewerData.h"
#include "core/storage/QivJsonConvert.h"
#include "services/analytics/WebAnalytics.h"

// What the game tells the backend about the device it runs on, and what the backend remembers of it. Empty texts are
// left out.
struct RegisterDeviceRequest {
  std::string AdvId;
  std::string GameId;
  std::string OrigAdvId;
  std::string AppVersion;
  std::string DeviceId;
  std::string Platform;
  std::string SysDetails;
  std::string SysLang;
  std::string Resolution;
  std::string Language;
  std::string Country;
  std::string CountryName;
  std::string RegionName;
  std::string FirebasePushToken;
  int64_t Tier = 0;
  std::string AndroidId;
  std::string GoogId;
  std::string GoogName;
  std::string GoogEmail;
  std::string GoogAccounts;
  std::string GCId;
  std::string GCName;
  std::string GCAlias;
  std::string IosDeviceId;
  std::string FbId;
  std::string FbName;
  std::string FbEmail;
  std::string FbAgeRange;
  std::string QivasUserId;
  std::string FireAuthId;
  std::string CBCampSource;
  std::string CBCampName;
  std::string CBFromAppName;
  std::string GAClientId;
  std::string GAUserId;
  std::string GACampSource;
  std::string GACampName;
  std::string GAFromAppName;

  // Through which the player came, as far as the backend knows.
  WebCampaign Campaign() const { return {CBCampSource, CBCampName, CBFromAppName}; }

  void Initialize();
  // Something has a value that the old record lacks. What has become empty is no news.
  bool HasNewDataToUpload(const Shared<RegisterDeviceRequest>& old) const;
  // Leaves what the backend needs to find the record, and what differs.
  void RemoveDuplicates(const Shared<RegisterDeviceRequest>& existing);

  static void Describe(Members<RegisterDeviceRequest>& members);
};

// What the player has bought, as the backend adds it up.
struct PurchaseSummary {
  float TierValue = 0;
  int BestTime = 0;
  int BestDay = 0;
  static void Describe(Members<PurchaseSummary>& members);
};

struct GetUserRequest {
  std::string AdvId;
  std::string GameId;
  bool OpGetDevice = false;
  bool OpGetPurchase = false;
  Shared<RegisterDeviceRequest> ToSaveDevice;
  bool OpGetGameConfig = false;
  std::string ConfigColName;

  std::string ToJson() const { return QivJsonConvert::SerializeObjectIgnoreNull(*this); }
  static void Describe(Members<GetUserRequest>& members);
};

struct GetUserResponse {
  int Status = 0;
  std::string ErrorMessage;
  Shared<RegisterDeviceRequest> MyDevice;
  Shared<PurchaseSummary> MyPurchase;
  Shared<ConfigDownloader::Config> GameConfig;
  Shared<ViewerData> viewerData;

  bool IsSuccess() const { return Status == 0 && ErrorMessage.empty(); }
  std::string ToJson() const { return QivJsonConvert::SerializeObjectIgnoreNull(*this, QivJsonConvert::Indented); }
  static void Describe(Members<GetUserResponse>& members);
};
