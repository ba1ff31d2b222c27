#pragma once

#include <array>
#include <optional>

#include "core/QivSingleton.h"
#include "rewards/GiftReward.h"
#include "rewards/Roulette.h"

class AudioClip;
class Sprite;
enum class CupidIslandGiftType;

// Whatever the player is given passes through here. In a scene that can show it, and while time runs normally, a gift
// flies to its counter and is booked when it arrives; else it is booked at once. Either way onAwarded runs once, after
// everything is booked. A prize that is won some time before it sets off belongs in OwedGifts until then. Nothing in
// the game calls GiveTourneyGift or GiveGiftInSequence yet.
class GiftManager : public QivSingleton<GiftManager> {
 public:
  using GiftType = ::GiftType;
  using GiftReward = ::GiftReward;
  using Gift = Shared<GiftReward>;
  using Place = std::optional<Vector3>;  // in the world

  // Boosts that must be unlocked before they are offered.
  std::array<GiftType, 4> giftBooster{GiftType::BOMB, GiftType::THUNDER_BUBBLE, GiftType::FIREBALL, GiftType::COLORFUL};
  Dictionary<Roulette, int> VideoRewardWeightage{{Roulette::GEM_THREE_LEFT, 13}, {Roulette::GEM_THREE_RIGHT, 13},
                                                 {Roulette::GEM_FOUR_LEFT, 7},   {Roulette::GEM_FOUR_RIGHT, 7},
                                                 {Roulette::GEM_FIVE_LEFT, 4},   {Roulette::GEM_FIVE_RIGHT, 4},
                                                 {Roulette::GEM_TWO, 8},         {Roulette::GEM_FIFTY, 1}};

  void GiveGift(Gift gift, Place initialPos = {}, Action<> onAwarded = {}, Ref<AudioClip> rewardSound = {},
                bool isPremium = false);
  // One of a tournament's set; onAwarded follows the last.
  void GiveTourneyGift(Gift gift, bool isLastReward, Place initialPos = {}, Action<> onAwarded = {});
  void GiveTundrelPassGift(Gift gift, Place initialPos = {}, Action<> onAwarded = {});
  void GiveGifts(List<Gift> gifts, Action<> onAwarded = {}, bool isPremium = false);
  // One after the other through the middle of the screen; with a delay each starts so many seconds after the last.
  void GiveGiftInSequence(List<Gift> gifts, Place initialPos = {}, bool highLight = false,
                          std::optional<float> delayInSeq = {}, Action<> onAwarded = {});
  // All together, after they have gathered in rows.
  void GiveGiftsInBurst(List<Gift> gifts, Place initialPos = {}, Action<> onAwarded = {}, Place secPos = {});
  // To the bar of the island's board, which keeps them until it is left.
  void GiveCupidIslandGift(Gift gift, Place initialPos, Action<> onAwarded);
  void GiveCupidIslandGifts(List<Gift> gifts, CupidIslandGiftType type, Place initialPos, Action<> onAwarded);
  void AddGems(int gems, ReasonLabel label, Place initialPos = {});
  void AddLife(int life, ReasonLabel label);
  // Not all kinds are the player's to have: TIMER and LEVELS only say how a challenge is won.
  static bool CanGive(GiftType type);
  // Books the gift.
  void AwardGiftImmediately(const Gift& gift);
  // What a gift comes as: lives that find all lives there are endless ones for some minutes.
  static Gift Fitting(const Gift& gift);

  // Draws. They award nothing, and who draws sets quantity and reason.
  Gift GetRandomGift(bool includeJackpot = false, bool includeCoins = true, bool includeLife = true,
                     bool includeInfiniteLife = false);
  Gift GetRandomGift(int weightage, bool includeJackpot = false, bool includeCoins = true, bool includeLife = true,
                     bool includeInfiniteLife = false, bool includePlusThreeBubbles = false);
  Gift GetSmallerLevelGift(bool includeJackpot = false, bool includeCoins = true, bool includeLife = true,
                           bool includeInfiniteLife = false);
  Gift GetMediumLevelGift(bool includeJackpot = false, bool includeCoins = true, bool includeLife = true,
                          bool includeInfiniteLife = false);
  Gift GetHigherLevelGift(bool includeJackpot = false, bool includeCoins = true, bool includeLife = true,
                          bool includeInfiniteLife = false);
  Gift GetRandomPowerup();  // none before the first boost is unlocked
  // Of the wheel whose spins cost money or a video; a bought one gives more.
  Gift GetPaidSpinWheelGift(bool isPaidByVideo);
  List<Gift> GetPaidSpinWheelParts(bool isPaidByVideo);  // all of them, in their order on it
  Gift GetKeyRushReward();
  Gift GetDavaduzavReward(int quantity = 1, ReasonLabel reasonLabel = ReasonLabel{});
  int GetVideoRouletteReward();  // a Roulette section
  // For the first, second or third video of the video quest.
  List<Gift> GetVideoQuestRewards(int currentLevel);

  Ref<Sprite> GetGiftIcon(GiftType gift);
  Ref<Sprite> GetCupidGiftIcon(GiftType gift);

 private:
  void AwardAll(const List<Gift>& gifts, const Action<>& onAwarded);
};
