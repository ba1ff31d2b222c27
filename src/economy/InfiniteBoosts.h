#pragma once

#include "economy/BoostType.h"

// The timed boosts, and what each of them is in a level.
struct InfiniteBoost {
  BoostType timed, ordinary;
};
constexpr InfiniteBoost infiniteBoosts[] = {
    {BoostType::Infinite_Splash, BoostType::Splash},
    {BoostType::Infinite_ThunderBubble, BoostType::ThunderBubble},
    {BoostType::Infinite_DoubleScore, BoostType::DoubleScore},
    {BoostType::Infinite_Arrow, BoostType::Arrow},
    {BoostType::Infinite_Plus_Three_Bubbles, BoostType::ThreeBubbles},
    {BoostType::Infinite_Plus_Five_Bubbles, BoostType::PlusBalls},
};
