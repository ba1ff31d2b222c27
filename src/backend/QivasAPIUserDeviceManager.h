#pragma once

#include "backend/DeviceRecords.h"
#include "core/QivSingleton.h"

// Keeps the device and the backend informed about each other: the device's own record goes there, the purchases of its
// player and the server's settings come back. All three are kept for the next start.
class QivasAPIUserDeviceManager : public QivSingleton<QivasAPIUserDeviceManager> {
 public:
  static constexpr float DELAY_REGISTER = 10;  // seconds from the start to the first sync
  static constexpr float REFRESH_HOURS_SAVE_DEVICE = 24;
  static constexpr float REFRESH_HOURS_PURCHASE = 168;
  static constexpr float REFRESH_HOURS_GAME = 12;
  static constexpr const char* PP_KEY_LAST_SAVE_DEVICE = "QivasAPIDeviceManager.PP_KEY_LAST_SAVE_DEVICE";
  static constexpr const char* PP_KEY_LAST_PURCHASES = "QivasAPIDeviceManager.PP_KEY_LAST_PURCHASES";
  static constexpr const char* PP_KEY_LAST_GAME = "QivasAPIDeviceManager.PP_KEY_LAST_GAME";
  static constexpr const char* EVENT_LAST_SAVED_DEVICE = "QivasAPIDeviceManager.EVENT_LAST_SAVED_DEVICE";
  static constexpr const char* EVENT_LAST_FETCH_PURCHASES = "QivasAPIDeviceManager.EVENT_LAST_FETCH_PURCHASES";
  static constexpr const char* EVENT_LAST_FETCH_GAME = "QivasAPIDeviceManager.EVENT_LAST_FETCH_GAME";

  // None before the first answer.
  Shared<PurchaseSummary> lastFetchPurchases;
  Shared<RegisterDeviceRequest> lastFetchDevice;
  Shared<ConfigDownloader::Config> lastFetchConfig;

  void Initialize();
  void RefreshPause() override;
  void Save() override;
  void GetUserNow();

 private:
  Task<> SyncWhenDue();
  void StoreRecords() const;
  GetUserRequest newGetUserRequest() const;
  void Answered(const GetUserRequest& request, bool success, const std::string& text);
  void RetrievedUserDataFromCloud(const GetUserRequest& request, const GetUserResponse& response);
  static void RetrievedSavedDeviceFromCloud(const RegisterDeviceRequest& device);

  int pendingStart = 0;  // of the first sync
  TaskHandle waitingSync;
};
