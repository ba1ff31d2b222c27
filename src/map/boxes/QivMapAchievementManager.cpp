/*
 * Decides which levels carry a box and what is inside. Boxes are laid out up to the last level as
 * either gem or boost boxes, and the content is drawn at random only when DrawReward is called.
 */
#include "map/boxes/QivMapAchievementManager.h"

#include <array>

#include "core/helpers/QivRandom.h"
#include "map/MapFlow.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"

// Each call draws anew, so the caller must keep the result. Gems come as 10, 15 or 20, a boost as
// a single piece.
Shared<GiftReward> QivMapAchievement::DrawReward() const {
  constexpr std::array RewardGems = {10, 15, 20};
  constexpr std::array RewardGifts = {GiftType::BOMB, GiftType::ARROW, GiftType::FIREBALL, GiftType::SPLASH,
                                      GiftType::THUNDER_BUBBLE};
  constexpr ReasonLabel reason = ReasonLabel::AchievementBoxGift;
  if (isGemBox) return MakeShared<GiftReward>(GiftType::GEMS, QivRandom::pickRandom(RewardGems), reason);
  return MakeShared<GiftReward>(QivRandom::pickRandom(RewardGifts), 1, reason);
}

// Every third one holds a boost.
void QivMapAchievementManager::SpawnRewardBoxes() {
  constexpr int first = 38, gap = 30;
  // Gives levels 38, 68, 98, 128 and so on. The count starts at 1, so 98 is the first boost box
  // and 188 the second.
  for (int level = first, count = 1; level <= MapFlow::MAXLEVEL; level += gap, count++) {
    achievements.Set(level, count % 3 == 0 ? GiftRewardBoxAchievement(level) : RewardBoxAchievement(level));
  }
}

Shared<QivMapAchievement> QivMapAchievementManager::RewardBoxAchievement(int level) {
  return MakeShared<QivMapAchievement>(QivMapAchievement{.Level = level, .isGemBox = true});
}

Shared<QivMapAchievement> QivMapAchievementManager::GiftRewardBoxAchievement(int level) {
  return MakeShared<QivMapAchievement>(QivMapAchievement{.Level = level, .isGemBox = false});
}
