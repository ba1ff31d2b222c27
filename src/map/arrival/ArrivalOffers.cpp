/*
 * Picks one sale, cross promotion, login offer, ad or purchase offer to end an arrival with. Each
 * candidate checks its own level limit, random draw or time gap and returns true only when it has
 * opened or requested something, which stops the search. The gaps are kept as time stamps under
 * string keys or as timers of the event manager, and are started only once a candidate goes ahead,
 * so a refusal costs no waiting time.
 */
#include "config/ConfigDownloader.h"
#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "core/net/QivReachability.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "map/arrival/ShowAdPopup.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/crosspromo/AppInstallChecker.h"
#include "monetization/crosspromo/CrossPromoUI.h"
#include "monetization/offers/SaleManager.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "popups/PopupCanvas.h"
#include "social/account/QivFireAuthManager.h"
#include "social/network/FacebookManager.h"
#include "ui/InMemoryMap.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

// What an arrival ends with when nothing else was to be shown.

void ShowAdPopup::ShowPopup() {
  // The first three are tried in order until one opens. ShowAds passes a true straight through and
  // tries an ad only on false; the purchase offer comes last. The common stamp is set only on
  // success, so an arrival that showed nothing does not delay the next attempt.
  if (ShowAds(ShowSale() || ShowCrossPromo() || OfferConnect()) || OfferPurchase()) return SetTime(anyPopupKey);
  QivLog::Warn("No popup to show");
}

// Whoever buys often hears of a sale more often.
bool ShowAdPopup::ShowSale() {
  constexpr const char* salePopupKey = "SalePopup";
  // A factor of 0.5 gives 50, while 0.05 is raised to 10 and 1 is lowered to 90, so a sale is
  // neither certain nor ruled out at either end.
  const float chance = std::clamp(100 * AdvManager::Instance()->GetPremimumFactor(), 10.0f, 90.0f);
  if (!SaleManager::GetIAPSaleInfo() || !QivRandom::getRandomWeightageBool(chance)) return false;
  if (!CheckDeltaTime(salePopupKey, MIN_SALE_OR_IAP_POPUP_GAP)) return false;
  SetTime(salePopupKey);
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP, "MapAdPopup.Sale");
  return true;
}

// Whoever pays hears of other games more often, but never twice in a short time.
bool ShowAdPopup::ShowCrossPromo() {
  if (UnlockManager::MaxLevelUnlocked() < UnlockManager::CrossPromoteLevelMap()) return false;
  const float paid = AdvManager::Instance()->GetPremimumFactor();
  if (!QivRandom::getRandomWeightageBool(std::clamp(100 * paid, 20.0f, 60.0f))) return false;
  // The gap grows with the same factor as the chance: 0.5 asks for more than 120 seconds since the
  // last one. The app is looked up before the stamp is set, so having none to promote does not
  // start the gap.
  if (!CheckDeltaTime(crossPromoKey, 240 * paid) || !AppInstallChecker::Instance()->GetAppToPromote()) return false;
  SetTime(crossPromoKey);
  CrossPromoUI::ShowNextApp();
  return true;
}

// Whoever has come far has much to lose, and is reminded of it every four days.
bool ShowAdPopup::OfferConnect() {
  constexpr const char* fbConnectPopupKeyEvent = "FbConnectPopupKeyEvent";
  if (UnlockManager::MaxLevelUnlocked() < UnlockManager::MIN_FB_CONNECT_POPUP_LEVEL) return false;
  if (!FacebookManager::HasInstance() || FacebookManager::Instance()->IsLoggedIn()) return false;
  if (QivFireAuthManager::Instance()->IsAuthLoggedIn()) return false;  // the screen would only offer to sign out
  if (!QivEventManager::Instance()->IsReady(fbConnectPopupKeyEvent, true)) return false;
  // 96 hours are the four days. The timer restarts only here, after all conditions have passed.
  QivEventManager::Instance()->ResetRegisterEventHours(fbConnectPopupKeyEvent, 96);
  PopupCanvas::Instance()->ShowFBConnectUI();
  return true;
}

bool ShowAdPopup::OfferPurchase() {
  constexpr const char* iapPopupKey = "IapPopup";
  if (UnlockManager::MaxLevelUnlocked() < UnlockManager::InAppProductUnlockLevel) return false;
  if (!CheckDeltaTime(iapPopupKey, MIN_SALE_OR_IAP_POPUP_GAP)) return false;
  if (!BillingManager::IsBillingConnected()) {  // no reason to warn who has asked for nothing
    // Starts the connection for a later arrival. The stamp is not set, so the offer can come as
    // soon as billing is connected.
    BillingManager::Instance()->ForceInit();
    return false;
  }
  SetTime(iapPopupKey);
  const std::string sku =
      QivRandom::getRandomBool() ? BuyDialog::GetProbableGoldSku() : BuyDialog::GetProbableProductSku();
  BuyDialog::Instance()->BuyItem(sku, {.source = "MapAdPopup"});
  return true;
}

// Returns whether anything is on its way to the player, be it the popup from before, the request
// or an ad. An ad already shown in this arrival rules out another but returns false, so a purchase
// may still be offered.
bool ShowAdPopup::ShowAds(bool popupShown) {
  if (popupShown || advertisementShown) return popupShown;
  const int level = UnlockManager::MaxLevelUnlocked();
  const float unpaid = 1 - AdvManager::Instance()->GetPremimumFactor();
  if (level < UnlockManager::Instance()->MIN_LEVEL_FOR_AD()) return false;
  // The reverse of the sale's chance: a factor of 0.2 gives a weight of 72, and a factor of 1
  // gives 0.
  if (!QivRandom::getRandomWeightageBool(unpaid * 90)) return false;
  const TimeSpan sinceRequest = QivUnbiasedTime::UtcNow() - UnlockManager::Instance()->LastAdRequestTime;
  // The request takes the place of an ad only after at least two ads were counted as shown, and
  // only while one could be shown now.
  const bool isAsked = AdViewCount > 1 && !IsShowAdsRequestShown && AdvManager::Instance()->CanShowAds();
  if (isAsked && level >= MIN_LEVEL_FOR_AD && sinceRequest.TotalMinutes() > 30) {
    ShowAdsRequestPopup(ShowAdsRequestUI::Origin::AdLevel);
    return true;
  }
  return ShowAdvertisement("Map");
}

// True means that an ad was asked for, not that it was seen. The outcome comes through the
// callback, which counts a shown ad or else considers the warning about the connection.
bool ShowAdPopup::ShowAdvertisement(const std::string& location) {
  const auto ads = AdvManager::Instance();
  if (ads->GetLastAdShownDeltaSec() <= GetMinGap() || !ads->CanShowAds()) return false;
  if (!ConfigDownloader::HasInstance() || ConfigDownloader::Instance()->config()->IsUserWhiteListed()) return false;
  ads->ShowInterstitial(AdPlacement(location), 0, [](bool wasShown) {
    if (wasShown) {
      AdViewCount = AdViewCount + 1;
    } else {
      ShowEnableInternetPopUp();
    }
  });
  return true;
}

// Refresh sets the multiplier to 1 and takes 15 percent off for each of two signs of long use.
// With both it is 0.7225, so a gap of 100 seconds becomes about 72.
float ShowAdPopup::GetMinGap() const { return static_cast<float>(QivFireConfig::AD_GAP()) * AdvGapMulti; }

// Players who can never be shown an ad because they are offline. Once a day is enough: they have asked for nothing.
void ShowAdPopup::ShowEnableInternetPopUp() {
  constexpr const char* warningEvent = "InternetWarning";
  const auto ads = AdvManager::Instance();
  QivLog::Info(">>IsPremiumUser :" + std::string(ads->IsPremiumUser() ? "True" : "False") +
               " AdSkipCounter :" + std::to_string(ads->AdSkipCounter));
  if (!QivFireConfig::ENABLE_INTERNETWARNING() || ads->IsPremiumUser() || ads->AdSkipCounter <= 1) return;
  const auto timers = QivEventManager::Instance();
  // The timer is asked before the connection, and restarted only when the warning really opens, so
  // a check that finds the player online does not use up the day.
  if (!timers->IsReady(warningEvent, true) || !QivReachability::Instance()->IsAirplaneMode(90)) return;
  timers->ResetRegisterEventHours(warningEvent, 24);
  PopupCanvas::Instance()->ShowNoInternetPopup();
}

// A key without a stamp counts as set at the earliest date, so its first check passes for any
// ordinary gap. The difference must exceed the gap; being equal is not enough.
bool ShowAdPopup::CheckDeltaTime(const std::string& key, float seconds) {
  const DateTime last = InMemoryMap::Instance()->Get<DateTime>(key, DateTime::Min());
  return (QivUnbiasedTime::UtcNow() - last).TotalSeconds() > seconds;
}

void ShowAdPopup::SetTime(const std::string& key) { InMemoryMap::Instance()->Set(key, QivUnbiasedTime::UtcNow()); }

void ShowAdPopup::ShowAdsRequestPopup(ShowAdsRequestUI::Origin origin) {
  MakePopup(adsRequest, PopUpAssetLoader::GetPopUp(ADS_REQ_PATH), UIParent);
  adsRequest->SetPurchaseLocation(origin);
  // Origin and answer handler are in place before the popup is shown.
  adsRequest->SubscribeClosed({this, &ShowAdPopup::AdsRequestClosed});
  adsRequest->gameObject->SetActive(true);
  adsRequest->Show();
  IsShowAdsRequestShown = true;
  UnlockManager::Instance()->LastAdRequestTime = DateTime::UtcNow();
}

// Any answer but a purchase leads to the ad. ShowAdvertisement checks the gap and availability
// again, as both may have changed while the popup was open.
void ShowAdPopup::AdsRequestClosed(const std::string& answer) {
  if (answer == Constants::ShowAdReq::PURCHASE) {
    PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP, Constants::ShowAdReq::SHOW_ADS);
  } else {
    ShowAdvertisement("Map");
  }
}
