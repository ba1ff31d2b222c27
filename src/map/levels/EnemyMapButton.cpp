/*
 * Keeps an undefeated enemy moving: whenever an animation ends, PlayNext picks another.
 */
#include "map/levels/EnemyMapButton.h"

#include "core/helpers/QivRandom.h"
#include "engine/animation/SkeletonView.h"

COMPONENT(EnemyMapButton, Component) { FIELDS(spine, animations); }

void EnemyMapButton::Initialized(bool isDefeated, bool needSkinUpdate, int index) {
  IsDefeated = isDefeated;
  spine->Initialize(false);
  if (spine->HasState() && !IsDefeated) spine->Completed.AddOnce(this, &EnemyMapButton::PlayNext);
  // Index 0 becomes Giant4, while 1 to 3 keep their number.
  if (needSkinUpdate) spine->SetSkin("Giant" + std::to_string(index == 0 ? 4 : index));
}

void EnemyMapButton::PlayAnim(const std::string& animName) { spine->Play(animName, false); }

// Mostly it just waits.
void EnemyMapButton::PlayNext(const std::string&) {
  // The list needs at least two entries: the first is the usual one, the second the exception.
  PlayAnim(animations[QivRandom::getRandomWeightageBool(90) ? 0 : 1]);
}
