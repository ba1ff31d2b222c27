/*
 * Climbs a ladder of reward boxes, some free and some paid for in the local store, and checks the
 * tier that is stored after each. OpenAt starts an event at a chosen tier, and Claim opens the
 * current box and waits until both the stored tier and the owed gifts are settled. The tests cover
 * who gets the event, how it ends and a payment that arrives late; the flows at the end compare
 * the gain of single boxes.
 */
#include <gtest/gtest.h>

#include "Interruptions.h"
#include "config/LevelPlayerPrefs.h"
#include "core/storage/QivPlayerPrefs.h"
#include "core/time/QivEventManager.h"
#include "economy/ItemManager.h"
#include "economy/shop/SeasonalPackManager.h"
#include "events/treasure/ET_Box.h"
#include "events/treasure/ET_UI.h"
#include "events/treasure/EndlessTreasureManager.h"
#include "monetization/store/BillingManager.h"
#include "rewards/OwedGifts.h"
#include "services/Services.h"
#include "services/store/LocalStore.h"

namespace {

using Treasure = EndlessTreasureManager;

// Looked up anew on each call, because the popup goes away with its event; the tests take an empty
// result as closed.
Ref<ET_UI> Ladder(Player& game) { return game.Get<ET_UI>("EndlessTreasurePopUp"); }

// Reads from storage and not from the running manager. Without a record it gives 0, which also
// differs from the tier that Claim waits to see changed.
int StoredTier() {
  StoredRecord<ET_Data> stored{Treasure::PP_ET_DATA};
  stored.Load();
  return stored ? stored->CurrentTier : 0;
}

void OpenAt(Player& game, int tier) {
  game.RunUntil(BillingManager::IsBillingConnected);
  game.CloseGreetings();
  Treasure::Instance()->StartNewEvent();
  // Set before Announce, so that the popup is built with this tier's boxes.
  Treasure::Instance()->localData->CurrentTier = tier;
  Treasure::Announce();
  game.Run(1.2);
}

void Claim(Player& game) {
  const int tier = StoredTier();
  game.Tap(*Ladder(game)->currentTierBox->unlockedBtn);
  // The tier moves on and the gifts are paid separately, so both are waited for.
  game.RunUntil([tier] { return StoredTier() != tier && OwedGifts::All().empty(); });
  game.Run(1.5);
}

TEST(TreasureTest, GreetsWhoHasSeenTheWelcomePackAndADoubleTapOpensOneBox) {
  Player game;
  game.LetGreet("treasure");
  game.WaitForTitle();
  SeasonalPackManager::SetPackSeen(PackType::WELCOME);
  game.OpenMap(24);
  game.RunUntil([] { return Treasure::IsRunning(); });
  game.Run(1.2);
  Claim(game);
  Claim(game);
  const Ref<ET_Box> third = Ladder(game)->currentTierBox;
  // Two clicks with no step between them may count once: two claims and this one lead from tier 1
  // to 4, not to 5.
  third->OnClaimBtnClick();
  third->OnClaimBtnClick();
  game.Run(6);
  EXPECT_EQ(StoredTier(), 4);
  // An opened box is used again at the end of the row. With tier 4 current it is the second locked
  // one, so it shows box 6.
  EXPECT_EQ(Ladder(game)->lockedTierBox2, third);
  EXPECT_EQ(third->rewardData, &ET_Constants::Box(6));
  game.Tap("EndlessTreasurePopUp/Panel/Close");
  game.TapWhenShown("Right/Treasure");
  game.MoveDate(TimeSpan::FromDays(2));
  game.Run(2);
  EXPECT_FALSE(Ladder(game));
  EXPECT_FALSE(game.Find("Right/Treasure")->IsActive());
}

TEST(TreasureTest, StartsForThoseWhoHaveNotBoughtLately) {
  Player game;
  game.LetGreet("treasure");
  game.OpenMap(12);
  const struct {
    int level;
    bool isPackSeen;
    double daysSincePurchase;
    bool starts;
  } cases[] = {{22, false, 0, false},
               {21, true, 0, false},
               {22, true, 0, true},
               {22, true, 15.9, false},
               {22, true, 16.1, true}};
  for (const auto& row : cases) {
    LevelPlayerPrefs::SetMaxUnlockedLevel(row.level);
    if (row.isPackSeen) SeasonalPackManager::SetPackSeen(PackType::WELCOME);
    Treasure::HasEndlessIap = row.daysSincePurchase > 0;
    QivPlayerPrefs::SetDate(Treasure::PP_ET_LAST_IAP_DATE, Treasure::Now().AddDays(-row.daysSincePurchase));
    EXPECT_EQ(Treasure::Instance()->CanStartNewEvent(), row.starts) << row.level << " " << row.daysSincePurchase;
  }
}

TEST(TreasureTest, TheLadderRunsOutAndRestsForAWeek) {
  Player game;
  game.OpenMap(12);
  OpenAt(game, 23);
  // Three tiers are left from 23 on, and the boxes are not refilled at the end, so one fewer is
  // shown after each claim.
  for (const int boxes : {3, 2, 1}) {
    EXPECT_EQ(Ladder(game)->gameObject->GetAllBelow<ET_Box>().Count(), boxes);
    Claim(game);
  }
  EXPECT_FALSE(Ladder(game));
  EXPECT_NEAR(QivEventManager::Instance()->GetTimeRemaining(Treasure::EVENT_READY_KEY).TotalHours(), 168, 0.1);
}

TEST(TreasureTest, ABoxThatIsPaidInTheNextRunOpens) {
  Player game;
  game.OpenMap(12);
  OpenAt(game, 7);
  const int coins = ItemManager::Gems;
  // The store takes the order but holds the payment back, so the box can't open in this run.
  Service<Store>::As<LocalStore>()->settings.payment = LocalStore::Payment::Deferred;
  game.Tap(*Ladder(game)->currentTierBox->unlockedBtn);
  game.Run(1);
  game.Restart();
  game.WaitForTitle();
  game.RunUntil(BillingManager::IsBillingConnected);
  // The payment arrives on the title screen. The tier has to move on there, while the gifts are
  // waited for on the map.
  Service<Store>::As<LocalStore>()->PayDeferred();
  game.RunUntil([] { return StoredTier() == 8; });
  game.GoToMap();
  game.RunUntil([] { return OwedGifts::All().empty(); });
  EXPECT_EQ(*ItemManager::Gems, coins + 3000);
  EXPECT_TRUE(Treasure::HasEndlessIap);
}

// The lambdas hold the tier by value, since they run after this function has returned. Boxes above
// tier 4 are interrupted by kills only.
Flow BoxFlow(int tier, const std::string& gain) {
  return {.name = "Box" + std::to_string(tier),
          .open = [tier](Player& game) { OpenAt(game, tier); },
          .play = Claim,
          .gain = gain,
          .record = [] { return std::to_string(StoredTier()); },
          .killsOnly = tier > 4};
}

INTERRUPT(Treasure, BoxFlow(1, "Bomb +1, Fireball +1"), BoxFlow(4, "Bomb +3, Fireball +3, Magic +3, coins +1500"),
          BoxFlow(7, "Bomb +3, Fireball +3, Magic +3, coins +3000"),
          BoxFlow(12, "Bomb +4, Fireball +4, Magic +4, coins +4000"),
          BoxFlow(16, "Bomb +3, Fireball +3, Magic +3, coins +1500"),
          BoxFlow(22, "Bomb +4, Fireball +3, Magic +3, coins +3500"));

}  // namespace
