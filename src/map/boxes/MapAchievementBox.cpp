/*
 * Runs a level's chest from locked to opened, and a level rush that wins several levels in a row.
 * Refresh compares the chest's level with the player's progress and either plays a resting
 * animation or leaves the opening with ShowAdPopup, which starts it when its turn comes. From
 * there a task, the end of the opening animation and a delay follow each other until onUnlock
 * frees the map. The rush records its state in the preferences, so that one that was cut off is
 * completed when a box is next enabled.
 */
#include "map/boxes/MapAchievementBox.h"

#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivTween.h"
#include "engine/animation/SkeletonView.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Canvas.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/boxes/QivMapAchievementManager.h"
#include "map/hud/WhatsNextButton.h"
#include "map/levels/SelectLevel.h"
#include "map/world/LevelSelectController.h"
#include "map/world/MapWorldManager.h"
#include "rewards/GiftManager.h"
#include "rewards/GiftUI.h"
#include "rewards/OwedGifts.h"
#include "ui/panels/PlaneTweener.h"

namespace {

constexpr const char* rushKey = "LR_UNLOCK_STATUS";  // "N" during a rush, "Y" after it
constexpr int rushFrom = 15, rushTo = 20;

void WinWithThreeStars(int level) { LevelPlayerPrefs::SetScore(level, LevelPlayerPrefs::GetScoreForStar(level, 3)); }

// The levels of a rush lie in two worlds, of which the map holds one.
void Redraw(int level) {
  if (const auto button = MapWorldManager::Instance()->GetLevelButton(level)) button->SetLevel();
}

}  // namespace

COMPONENT(MapAchievementBox, Component) { FIELDS(skeleton, canvas, overlayBG, thunderEffectUp, thunderEffect); }

void MapAchievementBox::OnEnabled() {
  // Comes before Initialize, so that Refresh already sees the progress of a completed rush.
  if (Preferences::GetText(rushKey) == "N") {
    SetLevelStar();
    Preferences::SetText(rushKey, "Y");
  }
  skeleton->Completed.AddOnce(this, &MapAchievementBox::AnimationCompleted);
  Initialize(myLevel);
}

void MapAchievementBox::Initialize(int level) {
  myLevel = level;
  myAchievement = QivMapAchievementManager::Instance()->GetAchievement(level);
  Refresh();
}

void MapAchievementBox::Refresh() {
  if (!myAchievement) return;
  const int reached = UnlockManager::MaxLevelUnlocked();
  // For the box of level 38: a maximum of 38 means it is not won yet and stays locked, 39 may be
  // the fresh win, and from 40 on it just rests open.
  if (myLevel >= reached) return PlayAnim(QivMapAchievement::LockedAnim, true);
  const bool isJustWon = reached == myLevel + 1 && MapFlow::NewUnlockedLevel == reached;
  if (hasOpened || !isJustWon || MapFlow::NewLevelRewardRecieved)
    return PlayAnim(QivMapAchievement::UnlockedAnim, true);
  gameObject->SetActive(true);
  // Nothing opens yet. The action that comes back is kept, because FinishOpening must call it to
  // let the map scroll again.
  onUnlock = ShowAdPopup::Instance()->SetUnlockingFunction({this, &MapAchievementBox::BeginOpening});
}

void MapAchievementBox::PlayAnim(const std::string& animName, bool loop) { skeleton->Play(animName, loop); }

// --- opening

Task<> MapAchievementBox::OpenBox() {
  hasOpened = true;
  reward = myAchievement->DrawReward();
  // The reward is drawn once and noted as owed before the first wait, so it is not lost if the
  // task ends early. The flags set around it keep Refresh from offering the same opening again.
  OwedGifts::Add({reward});
  MapFlow::NewLevelRewardRecieved = true;
  co_await Seconds(1);
  canvas->sortingLayer = "UI";
  canvas->order = 7;
  PlayAnim(QivMapAchievement::OpeningAnim, false);
}

void MapAchievementBox::AnimationCompleted(const std::string& animation) {
  // The resting animations are played on the same skeleton, so their ends must not hand out
  // anything.
  if (animation != QivMapAchievement::OpeningAnim) return;
  PlayAnim(QivMapAchievement::UnlockedAnim, true);
  // The exchange empties the field as the gift leaves the box, so another call finds nothing to
  // give.
  if (reward) GiftManager::Instance()->GiveGift(std::exchange(reward, nullptr), gameObject->Position());
  QivTween::Instance()->Delay(2, {this, &MapAchievementBox::FinishOpening});
}

void MapAchievementBox::FinishOpening() {
  // Undoes the layer and order that OpenBox raised, after the two seconds in which the gift leaves
  // the box.
  canvas->sortingLayer = "Default";
  canvas->order = 3;
  onUnlock();
}

// --- the level rush

bool MapAchievementBox::ShowLevelUnlocked() {
  if (myLevel != rushFrom) return false;
  StartTask(Rush());
  return true;
}

Task<> MapAchievementBox::Rush() {
  overlayBG->SetPosition(MapWorldManager::Instance()->GetLevelButton(rushFrom)->gameObject->Position());
  overlayBG->SetActive(true);
  co_await NextFrame();
  // Written before any progress changes. If the rush stops after this, OnEnabled finds "N" and
  // fills in the rest.
  Preferences::SetText(rushKey, "N");
  LevelPlayerPrefs::SetUnlock(rushTo);
  GiftManager::Instance()->GiveGiftInSequence(AppConfig::LevelRushGifts(), gameObject->Position(), true, 2.9f);
  // The lightning waits until the gifts have been handed over, so the two do not run at once.
  co_await Until([] { return GiftUI::Instance()->IsNotAwardingGift(); });

  co_await Seconds(1);
  Flash(thunderEffectUp, rushFrom);
  co_await Seconds(1.25);
  // Covers levels 16 to 19: 15 is where the rush starts and 20 is only unlocked. Each takes 0.6
  // seconds, and its stars appear 0.1 seconds after the flash.
  for (int level = rushFrom + 1; level < rushTo; level++) {
    Flash(thunderEffect, level);
    co_await Seconds(0.1);
    WinWithThreeStars(level);
    Redraw(level);
    co_await Seconds(0.5);
  }
  MapFlow::NewUnlockedLevel = rushTo;
  Redraw(rushTo);
  co_await Seconds(0.5);

  GlobalData::Level = MapFlow::QueuedLevel = rushTo;
  if (const auto next = LevelSelectController::Instance()->whatsNextButton) next->UpdateWhatsNext();
  Preferences::SetText(rushKey, "Y");
  onUnlock();
  overlayBG->Get<PlaneTweener>()->CloseDisable();
}

void MapAchievementBox::Flash(const Ref<GameObject>& effect, int level) {
  const auto button = MapWorldManager::Instance()->GetLevelButton(level);
  // A level outside the world on the map has no button, so it gets no flash but is still won.
  if (button) GameObject::Copy(*effect, button->gameObject->Position(), {});
}

// Whoever has played on since keeps the levels beyond.
void MapAchievementBox::SetLevelStar() {
  for (int level = rushFrom + 1; level < rushTo; level++) WinWithThreeStars(level);
  if (!LevelSelectController::HasInstance()) return;
  LevelPlayerPrefs::SetUnlock(rushTo);
  GlobalData::Level = MapFlow::QueuedLevel = rushTo;
  LevelSelectController::Instance()->SetIconAtLevel();
}
