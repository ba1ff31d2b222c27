/*
 * Runs a card that offers extra moves for a rewarded video, either before a level or after a lost
 * one. Set fixes the place and the count, and WacthAd branches on that place. Before a level the
 * card starts the video itself, and OnWatched passes the prize to ShotsForVideo. After a lost
 * level the tap is only handed on to ContinueUI.
 */
#include "play/launcher/PrelevelBallReward.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "engine/world/Tween.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/videos/VideoOffer.h"
#include "play/GameSceneController.h"
#include "play/launcher/ShotsForVideo.h"
#include "play/menus/ContinueUI.h"
#include "play/menus/SpecialFruitsUiShow.h"
#include "ui/panels/TweenMe.h"
#include "ui/texts/QivText.h"

COMPONENT(PrelevelBallReward, Component) {
  FIELDS(rewardedContent, moveCount);
  OPERATIONS(WacthAd);
}

void PrelevelBallReward::Set(int id, int count, const std::string& place) {
  Id = id;
  moves = count;
  location = place;
  moveCount->Set("+" + std::to_string(moves));
  if (location == BEFORE_LEVEL) QivFirebaseAnalytics::SetPreLevelViewHit(std::to_string(Id));
  if (location == CONTINUE) QivFirebaseAnalytics::SetContinueLevelViewHit(std::to_string(Id));
}

// Does nothing for a location other than the two constants, so Set has to come first with one of
// them.
void PrelevelBallReward::WacthAd() {
  if (location == BEFORE_LEVEL) {
    QivFirebaseAnalytics::SetPreLevelClickHit(std::to_string(Id));
    PrelevelBubbleReward();
  } else if (location == CONTINUE) {
    QivFirebaseAnalytics::SetContinueLevelClickHit(std::to_string(Id));
    PostlevelBubbleReward();
  }
}

// The card stays beside both faces of the offer, and they stay until the level goes on: behind a video that never opens
// there would be nothing left to tap.
void PrelevelBallReward::PostlevelBubbleReward() {
  const auto offer = GameSceneController::HasInstance() ? GameSceneController::Instance()->ContinueUI : nullptr;
  if (offer) offer->RewardedVideoPressed();
}

void PrelevelBallReward::PrelevelBubbleReward() {
  if (!VideoOffer::CanStart()) return;
  // The claim copies moves now, so a later Set does not change what this video pays.
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement(location), ShotsForVideo::Claim(moves),
                                            {this, &PrelevelBallReward::OnWatched});
}

void PrelevelBallReward::OnWatched(const OwedGifts::Prize& shots) {
  // The prize is captured by value, because the lambda runs half a second later, when the
  // reference may no longer be valid.
  Tween::Call(
      0.5f, [shots] { ShotsForVideo::Give(shots); }, gameObject);
  if (rewardedContent) rewardedContent->CloseDisable();
  if (!GameSceneController::HasInstance()) return;
  if (const auto goal = GameSceneController::Instance()->inGameTutorial) goal->Close();
}
