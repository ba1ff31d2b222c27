#pragma once

struct LevelNews;

// The flower harvest at an arrival and in a level.
namespace HarvestHooks {

bool StartEvent();
bool WelcomeBack();
bool ShowLoss();
bool ShowWin();
void ForgetLastWater(const LevelNews&);
void WaterFlowers(const LevelNews&);

}  // namespace HarvestHooks
