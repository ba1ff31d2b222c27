#include "core/Constants.h"

#include "engine/world/Scenes.h"

bool Constants::Levels::IsMenu() { return Scenes::Active().index == MENU; }

// Which of the three the combined scene shows is known once its switcher exists.
bool Constants::Levels::IsMap() { return false; }
bool Constants::Levels::IsLoveTale() { return false; }
bool Constants::Levels::IsGame() { return Scenes::Active().index == DAVADUZAV_GAME; }

std::string Constants::Levels::GetActiveSceneName() { return Scenes::Active().name; }
