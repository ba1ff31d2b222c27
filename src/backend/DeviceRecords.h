#pragma once

#include "backend/APIRecords.h"
#include "config/ConfigDownloader.h"
#include "core/ViewerData.h"
#include "services/analytics/WebAnalytics.h"

// What the game tells the backend about the device it runs on, and what the backend remembers of it.
struct RegisterDeviceRequest {
  OptionalText AdvId;
  OptionalText GameId;
  OptionalText OrigAdvId;
  OptionalText AppVersion;
  OptionalText DeviceId;
  OptionalText Platform;
  OptionalText SysDetails;
  OptionalText SysLang;
  OptionalText Resolution;
  OptionalText Language;
  OptionalText Country;
  OptionalText CountryName;
  OptionalText RegionName;
  OptionalText FirebasePushToken;
  int64_t Tier = 0;
  OptionalText AndroidId;
  OptionalText GoogId;
  OptionalText GoogName;
  OptionalText GoogEmail;
  OptionalText GoogAccounts;
  OptionalText GCId;
  OptionalText GCName;
  OptionalText GCAlias;
  OptionalText IosDeviceId;
  OptionalText FbId;
  OptionalText FbName;
  OptionalText FbEmail;
  OptionalText FbAgeRange;
  OptionalText QivasUserId;
  OptionalText FireAuthId;
  OptionalText CBCampSource;
  OptionalText CBCampName;
  OptionalText CBFromAppName;
  OptionalText GAClientId;
  OptionalText GAUserId;
  OptionalText GACampSource;
  OptionalText GACampName;
  OptionalText GAFromAppName;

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

// Nothing in the game calls FetchAll yet.
struct GetUserRequest {
  std::string AdvId;
  std::string GameId;
  bool OpGetDevice = false;
  bool OpGetPurchase = false;
  Shared<RegisterDeviceRequest> ToSaveDevice;
  bool OpGetGameConfig = false;
  std::string ConfigColName;

  void FetchAll(bool all) { OpGetDevice = OpGetPurchase = OpGetGameConfig = all; }
  std::string ToJson() const { return QivJsonConvert::SerializeObjectIgnoreNull(*this); }
  static void Describe(Members<GetUserRequest>& members);
};

struct RegisterDeviceResponse : ResponseObject<RegisterDeviceResponse> {
  Shared<RegisterDeviceRequest> Data;
  static void Describe(Members<RegisterDeviceResponse>& members);
};

struct GetUserResponse : ResponseObject<GetUserResponse> {
  Shared<RegisterDeviceRequest> MyDevice;
  Shared<PurchaseSummary> MyPurchase;
  Shared<ConfigDownloader::Config> GameConfig;
  Shared<ViewerData> viewerData;

  std::string ToJson() const { return QivJsonConvert::SerializeObjectIgnoreNull(*this, QivJsonConvert::Indented); }
  static void Describe(Members<GetUserResponse>& members);
};
