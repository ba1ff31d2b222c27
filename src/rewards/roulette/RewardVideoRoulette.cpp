/*
 * Runs a prize wheel that is paid for by watching a video. The winning section is chosen before
 * the wheel is set up, and its coins are fixed when the player taps the video button, so the spin
 * merely shows a result already known. After the video the wheel spins if the screen is still
 * shown; otherwise the prize is given directly. The close button is locked and released along the
 * way. The map's button makes the screen on the first click and uses it again afterwards.
 */
#include "rewards/roulette/RewardVideoRoulette.h"

#include "analytics/QivGoogleAnalytics.h"
#include "core/time/QivEventManager.h"
#include "engine/world/Tween.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "monetization/videos/VideoButtonPriority.h"
#include "monetization/videos/VideoOffer.h"
#include "rewards/GiftManager.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"
#include "rewards/wheel/LuckyWheel.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

COMPONENT(RewardVideoRoulette, Component) {
  FIELDS(LuckyWheel, CloseButton, SpawnPoint, SpinUITween, CoinUIObj, WatchVideoButton, DescriptionText);
  OPERATIONS(OnVideoClick, Close);
}

int RewardVideoRoulette::GetCoinPrize(int section) {
  constexpr int coins[] = {80, 1000, 60, 100, 80, 40, 60, 100};
  // Section 1 pays 1000. Numbers outside the table, such as -1 or 8, fall back to section 0 and
  // its 80 coins.
  return coins[section > 0 && section < std::ssize(coins) ? section : 0];
}

int RewardVideoRoulette::GetSelection(Roulette section) {
  // Accepts the sections in the range from GEM_FOUR_LEFT to GEM_FIVE_LEFT and turns them into
  // their number; others are logged and become 0.
  if (section >= Roulette::GEM_FOUR_LEFT && section <= Roulette::GEM_FIVE_LEFT) return static_cast<int>(section);
  QivLog::Error("Roulette invalid type");
  return 0;
}

int RewardVideoRoulette::GetExpectedPrize() { return GiftManager::Instance()->GetVideoRouletteReward(); }

void RewardVideoRoulette::OnEnabled() {
  EnableSpin();
  AdvManager::Instance()->HasRewardedVideo();  // loads one meanwhile
  RewardedVideoAds::OnAdOpened->AddOnce(this, &RewardVideoRoulette::DisableClose);
}

void RewardVideoRoulette::OnDisabled() {
  RewardedVideoAds::OnAdOpened->Remove(this, &RewardVideoRoulette::DisableClose);
}

void RewardVideoRoulette::Show() {
  // The coins are shown once the tween calls back. The lambda holds its own reference and tests
  // it, as the object may be gone by then.
  SpinUITween->Show([coins = CoinUIObj] {
    if (coins) coins->Show();
  });
}

void RewardVideoRoulette::Close() {
  CoinUIObj->CloseDisable();
  SpinUITween->CloseDisable();
}

void RewardVideoRoulette::EnableSpin() {
  WatchVideoButton->SetActive(true);
  DescriptionText->Set(TextStrings::Get(Localization::ID_REWARD_ROULETTE_DESCRIPTION));
  // Draws a section only when none is pending. Closing and opening the screen without a video
  // therefore keeps the same prize, and a new one is drawn after the last was won.
  if (!expectedSection) expectedSection = GetExpectedPrize();
  LuckyWheel->Initialize(*expectedSection, {}, {this, &RewardVideoRoulette::OnWheelStarted},
                         {this, &RewardVideoRoulette::OnWheelFinished});
}

void RewardVideoRoulette::OnVideoClick() {
  if (!VideoOffer::CanStart()) return;
  // The amount is read at the tap and kept in the lambda, because expectedSection is emptied once
  // the video has been watched. EnableSpin must have set a section before this.
  const auto claim = [coins = GetCoinPrize(*expectedSection)] {
    QivEventManager::Instance()->ResetRegisterEventHours(RewardRouletteButton::EVENT_LAST_SHOWN, 1);
    return OwedGifts::Prize{MakeShared<GiftReward>(GiftType::GEMS, coins, ReasonLabel::MapVideoRoulette)};
  };
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement("Coin_Roulette"), claim,
                                            {this, &RewardVideoRoulette::OnVideoWatched},
                                            {this, &RewardVideoRoulette::EnableClose});
}

void RewardVideoRoulette::OnVideoWatched(const OwedGifts::Prize& won) {
  prize = won[0];
  // The section is used up, so the video button is hidden in the next step: another tap would read
  // a section that is no longer there.
  expectedSection.reset();
  WatchVideoButton->SetActive(false);
  // With the screen closed there is no wheel to watch, so the prize is given at once.
  if (SpinUITween->IsShow()) {
    LuckyWheel->SpinWithOutTap();
  } else {
    GivePrize();
  }
  Actions::CheckVideoButtonPriority->Raise();
}

void RewardVideoRoulette::OnWheelStarted() { CloseButton->SetInteractable(false); }
// A wheel that is still turning keeps the button locked even though the video is over; GivePrize
// then unlocks it.
void RewardVideoRoulette::EnableClose() { CloseButton->SetInteractable(!LuckyWheel->isRotating()); }

void RewardVideoRoulette::GivePrize() {
  CloseButton->SetInteractable(true);
  GiftManager::Instance()->GiveGift(prize, SpawnPoint->Position());
  QivLog::Dbg("Please check below line if needed or not");
  DescriptionText->Set(TextStrings::Get(Localization::ID_REWARD_ROULETTE_COMEBACK));
  SpinFinished->Raise();
}

// ---- The map's button ----

COMPONENT(RewardRouletteButton, CancelAutoPlayButton) { FIELDS(RewardRouletteParent); }

void RewardRouletteButton::OnClick() {
  CancelAutoPlayButton::OnClick();
  QivGoogleAnalytics::Instance()->SendEventHit("Button", "MapButtonClicked", "MapRewardedWheel");
  // A screen made earlier is used again, with no second popup and no delay.
  if (RewardVideoRoulette) return OnClickContinue();
  const auto screen = MakePopup(PopUpAssetLoader::GetPopUp(ROULETTE_PATH), RewardRouletteParent);
  screen->SetName(ROULETTE_PATH);
  // The leading colons name the class, since the member of the same name hides it here.
  RewardVideoRoulette = screen->Get<::RewardVideoRoulette>();
  // A new screen is not opened at once but a quarter of a second after it was made.
  Tween::Call(0.25f, {this, &RewardRouletteButton::OnClickContinue}, gameObject);
}
