#pragma once

#include "core/QivSingleton.h"

struct QivLocale {
  std::string CountryCode;  // three letters
  std::string CountryName;
  std::string LanguageCode;
  std::string LangageName;
  std::string ToString() const;
};

// Who this device is, and where its player is. Nothing in the game calls LoadAdvertisingId yet.
class QivIdentifiers : public QivSingleton<QivIdentifiers> {
 public:
  static constexpr const char* DUMMY_ADV_ID = "00000000-0000-0000-0000-000000000000";

  static inline Static<Event<>> OnLocaleUpdate;

  std::string OrigAdvertiserId;  // empty until the device has answered, all zeros when it has none
  bool IsTrackingEnabled = true;
  Shared<QivLocale> UserLocale;
  std::string AndroidId;
  std::string GoogleAdvId;

  // Once a run: asks the device for its identifiers and follows the player's country from then on.
  void Initialize();
  void SetLocale();
  void LoadAdvertisingId();

  // The device has answered, also when there is no identifier.
  bool HasAdvId() const { return !OrigAdvertiserId.empty(); }
  bool HasValidAdvId() const { return !IsDummyId(OrigAdvertiserId); }
  static bool IsDummyId(const std::string& id) { return id.empty() || id == DUMMY_ADV_ID; }
  // The advertising identifier, or the identity text where there is none.
  std::string QivAdvertiserId() const { return HasValidAdvId() ? OrigAdvertiserId : GetIdentifier(); }
  // Its prefix tells what it is made from.
  std::string GetIdentifier() const;
  static std::string DeviceId();
  static std::string IosVendorId() { return {}; }
  static std::string Platform();

  // Whether the player has dealt with the question for notifications.
  static bool IsNotificationPermissionShown();
  static void SetNotificationPermissionShown(bool shown);
  // The phone has not told what the player said. The next start asks again; what waits for the answer goes on.
  void GoOnWithoutNotificationPermission() { isPermissionLate = true; }

  // The API level on Android, the major version on iOS.
  static int GetOsVersion();
  static float GetIosVersion();  // 16.4

 private:
  Task<> RequestAdvertisingId();
  void HandleAdvertisingIdentifierCallback(const std::string& advertisingId, bool trackingEnabled,
                                           const std::string& errorMsg);

  static constexpr const char* PP_IDENTIFIER_KEY = "QivIdentifiers.MyIdentifier";
  static constexpr const char* IS_NOTIFICATION_PERMISSION_SHOWN = "isnotificationpermissionshown";

  bool isInited = false;
  bool isPermissionLate = false;
};
