/*
 * Holds the season's table of gifts and turns a tier's row into fresh reward records. Some gifts
 * carry a second kind for players further on. Which of the two is given depends on a level read
 * once and then kept, so that a tier shows and gives the same thing throughout a run.
 */
#include "passes/season/TP_Constants.h"

#include "passes/season/TundrelPassManager.h"
#include "rewards/ReasonLabel.h"
#include "text/TextStrings.h"

namespace {

struct TierGift {
  GiftType type;
  int quantity;
  // Defaults to the kind before it, so a plain entry such as {BOMB, 1} has no alternative and is
  // never swapped.
  GiftType laterType = type;  // for players who have come further
};

struct TierGifts {
  std::vector<TierGift> free, paid;
};

// Only the kind differs for later players, not the quantity: {SPLASH, 2} stands for 2 SPLASH or 2
// THUNDER_BUBBLE.
TierGift InPlaceThunderBubble(TierGift gift) { return {gift.type, gift.quantity, GiftType::THUNDER_BUBBLE}; }
TierGift InPlaceInfiniteThunderBubble(TierGift gift) {
  return {gift.type, gift.quantity, GiftType::INFINITE_THUNDER_BOOST};
}

// A row's place is its tier number, so inserting one shifts the gifts of all the tiers after it.
// An empty first list means that the tier has no free reward. The rows keep both kinds of a gift,
// and Rewards chooses between them.
const std::vector<TierGifts>& SeasonTiers() {
  using enum GiftType;
  // clang-format off
  static const std::vector<TierGifts> tiers = {
      /*  0 */ {{{INFINITE_LIFE, 30}}, {{SPLASH, 1}, {ARROW, 2}, {INFINITE_LIFE, TP_Constants::InfiniteLivesInMinutes}}},
      /*  1 */ {{{BOMB, 1}}, {{GEMS, 1000}}},
      /*  2 */ {{}, {{BOMB, 2}}},
      /*  3 */ {{{GEMS, 200}}, {{ARROW, 1}}},
      /*  4 */ {{}, {{FIREBALL, 2}, {BOMB, 2}}},
      /*  5 */ {{{INFINITE_SPLASH, 30}}, {{FIREBALL, 2}, {BOMB, 2}, InPlaceThunderBubble({SPLASH, 1})}},
      /*  6 */ {{{COLORFUL, 1}}, {{GEMS, 600}}},
      /*  7 */ {{}, {{BOMB, 2}}},
      /*  8 */ {{{COLORFUL, 1}}, {{SPLASH, 1}, {ARROW, 1}}},
      /*  9 */ {{}, {{INFINITE_SPLASH, 60}, {GEMS, 400}}},
      /* 10 */ {{{GEMS, 1000}}, {{ARROW, 1}, {SPLASH, 1}, InPlaceThunderBubble({SPLASH, 1}), {INFINITE_LIFE, 60}}},
      /* 11 */ {{}, {{COLORFUL, 2}}},
      /* 12 */ {{{ARROW, 1}, {BOMB, 1}}, {{BOMB, 3}}},
      /* 13 */ {{{FIREBALL, 1}}, {{ARROW, 1}, InPlaceThunderBubble({SPLASH, 2})}},
      /* 14 */ {{}, {{FIREBALL, 2}}},
      /* 15 */ {{{ARROW, 1}, {SPLASH, 1}, InPlaceThunderBubble({SPLASH, 1})}, {{BOMB, 1}, {COLORFUL, 1}, {FIREBALL, 1}, {SNAKE, 1}, {INFINITE_SPLASH, 60}}},
      /* 16 */ {{}, {{GEMS, 1000}}},
      /* 17 */ {{{ARROW, 1}}, {{SPLASH, 2}, {ARROW, 1}}},
      /* 18 */ {{}, {{COLORFUL, 1}, {SNAKE, 1}, {FIREBALL, 1}}},
      /* 19 */ {{}, {{ARROW, 2}}},
      /* 20 */ {{{BOMB, 1}, {COLORFUL, 1}, {FIREBALL, 1}, {SNAKE, 1}}, {{ARROW, 1}, {SPLASH, 1}, InPlaceThunderBubble({SPLASH, 1}), {INFINITE_LIFE, 60}}},
      /* 21 */ {{{FIREBALL, 1}, {COLORFUL, 1}}, {{BOMB, 2}, {COLORFUL, 1}}},
      /* 22 */ {{}, {{SNAKE, 3}}},
      /* 23 */ {{}, {{COLORFUL, 2}}},
      /* 24 */ {{}, {{FIREBALL, 2}}},
      /* 25 */ {{InPlaceInfiniteThunderBubble({INFINITE_SPLASH, 30})}, {{BOMB, 1}, {COLORFUL, 1}, {FIREBALL, 1}, {SNAKE, 1}, InPlaceInfiniteThunderBubble({INFINITE_SPLASH, 60})}},
      /* 26 */ {{}, {InPlaceThunderBubble({SPLASH, 2}), {BOMB, 1}}},
      /* 27 */ {{{BOMB, 1}, {COLORFUL, 1}, {FIREBALL, 1}}, {{SPLASH, 2}, InPlaceThunderBubble({SPLASH, 2})}},
      /* 28 */ {{}, {{ARROW, 2}, {SPLASH, 2}, InPlaceThunderBubble({SPLASH, 2}), {INFINITE_LIFE, 60}}},
      /* 29 */ {{{BOMB, 1}, {COLORFUL, 1}, {FIREBALL, 1}, {SNAKE, 1}, {INFINITE_LIFE, 30}}, {{BOMB, 1}, {COLORFUL, 1}, {FIREBALL, 1}, {SNAKE, 1}, InPlaceInfiniteThunderBubble({INFINITE_SPLASH, 60})}},
  };
  // clang-format on
  return tiers;
}

}  // namespace

// The tiers don't change their gifts while the game runs.
bool TP_Constants::GivesThunder() {
  static Static<std::optional<int>> startLevel;
  if (!*startLevel) *startLevel = static_cast<int>(TundrelPassManager::GetPassActiveLevel);
  // Levels 1 to 89 get the first kind, 90 and above the later one. A value below 1 counts with the
  // latter.
  return **startLevel < 1 || **startLevel >= 90;
}

List<Shared<GiftReward>> TP_Constants::Rewards(int tier, bool paid) {
  // A tier outside the table, such as 30 or -1, makes at() throw instead of reading past the end.
  const TierGifts& row = SeasonTiers().at(static_cast<size_t>(tier));
  List<Shared<GiftReward>> gifts;
  for (const TierGift& gift : paid ? row.paid : row.free) {
    // The level is asked for only when the gift has an alternative. Paid tier 13 gives 1 ARROW
    // either way, then 2 SPLASH, or 2 THUNDER_BUBBLE if GivesThunder.
    const GiftType type = gift.laterType != gift.type && GivesThunder() ? gift.laterType : gift.type;
    gifts.push_back(MakeShared<GiftReward>(type, gift.quantity, ReasonLabel::TundrelPassReward));
  }
  return gifts;
}

std::string TP_Constants::GetSeasonName(int monthId) {
  // Months 2 to 12 have their own text. Month 1 and anything out of range, such as 0 or 13, use
  // the text ending in 1.
  return TextStrings::Get("ID_TUNDREL_PASS_SEASON_NAME_" + std::to_string(monthId >= 2 && monthId <= 12 ? monthId : 1));
}
