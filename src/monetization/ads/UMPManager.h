#pragma once

#include <optional>
#include <string>

// Keeps the player's consent to ads up to date: where the law asks for it, the question comes once in a session.
class UMPManager {
 public:
  static void Initialize();
  static bool CanRequestAds();

 private:
  static void UpdateConsentInformation();
  static void OnConsentInfoUpdated(const std::optional<std::string>& error);
  static void OnFormEnded(const std::optional<std::string>& error);

  static constexpr int maxRetries = 3;
  static constexpr float retryDelay = 5;
  static inline Static<int> retryCount;
  static inline Static<bool> isFormShownInThisSession;
  static inline Static<bool> isUpdateInProgress;
};
