/*
 * Shows one challenge as an offer, under way, won or lost, and links the map's button to it. SetUI
 * reads the record held by ChallengeEventManager and switches the sections to match; the click
 * handlers change that record through the manager, then redraw or close. The popup keeps no copy
 * of the progress, so SetUI must run again after a change. ShowAdPopup::IsPopUpOpen is raised on
 * opening and lowered in Close.
 */
#include "rewards/challenge/ChallengeScreens.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/notifications/QivFirePushNotification.h"
#include "config/UnlockManager.h"
#include "engine/culture/Culture.h"
#include "events/timed/Countdown.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/world/LevelSelectController.h"
#include "rewards/challenge/ChallengeEventManager.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/progress/QIVprogressBar.h"
#include "ui/texts/QivText.h"

COMPONENT(ChallengePopupUI, Popup) {
  FIELDS(acceptSection, onGoingSection, collectSection, endloseSection, closeBtn, progressBar, progressText, timer,
         acceptDescriptionText, progressDescriptionText);
  OPERATIONS(OnAcceptButtonClicked, OnNotNowButtonClicked, OnPlayButtonClicked, OnCollectButtonClicked,
             OnCloseButtonClick);
}

void ChallengePopupUI::OnEnabled() {
  // The id is kept because OnDisabled needs it to end these updates.
  updaterId = QivUpdateManager::Register(this, 0.5f, true);
  SetUI();
  ShowAdPopup::IsPopUpOpen = true;
}

// A lost challenge is told once.
void ChallengePopupUI::SetUI() {
  const auto manager = ChallengeEventManager::Instance();
  const Shared<ChallengePopUpData> challenge = manager->ChallengePopUpData;
  // Without a record there is nothing to draw, and the sections stay as they were.
  if (!challenge) return;
  const int won = challenge->levelWinCount, goal = challenge->totalLevelToWin;
  // Winning ends the running state even while IsLive() holds: with 5 of 5 levels won, isRunning is
  // false and collectSection shows. Entered, not won and no longer live means lost.
  const bool isRunning = manager->IsLive() && !challenge->IsWon();
  const bool isLost = challenge->Entered && !isRunning && !challenge->IsWon();
  acceptSection->SetActive(!challenge->Entered);
  closeBtn->SetActive(challenge->Entered);
  collectSection->SetActive(challenge->IsWon());
  onGoingSection->SetActive(isRunning);
  timer->gameObject->Parent()->SetActive(isRunning);
  endloseSection->SetActive(isLost);
  acceptDescriptionText->Set(Format(TextStrings::Get(Localization::ID_CHALLENGE_AWAITS_INFO), goal));
  progressDescriptionText->Set(Format(TextStrings::Get(Localization::ID_CHALLENGE_COMPLETE_LEVEL), goal));
  progressText->Set(std::to_string(won) + "/" + std::to_string(goal));
  if (isLost) manager->ReportAndClear();
  if (!isRunning) return;
  // The casts keep the fraction: 2 of 5 levels give 0.4, where whole numbers would give 0.
  progressBar->SetCurValue(static_cast<float>(won) / static_cast<float>(goal));
  Countdown::Show(timer, manager->RemainingTime());
}

void ChallengePopupUI::QivUpdate() {
  const auto manager = ChallengeEventManager::Instance();
  if (manager->IsLive()) return Countdown::Show(timer, manager->RemainingTime());
  // Time has run out. SetUI switches onGoingSection off, so later updates stop at this test
  // instead of showing the result again.
  if (!onGoingSection->IsActive() || !tweener->IsShow()) return;
  SetUI();
  Show();
}

void ChallengePopupUI::OnAcceptButtonClicked() {
  if (!ChallengeEventManager::Instance()->ChallengePopUpData) return;  // he has just turned it down
  ChallengeEventManager::Instance()->ChallengeAccepted();
  QivFirePushNotification::ClearChallenge();
  // Drawn last, so that the sections reflect the accepted challenge.
  SetUI();
}

void ChallengePopupUI::OnNotNowButtonClicked() {
  ChallengeEventManager::Instance()->Clear();
  QivFirePushNotification::ClearChallenge();
  Close();
}

void ChallengePopupUI::OnPlayButtonClicked() {
  Close();
  LevelSelectController::Instance()->ShowPlayDialog(UnlockManager::MaxLevelUnlocked());
}

void ChallengePopupUI::OnCollectButtonClicked() {
  ChallengeEventManager::Instance()->GiveNotificationChallengeRewards();
  Close();
}

void ChallengePopupUI::OnCloseButtonClick() {
  // Closing a won challenge collects its gifts, so the close button can't leave them behind.
  if (collectSection->IsActive()) return OnCollectButtonClicked();
  Close();
}

void ChallengePopupUI::Close() {
  // The handlers leave through this override, since the base Close alone wouldn't lower the flag.
  ShowAdPopup::IsPopUpOpen = false;
  Popup::Close();
}

// ---- The map's button ----

COMPONENT(ChallengeEventButton, TimedEventButton) {}

void ChallengeEventButton::OnCreated() {
  TimedEventButton::OnCreated();
  // Gives the manager its reference to the button on the map.
  ChallengeEventManager::Instance()->NotificationChallengeEventBtn = this;
}

bool ChallengeEventButton::IsLive() const { return ChallengeEventManager::Instance()->IsLive(); }
std::optional<TimeSpan> ChallengeEventButton::TimeLeft() const {
  // A value is returned even when the challenge isn't live; IsLive answers that question
  // separately.
  return ChallengeEventManager::Instance()->RemainingTime();
}

void ChallengeEventButton::Open() {
  ChallengeEventManager::Instance()->ShowChallengePopUp();
  QivFirebaseAnalytics::SendButtonHit(CHALLENGE_EVENT, "MapButton");
}
