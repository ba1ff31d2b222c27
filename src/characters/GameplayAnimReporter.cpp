/*
 * Passes the events of a level on to the registered characters and counts the landed birds.
 * GameLoaded empties the list, so it has to run before the characters of the new level add
 * themselves.
 */
#include "characters/GameplayAnimReporter.h"

#include "characters/cast/CharacterItem.h"
#include "characters/cast/DragonItem.h"
#include "characters/cast/FriendItem.h"
#include "characters/cast/LevelCharacterManager.h"
#include "config/AppConfig.h"
#include "map/MapFlow.h"
#include "play/gameplay/GameplayController.h"

COMPONENT(GameplayAnimReporter, Component) {}

void GameplayAnimReporter::GameLoaded() {
  animReportList.clear();
  birdLanded = 0;
}

void GameplayAnimReporter::Add(Ref<IGameplayAnim> toAdd) {
  // A character that adds itself twice is still told only once.
  if (!animReportList.Contains(toAdd)) animReportList.push_back(toAdd);
}

bool GameplayAnimReporter::IsTension() {
  const auto level = GameplayController::Instance();
  return level->remainBubbleShoot <= AppConfig::TENSION_BALLS && !level->isGameAboutToWin && !MapFlow::UsingLevelUp;
}

void GameplayAnimReporter::GameStarting() {
  const auto show = [](const auto& character) {
    if (character) character->gameObject->SetActive(true);
  };
  // The chosen characters are switched on before Tell, so they are already active when they hear
  // that the game starts.
  if (LevelCharacterManager::HasInstance()) {
    const auto characters = LevelCharacterManager::Instance();
    show(characters->selectedCharacter);
    show(characters->selectedDragon);
    show(characters->selectedFriend);
  }
  Tell(&IGameplayAnim::GameStarting);
}

void GameplayAnimReporter::BirdLanded() {
  const auto level = GameplayController::Instance();
  if (!level->gameObject->IsActiveInTree()) return;  // the player has left while it flew
  // Counts first, then compares: with three required, the third landing is the last one and the
  // first two are not. allBirdRescued is set before anyone is told, so listeners can rely on it.
  const bool isLast = ++birdLanded == level->requiredSquirrel;
  if (isLast) level->allBirdRescued = true;
  QivLog::Info(std::string("Anim reporter bird landing final ") + (level->allBirdRescued ? "True" : "False"));
  Tell(&IGameplayAnim::BirdLanded, isLast);
}
