#pragma once

#include "characters/themes/Themes.h"
#include "core/QivSingleton.h"
#include "engine/animation/Skeleton.h"

// The figures of the player's characters and of the dragons, taken from the bundles when first asked for.
class SpineLoader : public QivSingletonSafe<SpineLoader> {
 public:
  static void Describe(Members<SpineLoader>& members);

  // None for a theme without a figure.
  Ref<SkeletonData> GetSkeletonData(CharacterTheme theme);
  Ref<SkeletonData> GetSkeletonData(EnemyTheme theme);

 private:
  using Figures = List<Ref<SkeletonData>>;
  void OnStarted() override { GetSkeletonData(CharacterTheme::PlrCharacter_1); }
  static Ref<SkeletonData> Get(Figures& figures, const List<std::string>& paths, int theme);

  Figures playableCharacterData = Figures(2);
  Figures enemyCharacterData = Figures(5);
  List<std::string> playableCharacterDataPath, enemyCharacterDataPath;
};
