/*
 * Decides during a level whether to offer the level-up and controls how the offer looks. Begin
 * resets everything, and a delayed CheckOffer settles whether the level qualifies and how many
 * shots it had. OnFrame then uses canShowLevelUp and origBubble to call Show when shots run short,
 * and Hide when play stops or the shots are gone. A first offer also opens a tutorial, which holds
 * the board until it is over.
 */
#include "economy/levelup/LevelUpBoostVisibility.h"

#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "economy/levelup/LevelUpButton.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "economy/levelup/LevelUpTutorial.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "play/gameplay/GameplayController.h"
#include "ui/audio/GameAudioManager.h"
#include "ui/audio/QivAudioSource.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"

COMPONENT(LevelUpBoostVisibility, Component) {
  FIELDS(icon, iconBase, lockedMaterial, levelupUnlocked, particles, myAudio, content, tutorialParent, levelUpButton);
}

void LevelUpBoostVisibility::OnCreated() {
  icon->sprite = SpriteLoader::Instance()->GetLevelUpIcon();
  content->Init();
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &LevelUpBoostVisibility::OnSceneSwitched);
}

// The same reset runs on a scene switch, so Begin must bear being called twice in a row.
void LevelUpBoostVisibility::OnEnabled() { Begin(); }

void LevelUpBoostVisibility::OnDestroyed() {
  MapGameSceneTransitioner::OnSceneSwitched->Remove(this, &LevelUpBoostVisibility::OnSceneSwitched);
}

// ---- Whether it is offered ----

// A restart begins anew, too, and nothing is switched off and on for it.
void LevelUpBoostVisibility::Begin() {
  canShowLevelUp = false;
  if (LevelHelpScreen) LevelHelpScreen->gameObject->SetActive(false);
  SetOffered(false);
  content->gameObject->SetActive(false);
  // Besides an older check this drops a waiting ShowParticles, which would otherwise light up a
  // locked button.
  CancelCalls();
  CallLater(this, &LevelUpBoostVisibility::CheckOffer, 1);
}

void LevelUpBoostVisibility::CheckOffer() {
  if (!GlobalData::IsValidLevel() || !GameplayController::HasInstance()) return;
  canShowLevelUp =
      !GameplayController::IsEventLevel() && LevelUpMonitor::Instance()->CheckLevelUpPopup(GlobalData::Level);
  origBubble = GameplayController::Instance()->remainBubbleShoot;
}

void LevelUpBoostVisibility::OnFrame() {
  if (!GameplayController::HasInstance()) return;
  const auto level = GameplayController::Instance();
  const bool isShown = content->gameObject->IsActive();
  const bool hasShots = level->RealRemaingBubble() > 0;
  // Short means that at most two thirds are left: with 30 shots at the start, 20 left gives 60 >=
  // 60 and the offer comes, while 21 gives 60 >= 63 and it does not. Whole numbers avoid rounding.
  const bool isShort = 2 * origBubble >= 3 * level->remainBubbleShoot;
  if (!isShown && canShowLevelUp && isShort && hasShots && level->IsGameTouchable()) {
    if (!IsFirstTime() || !level->IsShotAtWork()) Show();  // the first time brings a lesson, which would hide a win
  } else if (isShown && (!level->IsGameActive() || !hasShots)) {
    // canShowLevelUp is left as it is, so the offer can return if the level gets more shots.
    Hide();
  }
  // Repeated in each frame while the help is in use, because Show switches this animator on.
  if (MapFlow::UsingLevelUp) levelupUnlocked->SetEnabled(false);
}

// ---- How it looks ----

void LevelUpBoostVisibility::SetOffered(bool isOffered) {
  icon->material = iconBase->material = isOffered ? nullptr : lockedMaterial;
  levelupUnlocked->SetEnabled(isOffered);
  // Off in both states; only ShowParticles turns them on, some time after Show.
  particles->SetActive(false);
  levelUpButton->SetInteractable(isOffered);
}

void LevelUpBoostVisibility::Show() {
  if (GameAudioManager::HasInstance()) {
    myAudio->Play(GameAudioManager::Instance()->sfxBoosts.levelUpActive, 0.15f, false);
  }
  icon->gameObject->SetSize({125, 125});
  SetOffered(true);
  CallLater(this, &LevelUpBoostVisibility::ShowParticles, 1);
  content->Show();
  // Has to follow SetOffered, which unlocks the button, because the lesson locks it again.
  if (IsFirstTime()) GiveFirst();
}

void LevelUpBoostVisibility::ShowParticles() { particles->SetActive(true); }

void LevelUpBoostVisibility::Hide() {
  myAudio->Stop();
  // If the offer ends before the delay is over, the particles would still start on a locked
  // button.
  CancelCalls({this, &LevelUpBoostVisibility::ShowParticles});
  SetOffered(false);
  icon->gameObject->SetLocalScale(1);
  CloseTutorial();
  content->CloseDisable();
}

// ---- The first one is free ----

bool LevelUpBoostVisibility::IsFirstTime() const {
  const int level = GlobalData::Level;
  // A rigged level, a level above the cap or a level-up status that is already set each rule out
  // the first-time treatment.
  return !GlobalData::IsRiggedLevel(level) && level <= UnlockManager::MAX_LEVEL_CAP_FREE_LEVELUP &&
         !UnlockManager::Instance()->GetLevelUpStatus();
}

void LevelUpBoostVisibility::GiveFirst() {
  // Board and button stay locked until OnTutorialOver, which undoes both. If that callback were
  // lost, the level could not go on.
  GameplayController::Instance()->SetIsGameTouchActive(false);
  levelUpButton->SetInteractable(false);
  OpenPopup(LevelHelpScreen, PopUpAssetLoader::GetPopUp("LevelUpTutorial"), tutorialParent);
  LevelHelpScreen->GetLevelUpData({this, &LevelUpBoostVisibility::OnTutorialOver}, icon->sprite);
}

void LevelUpBoostVisibility::OnTutorialOver() {
  GameplayController::Instance()->SetIsGameTouchActive(true);
  levelUpButton->SetInteractable(true);
}

void LevelUpBoostVisibility::CloseTutorial() {
  if (!LevelHelpScreen || !LevelHelpScreen->gameObject->IsActive()) return;
  // The screen stays open for a while before Close is called, so its button is locked at once to
  // stop a late purchase.
  LevelHelpScreen->buyButton->SetInteractable(false);
  Tween::Call(2, {LevelHelpScreen, &LevelUpTutorial::Close}, LevelHelpScreen->gameObject);
}
