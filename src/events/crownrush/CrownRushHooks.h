#pragma once

struct LevelNews;

// The crown rush at an arrival and at the end of a level.
namespace CrownRushHooks {

bool ShowInfo();
void CheckCrownRush(const LevelNews& news);

}  // namespace CrownRushHooks
