/*
 * Shows the wager as one popup whose page is chosen anew from the record each time it opens. Show
 * resets the parts, ends a pause that has run out and then picks the page. Close(true) plays the
 * closing animation and calls Show again, which is how a payment, a claimed prize or a skipped
 * pause becomes visible; Close(false) destroys the popup. Paying, playing and collecting are
 * separate steps, tied together by the record's Entered, Attempts and CurrentLevel.
 */
#include "events/wager/WagerEventPopup.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "config/GlobalData.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "economy/piggy/PiggyBankCoinEffectUI.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "events/timed/Countdown.h"
#include "events/wager/WagerEventContinuePopup.h"
#include "events/wager/WagerEventManager.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/arrival/ShowAdPopup.h"
#include "popups/PopupCanvas.h"
#include "rewards/GiftManager.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

COMPONENT(WagerEventPopup, QivUpdater) {
  FIELDS(tweener, rewardsPopUpTweener, closeBtn, payButton, collectBtn, playButton, infoButton, playBtn, playBtnTxt,
         timer, desc, desc2, rewardMultiplier, attempts, winning, prizeAmount, eventCost, redEventCost, progress,
         wonObject, progressObject, devider, blocker, rewardPosition, watchAdObj, gemCounter);
  members.Operation("Close", static_cast<void (WagerEventPopup::*)()>(&WagerEventPopup::Close));
  OPERATIONS(PayForEvent, Play, CollectRewards, ShowInfo, WatchAd);
}

namespace {

Ref<WagerEventManager> Wager() { return WagerEventManager::Instance(); }
Shared<WagerEventData> Data() { return Wager()->EventData; }

bool IsCooldownOver() {
  // A pause that outlasts the weekend is not ended here, since no further run may follow; the page
  // of the ended event is shown instead.
  return Data() && Wager()->OnCoolDown() && Wager()->IsEventLive() && WagerEventManager::Now() > Data()->CoolDown;
}

void SetActive(bool on, std::initializer_list<Ref<GameObject>> parts) {
  for (const auto& part : parts) part->SetActive(on);
}

}  // namespace

void WagerEventPopup::OnCreated() {
  SetUpdateConfig(1, true);
  if (!playBtn) playBtn = playButton->Get<Button>();
}

void WagerEventPopup::Show() {
  gameObject->SetActive(true);
  ResetView();
  // Comes before ShowPage, because it can replace the record the page is drawn from.
  if (IsCooldownOver()) EndCooldown();
  if (Data()) ShowPage();
  tweener->Show();
}

// Pages switch on what they need but don't clear up after the one before, so each showing has to
// start from this state.
void WagerEventPopup::ResetView() {
  SetActive(false, {collectBtn, payButton, watchAdObj, gemCounter, rewardsPopUpTweener->gameObject});
  SetActive(false, {eventCost->gameObject, redEventCost->gameObject});
  SetActive(true, {infoButton, attempts->gameObject, desc->gameObject, desc2->gameObject});
  ShowPlayButton(false);
  playBtn->interactable = true;
  playBtnTxt->Set(TextStrings::Get(Localization::ID_PLAY));
}

void WagerEventPopup::ShowPage() {
  const auto run = Data();
  // Read before ShowIntro sets the flag: the first showing has no close button, later ones do.
  closeBtn->SetActive(run->IntroShowed);
  blocker->SetActive(true);
  // The blocker stays on until ShowContinue, or the piggy bank effect it starts, switches it off.
  CallLater(this, &WagerEventPopup::ShowContinue, 0.5f);

  for (int i = 0; i < devider.Count(); i++) devider[i]->SetActive(i < run->MaxLevel);
  // CurrentLevel counts from 1, so the levels already won are one fewer: level 3 of 5 fills 2 / 5
  // = 0.4.
  progress->fillAmount =
      run->IsWon() ? 1 : static_cast<float>(run->CurrentLevel - 1) / static_cast<float>(run->MaxLevel);
  rewardMultiplier->Set("x" + std::to_string(run->Multiplier));
  for (const auto& cost : {eventCost, redEventCost}) cost->Set(std::to_string(run->EntryCost));
  const std::string tries = std::to_string(run->Attempts) + "/" + std::to_string(WagerEventManager::MAXATTEMPTS);
  attempts->Set(TextStrings::GetFmt(Localization::ID_ATTEMPTS, tries));
  ShowTimer();

  // The order matters. A prize comes before the end, as it outlives the event, and a running pause
  // comes before the count of tries, which would otherwise set a new pause at every opening.
  if (!run->IntroShowed) return ShowIntro();
  if (run->HasPrize()) return ShowWon();
  if (!run->IsLive()) return ShowEnd();
  if (Wager()->OnCoolDown()) return ShowCooldown();
  // Play counts a try when the level begins, so the third lost level leaves 3 here and starts the
  // pause.
  if (run->Attempts >= WagerEventManager::MAXATTEMPTS) {
    QivFirebaseAnalytics::SendWagerMaxAttemtps();
    WagerEventManager::CurrentSelectedIndex = 0;
    Wager()->SetCoolDown();
    return ShowCooldown();
  }
  ShowRun();
}

// --- pages

void WagerEventPopup::ShowIntro() {
  Tell(Localization::ID_WAGER_INTRO_DESC);
  wonObject->SetActive(false);
  progressObject->SetActive(false);
  // The stake isn't paid yet, so Play only calls Close(true); with IntroShowed set, the next
  // showing offers the payment.
  ShowPlayButton(true);
  // Not saved here; ShowEventStartPopUp saves the record after it has opened the popup.
  Data()->IntroShowed = true;
}

void WagerEventPopup::ShowEnd() {
  // If the time isn't over, the event was ended early by EndNow, and the second text differs.
  const bool isTimeOver = Data()->IsEventOver();
  Tell(Localization::ID_EVENT_OVER, isTimeOver ? Localization::ID_TIME_RANOUT : Localization::ID_WON_WAGES);
  progressObject->SetActive(true);
  wonObject->SetActive(false);
  infoButton->SetActive(false);
  QivFirebaseAnalytics::SendWagerEventFinished(WagerEventManager::TotalAttempts, WagerEventManager::MAXATTEMPTS);
}

void WagerEventPopup::ShowCooldown() {
  Data()->CoolDownPopupShown = true;
  Wager()->SaveData();
  Tell(Localization::ID_WAGER_COOLDOWN_DESC1, Localization::ID_WAGER_COOLDOWN_DESC2);
  const bool canSkip = WagerEventManager::CanSkipCoolDown;
  desc2->gameObject->SetActive(canSkip);
  watchAdObj->SetActive(canSkip);
  progressObject->SetActive(false);
  wonObject->SetActive(false);
  ShowPlayButton(true);
  ShowCooldownLeft();
}

void WagerEventPopup::ShowWon() {
  Tell(Localization::ID_CONGRATS, Localization::ID_WON_WAGES);
  wonObject->SetActive(true);
  progressObject->SetActive(false);
  attempts->gameObject->SetActive(false);
  collectBtn->SetActive(true);
  infoButton->SetActive(false);
  winning->Set(std::to_string(Data()->Prize()));
}

void WagerEventPopup::ShowRun() {
  const auto run = Data();
  progressObject->SetActive(true);
  wonObject->SetActive(false);
  // A paid stake stays valid for the whole run until it is marked otherwise, so the player goes
  // straight to the play button.
  if (run->Entered) {
    Tell(Localization::ID_WAGER_INTRO_DESC2);
    return ShowPlayButton(true);
  }
  if (run->Attempts > 0) {
    Tell(Localization::ID_LOST_ATTEMPT, Localization::ID_WAGER_INFO_1);
  } else {
    Tell(Localization::ID_WAGER_INFO_1);
  }
  gemCounter->SetActive(true);
  payButton->SetActive(true);
  const bool canPay = ItemManager::Gems >= run->EntryCost;
  // Both labels hold the same number; the red one shows that the gems don't suffice. The pay
  // button stays and then leads to the shop.
  eventCost->gameObject->SetActive(canPay);
  redEventCost->gameObject->SetActive(!canPay);
}

// --- parts of them

void WagerEventPopup::Tell(Localization::rowIds first) {
  desc->Set(TextStrings::Get(first));
  // One text hides the second label; the version with two relies on ResetView having switched it
  // on.
  desc2->gameObject->SetActive(false);
}

void WagerEventPopup::Tell(Localization::rowIds first, Localization::rowIds second) {
  desc->Set(TextStrings::Get(first));
  desc2->Set(TextStrings::Get(second));
}

void WagerEventPopup::ShowPlayButton(bool show) {
  playButton->SetActive(show);
  playButton->Parent()->SetActive(show);
}

void WagerEventPopup::ShowTimer() { Countdown::Show(timer, Wager()->TimeLeft(), Countdown::Finished); }

// Half of a stake that was lost goes into the piggy bank, if that takes gems.
void WagerEventPopup::ShowContinue() {
  const auto run = Data();
  // The exchange stands last, so the flag is cleared only when the other conditions hold. It is
  // saved before anything is paid, so the same loss can't be refunded twice.
  if (run && run->Attempts > 0 && !run->Entered && std::exchange(run->PiggyCoinAvailable, false)) {
    Wager()->SaveData();
    const auto bank = GoldPiggyBankManager::Instance();
    if (GoldPiggyBankManager::IsUnlocked() && (!bank->IsFreePiggyBank() || bank->IsPiggyBankFull())) {
      // Whole numbers: a stake of 45 gems returns 22.
      StartTask(RewardPiggyBankCoin(run->EntryCost / 2));
      return;
    }
  }
  blocker->SetActive(false);
}

Task<> WagerEventPopup::RewardPiggyBankCoin(int coins) {
  const auto bank = GoldPiggyBankManager::Instance();
  bank->SetCoinsToBeAdded(coins, false);
  // Shared with the callback, so the effect can still write to it if this task has already gone.
  const auto isOver = std::make_shared<bool>(false);
  PiggyBankCoinEffectUI::Instance()->ShowCoinEffect(bank->IsPiggyBankFull(), [isOver] { *isOver = true; });
  bank->AddCoinsBaseOnStar();  // the effect has seen the bank as it was, and only shows this
  co_await Until([isOver] { return *isOver; });
  blocker->SetActive(false);
}

void WagerEventPopup::QivUpdate() {
  if (!Data()) return;
  ShowTimer();
  // A pause that runs out while the popup is open replaces the run or ends the event, so the page
  // is closed and built again.
  if (IsCooldownOver()) {
    EndCooldown();
    Close(true);
  } else if (Wager()->OnCoolDown() && Wager()->IsEventLive()) {
    ShowCooldownLeft();
  }
}

void WagerEventPopup::ShowCooldownLeft() {
  playBtn->interactable = false;
  Countdown::Show(playBtnTxt, Data()->CoolDown - WagerEventManager::Now());
}

void WagerEventPopup::EndCooldown() {
  // The follow-up run gets a fresh record without a pause, and skipping is allowed again for the
  // next one.
  if (Wager()->CanStartNextWager()) {
    WagerEventManager::CanSkipCoolDown = true;
    Wager()->StartNextWager();
  } else {
    Wager()->EndEvent();
  }
}

// --- what the player does

void WagerEventPopup::Close(bool show) {
  // Runs after the closing animation. Only the final closing frees IsPopUpOpen; a popup that comes
  // back keeps it.
  tweener->Close([this, show] {
    if (show) return Show();
    ShowAdPopup::IsPopUpOpen = false;
    gameObject->Destroy();
  });
}

void WagerEventPopup::Close() {
  const auto run = Data();
  // An uncollected prize turns closing into the reward popup, so the player can't leave past it.
  if (run && run->HasPrize()) return ShowRewardsPopup();
  if (run && !run->IsLive() && !run->EndPopupShown) {
    run->EndPopupShown = true;
    Wager()->SaveData();
  }
  Close(false);
}

// While the confirmation shrinks away, the button of a stake that is already paid can still be tapped.
void WagerEventPopup::PayForEvent() {
  if (Data()->Entered) return;
  // This popup stays open below the confirmation and is only refreshed when that closes.
  if (ItemManager::HasInstance() && ItemManager::Gems >= Data()->EntryCost) return ShowConfirmationPopup();
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP, "Wager");
  Close();
}

void WagerEventPopup::ShowConfirmationPopup() {
  const auto popup = OpenPopup<WagerEventContinuePopup>(PopUpAssetLoader::GetEventPopUp(WAGER_CONTINUE_POPUP),
                                                        ShowAdPopup::Instance()->WagerPopUpParent);
  // Called whether the stake was paid or not; the new showing decides between the play and the pay
  // button.
  popup->Show([popup = Ref(this)] { popup->Close(true); });
}

// A level that has begun is a failed try until it is won.
void WagerEventPopup::Play() {
  const auto run = Data();
  // A tap may come from a page that no longer fits the record, so the popup is rebuilt instead of
  // starting a level.
  if (!run || !run->Entered || run->Attempts >= WagerEventManager::MAXATTEMPTS || run->IsWon()) return Close(true);
  WagerEventManager::IsWagerLevel = true;
  const int level = Wager()->GetCurrentLevel();
  run->Attempts++;
  Wager()->SaveData();
  // From here until the level has its end, a restart of the app makes Init settle it as won or
  // lost.
  WagerEventManager::IsCompletedProperly = false;
  GlobalData::Level = level;
  if (MapGameSceneTransitioner::HasInstance()) MapGameSceneTransitioner::Instance()->GoToGameFromMapScene();
  QivLog::Dbg("Wager Level " + std::to_string(level));
  Close(false);
}

void WagerEventPopup::ShowRewardsPopup() {
  prizeAmount->Set(std::to_string(Data()->Prize()));
  rewardsPopUpTweener->gameObject->SetActive(true);
  rewardsPopUpTweener->Show();
}

void WagerEventPopup::CollectRewards() {
  // The claim changes the record before the gift is shown, so the later Close(true) finds the next
  // run or the end, not the prize page.
  const auto prize = OwedGifts::Book([] { return Wager()->ClaimPrize(); });
  // A second tap finds nothing left to claim.
  if (prize.empty()) return;
  const auto booked = [popup = Ref(this)] {
    if (popup) popup->Close(true);
  };
  GiftManager::Instance()->GiveGift(prize[0], rewardPosition->Position(), booked);
}

void WagerEventPopup::ShowInfo() {
  // Brings the same view back without ShowPage, so the page stays as it was before the info.
  const auto showAgain = [popup = Ref(this)] {
    popup->gameObject->SetActive(true);
    popup->tweener->Show();
  };
  tweener->Close([showAgain] { Wager()->ShowEventInfoPopUp(showAgain); });
}

void WagerEventPopup::WatchAd() {
  Wager()->WatchVideo([popup = Ref(this)] {
    // The popup may be gone by the time the video ends. If it is still there, it shows the run
    // that followed the skipped pause.
    if (popup) popup->Close(true);
  });
}
