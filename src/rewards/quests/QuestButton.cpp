/*
 * Leads from the map to the quest screen and draws attention to a reward that waits. The button
 * decides on its lock when it is enabled, and a click opens the popup and shows it through its
 * tweener. The animator asks the quest manager again at each update, so it needs no notice when a
 * quest is finished or claimed.
 */
#include "rewards/quests/QuestButton.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/quests/QivQuestManager.h"
#include "rewards/quests/QivQuestUI.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"

namespace {

bool AreQuestsUnlocked() { return UnlockManager::MaxLevelUnlocked() >= UnlockManager::QUEST_UNLOCK_LEVEL(); }

}  // namespace

COMPONENT(QuestButton, CancelAutoPlayButton) { FIELDS(resourceName, unlockMaterial, lockMaterial); }

void QuestButton::OnEnabled() {
  CancelAutoPlayButton::OnEnabled();
  // In test mode the button is open at any level. The lock is worked out only here, so a level
  // reached while the button stays enabled shows at its next enabling.
  const bool isLocked = !AppConfig::TEST && !AreQuestsUnlocked();
  // Inactive images are included, so parts that are switched on later already have the right
  // material.
  for (const auto& image : gameObject->GetAllBelow<Image>(Search::InactiveToo)) {
    image->material = isLocked ? lockMaterial : unlockMaterial;
  }
  button->SetEnabled(!isLocked);
}

void QuestButton::OnClick() {
  CancelAutoPlayButton::OnClick();
  using Names = Constants::Analytics::MapButtons;
  QivGoogleAnalytics::Instance()->SendEventHit("Button", Names::ACTION, Names::MAP_QUEST_BUTTON);
  QivFirebaseAnalytics::SendButtonHit("Quest", "MapButton");
  // Leaves the opened screen in questUI, which the next line uses at once.
  OpenPopup(questUI, PopUpAssetLoader::GetPopUp(resourceName), ShowAdPopup::Instance()->UIParent);
  questUI->gameObject->Get<PlaneTweener>()->Show();
}

COMPONENT(QuestWiggleAnimator, QivUpdater) { FIELDS(anim); }

void QuestWiggleAnimator::OnCreated() {
  SetUpdateConfig(1, true);
  // Stays still until the first update has looked at the quest.
  anim->SetEnabled(false);
}

// The map may have shown since yesterday, whose reward is gone.
void QuestWiggleAnimator::QivUpdate() {
  const auto quest = QivQuestManager::Instance()->ActiveQuest();
  const bool wiggles = AreQuestsUnlocked() && quest->IsActive() && quest->CanBeClaimed();
  anim->SetEnabled(wiggles);
  if (wiggles) return;
  // Stopping the animator can leave the icon in the middle of a wiggle, so its scale and rotation
  // are put back by hand.
  anim->gameObject->SetLocalScale({1, 1, 1});
  anim->gameObject->SetLocalEuler({0, 0, 0});
}
