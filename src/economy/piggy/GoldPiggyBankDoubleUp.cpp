/*
 * Turns a video into a gift of one and a half times the gems. Show starts the marker, Claim stops
 * it and starts the video, and after a watched video the marker glides to an end of the scale
 * before the gift is given. A video that was not watched sets the marker running again, ready for
 * another try.
 */
#include "economy/piggy/GoldPiggyBankDoubleUp.h"

#include "core/Constants.h"
#include "core/helpers/QivRandom.h"
#include "engine/ui/Button.h"
#include "engine/world/Tween.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/videos/VideoOffer.h"
#include "rewards/GiftManager.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(GoldPiggyBankDoubleUp, Component) {
  FIELDS(planeTweener, movingIndicator, notNowButton, claimButton, closeButton);
  OPERATIONS(Claim, NotNow, Close);
}

void GoldPiggyBankDoubleUp::Show(int coins) {
  lastRewardedCoins = coins;
  planeTweener->Show();
  Slide();
}

void GoldPiggyBankDoubleUp::Slide() {
  constexpr float reach = 300;
  const float y = movingIndicator->AnchoredPosition().y;
  movingIndicator->SetAnchoredPosition({-reach, y});
  tween = Tween::MoveAnchored(movingIndicator.Get(), {reach, y}, 0.5f).PingPong(-1);
}

void GoldPiggyBankDoubleUp::EnableButtons(bool enable) {
  for (const auto& button : {claimButton, notNowButton, closeButton}) button->interactable = enable;
}

void GoldPiggyBankDoubleUp::Claim() {
  if (!VideoOffer::CanStart()) return;
  // No button may close the panel while the callbacks of the video still need it.
  EnableButtons(false);
  Tween::Cancel(tween);
  // Settled before the video starts: 45 gems times 1.5 are 67.5, cut to 67.
  const auto amount = static_cast<int>(rewardsMultipliers.front() * static_cast<float>(lastRewardedCoins));
  const auto gems = MakeShared<GiftReward>(GiftType::GEMS, amount, ReasonLabel::PiggyBankDoubleUp);
  AdvManager::Instance()->ShowRewardedVideo(
      AdPlacement(Constants::Analytics::Ads::PIGGY_BANK_DOUBLE_UP), [gems] { return OwedGifts::Prize{gems}; },
      {this, &GoldPiggyBankDoubleUp::OnWatched}, {this, &GoldPiggyBankDoubleUp::OnNotWatched});
}

void GoldPiggyBankDoubleUp::OnWatched(const OwedGifts::Prize& prize) {
  // Both ends stand for the same 1.5, so either stop agrees with the amount that was fixed in
  // Claim.
  const float end = QivRandom::pickRandom(rewardsPositions.back(), rewardsPositions.front());
  Tween::MoveAnchored(movingIndicator.Get(), {end, movingIndicator->AnchoredPosition().y}, 2).OnComplete([this, prize] {
    Close();
    GiftManager::Instance()->GiveGift(prize[0]);
  });
}

void GoldPiggyBankDoubleUp::OnNotWatched() {
  EnableButtons(true);
  Slide();
}

void GoldPiggyBankDoubleUp::Close() { planeTweener->CloseDestroy(); }
