/*
 * Lets the player earn a new start of a failed event by watching videos. Each update derives the
 * button's state from LoveTaleHandler: limit reached, waiting, no ad, or ready. A watched video
 * raises the counter and sets the next waiting time, and the following update shows the result. At
 * the limit, Finish closes this panel and relaunches the event through the fail popup.
 */
#include "events/lovetale/LoveTaleVideoHandler.h"

#include "engine/ui/Button.h"
#include "events/lovetale/LoveTaleFailPopup.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/timed/Countdown.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/videos/VideoOffer.h"
#include "popups/PopupCanvas.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(LoveTaleVideoHandler, QivUpdater) {
  FIELDS(videoButtonText, videoIcon, flowerSprite, videoSprite, info, rewardedButton, loveTaleFailPopup, BuyBtn);
  OPERATIONS(WatchVideo);
}

namespace {

// Also for a player who has closed the popup meanwhile.
OwedGifts::Prize CountVideo() {
  // The prize is empty on both paths: a video here brings only progress, no gift.
  if (!LoveTaleHandler::HasInstance() || !LoveTaleHandler::Instance()->IsEventHasData()) return {};
  LoveTaleHandler::Instance()->IncreaseVideoCounter();
  LoveTaleHandler::Instance()->SetNextAdTime();
  return {};
}

}  // namespace

void LoveTaleVideoHandler::ShowButton(bool interactable, const std::string& text) {
  rewardedButton->interactable = interactable;
  videoButtonText->Set(text);
}

void LoveTaleVideoHandler::QivUpdate() {
  if (!LoveTaleHandler::HasInstance() || !LoveTaleHandler::Instance()->IsEventHasData()) return;
  const auto tale = LoveTaleHandler::Instance();
  const int watched = tale->GetVideoCounter();
  // The limit is tested before the waiting time, so the last video leads straight to Finish
  // instead of to another countdown.
  if (watched >= MAX_VIDEOS_TO_WATCH) return Finish();
  if (!tale->IsAdsTimeCompleted()) return ShowButton(false, Countdown::Text(tale->GetRemainingAdTime()));
  if (!AdvManager::Instance()->HasRewardedVideo()) return ShowButton(false, TextStrings::Get(Localization::ID_NO_ADS));
  videoIcon->sprite = videoSprite;
  // After one video this reads 1, a slash and the limit.
  ShowButton(true, std::to_string(watched) + "/" + std::to_string(MAX_VIDEOS_TO_WATCH));
}

void LoveTaleVideoHandler::Finish() {
  // Updates and taps can both arrive here again while the panel closes; the flag lets only the
  // first one through, so the event is relaunched once.
  if (std::exchange(isClosing, true)) return;
  info->SetActive(false);
  BuyBtn->SetActive(false);
  videoIcon->sprite = flowerSprite;
  ShowButton(true, TextStrings::Get(Localization::ID_PLAY));
  // The fail popup is held by itself, and checked, because it may be gone when the closing ends.
  gameObject->Get<PlaneTweener>()->Close([popup = loveTaleFailPopup] {
    if (popup) popup->RelaunchEvent();
  });
}

void LoveTaleVideoHandler::WatchVideo() {
  if (PopupCanvas::Instance()->ShowEnableInternet()) return;
  if (LoveTaleHandler::Instance()->GetVideoCounter() >= MAX_VIDEOS_TO_WATCH) return Finish();
  if (!VideoOffer::CanStart()) return;
  // Locked while the video is requested; the last callback unlocks it if the button still exists.
  rewardedButton->interactable = false;
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement(LOCATION), &CountVideo, {}, [button = rewardedButton] {
    if (button) button->interactable = true;
  });
}
