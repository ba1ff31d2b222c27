/*
 * Builds the contents of the three boxes and hands them out through GiftManager. The boxes are put
 * together on each call, so a boost unlocked meanwhile is included the next time.
 */
#include "events/lovetale/LoveTaleRewards.h"

#include "config/UnlockManager.h"
#include "rewards/ReasonLabel.h"

namespace {

GiftManager::Gift Gift(GiftType type, int quantity) {
  return MakeShared<GiftReward>(type, quantity, ReasonLabel::LoveTaleGifts);
}

}  // namespace

std::array<LoveTaleRewards::Gifts, 3> LoveTaleRewards::GetLoveTaleGifts() {
  constexpr int minutesOfLife = 300;
  // The order matches the reward stages: index 0 is the first box. The 300 minutes in the last one
  // are five hours.
  std::array<Gifts, 3> boxes = {Gifts{Gift(GiftType::BOMB, 2)}, Gifts{Gift(GiftType::COLORFUL, 2)},
                                Gifts{Gift(GiftType::INFINITE_LIFE, minutesOfLife)}};
  const auto unlocks = UnlockManager::Instance();
  // Once Fireball is unlocked, the second box holds two gifts, COLORFUL and FIREBALL, with 2 of
  // each.
  if (unlocks->IsUnlocked(BoostType::Fireball)) boxes[1].push_back(Gift(GiftType::FIREBALL, 2));
  if (unlocks->IsUnlocked(BoostType::Snake)) boxes[2].push_back(Gift(GiftType::SNAKE, 2));
  return boxes;
}

void LoveTaleRewards::GiveStageClearGifts(const Gifts& gifts, Vector3 pos, Vector3 secPos, const Action<>& onComplete) {
  GiftManager::Instance()->GiveGiftsInBurst(gifts, pos, onComplete, secPos);
}
