#pragma once

#include "engine/world/Task.h"

struct LevelNews;

// The coin bonanza at an arrival and in a level.
namespace BonanzaHooks {

Task<> PayCoins();
bool StartEvent();
void DropCoins(const LevelNews&);
void KeepCoins(const LevelNews&);

}  // namespace BonanzaHooks
