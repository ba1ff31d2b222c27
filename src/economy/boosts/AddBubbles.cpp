/*
 * Offers extra shots during a level through two buttons, one for gems and one for a video.
 * InGameBoostUpManager listens to BubbleBoard::BubbleAdded and asks each button not yet on screen
 * to show itself. The button then decides through CanShowFreeButton, where the shared conditions
 * come first and each kind adds its own. A click opens the gem popup or starts the video. Once
 * rewardTaken is set, a button stays away until Reset.
 */
#include "economy/boosts/AddBubbles.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "board/BubbleBoard.h"
#include "config/GlobalData.h"
#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "economy/boosts/AddTenBubblesPopUp.h"
#include "map/MapFlow.h"
#include "map/arrival/ShowAdPopup.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/videos/VideoOffer.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "popups/InternetWarningPopup.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"

COMPONENT(ExtraShotsButton, QivButtonInteractable) { FIELDS(minBubbleTrigger); }
COMPONENT(AddTenBubbles, ExtraShotsButton) {}
COMPONENT(AddThreeBubbles, ExtraShotsButton) { FIELDS(noInternetButton); }

COMPONENT(AddThreeBubblesPopUp, Component) { OPERATIONS(OnClick, Close); }

COMPONENT(InGameBoostUpManager, Component) {}

// The conditions are tested anew on every call, so calling this on a visible button can also close
// it.
void ExtraShotsButton::Show() {
  if (CanShowFreeButton()) {
    gameObject->Get<PlaneTweener>()->Show();
  } else {
    Hide();
  }
}

void ExtraShotsButton::Hide() {
  if (IsActive()) gameObject->Get<PlaneTweener>()->Close();
}

bool ExtraShotsButton::IsActive() const { return gameObject->IsActive(); }

// Switches the object off at once, without the closing tween that Hide uses.
void ExtraShotsButton::Reset() {
  rewardTaken = false;
  gameObject->SetActive(false);
}

bool ExtraShotsButton::CanShowFreeButton() const {
  // With the default trigger of 6 the count must be below 5, so the offer starts at 4 shots left.
  // HasInstance has to stay ahead of the lines that use the controller.
  return !rewardTaken && !MapFlow::UsingLevelUp && GlobalData::IsValidLevel() && GameplayController::HasInstance() &&
         !GameplayController::Instance()->isGameAboutToWin &&
         GameplayController::Instance()->remainBubbleShoot < minBubbleTrigger - 1 && VideoOffer::IsWelcome();
}

// ---- Ten for gems ----

bool AddTenBubbles::CanShowFreeButton() const {
  return ExtraShotsButton::CanShowFreeButton() && QivFireConfig::ENABLE_ADD_TEN_BUBBLES_LEVEL() &&
         UnlockManager::MaxLevelUnlocked() >= UnlockManager::IN_GAME_ADD_TEN_REWARDED_VIDEO();
}

void AddTenBubbles::OnClick() {
  ExtraShotsButton::OnClick();
  // The level may have stopped being active since the button appeared.
  if (!GameplayController::Instance()->IsGameActive()) return;
  OpenPopup<AddTenBubblesPopUp>(PopUpAssetLoader::GetPopUp("AddTenBubbles"),
                                GameSceneController::Instance()->PopupsParent);
  GameplayController::Instance()->coinUI->SetActive(true);
  QivFirebaseAnalytics::SendButtonHit("Add_Ten_Bubbles", "GameSceneButton");
}

// ---- Three for a video ----

bool AddThreeBubbles::CanShowFreeButton() const {
  return ExtraShotsButton::CanShowFreeButton() && QivFireConfig::ENABLE_ADD_THREE_BUBBLES_LEVEL() &&
         GlobalData::GetCurrentLevel() >= QivFireConfig::REWARDED_AD_LEVEL() &&
         UnlockManager::MaxLevelUnlocked() >= UnlockManager::IN_GAME_ADD_THREE_REWARDED_VIDEO() &&
         AdvManager::Instance()->HasRewardedVideo();
}

void AddThreeBubbles::OnEnabled() {
  ExtraShotsButton::OnEnabled();
  CheckForNoInternet();
}

void AddThreeBubbles::CheckForNoInternet() { noInternetButton->ShowWhileOffline(); }

void AddThreeBubbles::OnClick() {
  ExtraShotsButton::OnClick();
  // The video is checked again, as it may have gone since the button was shown.
  if (!AdvManager::Instance()->HasRewardedVideo()) return;
  GameplayController::Instance()->ShowAdAndGiveBubbles();
  QivFirebaseAnalytics::SendButtonHit("Add_Three_Bubbles", "GameSceneButton");
}

void AddThreeBubblesPopUp::Show() { gameObject->Get<PlaneTweener>()->Show(); }

void AddThreeBubblesPopUp::OnClick() {
  // The popup closes whether or not a video is still there to play.
  Close();
  if (AdvManager::Instance()->HasRewardedVideo()) GameplayController::Instance()->ShowAdAndGiveBubbles();
}

void AddThreeBubblesPopUp::Close() {
  ShowAdPopup::SetIsPopUpOpen(false);
  gameObject->Get<PlaneTweener>()->CloseDestroy();
}

// ---- When they are asked ----

void InGameBoostUpManager::OnEnabled() {
  BubbleBoard::BubbleAdded->AddOnce(this, &InGameBoostUpManager::CheckForAddingFloaterBubbles);
}

void InGameBoostUpManager::OnDisabled() {
  // Must name the same object and method as in OnEnabled, or the board would go on calling a
  // disabled component.
  BubbleBoard::BubbleAdded->Remove(this, &InGameBoostUpManager::CheckForAddingFloaterBubbles);
}

void InGameBoostUpManager::CheckForAddingFloaterBubbles() {
  const auto level = GameplayController::Instance();
  // A button already on screen is left alone, so its opening tween isn't started again after each
  // shot.
  if (!level->addTenBubbles->IsActive()) level->addTenBubbles->Show();
  if (!level->addThreeBubbles->IsActive()) level->addThreeBubbles->Show();
}
