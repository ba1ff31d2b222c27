#pragma once

// What a video pays.
enum class RewardedVideoGiftType { Coin = 0, PreLevel_Boost = 1, Davaduzav_Boost = 2, Ingame_Boost = 3, Lantern = 4 };
