#include "monetization/videos/VideoOffer.h"

#include "analytics/LocalAnalytics.h"
#include "config/AppConfig.h"
#include "monetization/ads/AdvManager.h"
#include "text/TextStrings.h"
#include "ui/panels/QivToast.h"
#include "ui/popups/PopupCanvas.h"

bool VideoOffer::IsWelcome() {
  return LocalAnalytics::Instance()->GetDollarsInAppPurchase() <= AppConfig::BOOSTER_REW_VIDEO_MAX_PURCHASE_AMOUNT;
}

bool VideoOffer::CanStart() {
  if (AdvManager::Instance()->isAdRequestInProgress || AdvManager::IsAdRunning()) return false;
  if (PopupCanvas::Instance()->ShowEnableInternet()) return false;
  if (AdvManager::Instance()->HasRewardedVideo()) return true;
  QivToast::Instance()->Show(TextStrings::Get(Localization::ID_AD_IS_LOADING));
  return false;
}
