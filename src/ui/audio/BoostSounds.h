#pragma once

#include "engine/base/Lists.h"
#include "engine/sound/AudioClip.h"

// The sounds of boosts, in menus and in levels.
struct SFXPBoosts {
  static void Describe(Members<SFXPBoosts>& members);
  Ref<AudioClip> bomb, magic, fireball, snake, prelevelActivation, levelUpActive, boostActivate;
};
