/*
 * Draws prizes by building a list in which a kind is repeated according to its weight and picking
 * one entry at random. The level draws share one routine and differ in their table of boosts: they
 * leave out locked boosts, favour scarce ones and offer single lives only while some are missing.
 * The paid wheel, the key rush, the video roulette and the video quest have rules of their own.
 * Nothing is booked here; the caller passes the result on.
 */
#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"

namespace {

using Gift = GiftManager::Gift;

// A boost of which the player holds fewer than `enough` is drawn more often.
struct BoostPrize {
  GiftType gift;
  int enough;
};
using BoostPrizes = std::array<BoostPrize, 5>;
using enum GiftType;
constexpr BoostPrizes questPrizes{{{ARROW, 6}, {BOMB, 6}, {COLORFUL, 6}, {FIREBALL, 4}, {SNAKE, 4}}};
constexpr BoostPrizes lowPrizes{{{ARROW, 6}, {BOMB, 6}, {COLORFUL, 6}, {FIREBALL, 4}, {SPLASH, 4}}};
constexpr BoostPrizes middlePrizes{{{ARROW, 6}, {BOMB, 6}, {THUNDER_BUBBLE, 6}, {FIREBALL, 4}, {SPLASH, 4}}};
constexpr BoostPrizes highPrizes{{{ARROW, 6}, {BOMB, 6}, {COLORFUL, 6}, {THUNDER_BUBBLE, 4}, {SNAKE, 4}}};

bool IsUnlocked(GiftType gift) { return UnlockManager::Instance()->IsUnlocked(QivExtensions::ToBoostType(gift)); }
int Held(GiftType gift) { return BoostManager::Instance()->GetBoostCount(QivExtensions::ToBoostType(gift)); }
bool NeedsLives() { return !ItemManager::Instance()->IsLifeFull(); }

// Each kind stands in the list as often as it weighs.
List<GiftType> UnlockedBoosts(const BoostPrizes& prizes) {
  List<GiftType> drawn;
  for (const auto& [gift, enough] : prizes) {
    // With 6 as the mark, a player with 5 arrows gets four entries for them and one with 6 gets
    // three.
    if (IsUnlocked(gift)) QivExtensions::AddN(drawn, gift, Held(gift) < enough ? 4 : 3);
  }
  return drawn;
}

Gift DrawLevelGift(const BoostPrizes& prizes, bool includeJackpot, bool includeCoins, bool includeLife,
                   bool includeInfiniteLife) {
  List<GiftType> kinds = UnlockedBoosts(prizes);
  if (includeLife && NeedsLives()) QivExtensions::AddN(kinds, LIFE, 3);
  // Gems also fill in when nothing was added so far, so that the pick has a list to draw from.
  // Five unlocked, well-stocked boosts make 15 entries, so with nothing else included gems come up
  // 5 times in 20.
  if (includeCoins || kinds.empty()) QivExtensions::AddN(kinds, GEMS, 5);
  if (includeJackpot) kinds.push_back(JACKPOT);
  // This outweighs the rest by far: beside 20 other entries it comes up 120 times in 140.
  if (includeInfiniteLife) QivExtensions::AddN(kinds, INFINITE_LIFE, 120);
  return MakeShared<GiftReward>(QivRandom::pickRandom(kinds));
}

}  // namespace

Gift GiftManager::GetRandomGift(bool includeJackpot, bool includeCoins, bool includeLife, bool includeInfiniteLife) {
  return DrawLevelGift(questPrizes, includeJackpot, includeCoins, includeLife, includeInfiniteLife);
}
Gift GiftManager::GetSmallerLevelGift(bool includeJackpot, bool includeCoins, bool includeLife,
                                      bool includeInfiniteLife) {
  return DrawLevelGift(lowPrizes, includeJackpot, includeCoins, includeLife, includeInfiniteLife);
}
Gift GiftManager::GetMediumLevelGift(bool includeJackpot, bool includeCoins, bool includeLife,
                                     bool includeInfiniteLife) {
  return DrawLevelGift(middlePrizes, includeJackpot, includeCoins, includeLife, includeInfiniteLife);
}
Gift GiftManager::GetHigherLevelGift(bool includeJackpot, bool includeCoins, bool includeLife,
                                     bool includeInfiniteLife) {
  return DrawLevelGift(highPrizes, includeJackpot, includeCoins, includeLife, includeInfiniteLife);
}

Gift GiftManager::GetRandomPowerup() {
  const List<GiftType> kinds = UnlockedBoosts(questPrizes);
  return kinds.empty() ? nullptr : MakeShared<GiftReward>(QivRandom::pickRandom(kinds));
}

// An int as the first argument leads here, a bool or no argument to the level draw, so the type of
// that argument decides the odds.
Gift GiftManager::GetRandomGift(int weightage, bool includeJackpot, bool includeCoins, bool includeLife,
                                bool includeInfiniteLife, bool includePlusThreeBubbles) {
  List<GiftType> kinds;
  for (const GiftType gift : {ARROW, BOMB, COLORFUL, THUNDER_BUBBLE, FIREBALL, SNAKE}) {
    // A locked thunder bubble is skipped before it can change the weight, so the fireball and the
    // snake then keep the caller's value.
    if (!IsUnlocked(gift)) continue;
    // From the thunder bubble on the weight follows how many of them the player holds.
    if (gift == THUNDER_BUBBLE) weightage = Held(gift) < 4 ? 4 : 3;
    QivExtensions::AddN(kinds, gift, weightage);
  }
  if (includeLife && NeedsLives()) QivExtensions::AddN(kinds, LIFE, 5);
  if (includeCoins || kinds.empty()) QivExtensions::AddN(kinds, GEMS, 12);
  if (includeJackpot) kinds.push_back(JACKPOT);
  if (includeInfiniteLife) kinds.push_back(INFINITE_LIFE);
  if (includePlusThreeBubbles) kinds.push_back(PLUS_THREE_BUBBLES);
  return MakeShared<GiftReward>(QivRandom::pickRandom(kinds));
}

List<Gift> GiftManager::GetPaidSpinWheelParts(bool isPaidByVideo) {
  const auto part = [isPaidByVideo](GiftType gift, int video, int bought) {
    return MakeShared<GiftReward>(gift, isPaidByVideo ? video : bought, ReasonLabel::SpinWheel_Paid);
  };
  // The order is tied to the weights in GetPaidSpinWheelGift; move or add a part in both places.
  return {part(BOMB, 2, 10),
          part(COLORFUL, 2, 10),
          part(FIREBALL, 2, 10),
          part(ARROW, 1, 5),
          NeedsLives() ? part(INFINITE_LIFE, 30, 60) : part(GEMS, 50, 100),
          part(IsUnlocked(SNAKE) ? SNAKE : SPLASH, 1, 5),
          part(THUNDER_BUBBLE, 1, 5),
          part(JACKPOT, 1, 1)};
}

Gift GiftManager::GetPaidSpinWheelGift(bool isPaidByVideo) {
  // Each row adds up to 100, so the numbers are percentages: the jackpot has 1 in 100 for a video
  // and 2 in 100 for a bought spin.
  constexpr int videoWeights[] = {21, 21, 21, 10, 6, 10, 10, 1}, boughtWeights[] = {20, 20, 20, 10, 8, 10, 10, 2};
  const List<Gift> parts = GetPaidSpinWheelParts(isPaidByVideo);
  List<Gift> gifts;
  // The repeated entries share one record. Its Id differs from that of the same part in another
  // GetPaidSpinWheelParts call, so compare with IsSameValue.
  for (size_t i = 0; i < parts.size(); i++)
    QivExtensions::AddN(gifts, parts[i], (isPaidByVideo ? videoWeights : boughtWeights)[i]);
  return QivRandom::pickRandom(gifts);
}

Gift GiftManager::GetKeyRushReward() {
  const float drawn = Random::Value();
  // One number decides between all three, so 0.7 gives an arrow and 0.8 a bomb.
  const GiftType gift = drawn < 0.6f ? GEMS : drawn < 0.8f ? ARROW : BOMB;
  const int quantity = gift == GEMS ? 20 * Random::Range(3, 6) : 1;
  return MakeShared<GiftReward>(gift, quantity, ReasonLabel::KeyRushReward);
}

Gift GiftManager::GetDavaduzavReward(int quantity, ReasonLabel reasonLabel) {
  const GiftType kinds[] = {FREEZE, SUPER_BOMB, PARACHUTE, SHEILD, DOUBLE_KEY};
  return MakeShared<GiftReward>(QivRandom::pickRandom(kinds), quantity, reasonLabel);
}

int GiftManager::GetVideoRouletteReward() {
  List<Roulette> sections;
  // The default weights add up to 57, so GEM_FIFTY has one chance in 57.
  for (const auto& [section, weight] : VideoRewardWeightage) QivExtensions::AddN(sections, section, weight);
  return static_cast<int>(QivRandom::pickRandom(sections));
}

List<GiftManager::Gift> GiftManager::GetVideoQuestRewards(int currentLevel) {
  const auto gift = [](GiftType kind, int quantity) {
    return MakeShared<GiftReward>(kind, quantity, ReasonLabel::VideoQuestReward);
  };
  // Levels count from 0: 0 gives 40 gems, 1 gives 60, 2 gives the full set. A value outside that
  // range is treated like 0.
  if (currentLevel != 2) return {gift(GEMS, currentLevel == 1 ? 60 : 40)};
  return {gift(GEMS, 80), gift(LIFE, 1), gift(QivRandom::getRandomBool() ? BOMB : COLORFUL, 1)};
}
