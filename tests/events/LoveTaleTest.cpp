/*
 * Plays runs of an event with eight levels and three lives, from the popup on the world map to
 * their end by victory, lost lives or the clock, and checks what survives a killed app. EnterStory
 * leads from the world map to the story map, and BeginLevel, WinLevel and LoseLevel work from
 * there. To shorten the way, some tests call the handler directly with MarkLevelComplete or
 * DeductOneLife, or move the clock past the 36 hours of a run. The state is read through Run, in
 * between and at the end.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "PlayedMap.h"
#include "analytics/notifications/QivFirePushNotification.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "config/QivFireConfigManager.h"
#include "core/helpers/QivExtensions.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/storage/Preferences.h"
#include "engine/world/Scenes.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/lovetale/LoveTaleLevel.h"
#include "events/lovetale/LoveTaleMapHelper.h"
#include "events/wager/WagerEventManager.h"
#include "map/QivLoading.h"
#include "play/gameplay/GameplayController.h"
#include "rewards/GiftReward.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"
#include "services/Services.h"
#include "services/analytics/LocalEventCollector.h"
#include "services/config/LocalRemoteConfig.h"
#include "services/notifications/LocalPushMessages.h"
#include "services/web/LocalWebServers.h"
#include "ui/texts/QivText.h"

namespace {

// A player of level 60, for whom the love tale has just begun.
class LoveTaleTest : public testing::Test {
 protected:
  LoveTaleTest() {
    game.LetGreet("love tale");
    game.OpenMap(60);
  }

  static LoveTaleHandler& Tale() { return *LoveTaleHandler::Instance(); }
  // Goes through the handler at each call, so no test holds a record that a restart may have
  // replaced.
  static const LoveTaleModel& Run() { return *Tale().loveTaleEventData; }

  void WaitFor(const std::string& button) {
    game.RunUntil([&] { return game.CanTap(button); }, 60);
  }
  void Tap(const std::string& button) {
    WaitFor(button);
    game.Run(0.5);  // popups grow under the finger
    game.Tap(button);
  }
  // From the world map, at the first visit with the tour over the whole way.
  void EnterStory() {
    Tap("LoveTaleInfo/Panel/Go");
    game.WaitForCurtain();
    if (!Run().IsMapVisted) Tap("LoveTaleInfo/Panel/Close");
    WaitFor("Bottom/Play");
  }
  void BeginLevel() {
    Tap("Bottom/Play");
    Tap("LoveTalePlayPopup/Panel/Play");
    // The controller comes with the level's scene, so its existence is asked first, before
    // Instance is used.
    game.RunUntil([] { return GameplayController::HasInstance() && GameplayController::Instance()->gameStarted; }, 60);
    // LoseLevel takes the loaded bubble away, which makes sense only once it is there.
    game.RunUntil([] { return GameplayController::Instance()->HasLoadedBubble(); });
  }
  // In every step in which a finger reaches the button.
  void TapAllTheTime(int level, double seconds) {
    for (int step = 0; step < seconds * 60; step++) {
      // The buttons are looked up afresh in each step, because a tap may lead to another scene and
      // pointers kept from before would be stale.
      for (const auto& button : Scenes::FindAll<LoveTaleLevel>()) {
        if (button->levelNumber == level && game.CanTap(*button->gameObject)) game.Tap(*button->gameObject);
      }
      game.Step();
    }
  }
  void WinLevel() {
    BeginLevel();
    // Set before the victory is announced, so that it already holds for what the victory sets off.
    GameplayController::Instance()->SkipAnimations = true;
    GameplayController::Instance()->AnnounceVictory();
    Tap("LoveTaleLevelCleared/Panel/Next");
    game.WaitForCurtain();
  }
  void LoseLevel() {
    BeginLevel();
    GameplayController::Instance()->AnnounceDefeated();
    auto& level = *GameplayController::Instance();
    // Takes the stock, the loaded bubble and the waiting one, so that nothing is left to shoot.
    level.remainBubbleShoot = 0;
    level._loadedBubble = level._waitingBubble = nullptr;
    // Two windows follow a defeat: the offer to continue, which is turned down here, and then the
    // one that tells of the loss.
    Tap("ContinueUI[Off]/Panel/Close");
    Tap("LoveTaleLevelFailed/Panel/Next");
    game.WaitForCurtain();
  }

  // Once nothing else is to be seen on the map.
  void OpenBanner() {
    game.Run(5);
    // Back closes what may cover the banner, at most three times, so a banner that cannot be
    // reached makes the test fail instead of hanging.
    for (int i = 0; i < 3 && !game.CanTap("Left/Love Tale"); i++) {
      game.PressBack();
      game.Run(1);
    }
    game.Tap("Left/Love Tale");
  }
  // All three lives, which leads out to the world map.
  void LoseAll() {
    EnterStory();
    for (int lives = 2; lives >= 0; lives--) {
      LoseLevel();
      EXPECT_EQ(Run().totalPendingLife, lives);
    }
    // LoseLevel has already waited for one curtain. The way out to the world map brings another,
    // so the end of the run is awaited first.
    game.RunUntil([] { return !LoveTaleHandler::IsLoveTaleEventInProgress(); });
    game.WaitForCurtain();
  }

  // Of the levels that were played since the last question.
  static std::string ReportedResults() {
    // Reads the calls that reached the local collector, keeps those whose first argument is
    // LoveTales and joins the results found in their text, so three losses read as LoseLoseLose.
    // Forgetting the calls afterwards is what limits the next answer to newer ones.
    const auto collector = Service<EventCollector>::As<LocalEventCollector>();
    std::string results;
    for (const ServiceCall& call : collector->Calls("LogEvent")) {
      if (call.arguments[0].AsText() != "LoveTales") continue;
      for (const char* result : {"Win", "Lose"}) {
        if (call.ToText().find(result) != std::string::npos) results += result;
      }
    }
    collector->ForgetCalls();
    return results;
  }

  PlayedMap game;
};

}  // namespace

TEST_F(LoveTaleTest, APlayerHelpsTheBoyToHisDate) {
  WaitFor("LoveTaleInfo/Panel/Go");
  EXPECT_EQ(Run().EndTime - Run().StartTime, TimeSpan(36, 0, 0));
  EnterStory();

  // Compared after the eighth level: a run of the story may change neither the gems nor the
  // progress on the world map.
  const int gems = ItemManager::Gems, unlocked = LevelPlayerPrefs::GetMaxUnlockedLevel();
  for (int level = 1; level <= 8; level++) {
    BeginLevel();
    EXPECT_EQ(*GlobalData::Level, level);
    EXPECT_EQ(Run().totalPendingLife, 2) << "a level takes a life";
    GameplayController::Instance()->SkipAnimations = true;
    GameplayController::Instance()->AnnounceVictory();
    WaitFor("LoveTaleLevelCleared/Panel/Next");
    EXPECT_EQ(Run().totalPendingLife, 3) << "and gives it back";
    Tap("LoveTaleLevelCleared/Panel/Next");
    game.WaitForCurtain();
    // Each comparison counts as 0 or 1, since the boxes stand after levels 3, 6 and 8: level 2
    // gives 0, level 5 gives 1, level 7 gives 2 and level 8 gives 3.
    const int boxes = (level >= 3) + (level >= 6) + (level >= 8);
    // The giving has to be over as well, or its windows could lie over the play button when the
    // next level begins.
    game.RunUntil([&] { return Run().currentRewardIndex == boxes && !Tale().giftigInProgress; }, 20);
    if (level == 5) {  // the app ends; the run goes on
      game.KillAndRestart();
      game.WaitForTitle();
      Tap("Buttons/Play");
      game.WaitForCurtain();
      OpenBanner();
      EnterStory();
    }
  }
  EXPECT_EQ(*ItemManager::Gems, gems);
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), unlocked);

  WaitFor("LoveTaleClear/Panel/Continue");
  // The round is counted when the last window appears, but the event ends only after Continue.
  EXPECT_EQ(Run().currentRound, 1);
  Tap("LoveTaleClear/Panel/Continue");
  game.WaitForCurtain();
  EXPECT_TRUE(Run().IsEventEnd);
  EXPECT_FALSE(LoveTaleHandler::IsLoveTaleEventInProgress());

  // Six days later it begins anew, with the next eight levels.
  game.MoveDate(TimeSpan(145, 0, 0));
  // The 145 hours are six days and one hour, just past the border.
  game.Restart();
  game.WaitForTitle();
  Tap("Buttons/Play");
  game.WaitForCurtain();
  EnterStory();
  BeginLevel();
  // One round of eight levels is done, so the second begins with 8 + 1 = 9.
  EXPECT_EQ(*GlobalData::Level, 9);
}

TEST_F(LoveTaleTest, TheThirdLossEndsTheRunUntilItIsPaidFor) {
  LoseAll();
  EXPECT_EQ(ReportedResults(), "LoseLoseLose");
  ItemManager::Instance()->AddGems(1000, ReasonLabel::Testing);
  // Read after the gift of 1000, so that the price is the only difference later on.
  const int gems = ItemManager::Gems;
  OpenBanner();
  Tap("LoveTaleInfo/Panel/Go");
  game.Run(2);
  EXPECT_EQ(game.Get<QivText>("LoveTaleFail/Panel/Wait/Time")->Get(),
            QivExtensions::ToQivString(Tale().GetRemainingWaitingTime()));
  // 37 hours are one more than the run's 36. The offer was open before the end, so it must still
  // be honoured and lead to a live event.
  game.MoveDate(TimeSpan(37, 0, 0));  // the window ends while he looks at the price
  game.Run(2);
  Tap("LoveTaleFail/Panel/Buy");
  game.WaitForCurtain();
  EXPECT_EQ(*ItemManager::Gems, gems - 50);
  EXPECT_EQ(Run().totalPendingLife, 3);
  // This run cost 50, and the next purchase would cost 100.
  EXPECT_EQ(Tale().GetPrice(), 100);
  WaitFor("Bottom/Play");
  EXPECT_TRUE(Tale().IsLoveTaleEventLive());
}

TEST_F(LoveTaleTest, FiveVideosBeginALostRunAnew) {
  LoseAll();
  const int gems = ItemManager::Gems;
  OpenBanner();
  Tap("LoveTaleInfo/Panel/Go");
  for (int seen = 1; seen <= 5; seen++) {
    Tap("Videos/Watch");
    // The fifth video has to be seen in the counter as well, before the new run sets it back to 0.
    game.RunUntil([&] { return Tale().GetVideoCounter() == seen; });
    EXPECT_FALSE(Tale().IsAdsTimeCompleted());
    game.Run(1);
    EXPECT_FALSE(game.CanTap("Videos/Watch")) << "there is a pause after each";
    // Five minutes are enough to end the pause, so the next pass can tap the button again. After
    // the fifth video no tap follows and the run begins by itself.
    game.MoveDate(TimeSpan(0, 5, 0));
  }
  game.WaitForCurtain();
  EXPECT_TRUE(LoveTaleHandler::IsLoveTaleEventInProgress());
  EXPECT_EQ(Run().totalPendingLife, 3);
  EXPECT_EQ(Run().videoAdCounter, 0);
  EXPECT_EQ(*ItemManager::Gems, gems);
}

TEST_F(LoveTaleTest, NobodyIsTooQuickForABoxOrALostRun) {
  EnterStory();
  // Two levels are marked by hand, so the one that is played is the third, which opens the first
  // box.
  for (int level = 1; level <= 2; level++) Tale().MarkLevelComplete();
  WinLevel();
  // Taps on level 4 while the box is being opened must not bring up the play popup over it.
  TapAllTheTime(4, 1);
  game.Run(5);
  EXPECT_EQ(Run().currentRewardIndex, 1);
  EXPECT_FALSE(game.CanTap("LoveTalePlayPopup/Panel/Play"));
  // Two lives go by hand and the third in a played level, so the hasty taps below fall into the
  // way out to the world map.
  for (int life = 1; life <= 2; life++) Tale().DeductOneLife();
  LoseLevel();
  TapAllTheTime(4, 1);
  WaitFor("Guides/Play");
  EXPECT_FALSE(LoveTaleHandler::IsLoveTaleEventInProgress());
}

TEST_F(LoveTaleTest, ARunIsLostAlsoWhenTheEventWasSwitchedOffMeanwhile) {
  EnterStory();
  for (int life = 1; life <= 2; life++) Tale().DeductOneLife();
  const auto settings = Service<WebServers>::As<LocalWebServers>();
  // The switch takes the usual way of the settings: the local server offers them, the config
  // manager fetches them and the test waits until the handler takes the event for locked. The run
  // that is under way must still be able to end.
  settings->server.Serve(std::string("/data") + LocalRemoteConfig::PATH, {.body = R"({"enable_lovetales": false})"});
  QivFireConfigManager::Instance()->FetchDataAsync();
  game.RunUntil([] { return !Tale().IsEventUnlocked(); });
  LoseLevel();
  game.RunUntil([] { return !LoveTaleHandler::IsLoveTaleEventInProgress(); });
  game.WaitForCurtain();

  // 200 hours are more than the 145 after which another test sees a new run, so here the switch
  // alone holds it back.
  game.MoveDate(TimeSpan(200, 0, 0));
  Tale().InitializeLoveTales();  // as at each arrival
  EXPECT_EQ(Run().totalPendingLife, 0) << "no other run begins";
}

TEST_F(LoveTaleTest, BoxesThatWereMissedOpenOneAfterTheOther) {
  WaitFor("LoveTaleInfo/Panel/Go");
  for (int level = 1; level <= 8; level++) Tale().MarkLevelComplete();
  // Without this mark the tour of a first visit would open in front of the boxes.
  Tale().MarkMapVisited();
  Tap("LoveTaleInfo/Panel/Go");
  game.WaitForCurtain();
  // Nobody taps in between, so the three boxes have to open by themselves, one after the other,
  // before this window can come.
  WaitFor("LoveTaleClear/Panel/Continue");
  EXPECT_TRUE(Run().IsAllRewardGiven());
}

TEST_F(LoveTaleTest, WhatWasWonIsPaidWhenTheWindowEndsOnTheWorldMap) {
  Tap("LoveTaleInfo/Panel/Close");
  for (int level = 1; level <= 8; level++) Tale().MarkLevelComplete();
  game.MoveDate(TimeSpan(37, 0, 0));
  game.RunUntil([] { return Run().IsEventEnd; });
  // No loading screen may show: the run ends on the spot, without a change of map.
  EXPECT_TRUE(QivLoading::Instance()->IsSnowFlakeHidden());
  EXPECT_TRUE(Run().IsAllRewardGiven());
  EXPECT_EQ(Run().currentRound, 1);
  // One gift at least for each of the boxes at levels 3, 6 and 8.
  EXPECT_GE(OwedGifts::All().Count(), 3);
  game.Run(1);
  EXPECT_FALSE(game.CanTap("Left/Love Tale"));
}

TEST_F(LoveTaleTest, TheNextTaleCanBeEnteredByAPopupThatWasOpenWhenTheLastOneEnded) {
  WaitFor("LoveTaleInfo/Panel/Go");
  // The popup stays open over the end of its run and is closed afterwards. This must not keep the
  // next tale from showing its own.
  game.MoveDate(TimeSpan(37, 0, 0));
  game.RunUntil([] { return Run().IsEventEnd; });
  Tap("LoveTaleInfo/Panel/Close");
  game.MoveDate(TimeSpan(145, 0, 0));
  game.ComeBackFrom(58);
  WaitFor("LoveTaleInfo/Panel/Go");
}

TEST_F(LoveTaleTest, TheBoostOfTheVideoHasItsSizeEachTimeTheDialogOpens) {
  EnterStory();
  Tap("Bottom/Play");
  const auto boost = [&] { return game.Find("LoveTalePlayPopup/Panel/Video/Boost"); };
  WaitFor("LoveTalePlayPopup/Panel/Close");
  game.RunUntil([&] { return boost()->LocalScale().x == 1; });
  // Catches the boost in the middle of its pulse, below 0.9 of its size. If the dialog took that
  // for the normal size when it opens again, the last check would not find exactly 1.
  game.RunUntil([&] { return boost()->LocalScale().x < 0.9f; });
  game.Find("LoveTalePlayPopup")->SetActive(false);
  game.Step();
  game.Find("LoveTalePlayPopup")->SetActive(true);
  game.Run(0.5);
  EXPECT_EQ(boost()->LocalScale().x, 1);
}

TEST_F(LoveTaleTest, ARunLostInAKilledLevelEndsWithoutAnotherMap) {
  WaitFor("LoveTaleInfo/Panel/Go");
  // The lives run out without a window being shown, and the app is killed a step later. The next
  // start has to notice the loss and tell the player of it.
  for (int life = 1; life <= 3; life++) Tale().DeductOneLife();
  game.Step();
  game.KillAndRestart();
  game.ReturnToMap();
  game.RunUntil([] { return Run().IsEventFailedShown; });
  game.Run(2);
  // The loss is shown on the world map, where the player already is, so no other map may be
  // loading.
  EXPECT_TRUE(QivLoading::Instance()->IsSnowFlakeHidden());

  const DateTime next = Run().WaitTimeForNextAppearance;  // as the player is told
  game.KillAndRestart();
  game.ReturnToMap();
  game.Run(2);
  game.MoveDate(TimeSpan(37, 0, 0));
  game.RunUntil([] { return Run().IsEventEnd; });
  // Neither another restart nor the end of the window may move the time that the player was given.
  EXPECT_EQ(Run().WaitTimeForNextAppearance, next);
}

TEST_F(LoveTaleTest, FromTheLastHitOnNoWayOutLosesTheLevel) {
  EnterStory();
  BeginLevel();
  game.RunUntil([] { return GameplayController::Instance()->canPause; });
  Tap("HUD/Settings");
  // The goal is reached under the open settings, so Exit counts as a win: the next level is open
  // and the life is back.
  PlayedLevel::ReachGoal();
  Tap("Setting/Panel/Exit");
  WaitFor("Bottom/Play");
  EXPECT_EQ(Run().currentLevelIndex, 1);
  EXPECT_EQ(Run().totalPendingLife, 3);

  BeginLevel();
  PlayedLevel::ReachGoal();
  game.Step();
  game.KillAndRestart();
  // Read right after the restart, before a map is opened: the win and the returned life must have
  // been stored within the single step after the goal.
  EXPECT_EQ(Run().currentLevelIndex, 2);
  EXPECT_EQ(Run().totalPendingLife, 3);
}

TEST_F(LoveTaleTest, ARunEndsWithItsWindow) {
  EnterStory();
  const auto bars = Scenes::FindAll<LoveTaleMapHelper>()[0];
  // Emptied, so that the text below can come from the event raised here and not from an earlier
  // tick.
  bars->withOutIconTimer->Set("");
  LoveTaleHandler::onInitilized->Raise();  // as at each arrival, before the first tick
  // A run of 36 hours that is a few minutes old shows 35:50 to 35:59.
  EXPECT_TRUE(bars->withOutIconTimer->Get().starts_with("35:5")) << bars->withOutIconTimer->Get();
  game.MoveDate(TimeSpan(37, 0, 0));
  game.WaitForCurtain();
  EXPECT_TRUE(Run().IsEventEnd);
  EXPECT_FALSE(LoveTaleHandler::IsLoveTaleEventInProgress());
  game.Run(2);
  EXPECT_FALSE(game.CanTap("Left/Love Tale"));
}

TEST_F(LoveTaleTest, WhoseTimeRunsOutInALevelComesBackToTheWorldMap) {
  EnterStory();
  BeginLevel();
  // The window closes in the middle of the level. The victory is still shown, but the way back
  // leads to the world map, not to the story.
  game.MoveDate(TimeSpan(37, 0, 0));
  GameplayController::Instance()->SkipAnimations = true;
  GameplayController::Instance()->AnnounceVictory();
  Tap("LoveTaleLevelCleared/Panel/Next");
  WaitFor("Guides/Play");
  EXPECT_FALSE(LoveTaleHandler::IsLoveTaleEventInProgress());
  EXPECT_TRUE(game.CanTap("Tabs/Shop"));
}

TEST_F(LoveTaleTest, ALevelThatCannotBeReadLeadsBackToItsMap) {
  EnterStory();
  Tap("Bottom/Play");
  Tap("LoveTalePlayPopup/Panel/Play");
  game.RunUntil([] { return !QivLoading::Instance()->IsSnowFlakeHidden(); });
  // The number is changed while the loading screen is up, after the popup has chosen its level and
  // before that one is read. Number 99 cannot be read, so the player returns to the story map and
  // the life taken for the level comes back.
  GlobalData::Level = 99;
  WaitFor("Bottom/Play");
  EXPECT_TRUE(LoveTaleHandler::IsLoveTaleEventInProgress());
  EXPECT_EQ(Run().totalPendingLife, 3);
}

// A boost that a message has brought leads into a level of the world map, and the first full piggy bank stands there.
TEST_F(LoveTaleTest, WhatBelongsToTheWorldMapWaitsForIt) {
  EnterStory();
  // Three things now wait for the world map: a piggy bank filled with 400 of 400, the boost from
  // the message and the popup of the wager.
  GoldPiggyBankManager::Instance()->CreateNewPiggyBank(400, 400, true);
  Service<PushMessages>::As<LocalPushMessages>()->Send({{"reward", "BOMB"}});
  WagerEventManager::IsPopupDue = true;
  // A won level brings a fresh arrival on the story map, which is where they might wrongly come
  // up.
  WinLevel();
  WaitFor("Bottom/Play");
  game.Run(5);
  EXPECT_TRUE(game.CanTap("Bottom/Play"));
  // The reward is still stored and the popup still due, so neither was used up or dropped on the
  // story map.
  EXPECT_FALSE(Preferences::GetText(QivFirePushNotification::NotificationInGameReward).empty());
  EXPECT_TRUE(*WagerEventManager::IsPopupDue);
}
