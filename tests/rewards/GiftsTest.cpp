/*
 * Follows gifts from the hub to the purse: they fly across the map, are booked when they land and
 * then report back. Gifts in flight are also kept in storage, so that a game that is killed can
 * pay them at the next start, and the tests check that this happens exactly once. GiftManager
 * takes the orders, GiftUI shows the flight and blocks input meanwhile, and ItemManager and
 * BoostManager hold what was booked. The tests compare balances before and after, since earlier
 * gifts stay in the purse.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "PlayedMap.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Time.h"
#include "rewards/GiftManager.h"
#include "rewards/GiftUI.h"
#include "rewards/MoveMe.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"
#include "ui/texts/QivText.h"

namespace {

using Gift = GiftManager::Gift;
using enum GiftType;

Gift Make(GiftType type, int quantity = 1, ReasonLabel reason = ReasonLabel::Testing) {
  return MakeShared<GiftReward>(type, quantity, reason);
}

class GiftsTest : public testing::Test {
 protected:
  void SetUp() override { game.GoToMap(); }
  static Ref<GiftManager> Hub() { return GiftManager::Instance(); }
  static int Gems() { return ItemManager::Gems; }
  static int Held(BoostType boost) { return BoostManager::Instance()->GetBoostCount(boost); }
  bool IsBlocked() { return game.Find("Gifts/Layover")->IsActive(); }
  // Gives an item that is in the air, or null when nothing flies.
  Ref<MoveMe> Flying() { return GiftUI::Instance()->gameObject->GetBelow<MoveMe>(); }

  PlayedMap game;
};

TEST_F(GiftsTest, AGiftIsBookedWhenItLands) {
  const int before = Gems();
  int booked = 0;
  // The balance is read inside the callback, which shows that the gems are already booked when the
  // caller is told.
  Hub()->GiveGift(Make(GEMS, 60, ReasonLabel::LocalGift), Vector3(-1, -2, 0), [&] { booked = Gems() - before; });
  game.Run(1);
  EXPECT_TRUE(IsBlocked());
  EXPECT_TRUE(game.Get<Canvas>("Top Bar/Counters")->overrideSorting);
  EXPECT_EQ(Gems(), before);
  const Ref<MoveMe> item = Flying();
  const Vector3 target = game.Find("Counters/Gems/Icon")->Position();
  Vector3 last;
  game.RunUntil([&] {
    // The item is destroyed when it lands, so its last place is noted on each round while it still
    // exists.
    if (item) last = item->gameObject->Position();
    return Gems() > before;
  });
  EXPECT_LT((last - target).Length(), 0.2f);
  EXPECT_EQ(booked, 60);
  EXPECT_FALSE(IsBlocked());
  game.Run(2);
  // The counters are lifted above the other canvases for the flight and go back only some time
  // after the landing.
  EXPECT_FALSE(game.Get<Canvas>("Top Bar/Counters")->overrideSorting);
  EXPECT_FALSE(Flying());
  // First gifts are remembered for each reason, so one for LocalGift leaves QuestGift untouched.
  EXPECT_FALSE(GiftUI::IsFirstGift(ReasonLabel::LocalGift));
  EXPECT_TRUE(GiftUI::IsFirstGift(ReasonLabel::QuestGift));
}

TEST_F(GiftsTest, GiftsAreBookedAtOnceWhileADialogStopsTime) {
  const int before = Gems();
  int told = 0;
  // With time stopped nothing could fly, so the gifts are booked inside the call itself. That is
  // why no time is run before the checks.
  Time::SetScale(0);
  Hub()->GiveGifts({Make(GEMS, 5), Make(BOMB, 2), Make(PLUS_THREE_BUBBLES, 3), Make(PLUS_THREE_BUBBLES, 5)},
                   [&] { told++; });
  EXPECT_EQ(told, 1);
  EXPECT_EQ(Gems(), before + 5);
  EXPECT_EQ(Held(BoostType::Bomb), 2);
  // Both gifts of bubbles add up by quantity: 3 + 5 = 8.
  EXPECT_EQ(*ItemManager::PLUS_BUBBLES, 8);
  EXPECT_FALSE(Flying());
}

TEST_F(GiftsTest, AnErrorInWhoListensToThePurseLeavesNothingBlocked) {
  // Throws in the middle of booking. The landing must still release the screen and tell the
  // caller, or the game would stay blocked.
  ItemManager::GemsChanged->Add([] { throw std::runtime_error("a counter is missing"); });
  bool isTold = false;
  Hub()->GiveGift(Make(GEMS, 60), Vector3(), [&] { isTold = true; });
  game.RunUntil([&] { return isTold; });
  EXPECT_FALSE(IsBlocked());
}

// What the device keeps at any moment is all that a killed game leaves.
TEST(KilledGameTest, TheMapGivesWhatWasFlyingOnce) {
  const TestFolder played, left;
  int gems = 0;
  {
    PlayedMap game({.data = played.Path()});
    game.GoToMap();
    gems = ItemManager::Gems;
    GiftManager::Instance()->GiveGifts({Make(GEMS, 60), Make(BOMB, 2), Make(GEMS, 7)});
    game.Run(1);
    // Copies the storage while the gifts are in the air, as a game killed at this moment would
    // leave it. The first game then goes on and books 60 + 7 = 67 gems in its own folder.
    std::filesystem::copy(played.Path(), left.Path(), std::filesystem::copy_options::recursive);
    game.Run(1);
    EXPECT_EQ(*ItemManager::Gems, gems + 67);
  }
  PlayedMap game({.data = left.Path()});
  game.GoToMap();
  // Nothing has been booked in the copy yet. The owed gifts are paid after arriving on the map.
  EXPECT_EQ(*ItemManager::Gems, gems);
  game.Run(3);
  EXPECT_EQ(*ItemManager::Gems, gems + 67);
  EXPECT_EQ(BoostManager::Instance()->GetBoostCount(BoostType::Bomb), 2);
  // Paying must also clear the stored gifts, or this start would pay them again.
  game.Restart();
  game.GoToMap();
  game.Run(3);
  EXPECT_EQ(*ItemManager::Gems, gems + 67);
}

TEST_F(GiftsTest, WhatIsOwedIsPaidOnceWhoeverGivesIt) {
  const int before = Gems();
  const Gift prize = Make(GEMS, 60);
  OwedGifts::Add({prize});
  Hub()->GiveGift(Make(GEMS, 5));  // still flies when the arrival begins to pay
  game.RunUntil([&] { return Gems() == before + 65; });
  bool isTold = false;
  // The same gift object has been paid from the owed ones already. Giving it again books nothing,
  // but the caller is still told.
  Hub()->GiveGift(prize, {}, [&] { isTold = true; });
  game.RunUntil([&] { return isTold; });
  EXPECT_EQ(Gems(), before + 65);
}

TEST_F(GiftsTest, LivesThatFindNoRoomFlyAsTheTimeThatTheyBring) {
  ItemManager::Instance()->FullLife();
  Hub()->GiveGiftsInBurst({Make(LIFE, 3)});
  game.Run(1);
  // Lives are full, so 3 lives are shown as 15 minutes of infinite life, 5 for each.
  EXPECT_EQ(Flying()->counter->Get(), Make(INFINITE_LIFE, 15)->GetRewardText());
}

TEST_F(GiftsTest, SeveralGiftsFlyInEveryFormation) {
  // Snowballs can't be shown here.
  const List<Gift> gifts = {Make(SNOWBALL), Make(GEMS, 10), Make(BOMB), Make(INFINITE_LIFE, 30), Make(SNOWBALL)};
  const struct {
    const char* name;
    std::function<void(Action<>)> give;
  } cases[] = {
      {"fan", [&](Action<> then) { Hub()->GiveGifts(gifts, then); }},
      {"burst", [&](Action<> then) { Hub()->GiveGiftsInBurst(gifts, Vector3(0, -2, 0), then); }},
      {"sequence", [&](Action<> then) { Hub()->GiveGiftInSequence(gifts, {}, true, {}, then); }},
      {"quick sequence", [&](Action<> then) { Hub()->GiveGiftInSequence(gifts, {}, true, 0.3f, then); }},
      {"tournament",
       [&](Action<> then) {
         // Both calls get the same callback, yet it may come only once, when both gifts have been
         // booked.
         Hub()->GiveTourneyGift(gifts[1], false, {}, then);
         Hub()->GiveTourneyGift(gifts[2], true, {}, then);
       }},
      {"slow sequence", [&](Action<> then) { Hub()->GiveGiftInSequence(gifts, {}, true, 5, then); }},
  };
  for (const auto& [name, give] : cases) {
    SCOPED_TRACE(name);
    // Read anew for each formation, because the gifts of the earlier ones stay booked.
    const int gems = Gems(), bombs = Held(BoostType::Bomb);
    int told = 0;
    give([&] {
      told++;
      EXPECT_EQ(Gems(), gems + 10);
      EXPECT_EQ(Held(BoostType::Bomb), bombs + 1);
    });
    // Long enough for the slow sequence, too, so that a second callback would be counted.
    game.Run(30);
    EXPECT_EQ(told, 1);
    EXPECT_FALSE(IsBlocked());
    // An entry left here would be paid once more at the next start.
    EXPECT_EQ(Preferences::GetText(GiftUI::PP_KEY_PENDING_GIFTS), "[]");
  }
}

}  // namespace
