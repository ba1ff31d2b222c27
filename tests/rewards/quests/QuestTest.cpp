/*
 * Follows the daily quest from the draw of its tasks, through counting what is played, to the
 * claim and the change of day, and checks the video quest as well. SetTasks swaps the drawn tasks
 * for known ones; progress then comes from playing a level or from calling the manager directly,
 * and shows in Counter, on the panel or in the wiggle of the map button. The quest lives in a
 * singleton of the game, so a game is started before it is touched.
 */
#include <gtest/gtest.h>

#include "Interruptions.h"
#include "PlayedLevel.h"
#include "config/LevelPlayerPrefs.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/BoostManager.h"
#include "economy/BoostType.h"
#include "engine/animation/Animator.h"
#include "engine/app/Platform.h"
#include "engine/ui/Button.h"
#include "map/MapFlow.h"
#include "popups/QivDialog.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"
#include "rewards/quests/QivQuestManager.h"
#include "rewards/quests/QivQuestUI.h"
#include "rewards/quests/QuestButton.h"
#include "ui/texts/QivText.h"

namespace {

using enum QivQuestType;

const std::string panel = "QivQuestUI/Panel/";

QivQuestManager& Quests() { return *QivQuestManager::Instance(); }

// Each task lists type, identifier, counter and endCounter, so {STARS, "STARS", 14, 15} is one
// star short of done.
void SetTasks(const std::vector<QivQuestTask>& tasks) {
  // Brings the quest up to date first, so that the tasks below go into the quest of the current
  // day.
  Quests().Refresh();
  Quests().ActiveQuest()->tasks.clear();
  for (const QivQuestTask& task : tasks) Quests().ActiveQuest()->tasks.push_back(MakeShared<QivQuestTask>(task));
  Quests().ActiveQuest()->reward = MakeShared<GiftReward>(GiftType::GEMS, 300, ReasonLabel::QuestGift);
  // Without saving, a restart would not bring these tasks back.
  Quests().SaveLocal();
}

int Counter(size_t task) { return Quests().ActiveQuest()->tasks[task]->counter; }

void OpenQuest(Player& game) {
  game.CloseGreetings();
  game.TapWhenShown("Left/Quest");
  game.Run(1);
}

TEST(QuestTest, TasksReadAsSentencesInEveryLanguage) {
  const struct {
    const char *language, *boost, *stars;
  } cases[] = {{"English", "Use 3 Fireball Boost", "Collect 25 Stars"},
               {"German", "Benutze insgesamt 3x Feuerball.", "Sammle insgesamt 25 Sterne."},
               {"Japanese", "ファイアボールを合計3個使おう。", "スターを合計25個集めよう。"}};
  for (const auto& expected : cases) {
    Player game{{.prepare = [&] { Platform::Profile().systemLanguage = expected.language; }}};
    game.OpenMap(30);
    SetTasks({{BOOST, "Fireball", 0, 3}, {STARS, "STARS", 0, 25}});
    OpenQuest(game);
    const auto& rows = game.Get<QivQuestUI>("QivQuestUI")->taskList;
    EXPECT_EQ(rows[0]->mission->Get(), expected.boost);
    EXPECT_EQ(rows[1]->mission->Get(), expected.stars);
  }
}

TEST(QuestTest, DrawsOnlyWhatThePlayerCanDoAndNothingTwice) {
  Player game;
  game.WaitForTitle();
  for (const int level : {1, 500}) {
    LevelPlayerPrefs::SetMaxUnlockedLevel(level);
    std::set<QivQuestType> kinds;
    for (int draw = 0; draw < 200; draw++) {
      Quests().RefreshQuest();
      const auto quest = Quests().ActiveQuest();
      std::set<std::string> subjects;
      for (const auto& task : quest->tasks) {
        kinds.insert(task->type);
        // The second value of insert is false for an identifier that is already there, so a
        // repeated subject fails here, even between tasks of different types.
        EXPECT_TRUE(subjects.insert(task->identifier).second);
      }
      EXPECT_TRUE(subjects.size() == 2 || subjects.size() == 3);
      const int amount = quest->reward->quantity;
      if (quest->reward->type == GiftType::GEMS) EXPECT_TRUE(amount == 700 || amount == 800 || amount == 1000);
    }
    EXPECT_EQ(kinds, (level == 1 ? std::set{BUBBLE, STARS} : std::set{BUBBLE, DRAGON, BOOST, STARS}));
  }
}

TEST(QuestTest, APlayedLevelCountsAndIsKept) {
  Player game;
  game.OpenMap(3);
  SetTasks({{BUBBLE, "3", 0, 200}, {STARS, "STARS", 0, 15}, {BUBBLE, "1", 0, 200}});
  EXPECT_FALSE(game.Get<Button>("Left/Quest")->IsEnabled());
  game.PlayUntil([] { return LevelPlayerPrefs::GetMaxUnlockedLevel() == 4; }, 600);
  // One more step after the win and the game is killed, so the counters must have been saved
  // without an orderly end.
  game.Step();
  game.KillAndRestart();
  game.WaitForTitle();
  EXPECT_GT(Counter(0), 2);
  EXPECT_EQ(Counter(2), 0);  // the level has no yellow fruit
  // A win counts for at least one star, even if GetStar gives 0.
  EXPECT_EQ(Counter(1), std::max(LevelPlayerPrefs::GetStar(3), 1));
}

TEST(QuestTest, BothAttacksOfADoubleBossAndABoostOfTheLevelCount) {
  PlayedLevel game{90, 7, {.prepare = [] { LevelPlayerPrefs::SetMaxUnlockedLevel(90); }}};
  SetTasks({{DRAGON, "MiniBoss", 0, 1}, {DRAGON, "Boss", 0, 1}, {BOOST, "Bomb", 0, 2}});
  BoostManager::Instance()->AddBoost(BoostType::Bomb, 1, false, ReasonLabel::QuestGift, false, 0);
  game.Run(1);
  game.Tap("Bar/Bomb");
  game.Run(3);
  EXPECT_EQ(Counter(2), 1);
  PlayedLevel::ReachGoal();
  game.RunUntil([&] { return MapFlow::IsSecondWitchAttack && game.CanShoot(); }, 90);
  // The first attack counts for MiniBoss alone; Boss stays at 0 until the second one is won.
  EXPECT_EQ(std::pair(Counter(0), Counter(1)), std::pair(1, 0));
  PlayedLevel::ReachGoal();
  game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Next"); }, 90);
  EXPECT_EQ(std::pair(Counter(0), Counter(1)), std::pair(1, 1));
}

TEST(QuestTest, TheButtonOpensWithLevelNineAndWigglesUntilTheClaim) {
  Player game;
  game.OpenMap(8);
  SetTasks({{STARS, "STARS", 14, 15}});
  game.ComeBackFrom(8);
  game.Run(5);
  game.PlayUntil([&] { return game.IsMapFree(); }, 60);  // past the lesson of the free gift
  const auto wiggle = game.Get<QuestWiggleAnimator>("Left/Quest")->anim;
  EXPECT_FALSE(wiggle->IsEnabled());
  // A win with 0 stars still counts as one, which takes the task from 14 to 15.
  Quests().LevelWon(0);
  OpenQuest(game);
  EXPECT_TRUE(wiggle->IsEnabled());

  game.Tap(panel + "Tasks/Task 1");
  game.Run(1);
  EXPECT_EQ(Scenes::FindFirst<QivDialogUI>()->descriptionTxt->Get(), "Collect 15 stars in total.");
  game.PressBack();
  game.TapWhenShown(panel + "Claim");
  // The wiggle may lag behind the quest, so it gets 1.1 seconds to stop.
  game.Run(1.1);
  EXPECT_FALSE(wiggle->IsEnabled());
}

TEST(QuestTest, TheButtonCallsNobodyForTheRewardOfYesterday) {
  Player game;
  game.OpenMap(12);
  SetTasks({{STARS, "STARS", 15, 15}});
  game.Run(1.1);
  const auto wiggle = game.Get<QuestWiggleAnimator>("Left/Quest")->anim;
  EXPECT_TRUE(wiggle->IsEnabled());
  game.Pause();
  // The day changes while the game is paused with a finished task unclaimed, so the button has to
  // notice after Resume that this quest is over.
  game.MoveDate(TimeSpan::FromHours(24));
  game.Resume();
  game.Run(1.1);
  EXPECT_FALSE(wiggle->IsEnabled());
}

TEST(QuestTest, TheCoinsOfAnOldQuestAreMultipliedOnce) {
  Player game;
  game.WaitForTitle();
  SetTasks({{BOOST, "Bomb", 1, 2}});
  // Without this mark the next start multiplies the reward by 20, from 300 to 6000. The second
  // start has to find the mark set again, as another round would give 120000.
  Preferences::Delete("IsUserCoinMultiplied");
  for (int start = 0; start < 2; start++) {
    game.Restart();
    game.WaitForTitle();
    EXPECT_EQ(Quests().ActiveQuest()->reward->quantity, 6000);
  }
  EXPECT_EQ(Quests().ActiveQuest()->tasks[0]->ToString(),
            "[QivQuestTask: type=BOOST, identifier=Bomb, counter=1, endCounter=2]");
}

TEST(QuestTest, TheScreenShowsProgressAndTurnsOverAtFour) {
  Player game;
  game.OpenMap(12);
  const DateTime now = QivUnbiasedTime::Now();
  // Goes to one minute before four in the morning of the next day: Date() plus 28 hours is 4:00
  // tomorrow, so at 10:00 the clock moves by 17 hours and 59 minutes.
  game.MoveDate(now.Date().AddHours(28) - now - TimeSpan::FromSeconds(60));
  SetTasks({{BUBBLE, "1", 20, 200}, {BOOST, "Bomb", 0, 1}});
  Quests().BoostUsed(BoostType::Arrow);
  Quests().BoostUsed(BoostType::Bomb);
  EXPECT_EQ(Counter(1), 1);
  OpenQuest(game);
  const auto text = [&](const char* path) { return game.Get<QivText>(panel + path)->Get(); };
  EXPECT_EQ(text("Tasks/Task 1/Mission"), "Pop 200 Yellow fruits");
  EXPECT_EQ(text("Tasks/Task 1/Bar/Label"), "20/200");
  EXPECT_EQ(text("Tasks/Task 2/Bar/Label"), "Completed");
  EXPECT_FALSE(game.CanTap(panel + "Tasks/Task 3"));
  EXPECT_FALSE(game.CanTap(panel + "Claim"));
  EXPECT_TRUE(text("Footer").starts_with("Ending in 00:5")) << text("Footer");
  // 62 seconds cross four o'clock, so a new quest takes over, with its counter at 0 and almost a
  // full day left.
  game.Run(62);
  EXPECT_TRUE(text("Tasks/Task 1/Bar/Label").starts_with("0/"));
  EXPECT_TRUE(text("Footer").starts_with("Ending in 23:59")) << text("Footer");
}

TEST(QuestTest, ThreeVideosEndTheVideoQuestForItsDay) {
  Player game;
  game.WaitForTitle();
  LevelPlayerPrefs::SetMaxUnlockedLevel(8);
  EXPECT_FALSE(Quests().IsVideoQuestAvailable());
  LevelPlayerPrefs::SetMaxUnlockedLevel(9);
  // The third video uses up the quest of the day. The restart below checks that this was saved,
  // and the next day opens it again.
  for (int video = 0; video < 3; video++) {
    EXPECT_TRUE(Quests().IsVideoQuestAvailable());
    Quests().IncrementVideoQuestStreak();
  }
  game.Restart();
  game.WaitForTitle();
  EXPECT_FALSE(Quests().IsVideoQuestAvailable());
  game.MoveDate(TimeSpan::FromHours(24));
  Quests().Refresh();
  EXPECT_TRUE(Quests().IsVideoQuestAvailable());
}

TEST(QuestTest, TheVideoQuestOpensOnTheNextMorning) {
  Player game;
  game.LetGreet("video quest");
  game.OpenMap(17);
  game.CloseGreetings();
  ASSERT_TRUE(game.CanTap("Right/Video Quest"));
  game.MoveDate(TimeSpan::FromHours(24));
  game.Tap("Right/Video Quest");
  game.RunUntil([&] { return game.CanTap("Panel/Video 1/Watch"); });
}

INTERRUPT(Quest, {.name = "Claim",
                  .prepare =
                      [](Player&) {
                        // With 16 of 15 the task is already past its goal, so the quest can be
                        // claimed as soon as the panel opens. The 300 in gain is the reward that
                        // SetTasks puts in.
                        SetTasks({{STARS, "STARS", 16, 15}});
                      },
                  .open = OpenQuest,
                  .play =
                      [](Player& game) {
                        game.Tap(panel + "Claim");
                        // The gift counts as owed until it has been handed over, so an empty list
                        // marks the end of the claim.
                        game.RunUntil([] { return OwedGifts::All().empty(); });
                      },
                  .gain = "coins +300",
                  .record = [] { return std::string(Quests().ActiveQuest()->IsAwarded ? "claimed" : "open"); }});

}  // namespace
