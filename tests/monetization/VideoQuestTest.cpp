/*
 * A daily quest of three videos is played from the map here, together with the roulette and the
 * free gems that take its place. Helpers open the quest, watch a video until its gift is handed
 * over, and turn the visible offers and cards into short texts to compare. The tests then finish
 * the quest, let it run out by moving the date, and tap at awkward moments. The last entry
 * describes the second video for the shared interruption checks.
 */
#include <gtest/gtest.h>

#include "Interruptions.h"
#include "analytics/LocalAnalytics.h"
#include "core/time/QivEventManager.h"
#include "economy/ItemManager.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/videos/VideoButtonPriority.h"
#include "rewards/OwedGifts.h"
#include "rewards/quests/QivQuestManager.h"
#include "rewards/roulette/RewardVideoRoulette.h"

namespace {

VideoQuest& TodaysVideos() { return *QivQuestManager::Instance()->VideoQuestData; }

// Strings together the names of the visible offers. Comparing with a single name therefore also
// shows that the other two are hidden, and an empty text means that none is offered.
std::string VideosOffered(const Driver& game) {
  std::string shown;
  for (const std::string offer : {"Video Quest", "Roulette", "Free Gems"}) {
    if (game.Find("Right/" + offer)->IsActive()) shown += offer;
  }
  return shown;
}

std::string QuestCard(int video) { return "Panel/Video " + std::to_string(video) + "/Watch"; }

// What each card says; those that take a tap have a mark.
std::string QuestCards(const Driver& game) {
  std::string cards;
  for (const int video : {1, 2, 3}) {
    cards += game.Get<RichText>(QuestCard(video) + "/Label")->text + (game.CanTap(QuestCard(video)) ? "! " : " ");
  }
  return cards;
}

void OpenVideoQuest(Player& game) {
  game.CloseGreetings();
  // The video has to be ready before the quest is opened, as its cards are there to start one.
  game.RunUntil([] { return AdvManager::Instance()->HasRewardedVideo(); });
  game.TapWhenShown("Right/Video Quest");
  game.Run(1);
}

void WatchQuestVideo(Player& game, int video) {
  game.RunUntil([] { return AdvManager::Instance()->HasRewardedVideo(); });
  game.Tap(QuestCard(video));
  // Waits first for a gift to be owed and then for none. The list is empty before the video pays,
  // so the second wait alone would end at once.
  game.RunUntil([] { return !OwedGifts::All().empty(); });
  game.RunUntil([] { return OwedGifts::All().empty(); });
}

class VideoQuestTest : public testing::Test {
 protected:
  VideoQuestTest() {
    game.LetGreet("video quest");
    game.LetGreet("roulette");
    game.OpenMap(17);
  }

  Player game;
};

TEST_F(VideoQuestTest, ThreeVideosPayInTurnAndMakeWayForTheRouletteUntilTomorrow) {
  EXPECT_EQ(VideosOffered(game), "Video Quest");
  OpenVideoQuest(game);
  EXPECT_EQ(QuestCards(game), "Collect! Locked Locked ");
  EXPECT_TRUE(game.Get<RichText>("Ends In/Number")->text.starts_with("13:59:"));  // at four in the morning
  const int coins = ItemManager::Gems;
  WatchQuestVideo(game, 1);
  EXPECT_EQ(ItemManager::Gems - coins, 40);
  EXPECT_EQ(QuestCards(game), "Claimed Collect! Locked ");
  WatchQuestVideo(game, 2);
  EXPECT_TRUE(game.Get<Image>("Panel/Video 2")->material);
  WatchQuestVideo(game, 3);
  // The videos pay 40, 60 and 80 coins, together 180.
  EXPECT_EQ(ItemManager::Gems - coins, 180);
  EXPECT_TRUE(game.CanTap("Right/Roulette"));
  EXPECT_EQ(VideosOffered(game), "Roulette");

  // More than a day passes and the player returns from the background, without a restart. The
  // quest starts over, with the first card open and the mark on the second card's picture gone.
  game.MoveDate(TimeSpan::FromHours(25));
  game.ComeBackFrom(5);
  EXPECT_EQ(VideosOffered(game), "Video Quest");
  OpenVideoQuest(game);
  EXPECT_EQ(QuestCards(game), "Collect! Locked Locked ");
  EXPECT_FALSE(game.Get<Image>("Panel/Video 2")->material);
}

TEST_F(VideoQuestTest, AQuestThatRunsOutPaysForTheVideoThatRunsAndMakesWay) {
  OpenVideoQuest(game);
  const int coins = ItemManager::Gems;
  game.Tap(QuestCard(1));
  // The date moves after the tap, so the quest ends while its video is running. The 40 coins are
  // still paid, but the streak stands at 0 and the roulette takes over.
  game.MoveDate(TimeSpan::FromHours(25));
  game.Run(8);
  EXPECT_EQ(*ItemManager::Gems, coins + 40);
  EXPECT_EQ(TodaysVideos().CurrentStreak, 0);
  EXPECT_EQ(VideosOffered(game), "Roulette");
}

TEST_F(VideoQuestTest, NoVideoIsShownThatWouldPayNothing) {
  OpenVideoQuest(game);
  const int videos = AdvManager::Instance()->RewardedVideoAdCounter;
  game.Tap(QuestCard(1));
  // Six more taps within about 0.6 seconds must not start another video; the counter goes up by
  // one for all of them.
  for (int tap = 0; tap < 6; tap++) {  // the card is open for another second
    game.Tap(QuestCard(1));
    game.Run(0.1);
  }
  game.RunUntil([] { return TodaysVideos().CurrentStreak == 1; });
  EXPECT_EQ(AdvManager::Instance()->RewardedVideoAdCounter, videos + 1);

  // Waits until the gift is handed over and another video is ready. When the tap below shows none,
  // the ended quest is the reason and not a lack of videos.
  game.RunUntil([&] { return OwedGifts::All().empty() && AdvManager::Instance()->HasRewardedVideo(); });
  game.MoveDate(TimeSpan::FromHours(25));
  game.TapWhenShown(QuestCard(2));
  game.Run(2);
  EXPECT_EQ(AdvManager::Instance()->RewardedVideoAdCounter, videos + 1);
  EXPECT_TRUE(game.CanTap("Right/Roulette"));
}

TEST_F(VideoQuestTest, CoinsComeLastAndWhoeverHasPaidMuchSeesNoVideo) {
  TodaysVideos().Claimed = true;
  // With the quest claimed and the roulette registered as just shown, neither is due, which leaves
  // the free gems.
  QivEventManager::Instance()->ResetRegisterEventHours(RewardRouletteButton::EVENT_LAST_SHOWN, 1);
  Actions::CheckVideoButtonPriority->Raise();
  EXPECT_EQ(VideosOffered(game), "Free Gems");
  // The quest is made available again, so the empty result below comes from the amount paid and
  // not from a finished quest.
  TodaysVideos().Claimed = false;
  LocalAnalytics::Instance()->LocalData()->TierValue = 501;
  Actions::CheckVideoButtonPriority->Raise();
  EXPECT_EQ(VideosOffered(game), "");
}

INTERRUPT(VideoQuest, {.name = "SecondVideo",
                       .level = 17,
                       .prepare = [](Player& game) { game.LetGreet("video quest"); },
                       .open =
                           [](Player& game) {
                             // Counts the first video as watched, so that the second card is open
                             // when the quest is shown. The expected gain is then that card's 60
                             // coins, and the streak is recorded for comparison.
                             QivQuestManager::Instance()->IncrementVideoQuestStreak();
                             OpenVideoQuest(game);
                           },
                       .play = [](Player& game) { WatchQuestVideo(game, 2); },
                       .gain = "coins +60",
                       .record = [] { return std::to_string(TodaysVideos().CurrentStreak); }});

}  // namespace
