/*
 * Turns the reward text of a push message into a RewardPopupData, hands over the reward that came
 * with the tap that started the game, and swaps locked boosts for gems. ProcessRewardString sets
 * the flags from the kind words first, then splits the text into items, and AddItem checks each
 * one against those flags. An item that can't be read is skipped without spoiling the others.
 */
#include "analytics/notifications/NotificationRewards.h"

#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/SplitText.h"
#include "economy/Amounts.h"
#include "economy/BoostManager.h"
#include "engine/base/Strings.h"
#include "engine/culture/Culture.h"
#include "rewards/GiftManager.h"
#include "services/Services.h"
#include "services/phone/Phone.h"

namespace {

constexpr int gemsForLockedBoost = 200;

// The words that say what kind of reward it is. Each may stand anywhere; at the start it is cut off.
struct KindWord {
  std::string_view word;
  size_t cut;
  bool RewardPopupData::*flag;
};
// The last two cuts are one longer than their words, so that the separator goes too: "Challenge:
// 10 TIMER" loses 10 characters, and the rest is trimmed to "10 TIMER".
constexpr KindWord kindWords[] = {
    {"Chest:", 6, &RewardPopupData::isChest},
    {"Inventory:", 10, &RewardPopupData::isInventoryReward},
    {"Challenge", 10, &RewardPopupData::isChallengeTask},
    {"DISCOUNT_COUPON", 16, &RewardPopupData::isDiscountCouponReward},
};

std::string ExtractRewardString(const std::string& text) {
  const std::string lower = LowerCase(text);
  for (const KindWord& kind : kindWords) {
    // "Challenge" alone has 9 characters for a cut of 10; without the min, substr would throw
    // out_of_range.
    if (lower.starts_with(LowerCase(kind.word))) return Trimmed(text.substr(std::min(kind.cut, text.size())));
  }
  return Trimmed(text);
}

// Takes the name in any case, or else the enumerator's number. A number is only cast here;
// IsPartOf decides afterwards whether it counts.
std::optional<GiftType> ParseGift(std::string_view key) {
  if (const auto named = EnumFromName<GiftType>(UpperCase(key))) return named;
  const auto number = ParseWhole(key);
  return number ? std::optional(static_cast<GiftType>(*number)) : std::nullopt;
}

bool IsPartOf(const RewardPopupData& reward, GiftType gift) {
  // TIMER and LEVELS count only in a challenge, and there without asking CanGive.
  const bool isTerm = gift == GiftType::TIMER || gift == GiftType::LEVELS;
  return isTerm ? reward.isChallengeTask : GiftManager::CanGive(gift);
}

// "3 BOMB". Whatever is written otherwise, or gives nothing, is left out.
void AddItem(RewardPopupData& reward, std::string_view item) {
  const std::string text = Trimmed(item);
  // Empty pieces are kept, so "3  BOMB" with two spaces makes three pieces and is left out.
  const auto pieces = SplitText(text, " ", EmptyPieces::Keep);
  if (pieces.size() != 2) return;
  const auto quantity = ParseWhole(pieces[0]);
  if (!quantity) return;
  QivLog::Info(Format("Rewarded string in items  :{0}Quantity: {1}", std::string(pieces[1]), *quantity));
  const auto gift = ParseGift(pieces[1]);
  if (!gift || *quantity <= 0 || !IsPartOf(reward, *gift)) return;
  QivLog::Info(Format("Booster key values received: {0} Value{1}", std::string(pieces[1]), *quantity));
  reward.rewards.Set(*gift, *quantity);
}

}  // namespace

Shared<RewardPopupData> NotificationRewardExtractor::ProcessRewardString(const std::string& input) {
  QivLog::Info("Notification Rewards:" + input);
  auto reward = MakeShared<RewardPopupData>();
  const std::string lower = LowerCase(input);
  bool hasKind = false;
  for (const KindWord& kind : kindWords) {
    (*reward).*kind.flag = lower.find(LowerCase(kind.word)) != std::string::npos;
    hasKind |= (*reward).*kind.flag;
  }
  // Challenge and coupon texts count as in-game rewards too, unless a chest or inventory word also
  // appears.
  reward->isInGameReward = !reward->isChest && !reward->isInventoryReward;
  if (hasKind) {
    const std::string items = ExtractRewardString(input);
    for (const std::string_view item : SplitText(items, ",", EmptyPieces::Keep)) AddItem(*reward, item);
    return reward;
  }
  // Without a kind word only a single word is taken: "BOMB" is read as "1 BOMB", while "5 GEMS"
  // gives null. An unknown word still returns a record, but one without rewards.
  const std::string single = Trimmed(input);
  if (single.find(' ') != std::string::npos) {
    QivLog::Info("No recognized rewards in the string.");
    return nullptr;
  }
  QivLog::Info(
      Format("Temporary reward: {0} (Used in game, no quantity) IsInGameReward {1}", single, reward->isInGameReward));
  AddItem(*reward, "1 " + single);
  return reward;
}

void PushNotificationHandler::Init(const std::string& rewardKey, const Action<const std::string&>& onComplete) {
  const auto extras = Service<Phone>::Get()->LaunchExtras();
  if (extras.IsEmpty()) return;
  std::string line = "Tap on notification, Data:";
  for (const auto& [key, value] : extras) line += "(Key: " + key + ", Value: " + value + ")";
  QivLog::Warn(line);
  if (!extras.Contains(rewardKey)) return;
  QivLog::Info("Push notification reward: " + extras[rewardKey]);
  onComplete(extras[rewardKey]);
}

std::string RewardsSwapToGems::Check(const std::string& rewardPopupData) {
  auto reward = QivJsonConvert::Deserialize<RewardPopupData>(rewardPopupData);
  for (const GiftType gift : GiftManager::Instance()->giftBooster) {
    if (UnlockManager::Instance()->IsUnlocked(BoostManager::ConvertGiftTypeToBoostType(gift))) continue;
    if (!reward.rewards.Remove(gift)) continue;
    // The gems are per kind of boost, not per piece: 5 locked BOMB beside 50 GEMS leave 250 GEMS.
    reward.rewards.Set(GiftType::GEMS, AddAmounts(reward.rewards.Get(GiftType::GEMS), gemsForLockedBoost));
  }
  return QivJsonConvert::Serialize(reward);
}
