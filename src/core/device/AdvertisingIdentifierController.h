#pragma once

#include "core/QivSingleton.h"

// The system's prompt that asks the player whether apps may follow them. On Android there is none, so every answer here
// says that nobody was asked. Nothing in the game asks it yet.
class AdvertisingIdentifierController : public QivSingleton<AdvertisingIdentifierController> {
 public:
  enum class ATTrackingManagerAuthorizationStatus {
    ATTrackingManagerAuthorizationStatusNotDetermined = 0,
    ATTrackingManagerAuthorizationStatusRestricted = 1,
    ATTrackingManagerAuthorizationStatusDenied = 2,
    ATTrackingManagerAuthorizationStatusAuthorized = 3
  };

  void Init() override;
  void RequestIDFAConsent(const Action<>&) {}
  std::string GetIDFA() const { return {}; }
  ATTrackingManagerAuthorizationStatus GetAuthorizationStatus() const {
    return ATTrackingManagerAuthorizationStatus::ATTrackingManagerAuthorizationStatusNotDetermined;
  }
  bool IsTrackingStatusNotKnown() const { return true; }
  bool IsTrackingStatusKnown() const { return false; }
  bool IsTrackingEnabledByUser() const { return false; }
  bool IsIos14() const { return false; }
  bool IsAppleForcingAttForIos14() const { return false; }
  // The first number of a version; throws std::invalid_argument when there is none.
  int GetVersion(const std::string& version) const;
};
