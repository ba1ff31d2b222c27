/*
 * Checks which prizes can be drawn and how often, and that an awarded gift reaches the place where
 * its kind is counted. Draws are made repeatable by setting the next random values, so a whole
 * weighted list can be walked and its weights written out as text. The weights depend on the
 * level, the boosts held and the lives, so the order in which a test sets these up matters. Labels
 * and the stored form of a gift are checked at the end.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "engine/base/Random.h"
#include "engine/records/EnumNames.h"
#include "engine/records/Records.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"
#include "text/TextStrings.h"

namespace {

using Gift = GiftManager::Gift;
using enum GiftType;

class PrizesTest : public testing::Test {
 protected:
  static Ref<GiftManager> Hub() { return GiftManager::Instance(); }
  static void Unlock(int level) { LevelPlayerPrefs::SetMaxUnlockedLevel(level); }
  // Every place of the list from which is drawn, one after the other: "ARROW4 GEMS5".
  static std::string Weights(int places, const std::function<std::string()>& draw) {
    Dictionary<std::string, int> drawn;
    for (int i = 0; i < places; i++) {
      // Aims at the middle of each place, so that rounding can't slip into the next one: with 4
      // places the values are 0.125, 0.375, 0.625 and 0.875. The number of places must match the
      // sum of the weights, or the counts are not the weights.
      Random::Next({(i + 0.5) / places});
      const std::string prize = draw();
      drawn.Set(prize, drawn.Get(prize) + 1);
    }
    std::string text;
    // Prizes are written in the order in which they were first drawn, so an expected text depends
    // on the order of the list as well as on its weights.
    for (const auto& [prize, count] : drawn) text += (text.empty() ? "" : " ") + prize + ":" + std::to_string(count);
    return text;
  }
  static std::string Weights(int places, const std::function<Gift()>& draw) {
    // Adds the quantity to the name when it isn't 1, so the same kind in another amount is counted
    // as a prize of its own.
    return Weights(places, [&] {
      const Gift gift = draw();
      return EnumName(gift->type) + (gift->quantity == 1 ? "" : "*" + std::to_string(gift->quantity));
    });
  }

  Driver game{{.content = "tests/engine/data"}};
};

TEST_F(PrizesTest, WhatIsUnlockedAndScarceIsDrawnMoreOften) {
  Unlock(1);
  // At level 1 no boost is unlocked, so there is nothing to draw from and the result is null.
  EXPECT_FALSE(Hub()->GetRandomPowerup());
  EXPECT_EQ(Weights(6, [&] { return Hub()->GetSmallerLevelGift(true); }), "GEMS:5 JACKPOT:1");

  Unlock(1000);
  const auto give = [](BoostType boost, int count) {
    BoostManager::Instance()->AddBoost(boost, count, false, ReasonLabel::Testing, false, 0);
  };
  // Bombs and thunder bubbles are now held in stock. In lists where other boosts have 4 places,
  // these two have only 3.
  give(BoostType::Bomb, 6);
  give(BoostType::ThunderBubble, 10);
  ItemManager::Instance()->SpendLife(1);
  // Each number of places is the sum of the weights beside it, for example 4 + 3 + 4 + 4 + 4 + 3 +
  // 5 = 27. When a weight changes, both must be changed.
  const struct {
    int places;
    std::function<Gift()> draw;
    std::string weights;
  } cases[] = {
      {27, [&] { return Hub()->GetRandomGift(); }, "ARROW:4 BOMB:3 COLORFUL:4 FIREBALL:4 SNAKE:4 LIFE:3 GEMS:5"},
      {28, [&] { return Hub()->GetSmallerLevelGift(true); },
       "ARROW:4 BOMB:3 COLORFUL:4 FIREBALL:4 SPLASH:4 LIFE:3 GEMS:5 JACKPOT:1"},
      {26, [&] { return Hub()->GetMediumLevelGift(); },
       "ARROW:4 BOMB:3 THUNDER_BUBBLE:3 FIREBALL:4 SPLASH:4 LIFE:3 GEMS:5"},
      {18, [&] { return Hub()->GetHigherLevelGift(false, false, false); },
       "ARROW:4 BOMB:3 COLORFUL:4 THUNDER_BUBBLE:3 SNAKE:4"},
      {19, [&] { return Hub()->GetRandomPowerup(); }, "ARROW:4 BOMB:3 COLORFUL:4 FIREBALL:4 SNAKE:4"},
      {19, [&] { return Hub()->GetRandomGift(1, false, false, true, true, true); },
       "ARROW:1 BOMB:1 COLORFUL:1 THUNDER_BUBBLE:3 FIREBALL:3 SNAKE:3 LIFE:5 INFINITE_LIFE:1 PLUS_THREE_BUBBLES:1"},
      {100, [&] { return Hub()->GetPaidSpinWheelGift(true); },
       "BOMB*2:21 COLORFUL*2:21 FIREBALL*2:21 ARROW:10 INFINITE_LIFE*30:6 SNAKE:10 THUNDER_BUBBLE:10 JACKPOT:1"},
      {100, [&] { return Hub()->GetPaidSpinWheelGift(false); },
       "BOMB*10:20 COLORFUL*10:20 FIREBALL*10:20 ARROW*5:10 INFINITE_LIFE*60:8 SNAKE*5:10 THUNDER_BUBBLE*5:10 "
       "JACKPOT:2"},
      {5, [&] { return Hub()->GetDavaduzavReward(); }, "FREEZE:1 SUPER_BOMB:1 PARACHUTE:1 SHEILD:1 DOUBLE_KEY:1"},
  };
  for (const auto& [places, draw, weights] : cases) EXPECT_EQ(Weights(places, draw), weights);
  // The roulette gives the number of a field and not a gift, so equal prizes on the left and the
  // right are counted apart.
  EXPECT_EQ(Weights(57, [&] { return EnumName(static_cast<Roulette>(Hub()->GetVideoRouletteReward())); }),
            "GEM_THREE_LEFT:13 GEM_THREE_RIGHT:13 GEM_FOUR_LEFT:7 GEM_FOUR_RIGHT:7 GEM_FIVE_LEFT:4 GEM_FIVE_RIGHT:4 "
            "GEM_TWO:8 GEM_FIFTY:1");
}

TEST_F(PrizesTest, KeysAndVideosGiveGemsAndBoosts) {
  // The first value picks the kind and, for gems, the second picks the amount: 0.59 gives gems,
  // then 0.1 makes it 60 and 0.9 makes it 100. The step from arrow to bomb lies between 0.79 and
  // 0.81.
  const std::pair<std::vector<double>, std::string> keys[] = {{{0.59, 0.1}, "[GEMS:60:KeyRushReward]"},
                                                              {{0.59, 0.9}, "[GEMS:100:KeyRushReward]"},
                                                              {{0.79}, "[ARROW:1:KeyRushReward]"},
                                                              {{0.81}, "[BOMB:1:KeyRushReward]"}};
  for (const auto& [chance, gift] : keys) {
    Random::Next(chance);
    EXPECT_EQ(Hub()->GetKeyRushReward()->ToText(), gift);
  }
  // Video 2 brings two more gifts besides its gems. Number 5 is past the rising amounts and gets
  // 40 like video 0.
  for (const auto& [video, gems] : {std::pair{0, 40}, {1, 60}, {2, 80}, {5, 40}}) {
    const auto prize = Hub()->GetVideoQuestRewards(video);
    EXPECT_EQ(prize[0]->ToText(), "[GEMS:" + std::to_string(gems) + ":VideoQuestReward]");
    EXPECT_EQ(prize.size(), video == 2 ? 3u : 1u);
  }
}

TEST_F(PrizesTest, EveryKindReachesItsOwner) {
  // Books without a flight, so the balance can be read straight after the call.
  const auto award = [](GiftType type, int quantity) {
    Hub()->AwardGiftImmediately(MakeShared<GiftReward>(type, quantity, ReasonLabel::Testing));
  };
  // The two enums don't share all their names: COLORFUL is booked as Magic and DOUBLE_KEY as
  // DoubleCollectiable.
  const std::pair<GiftType, BoostType> boosts[] = {{BOMB, BoostType::Bomb},
                                                   {COLORFUL, BoostType::Magic},
                                                   {ARROW, BoostType::Arrow},
                                                   {FIREBALL, BoostType::Fireball},
                                                   {SNAKE, BoostType::Snake},
                                                   {SPLASH, BoostType::Splash},
                                                   {THUNDER_BUBBLE, BoostType::ThunderBubble},
                                                   {FREEZE, BoostType::Freeze},
                                                   {SUPER_BOMB, BoostType::SuperBomb},
                                                   {PARACHUTE, BoostType::Parachute},
                                                   {SHEILD, BoostType::Sheild},
                                                   {DOUBLE_KEY, BoostType::DoubleCollectiable}};
  for (const auto& [type, boost] : boosts) {
    const int before = BoostManager::Instance()->GetBoostCount(boost);
    award(type, 3);
    EXPECT_EQ(BoostManager::Instance()->GetBoostCount(boost), before + 3) << EnumName(type);
  }
  const std::pair<GiftType, BoostType> timed[] = {{INFINITE_SPLASH, BoostType::Infinite_Splash},
                                                  {INFINITE_THUNDER_BOOST, BoostType::Infinite_ThunderBubble},
                                                  {INFINITE_ARROW, BoostType::Infinite_Arrow},
                                                  {INFINITE_DOUBLE_SCORE, BoostType::Infinite_DoubleScore},
                                                  {INFINITE_PLUS_THREE_BUBBLES, BoostType::Infinite_Plus_Three_Bubbles},
                                                  {INFINITE_PLUS_FIVE_BUBBLES, BoostType::Infinite_Plus_Five_Bubbles}};
  for (const auto& [type, boost] : timed) {
    award(type, 30);
    const double left = BoostManager::Instance()->GetTimeRemainingForInfiniteBoost(boost).TotalMinutes();
    // The quantity of a timed gift is in minutes. The tolerance of 0.1, or 6 seconds, covers the
    // time that passes between the award and the reading.
    EXPECT_NEAR(left, 30, 0.1) << EnumName(type);
  }
  award(INFINITE_LIFE, 30);
  EXPECT_TRUE(ItemManager::Instance()->HasInfiniteLife());
  award(PLUS_TEN_BUBBLES, 2);
  EXPECT_EQ(*ItemManager::PLUS_TEN_BUBBLES, 2);

  // Called to take out what has been logged so far, so that the searches below see only the lines
  // of these awards.
  game.ReadLog();
  award(SNOWBALL, 4);
  EXPECT_EQ(game.ReadLog().find("Invalid gift"), std::string::npos);
  // A jackpot can be drawn but not awarded like this, so it is logged as invalid. The snowball
  // before it is accepted without such a line.
  award(JACKPOT, 1);
  EXPECT_NE(game.ReadLog().find("Invalid gift: [JACKPOT:1:Testing]"), std::string::npos);
}

TEST(GiftRewardTest, GiftsAreLabelledAndStored) {
  Driver game;
  TextStrings::Instance();
  // Timed gifts are labelled in hours and minutes: 150 becomes "2 hr 30 min". With only one of the
  // two parts, the space at the edge stays in the label. Zero gives an empty label, and the pass
  // label is empty for timed gifts.
  const struct {
    GiftType type;
    int quantity;
    std::string label, passLabel;
  } cases[] = {{GEMS, 1, "1", "1"},
               {GEMS, 0, "", ""},
               {INFINITE_LIFE, 150, "2 hr 30 min", ""},
               {INFINITE_ARROW, 120, "2 hr ", ""},
               {INFINITE_PLUS_FIVE_BUBBLES, 45, " 45 min", ""},
               {INFINITE_SPLASH, 0, "", ""}};
  for (const auto& [type, quantity, label, passLabel] : cases) {
    EXPECT_EQ(GiftReward(type, quantity).GetRewardText(), label);
    EXPECT_EQ(GiftReward(type, quantity).GetRewardText(true), passLabel);
  }
  // The text has neither an Id nor a reason. Reading it fills in a new Id and reason 0, and both
  // are written out again.
  const auto read = Records::FromText<Gift>(R"({"type":1,"quantity":60})");
  EXPECT_EQ(Records::ToText(read), R"({"Id":")" + read->Id + R"(","type":1,"quantity":60,"reason":0})");
  // Two gifts of the same type and amount still have different Ids, so they can be told apart.
  EXPECT_NE(read->Id, GiftReward(GEMS, 60).Id);
  // A type without a name is written as its number. Quantity and reason fall back to 1 and Unknown
  // when they aren't given.
  EXPECT_EQ(GiftReward(static_cast<GiftType>(5)).ToText(), "[5:1:Unknown]");
}

}  // namespace
