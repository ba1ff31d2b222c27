/*
 * Asks the consent service for the player's state and then lets it show its form if one is
 * required. Initialize starts this, OnConsentInfoUpdated retries or moves on to the form, and
 * OnFormEnded finishes. isUpdateInProgress stays set through all of it, retries included, so that
 * a second Initialize can't start another round.
 */
#include "monetization/ads/UMPManager.h"

#include "config/QivFireConfig.h"
#include "core/net/QivReachability.h"
#include "engine/culture/Culture.h"
#include "engine/world/Tween.h"
#include "services/Services.h"
#include "services/ads/AdConsent.h"

void UMPManager::Initialize() {
  using Status = QivReachability::InternetStatus;
  const bool isOn = QivFireConfig::ENABLE_UMP();
  const bool canAsk = QivReachability::HasInstance();
  QivLog::Dbg(Format("UMP enabled:{0}, form shown:{1}, updating:{2}, reachability:{3}", isOn, *isFormShownInThisSession,
                     *isUpdateInProgress, canAsk));
  if (!isOn || *isFormShownInThisSession || *isUpdateInProgress || !canAsk) return;
  const auto internet = QivReachability::Instance();
  // One of the two checks being offline is enough to stop. Nothing is marked as done, so
  // Initialize can be called again later.
  if (internet->pingStatus == Status::Offline || internet->vantixStatus == Status::Offline) return;
  isUpdateInProgress = true;
  UpdateConsentInformation();
}

void UMPManager::UpdateConsentInformation() {
  const bool isUnderAge = false;
  Service<AdConsent>::Get()->Update(isUnderAge, OnMain(&OnConsentInfoUpdated));
}

void UMPManager::OnConsentInfoUpdated(const std::optional<std::string>& error) {
  if (!error) {
    retryCount = 0;
    return Service<AdConsent>::Get()->ShowFormIfRequired(OnMain(&OnFormEnded));
  }
  // The first request and three retries make four attempts: failures at counts 0, 1 and 2 plan
  // another, and a failure at 3 gives up.
  if (*retryCount >= maxRetries) {
    QivLog::Error(Format("Fail: Could not update consent: {0}", *error));
    isUpdateInProgress = false;
    return;
  }
  ++*retryCount;
  QivLog::Info(
      Format("Retrying to update consent information. Attempt {0} of {1}: {2}", *retryCount, maxRetries, *error));
  Tween::Call(retryDelay, &UpdateConsentInformation);
}

void UMPManager::OnFormEnded(const std::optional<std::string>& error) {
  isUpdateInProgress = false;
  // After an error the form doesn't count as shown, so a later Initialize may try again in the
  // same session.
  if (error) return QivLog::Error(Format("LoadAndShowConsentFormIfRequired error :{0}", *error));
  isFormShownInThisSession = true;
}

// With UMP switched off, the consent service isn't asked at all.
bool UMPManager::CanRequestAds() { return !QivFireConfig::ENABLE_UMP() || Service<AdConsent>::Get()->CanRequestAds(); }
