/*
 * Taps Rate in the rating dialog, lets time pass before and during the stay outside the game, and
 * checks whether the player is paid, told off or left alone. MoveDate before Pause is the time
 * until the player leaves, and MoveDate between Pause and Resume is the time away. The last test
 * comes back after days instead and puts the dialog off with Later.
 */
#include "social/RateDialog.h"

#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "economy/ItemManager.h"
#include "services/rating/LocalRatingPrompt.h"
#include "ui/panels/QivToast.h"

namespace {

TEST(RateDialogTest, CoinsAreForThoseWhoTakeTheTimeToRate) {
  // The rows run in order on one game and share its state. Rows three and five have the same
  // times, 3 s and 12 s, but the first of them pays 100 and the other nothing, as the reward was
  // given already. Don't reorder them.
  const struct {
    int secondsToLeave, secondsAway, coins;
    bool staysOpen, isToldOff;
  } cases[] = {{9, 30, 0, true, false},
               {3, 5, 0, true, true},
               {3, 12, 100, false, false},
               {3, 5, 0, true, true},
               {3, 12, 0, false, false}};
  PlayedMap game;
  game.OpenMap(12);
  game.Run(1);
  const auto prompt = Service<RatingPrompt>::As<LocalRatingPrompt>();
  for (const auto& [secondsToLeave, secondsAway, coins, staysOpen, isToldOff] : cases) {
    SCOPED_TRACE(secondsToLeave + secondsAway);
    const int before = ItemManager::Gems;
    RateDialog::Instance()->Prompt();
    game.Run(1);
    game.Tap("RateUI/Panel/Rate");
    EXPECT_EQ(prompt->Calls().back().name, "OpenStorePage");
    game.MoveDate(TimeSpan::FromSeconds(secondsToLeave));
    game.Pause();
    game.MoveDate(TimeSpan::FromSeconds(secondsAway));
    game.Resume();
    game.Run(1);
    EXPECT_EQ(QivToast::Instance()->IsVisible(), isToldOff);
    EXPECT_EQ(game.CanTap("RateUI/Panel/Rate"), staysOpen);
    // A dialog that stayed open must be put away, or the next row would start with it on the
    // screen.
    if (staysOpen) game.Tap("RateUI/Panel/Later");
    if (coins > 0) game.PressBack();  // the thanks
    game.Run(10);
    EXPECT_EQ(*ItemManager::Gems, before + coins);
  }
  EXPECT_TRUE(prompt->IsRated());
}

TEST(RateDialogTest, AGameThatThePhoneEndsMeanwhilePaysAtTheNextStart) {
  // Being away for 5 s pays nothing and 60 s pay 100, although the process that opened the store
  // page is gone. The time of leaving must therefore outlive the kill.
  for (const auto& [secondsAway, coins] : {std::pair{5, 0}, {60, 100}}) {
    PlayedMap game;
    game.OpenMap(12);
    game.Run(1);
    const int before = ItemManager::Gems;
    RateDialog::Instance()->Prompt();
    game.Run(1);
    game.Tap("RateUI/Panel/Rate");
    game.Pause();
    game.MoveDate(TimeSpan::FromSeconds(secondsAway));
    game.KillAndRestart();
    game.GoToMap();
    game.Run(10);
    EXPECT_EQ(*ItemManager::Gems, before + coins);
    EXPECT_EQ(Service<RatingPrompt>::Get()->IsRated(), coins > 0);
  }
}

TEST(RateDialogTest, APlayerOfSomeDaysIsAskedAndMayPutItOff) {
  PlayedMap game;
  game.OpenMap(12);
  const auto prompt = Service<RatingPrompt>::As<LocalRatingPrompt>();
  for (int reminder = 0; reminder < 2; reminder++) {
    while (!prompt->IsDue()) game.MoveDate(TimeSpan::FromHours(24));
    game.ComeBackFrom(5);
    game.RunUntil([&] { return game.CanTap("RateUI/Panel/Later"); });
    game.Run(0.5);
    game.Tap("RateUI/Panel/Later");
    // Later has to end the due state, so the second reminder needs days of its own in the loop
    // above.
    EXPECT_FALSE(prompt->IsDue());
  }
}

}  // namespace
