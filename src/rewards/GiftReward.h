#pragma once

#include <cstdint>

#include "engine/base/Random.h"

// What can be won or given. The numbers are stored and sent.
enum class GiftType {
  JACKPOT,
  GEMS,
  LIFE,
  BOMB,
  COLORFUL,
  ARROW = 6,
  FIREBALL = 9,
  SNAKE,
  DAVADUZAV_TICKET = 12,
  FREEZE = 14,
  SUPER_BOMB,
  PARACHUTE,
  SHEILD,
  DOUBLE_KEY,
  INFINITE_LIFE,
  INFINITE_SPLASH,
  INFINITE_THUNDER_BOOST,
  INFINITE_ARROW,
  SPLASH,
  THUNDER_BUBBLE,
  PLUS_THREE_BUBBLES,
  PIGGY_GEMS,
  INFINITE_DOUBLE_SCORE,
  INFINITE_PLUS_THREE_BUBBLES,
  INFINITE_PLUS_FIVE_BUBBLES,
  SNOWBALL,
  PLUS_TEN_BUBBLES,
  UNKNOWN = 100,
  TIMER,
  LEVELS
};

enum class ReasonLabel;

// A gift on its way to the player. Lists share their records, and each record has an identity of its own.
struct GiftReward {
  static void Describe(Members<GiftReward>& members);
  GiftReward() = default;
  explicit GiftReward(GiftType type, int32_t quantity = 1, ReasonLabel reason = ReasonLabel{})
      : type(type), quantity(quantity), reason(reason) {}

  std::string Id = Random::Guid();
  GiftType type = GiftType::UNKNOWN;
  int32_t quantity = 1;  // minutes for the timed kinds
  ReasonLabel reason = ReasonLabel{};
  bool isOwed = false;  // it was added to OwedGifts, and counts only while it is there

  bool IsSameValue(const GiftReward& other) const { return type == other.type && quantity == other.quantity; }
  std::string ToText() const;  // "[GEMS:60:LocalGift]"
  // What stands under a flying gift: "3", or "2 hr 30 min" of a timed kind.
  std::string GetRewardText() const;
  // The gifts of the season's pass show no times.
  std::string GetRewardText(bool isTundrelPaddEffect) const;
};
