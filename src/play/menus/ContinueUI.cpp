/*
 * Offers a player without shots several ways to go on, and ends the level if none is taken. ShowUI
 * fixes the price and picks a face; CurrentActiveUI then holds the state that the buttons, the
 * clock and the late video check test. Gems, the royalty pass and the second combo pack lead to
 * OnGameContinued, while a watched video hands its prize to ShotsForVideo. Declining goes from the
 * first face to the perks panel and then to ClosePopup, which sets None and ends the level after
 * the panel's closing time. Love Tale skips the perks.
 */
#include "play/menus/ContinueUI.h"

#include "analytics/LocalAnalytics.h"
#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "board/BubbleBoard.h"
#include "characters/creatures/ChariotController.h"
#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivStringLib.h"
#include "economy/Amounts.h"
#include "economy/ItemManager.h"
#include "economy/shop/ShopUI.h"
#include "engine/animation/SkeletonView.h"
#include "engine/records/EnumNames.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Scenes.h"
#include "engine/world/Tween.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "monetization/offers/ComboPacks.h"
#include "monetization/store/BillingManager.h"
#include "monetization/videos/VideoOffer.h"
#include "passes/subscriptions/PlanButtons.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "play/launcher/PrelevelBallReward.h"
#include "play/launcher/ShotsForVideo.h"
#include "play/menus/PerksInfoOnGameLose.h"
#include "popups/InternetWarningPopup.h"
#include "popups/PopupCanvas.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "text/TextStrings.h"
#include "ui/audio/BaseManager.h"
#include "ui/audio/QivAudioSource.h"
#include "ui/panels/TweenMe.h"
#include "ui/progress/CountdownTimer.h"
#include "ui/texts/QivText.h"
#include "ui/toggles/ObjectStates.h"

COMPONENT(ContinueUI, Component) {
  FIELDS(timer, costText, redCostText, title, description, closeContinueDes, CloseContinueText, myTweener, audioSource,
         ContinueCloseBtn, PerkInfoOnGameLoseCloseBtn, CloseContinueContent, TimerContinueContent,
         CloseContinueFruitBasket, CloseContinueFrootyBasket, CloseContinueJamBasket, CloseContinueCupcakeBasket,
         CloseContinueBurgerBasket, CloseContinueLeadTheBird, CloseContinueChariot, chariotSkeletonGraphics,
         CloseContinueRescueBird, CloseContinueRescuePet, perksInfo, continueComboPackSection, noInternetBtnComboPack,
         royaltyPassSection, rewardedAd);
  OPERATIONS(ContinuePressed, RewardedVideoPressed, OnVideoAdBubblesClicked, RoyaltyContinue, OpenRoyaltyPass,
             ClosePressed);
}

namespace {

using Names = Constants::Analytics::Continue;

std::string NameOf(ContinueUI::UI face) { return EnumName(face); }

}  // namespace

void ContinueUI::OnEnabled() {
  ContinueDialogComboPack::boostType = BoostType::None;
  ItemManager::GemsChanged->AddOnce(this, &ContinueUI::GemsChanged);
  RoyaltyPassManager::OnPurchasedFromGame->AddOnce(this, &ContinueUI::RoyaltyContinue);
  RewardedVideoAds::OnAdLoaded->AddOnce({this, &ContinueUI::CheckVisibility});
  RewardedVideoAds::OnAdClosed->AddOnce({this, &ContinueUI::OnVideoClosed});
  QivExtensions::SafeSetActive(GameplayController::Instance()->coinUI, true);
}

void ContinueUI::OnDisabled() {
  ItemManager::GemsChanged->Remove(this, &ContinueUI::GemsChanged);
  RoyaltyPassManager::OnPurchasedFromGame->Remove(this, &ContinueUI::RoyaltyContinue);
  RewardedVideoAds::OnAdLoaded->Remove(this, &ContinueUI::CheckVisibility);
  RewardedVideoAds::OnAdClosed->Remove(this, &ContinueUI::OnVideoClosed);
}

bool ContinueUI::IsOffering() const { return gameObject->IsActiveInTree() && CurrentActiveUI != UI::None; }

// The order matters. SetStyle must set continuePrice before the two reports send it,
// IsCloseContinue must be known before Report picks its label, and the face must be chosen before
// its name goes to analytics. Interaction and the close buttons are switched on first, since
// ClosePopup leaves the one off and RewardedVideoPressed the others.
void ContinueUI::ShowUI(bool enabled) {
  gameObject->Get<CanvasGroup>()->interactable = true;
  SetCloseButtons(true);
  rewardedAd->SetActive(false);
  if (RoyaltyPassManager::IsPopupIntroShown) ContinueShownCountRoyalty = ContinueShownCountRoyalty + 1;
  if (!enabled) {
    CurrentActiveUI = UI::None;
    return perksInfo->Hide();
  }
  // The pass and the combo pack share one place, so just one of the two sections is on. The pack
  // may have hidden itself during an earlier offer, so it is switched on again.
  continueComboPackSection->SetActive(!royaltyPassSection->Show(ContinueShownCountRoyalty));
  continueComboPackSection->Child(0)->SetActive(true);
  noInternetBtnComboPack->ShowWhileOffline();
  IsCloseContinue = GameplayController::Instance()->ISSoClose();
  SetStyle();
  audioSource->Play(BaseManager::Instance()->sfxUI.continuePopUp, 0.5f, true);
  GameplayController::ReportCrownAtStake(Constants::Analytics::Crownrush::SHOWN, continuePrice);
  Report(Names::CONTINUE_SHOW);
  if (IsCloseContinue) {
    ShowNearlyCleared();
  } else {
    ShowCountdown();
  }
  QivFirebaseAnalytics::SetContinueUIViewHit(NameOf(CurrentActiveUI));
  myTweener->Show({this, &ContinueUI::CheckVisibility});
}

void ContinueUI::SetStyle() {
  for (const auto& text : {description, closeContinueDes}) text->Set(OfferText());
  // Fixed here for the whole offer: the price shown, spent, reported and handed to the perks panel
  // is this one value, so the text and the purchase can't differ.
  continuePrice = GetPrice();
  ShowPrice(continuePrice, costText, redCostText);
}

int ContinueUI::GetPrice() {
  const float factor = AppConfig::ConfigAdjustFactor();
  // Outside Love Tale the fraction is dropped after the change into gems, inside it before. Take a
  // factor of 1.5, a cost of 9 and 10 gems per coin: the first way gives 1.5 * 9 * 10 = 135, the
  // second cuts 13.5 to 13 coins and gives 130, if the cap allows 13. MAX_CONTINUE_COST limits
  // only the second way and is counted in coins.
  if (!LoveTaleHandler::IsLoveTaleEventInProgress())
    return static_cast<int>(factor * AppConfig::ContinueCost * gemsPerCoin);
  const int coins = static_cast<int>(factor * static_cast<float>(AppConfig::ContinueCostLoveTale[0]));
  return std::min(AppConfig::MAX_CONTINUE_COST, coins) * gemsPerCoin;
}

std::string ContinueUI::OfferText() {
  const std::string shots =
      "<size=60><color=#FFFFFFFF>" + std::to_string(AppConfig::CONTINUE_BALLS) + "</color></size>";
  return TextStrings::GetFmt(Localization::ID_CONTINUE_DESCRIPTION, shots);
}

void ContinueUI::ShowPrice(int price, const Ref<QivText>& normal, const Ref<QivText>& red) {
  // Having exactly the price is enough: at a price of 100, 100 gems show the normal text and 99
  // the red one. The comparison with canPay below switches one text on and the other off.
  const bool canPay = ItemManager::Gems >= price;
  for (const auto& text : {normal, red}) {
    text->Set(QivStringLib::getNumberString(price, true));
    text->gameObject->SetActive((text == normal) == canPay);
  }
}

// --- the two faces

void ContinueUI::ShowCountdown() {
  CurrentActiveUI = UI::TimerUI;
  title->Set(TextStrings::Get(Localization::ID_CONTINUE_TITLE));
  CloseContinueContent->SetActive(false);
  GameSceneController::Instance()->ShowWagerWarningPanel(false);
  TimerContinueContent->SetActive(true);
  // Running out of time does the same as a call to ClosePressed by hand: after 9 seconds the perks
  // panel follows, not the end of the level, unless Love Tale is in progress.
  timer->StartTimer(CONTINUE_TIME, {this, &ContinueUI::ClosePressed});
}

void ContinueUI::ShowNearlyCleared() {
  CurrentActiveUI = UI::CloseContinue;
  title->Set(TextStrings::Get(Localization::ID_SO_CLOSE));
  const Loss loss = WhatIsLost();
  CloseContinueText->Set(TextStrings::Get(loss.text));
  if (loss.picture == CloseContinueChariot) SetChariot();
  for (GameObject* picture : loss.picture->Parent()->Children()) picture->SetActive(picture == loss.picture);
  timer->Stop();
  TimerContinueContent->SetActive(false);
  CloseContinueContent->SetActive(true);
  GameSceneController::Instance()->ShowWagerWarningPanel(true);
}

void ContinueUI::SetChariot() {
  if (std::exchange(isChariotSet, true) || !ChariotController::HasInstance()) return;
  ChariotController::Instance()->SetChartiotForContinuePopup(chariotSkeletonGraphics);
}

ContinueUI::Loss ContinueUI::WhatIsLost() const {
  const auto level = GameplayController::Instance();
  const Loss frooties{Localization::ID_LOSE_FROOTIES, CloseContinueFrootyBasket};
  // The first match wins, so the order of the tests is part of the result. A dragon level in a
  // collectible mode shows frooties before the mode itself is looked at, and a FeedTheHamster
  // level in Jams mode shows the jam, not the burger. Whatever matches nothing falls back to
  // frooties.
  if (QivExtensions::IsCollectible(level->gameMode) && GlobalData::IsDragonLevel()) return frooties;
  switch (level->gameMode) {
    case GameMode::Jams:
      return {Localization::ID_LOSE_JAMS, CloseContinueJamBasket};
    case GameMode::FeedTheBaker:
      return {Localization::ID_PRE_LOSE_CUPCAKE, CloseContinueCupcakeBasket};
    case GameMode::Fruits:
      return {Localization::ID_LOSE_FRUITS, CloseContinueFruitBasket};
    default:
      break;
  }
  if (level->levelType == LevelType::FeedTheHamster) {
    return {Localization::ID_PRE_LOSE_BURGER, CloseContinueBurgerBasket};
  }
  if (level->levelType == LevelType::LeadTheBird) return {Localization::ID_LOSE_LEADTHEBIRD, CloseContinueLeadTheBird};
  if (level->gameMode == GameMode::ChariotMode) {
    return {Localization::ID_CONTINUE_CHARIOT_MESSAGE, CloseContinueChariot};
  }
  if (level->levelType == LevelType::BigBird) return {Localization::ID_LOSE_HAMSTERS, CloseContinueRescueBird};
  if (level->gameMode == GameMode::ResuablePet) return {Localization::ID_LOSE_PET, CloseContinueRescuePet};
  return frooties;
}

// --- going on

void ContinueUI::StopClock() {
  audioSource->Stop();
  timer->Stop();
}

void ContinueUI::ContinuePressed() {
  StopClock();
  GameplayController::Instance()->gamePaused = true;
  // Taken before the purchase, because going on may change CurrentActiveUI and the click belongs
  // to the face it was made on.
  const std::string face = NameOf(CurrentActiveUI);
  if (ItemManager::Instance()->TrySpendGems(continuePrice, ReasonLabel::ContinueBuy)) {
    OnGameContinued(AppConfig::CONTINUE_BALLS, Payment::Gems);
    Report(Names::CONTINUE_PURCHASED);
  } else {
    // A failed payment leaves the offer open with its clock stopped, so the player can buy gems in
    // the shop and press again; GemsChanged then swaps the price text.
    PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP, "Continue");
    ShopUI::Instance()->HideHUD();  // the offer shows the gems itself
  }
  QivFirebaseAnalytics::SetContinueUIClickHit(face);
}

// Also right after the pass was bought here, unless the player has given up meanwhile.
void ContinueUI::RoyaltyContinue() {
  if (CurrentActiveUI == UI::None) return;
  RoyaltyPassManager::Instance()->SetTimerForNextContinue();
  OnGameContinued(5, Payment::Gems);
  QivFirebaseAnalytics::SendRoyaltyPassEvent("Continue used");
}

void ContinueUI::OpenRoyaltyPass() {
  RoyaltyPassManager::Buy("Buy Attempted continue", "Buy Button continue");
  WaitForStore();
}

void ContinueUI::WaitForStore() {
  if (BillingManager::Instance()->IsProcessing) StopClock();
}

void ContinueUI::OnComboPack2Purchased() { OnGameContinued(AppConfig::COMBO_PACK_2_BALLS, Payment::Money); }

void ContinueUI::OnGameContinued(int count, Payment payment) {
  StopClock();
  const auto level = GameplayController::Instance();
  level->GiveShots(count);
  // The last two flags tell how it was paid: a video gives true and false, money false and true,
  // gems false and false. The royalty pass comes in as gems, so it sets neither.
  level->GameContinued(continuePrice, IsCloseContinue, payment == Payment::Video, payment == Payment::Money);
}

// --- going on for a video

bool ContinueUI::CanShowRewardedVideo() const {
  // All four must hold: a video is ready, the limit isn't reached, the level is high enough or
  // Love Tale is in progress, and the player hasn't spent more than the set amount. With a limit
  // of 2, a counter of 0 or 1 passes and 2 doesn't; spending exactly the amount still passes.
  return AdvManager::Instance()->HasRewardedVideo() && videoContinueCounter < AppConfig::MAX_VIDEO_CONTINUE_NORMAL &&
         (GlobalData::GetCurrentLevel() >= UnlockManager::CONTINUE_REWARDED_VIDEO() ||
          LoveTaleHandler::IsLoveTaleEventInProgress()) &&
         LocalAnalytics::Instance()->GetDollarsInAppPurchase() <= AppConfig::CONTINUE_REW_VIDEO_MAX_PURCHASE_AMOUNT;
}

// One that was offered stays.
void ContinueUI::CheckVisibility() {
  if (!GameplayController::HasInstance() || !CanShowRewardedVideo() || rewardedAd->IsActive()) return;
  rewardedAd->SetActive(true);
  rewardedAd->Get<PrelevelBallReward>()->Set(1, videoBubbles, PrelevelBallReward::CONTINUE);
}

void ContinueUI::RewardedVideoPressed() {
  // Tested before anything is touched, so a video that can't start leaves the button and the clock
  // as they were. Further down the close buttons are locked, so that nobody gives up while the
  // video is on its way; OnVideoWatched and OnVideoMissed unlock them.
  if (!VideoOffer::CanStart()) return;
  rewardedAd->SetActive(false);
  StopClock();
  GameplayController::Instance()->gamePaused = true;
  SetCloseButtons(false);
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement(Constants::Analytics::Ads::CONTINUE),
                                            ShotsForVideo::Claim(videoBubbles), {this, &ContinueUI::OnVideoWatched},
                                            {this, &ContinueUI::OnVideoMissed});
}

// Its reward may still be told, and the player may go on in another way meanwhile.
void ContinueUI::OnVideoMissed() {
  if (AdvManager::Instance()->isAdRequestInProgress) return SetCloseButtons(true);  // it has yet to open
  constexpr float patience = 2.5f;
  // Giving up comes last, after whatever may still save the level: another video under way, a
  // prize recorded late, an open shop or a running purchase. If the miss is told at 0 s and the
  // prize is recorded at 1 s, the check at 2.5 s finds it and treats the video as watched.
  const auto decide = [this] {
    if (AdvManager::Instance()->isAdRequestInProgress) return SetCloseButtons(true);  // he has taken the next offer
    if (const auto late = ShotsForVideo::Owed(); !late.empty()) return OnVideoWatched(late);
    const bool isPaying = Scenes::FindFirst<ShopUI>() || BillingManager::Instance()->IsProcessing;
    if (isPaying) return SetCloseButtons(true);
    if (CurrentActiveUI != UI::None) ClosePopup();
  };
  Tween::Call(patience, decide, gameObject);
}

void ContinueUI::OnVideoWatched(const OwedGifts::Prize& shots) {
  videoContinueCounter++;
  if (ShotsForVideo::Give(shots)) Report(Names::CONTINUE_VIDEO);
  SetCloseButtons(true);
}

void ContinueUI::OnVideoAdBubblesClicked() {
  if (!VideoOffer::CanStart()) return;
  // Only ShowCountdown starts the clock again, so a player who leaves this video early comes back
  // to an offer without a countdown. No callback for a miss is passed below, so nothing here
  // closes the offer.
  StopClock();
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement(Constants::Analytics::Ads::CONTINUE),
                                            ShotsForVideo::Claim(AppConfig::COMBO_PACK_2_AD_BALLS),
                                            {this, &ContinueUI::OnShortVideoWatched});
}

void ContinueUI::OnShortVideoWatched(const OwedGifts::Prize& shots) {
  constexpr const char* paid = "ad_paid_rewarded_plus3";
  QivFirebaseAnalytics::SetContinueBallsAdRewarded(paid);
  QivFirebaseAnalytics::SetAdWatchedInGame(paid);
  ShotsForVideo::Give(shots);
}

void ContinueUI::SetCloseButtons(bool on) {
  ContinueCloseBtn->interactable = on;
  PerkInfoOnGameLoseCloseBtn->interactable = on;
}

// --- giving up

void ContinueUI::ClosePressed() {
  // Closing takes two steps: TimerUI or CloseContinue becomes PerksLoseUI, and the next call ends
  // the level. None means that no offer is open, so a late call does nothing.
  if (CurrentActiveUI == UI::None) return;
  if (CurrentActiveUI == UI::PerksLoseUI || LoveTaleHandler::IsLoveTaleEventInProgress()) return ClosePopup();
  CurrentActiveUI = UI::PerksLoseUI;
  // A clock left running would call this method again and carry the player past the perks panel
  // without a tap.
  timer->Stop();
  myTweener->Close([this] { perksInfo->Show(this); });
  QivFirebaseAnalytics::SetContinueUIViewHit(NameOf(CurrentActiveUI));
}

void ContinueUI::ClosePopup() {
  // The old face is read and None set in one step, before anything else, so a second close or a
  // late RoyaltyContinue finds no offer. The old face is still needed below to tell which panel
  // has to leave before the level ends.
  const bool showsPerks = std::exchange(CurrentActiveUI, UI::None) == UI::PerksLoseUI;
  gameObject->Get<CanvasGroup>()->interactable = false;  // shots bought now would be lost with the level
  StopClock();
  AdvManager::Instance()->DestroyBannerAd();
  SetCloseButtons(true);
  ScaleDown();
  rewardedAd->SetActive(false);
  const Action<> giveUp = [] { GameplayController::Instance()->GameOverAfterContinue(); };
  if (showsPerks) {  // the first face has gone already
    perksInfo->Hide();
    Tween::Call(perksInfo->myTweener->closeTime, giveUp, gameObject).RealTime();
  } else {
    myTweener->Close(giveUp);
  }
  GameSceneController::Instance()->ShowWagerWarningPanel(false);
  GameSceneController::Instance()->ShowCrownRushPanel(false, false);
}

// What came after the panel leaves with a movement of its own.
void ContinueUI::ScaleDown() {
  for (const Ref<GameObject>& late : gameObject->Get<DelayedEnable>()->toEnable) {
    if (late->IsActiveInTree()) late->Get<TweenMe>()->CloseDisable();
  }
}

void ContinueUI::SetCrownRushFooterWarning() { GameSceneController::Instance()->ShowCrownRushPanel(true, false); }

void ContinueUI::Report(const std::string& action) const {
  const std::string label = IsCloseContinue ? Names::SO_CLOSE : Names::NOT_SO_CLOSE;
  QivGoogleAnalytics::Instance()->SendEventHit(Names::CATEGORY, action, label, continuePrice);
  const auto board = GameplayController::Instance()->BubbleBoard();
  QivFirebaseAnalytics::SendContinueEvent(action, continuePrice, IsCloseContinue, board->_bubbleList.Count(),
                                          board->GetNumberOfRemainingRows());
}
