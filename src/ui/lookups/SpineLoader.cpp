/*
 * Gives the skeleton data for a theme, loading it on the first request and keeping it in a slot of
 * its own.
 */
#include "ui/lookups/SpineLoader.h"

#include "core/loading/QivAssetBundleManager.h"

COMPONENT(SpineLoader, Component) { FIELDS(playableCharacterDataPath, enemyCharacterDataPath); }

Ref<SkeletonData> SpineLoader::GetSkeletonData(CharacterTheme theme) {
  return Get(playableCharacterData, playableCharacterDataPath, static_cast<int>(theme));
}

Ref<SkeletonData> SpineLoader::GetSkeletonData(EnemyTheme theme) {
  return Get(enemyCharacterData, enemyCharacterDataPath, static_cast<int>(theme));
}

Ref<SkeletonData> SpineLoader::Get(Figures& figures, const List<std::string>& paths, int theme) {
  // Themes count from 1, so theme 2 uses slot 1. Anything without both a slot and a path gives
  // null.
  if (theme < 1 || theme > figures.Count() || theme > paths.Count()) return nullptr;
  const auto place = static_cast<size_t>(theme - 1);
  // A load that gives null leaves the slot empty, so the next request tries again.
  if (!figures[place]) figures[place] = QivAssetBundleManager::Instance()->GetCharactersSkeltonData(paths[place]);
  return figures[place];
}
