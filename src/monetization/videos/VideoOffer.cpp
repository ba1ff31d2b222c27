/*
 * Decides whether a video may be offered and whether one may start, where the first obstacle ends
 * the check.
 */
#include "monetization/videos/VideoOffer.h"

#include "analytics/LocalAnalytics.h"
#include "config/AppConfig.h"
#include "monetization/ads/AdvManager.h"
#include "popups/PopupCanvas.h"
#include "text/TextStrings.h"
#include "ui/panels/QivToast.h"

bool VideoOffer::IsWelcome() {
  return LocalAnalytics::Instance()->GetDollarsInAppPurchase() <= AppConfig::BOOSTER_REW_VIDEO_MAX_PURCHASE_AMOUNT;
}

bool VideoOffer::CanStart() {
  const auto ads = AdvManager::Instance();
  const bool isBusy = ads->isAdRequestInProgress || AdvManager::IsAdRunning();
  // An overdue ad gets past this but never reaches true: the player then sees the internet popup
  // or the loading toast.
  if (isBusy && !ads->IsAdOverdue()) return false;
  if (PopupCanvas::Instance()->ShowEnableInternet()) return false;
  if (!isBusy && ads->HasRewardedVideo()) return true;
  QivToast::Instance()->Show(TextStrings::Get(Localization::ID_AD_IS_LOADING));
  return false;
}
