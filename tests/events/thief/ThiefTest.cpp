/*
 * Follows a timed chase on the level map: a thief takes the squirrel, runs up to a target level
 * and sleeps there until the player reaches it or the time is over. BeginChase puts fresh event
 * data into the controller, and ArriveInChase does so on the title screen, so that entering the
 * map sets the scene going. The tests then move the clock or the unlocked level and look at the
 * figure, the popup, the portal and the boosts paid by the chest. A catch is held as a pending
 * reward until it is paid, which is why several tests let the time run out in between.
 */
#include <gtest/gtest.h>

#include "Interruptions.h"
#include "PlayedLevel.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/picture/Camera.h"
#include "engine/ui/Slider.h"
#include "events/thief/CatchTheThiefController.h"
#include "events/thief/MinionAnimation.h"
#include "map/levels/SelectLevel.h"
#include "map/world/LevelSelectController.h"
#include "map/world/MapWorldManager.h"
#include "rewards/GiftReward.h"
#include "rewards/OwedGifts.h"
#include "ui/scrolling/TouchScroller.h"

namespace {

const std::string popup = "CatchTheFairy/Panel/";

CatchTheThiefController& Thief() { return *CatchTheThiefController::Instance(); }

// Replaces the event data with a chase of 180 minutes whose thief sleeps on level 30. With
// isIntroShown false the theft is still to be played; with true he is already at his target. The
// data is set in memory only, so a flow that needs it stored calls Save itself.
void BeginChase(bool isIntroShown) {
  Thief().EventData = MakeShared<CatchTheThiefEventModel>(180, 20, 30);
  Thief().EventData->IsIntroShown = isIntroShown;
}

// The unlocked level and the chase have to be in place before GoToMap, because the arrival decides
// from them what to play.
void ArriveInChase(Player& game, int level, bool isIntroShown) {
  game.LetGreet("thief");
  game.WaitForTitle();
  LevelPlayerPrefs::SetMaxUnlockedLevel(level);
  BeginChase(isIntroShown);
  game.GoToMap();
}

// The two kinds are added up because the tests expect a catch to bring two boosts in total,
// whichever way they are split.
int64_t BombsAndMagic() {
  Player::Holdings holds = Player::Holds({});
  return holds["Bomb"] + holds["Magic"];
}

TEST(ThiefTest, HeStealsRunsAndSleepsAndGetsAwayInTheEnd) {
  Player game;
  ArriveInChase(game, 19, false);
  const auto map = LevelSelectController::Instance();
  // The map scrolls upwards, so the camera's height tells whether it follows the thief.
  const auto height = [&] { return map->mapScrollCamera->gameObject->Position().y; };
  game.RunUntil([&] { return !map->squirrelIcon->IsActive(); });
  EXPECT_FALSE(game.CanTap("Guides/Play"));
  // Taken as soon as the squirrel is gone, while the camera still rests on the player's level. It
  // must climb by more than 5 with the thief and be back within 0.1 once the popup is closed.
  const float home = height();
  game.RunUntil([] { return Thief().activeMinion->lastPlayedAnimation == "Raccoon_Sleep"; });
  EXPECT_GT(height(), home + 5);
  const Vector3 lastLevel = MapWorldManager::Instance()->GetLevelButton(30)->gameObject->Position();
  EXPECT_NEAR(Thief().activeMinion->gameObject->Position().y, lastLevel.y, 1);
  game.RunUntil([&] { return game.CanTap(popup + "Close"); });
  game.PressBack();  // too early to close it, and no question about leaving the game either
  game.Run(1);
  game.Tap(popup + "Close");
  game.Run(1);
  EXPECT_NEAR(height(), home, 0.1);
  EXPECT_TRUE(map->squirrelIcon->IsActive() && *TouchScroller::Enabled && game.CanTap("Guides/Play"));

  // The two calls together add an hour to the 180 minutes, which gives 240.
  Thief().OnPassPurchased();
  Thief().OnPassPurchased();
  EXPECT_NEAR(Thief().GetRemainingTime().TotalMinutes(), 240, 1);
  // Leaves 240 - 210 = 30 minutes. The slider measures against the first 180 and not the extended
  // time: 30 / 180 is 0.166, while 30 / 240 would be 0.125.
  game.MoveDate(TimeSpan::FromMinutes(210));
  game.TapWhenShown("Left/Thief");
  game.Run(1.5);
  EXPECT_NEAR(Thief().activeMinion->ProgressionSlider->Value(), 0.166, 0.01);
  // 210 + 31 = 241 minutes, one more than the chase lasts.
  game.MoveDate(TimeSpan::FromMinutes(31));
  game.Run(3);
  EXPECT_TRUE(game.Find(popup + "Failed")->IsActive());
  EXPECT_FALSE(game.Find("Left/Thief")->IsActive());
}

TEST(ThiefTest, HisTheftAndThePlayDialogNeverMeet) {
  Player game;
  ArriveInChase(game, 19, false);
  // Opened right on arrival, so the theft has to hold back for as long as the dialog is up and
  // begin once it is closed.
  LevelSelectController::ShowPlayDialog(19);
  game.Run(5);
  game.Tap("Play Dialog/Popup/Panel/Close");
  game.RunUntil([] { return !LevelSelectController::Instance()->squirrelIcon->IsActive(); });
  // Stops at whichever button becomes free first. It has to be the popup's, or the player could
  // start a level in the middle of the theft.
  game.RunUntil([&] { return game.CanTap("Guides/Play") || game.CanTap(popup + "Close"); });
  EXPECT_TRUE(game.CanTap(popup + "Close"));
}

TEST(ThiefTest, AChaseBeginsEarlyInAWorldAfterItsRest) {
  Player game;
  game.OpenMap(12);
  const struct {
    // A target of 30 means that the old chase was kept and no new one begun. The other targets
    // close runs of fifteen levels: 31 and 32 are the first two of 31 to 45, and 33 comes too
    // late. Level 61 is a first one too but rests until 75, which 77 has passed. 74986 also begins
    // such a run, yet gets no chase.
    int level, restsUntil, target;
  } cases[] = {{31, 0, 45}, {32, 0, 45}, {33, 0, 30}, {61, 75, 30}, {77, 75, 90}, {74986, 0, 30}};
  for (const auto& row : cases) {
    BeginChase(true);
    // Marks the old chase as finished, so that CatchTheThiefInit is free to replace it.
    Thief().EventData->IsRewardGiven = true;
    Thief().EventData->NextEventStartingLevel = row.restsUntil;
    LevelPlayerPrefs::SetMaxUnlockedLevel(row.level);
    Thief().CatchTheThiefInit();
    EXPECT_EQ(Thief().GetTargetLevel(), row.target) << row.level;
    if (row.target == 30) continue;
    // For level 31 and target 45 the start has to lie from 34 to 36: some levels ahead of the
    // player, and at least nine before the target.
    EXPECT_GE(Thief().GetStartingLevel(), row.level + 3);
    EXPECT_LE(Thief().GetStartingLevel(), row.target - 9);
  }
}

TEST(ThiefTest, HisChestHoldsOnlyBoostsThatAreUnlocked) {
  Player game;
  game.WaitForTitle();
  const struct {
    int level, fireballs, snakes;  // of a thousand
  } cases[] = {{30, 0, 0}, {50, 300, 0}, {120, 180, 100}};
  for (const auto& row : cases) {
    LevelPlayerPrefs::SetMaxUnlockedLevel(row.level);
    std::map<GiftType, int> drawn;
    for (int i = 0; i < 1000; i++) drawn[CatchTheThiefController::DrawReward()->type]++;
    // The tolerance grows with the expected number: 300 may be off by 75, and 100 snakes by 40.
    // Where 0 is expected it is 0 as well, so a single draw of a locked boost fails. A kind that
    // was not drawn reads as 0 from the map.
    EXPECT_NEAR(drawn[GiftType::FIREBALL], row.fireballs, row.fireballs * 0.25) << row.level;
    EXPECT_NEAR(drawn[GiftType::SNAKE], row.snakes, row.snakes * 0.4) << row.level;
  }
}

TEST(ThiefTest, HeCanBeWokenOnHisLevelAndSentBackToSleep) {
  Player game;
  ArriveInChase(game, 25, true);
  game.Run(1);
  const auto figure = Thief().activeMinion;
  const Vector3 bed = figure->gameObject->Position();
  // No step of the game follows, so the new pose and place must be set in the part of the task
  // that runs as soon as it is started. The same holds for the way back, which has to restore the
  // exact position.
  Thief().StartTask(Thief().PlayThiefWakeupAnimationOnTarget());
  EXPECT_EQ(figure->lastPlayedAnimation, "Raccoon_Idle");
  EXPECT_NE(figure->gameObject->Position(), bed);
  Thief().StartTask(Thief().PlayThiefSleepAnimationOnTarget());
  EXPECT_EQ(figure->lastPlayedAnimation, "Raccoon_Sleep");
  EXPECT_EQ(figure->gameObject->Position(), bed);
}

TEST(ThiefTest, AMissIsToldOnlyAfterFourDays) {
  Player game;
  game.OpenMap(20);
  // Four days are 96 hours, so the rows lie an hour to either side. Each row begins a new chase
  // before the clock moves, so the hours count from that chase.
  for (const auto& [hours, isTold] : {std::pair{95, false}, {97, true}}) {
    BeginChase(true);
    game.MoveDate(TimeSpan::FromHours(hours));
    Thief().SetNeedToShowPopup();
    EXPECT_EQ(Thief().SetThiefUI(), isTold);
    game.Run(3);
    EXPECT_EQ(static_cast<bool>(game.Find("CatchTheFairy")), isTold);
    EXPECT_FALSE(Thief().CanShowEventEndPopUp());
  }
}

// He was still waiting on the level where he would have struck, when the game went to the background or was left for a
// week.
TEST(ThiefTest, NobodyHearsOfAThiefWhomTheyNeverMet) {
  Player game;
  game.OpenMap(18);
  game.RunUntil([&] { return game.IsMapFree(); });
  // Both are longer than the three hours of the chase, and 144 is also past the 96 after which a
  // miss would be told. Since the intro was not shown, the popup must stay away in both cases.
  for (const int hours : {4, 144}) {
    BeginChase(false);
    Thief().SetNeedToShowPopup();  // as an arrival does
    Thief().SetThiefUI();
    game.Run(1);
    game.MoveDate(TimeSpan::FromHours(hours));
    game.Run(3);
    EXPECT_FALSE(game.Find("CatchTheFairy"));
    EXPECT_GT(Thief().activeMinion->gameObject->Position().y, 49) << "he waits there no longer";
    Thief().SetNeedToShowPopup();  // the next one
    EXPECT_FALSE(Thief().SetThiefUI());
    game.Run(3);
    EXPECT_FALSE(game.Find("CatchTheFairy"));
    EXPECT_FALSE(Thief().CanShowEventEndPopUp());
  }
}

TEST(ThiefTest, ThePortalWaitsForTheChestWhichPaysAlsoWhenTheTimeRunsOut) {
  Player game;
  ArriveInChase(game, 29, true);
  game.Run(2);
  LevelPlayerPrefs::SetMaxUnlockedLevel(30);
  const int64_t boosts = BombsAndMagic();
  game.ComeBackFrom(30);
  game.TapWhenShown("Skins/Panel/Close");  // the new world's skin comes first
  game.RunUntil([&] { return game.CanTap(popup + "Close"); });
  EXPECT_FALSE(game.Find("Portal/Open")->IsActive());
  // These are the chase's full 180 minutes, so the time ends while the popup is still open. The
  // chest must pay its two boosts all the same, and the popup must go and the portal open without
  // a tap on the close button.
  game.MoveDate(TimeSpan::FromHours(3));
  game.RunUntil([] { return OwedGifts::All().empty(); });
  game.Run(2);
  EXPECT_EQ(BombsAndMagic(), boosts + 2);
  EXPECT_TRUE(game.Find("Portal/Open")->IsActive());
  EXPECT_FALSE(game.Find("CatchTheFairy"));
}

TEST(ThiefTest, WhoArrivesInTheLastSecondHasCaughtHim) {
  Player game;
  ArriveInChase(game, 30, true);
  const int64_t boosts = BombsAndMagic();
  // The player stands on the target level, so the catch is noted soon after the arrival. From then
  // on the reward is due, even though the time runs out 0.6 seconds later and nobody taps
  // anything.
  game.RunUntil([] { return Thief().isThiefCaughtRewardPending; });
  game.Run(0.6);
  game.MoveDate(TimeSpan::FromHours(3));
  game.Run(15);
  EXPECT_EQ(BombsAndMagic(), boosts + 2);
}

TEST(ThiefTest, HeWaitsForWhoeverHasCaughtHimAndLeavesUntold) {
  Player game;
  game.LetGreet("thief");
  game.WaitForTitle();
  LevelPlayerPrefs::SetMaxUnlockedLevel(29);
  game.SeeGreetings();
  GoldPiggyBankManager::Instance()->CreateNewPiggyBank(0, 4000, false);  // the first one brings a lesson
  BeginChase(true);
  const int64_t boosts = BombsAndMagic();
  // Passing level 29 opens 30, where he sleeps. The game is killed one step later, so the catch
  // must follow from what was stored by then.
  PlayedLevel::Enter(game, 29);
  PlayedLevel::ReachGoal();
  game.Step();
  game.KillAndRestart();
  // Eight hours are well past the chase's three, so without the stored progress this would count
  // as an escape.
  game.MoveDate(TimeSpan::FromHours(8));
  game.ReturnToMap();
  game.TapWhenShown(popup + "Close");
  game.Run(9);
  EXPECT_EQ(BombsAndMagic(), boosts + 2);
  // The scene locks the scrolling of the map, and it has to be free again at the end.
  EXPECT_TRUE(*TouchScroller::Enabled);
}

TEST(ThiefTest, WhoHasPassedHimBeforeTheTheftFindsThePortalOpen) {
  Player game;
  ArriveInChase(game, 30, false);
  // The player comes back from the target level although the theft has not been played, so there
  // is no chest for the portal to wait for.
  game.ComeBackFrom(30);
  game.Run(2);
  EXPECT_TRUE(Thief().IsEventLive());
  EXPECT_TRUE(game.Find("Portal/Open")->IsActive());
}

// The chase is saved in .prepare, so that a restarted game finds it again. Level 30 is its target,
// so the arrival alone makes the reward pending, and the flow runs from there until the event is
// no longer live. The record turns to "caught" with IsRewardGiven.
INTERRUPT(Thief, {.name = "Caught",
                  .level = 30,
                  .prepare =
                      [](Player& game) {
                        game.LetGreet("thief");
                        BeginChase(true);
                        Thief().Save();
                      },
                  .open = [](Player& game) { game.RunUntil([] { return Thief().isThiefCaughtRewardPending; }); },
                  .play =
                      [](Player& game) {
                        game.TapWhenShown(popup + "Close");
                        game.RunUntil([] { return !Thief().IsEventLive(); });
                      },
                  .record = [] { return Thief().EventData->IsRewardGiven ? "caught" : "free"; }});

}  // namespace
