/*
 * Plays stories of one or more devices against the local backend and compares what a device shows
 * with what the account holds. HasWon changes nothing but the stored progress of the device, so a
 * login, a save or a start has to carry it up, and the Run or Step after that gives the request
 * time to finish. CloudScores asks the backend itself, while Profile reads the device, which is
 * why a profile is often checked after a switch to another device. Request counts cover the
 * current start: a switch or restart begins them at zero.
 */
#include "Connected.h"
#include "backend/cloud/QivasScoreLoader.h"
#include "backend/cloud/QivasScoreManager.h"
#include "backend/cloud/QivasUserDataManager.h"
#include "config/AppConfig.h"
#include "core/net/QivReachability.h"
#include "core/storage/QivSetting.h"
#include "economy/costumes/CostumePackManager.h"
#include "map/world/MapWorld.h"
#include "map/world/MapWorldManager.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/ProductIds.h"
#include "passes/season/TundrelPassManager.h"
#include "popups/PopupCanvas.h"

namespace {

constexpr const char *loadPath = "/ScoreAPI/get", *savePath = "/ScoreAPI/save";

// Puts the scores of an account into one text, such as "1:900 2:800 ", with a space after each
// pair. The map sorts them by level, so the order of the backend's answer doesn't matter, and an
// account without scores gives an empty text.
std::string CloudScores(const std::string& user = "user-1") {
  std::map<int64_t, int64_t> sorted;
  const Json answer = LocalBackend::Answer("ScoreAPI/get", user, Json::EmptyObject());
  for (const Json& score : answer.Find("Scores")->Items())
    sorted[NumberOf(score, "LevelId")] = NumberOf(score, "ScoreValue");
  std::string text;
  for (const auto& [level, score] : sorted) text += std::to_string(level) + ":" + std::to_string(score) + " ";
  return text;
}

std::string Profile() {
  const auto me = PlayerData::GetMyPlayerData();
  return me->Name + " " + me->Country + " " + std::to_string(*me->AvtaarId);
}

// Makes two changes in a row without letting the game run, so callers must run it before they
// expect anything in the cloud.
void Rename(const std::string& name, const std::string& country) {
  QivSetting::Instance()->userSetting->SetAvtaarCountry(country);
  QivSetting::Instance()->userSetting->SetAvtaarName(name);
}

// Also takes the number of the current device, which then starts again with what it has stored.
// The second after the connection is for the load that follows it.
void SwitchAndLoad(Connected& game, int device) {
  game.SwitchDevice(device);
  game.WaitForAccount();
  game.Run(1);
}

TEST(CloudSaveTest, AWonLevelGoesToTheCloudAtOnceButNotForAnAnonymousPlayer) {
  Connected game;
  game.WaitForAccount();
  const auto win = [&](int level) {
    game.PlayUntil([=] { return LevelPlayerPrefs::GetMaxUnlockedLevel() > level; }, 600);
    game.Step(5);
  };
  win(1);
  // The sum is zero only if an anonymous player neither loads nor saves.
  EXPECT_EQ(Connected::Requests(loadPath) + Connected::Requests(savePath), 0);
  game.Restart();
  game.Use("Facebook");
  // A level that was really played has no score known beforehand, so the expected text is made
  // from the score on the device.
  const auto won = [](int level) {
    return std::to_string(level) + ":" + std::to_string(LevelPlayerPrefs::GetScore(level)) + " ";
  };
  EXPECT_EQ(CloudScores(), won(1));
  win(2);
  EXPECT_EQ(CloudScores(), won(1) + won(2));
}

TEST(CloudSaveTest, TwoDevicesOfOnePersonEndWithTheBestOfBoth) {
  Connected game;
  game.WaitForAccount();
  Connected::HasWon({{1, 900}, {2, 500}, {3, 700}});
  LevelPlayerPrefs::SetFirstPinStatus(3, true);
  game.Use("Google");
  game.Restart();
  game.WaitForAccount();
  game.Run(1);
  AppConfig::SaveData(CrownType::BRONZE);
  CostumePackManager::Instance()->UnlockAllCostume();
  const std::string costumes = Records::ToText(CostumePackServerObject::OfPlayer().C_Prince);
  // Without an unlocked costume in the text, the comparison on the other device could succeed with
  // two empty packs.
  EXPECT_NE(costumes.find("true"), std::string::npos);
  Connected::HasWon({{3, 750}});
  Qivas::Instance()->SaveScoreNow();
  game.Step(5);

  game.SwitchDevice(1);
  game.WaitForAccount();
  // Level 1 is worse here than on the first device (300 against 900) and level 2 is better (800
  // against 500). The account must end with 900, 800 and the 750 that the first device sent last,
  // and level 3 being won opens level 4.
  Connected::HasWon({{1, 300}, {2, 800}});
  game.Use("Google");
  EXPECT_EQ(Qivas::UserId(), "user-1");
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 4);
  EXPECT_EQ(LevelPlayerPrefs::GetScore(1), 900);
  EXPECT_EQ(LevelPlayerPrefs::GetScore(2), 800);
  EXPECT_TRUE(LevelPlayerPrefs::GetFirstPinStatus(3));
  EXPECT_TRUE(AppConfig::CheckRewardTaken(CrownType::BRONZE));
  EXPECT_EQ(Records::ToText(CostumePackServerObject::OfPlayer().C_Prince), costumes);
  EXPECT_EQ(CloudScores(), "1:900 2:800 3:750 ");

  game.SwitchDevice(0);
  game.WaitForAccount();
  game.Run(1);
  EXPECT_EQ(LevelPlayerPrefs::GetScore(2), 800);
  // The first device takes the 800 from the account but has nothing better itself, so its start
  // sends nothing.
  EXPECT_EQ(Connected::Requests(savePath), 0);
  // The request comes from user-2 but names user-1 in its body. A status other than 0 means that
  // the name in the body gives no access.
  EXPECT_NE(NumberOf(LocalBackend::Answer("ScoreAPI/get", "user-2", Json::Members{{"UserId", "user-1"}}), "Status"), 0);
}

TEST(CloudSaveTest, ADeviceSendsOnlyWhatWasChangedThere) {
  Connected game;
  game.WaitForAccount();
  Connected::HasWon({{1, 900}});
  Rename("Rosa", "DE");
  game.Use("Google");
  // Meanwhile another phone of this player gives him a new name.
  const Json renamed = Json::Members{{"Scores", Json::EmptyArray()},
                                     {"UserData", Json::Members{{"PlayerData", Json::Members{{"Name", "Lily"}}}}}};
  LocalBackend::Answer("ScoreAPI/save", "user-1", renamed);
  // Only the picture changes on this phone. The result, "Lily DE 0", has the name from the other
  // phone, the country from the first upload and the picture from here. Had the whole profile been
  // sent, Rosa would be back.
  QivSetting::Instance()->userSetting->AvtaarId = 0;
  QivSetting::OnAvtaarIconIdUpdate->Raise(0);
  game.Run(1);
  EXPECT_EQ(Profile(), "Lily DE 0");
  SwitchAndLoad(game, 1);
  game.Use("Google");
  EXPECT_EQ(Profile(), "Lily DE 0");
}

TEST(CloudSaveTest, TheProfileFollowsTheAccountAndItsLastChangeHolds) {
  Connected game;
  game.WaitForAccount();
  Connected::HasWon({{1, 900}});
  Rename("Rosa", "DE");
  QivSetting::Instance()->userSetting->AvtaarId = 7;
  game.Use("Google");

  // The name that a new device has drawn for itself gives way, although that device has a score to send.
  game.SwitchDevice(1);
  game.WaitForAccount();
  Connected::HasWon({{2, 500}});
  // The device must have a name of its own before the login, or the next check couldn't tell a
  // replaced name from one that was there already.
  EXPECT_FALSE(Profile().starts_with("Rosa"));
  game.Use("Google");
  EXPECT_EQ(Profile(), "Rosa DE 7");
  game.KillAndRestart();
  game.WaitForAccount();
  game.Run(1);
  EXPECT_EQ(Profile(), "Rosa DE 7");
  EXPECT_EQ(Connected::Requests(savePath), 0);

  // Changes need no win, and the second doesn't get lost behind the first.
  Connected::Backend().AnswerNext(savePath, {.status = 500, .delay = 1});
  Rename("Iris", "FR");
  game.Run(0.2);
  Rename("Lily", "FR");
  game.Run(2);
  SwitchAndLoad(game, 0);
  EXPECT_EQ(Profile(), "Lily FR 7");
  QivSetting::Instance()->userSetting->SetAvtaarCountry("ES");
  game.Run(1);
  EXPECT_EQ(Connected::Requests(savePath), 1);

  // What was changed without a network is not undone by the next load.
  Reachability::Set(NetworkKind::None);
  game.Run(1);
  Rename("Daisy", "IT");
  game.Run(1);
  SwitchAndLoad(game, 0);
  EXPECT_EQ(Profile(), "Daisy IT 7");
  SwitchAndLoad(game, 1);
  EXPECT_EQ(Profile(), "Daisy IT 7");

  // A win on a device that hasn't heard of a change leaves it alone.
  LocalBackend::Answer("ScoreAPI/save", "user-1",
                       Json::Parse(R"({"Scores": [], "UserData": {"PlayerData": {"Name": "Fern", "Country": "SE"}}})"));
  // This device still believes in Daisy. Its save may carry the new score of level 3, but not the
  // profile, because nobody changed that here.
  Connected::HasWon({{3, 400}});
  Qivas::Instance()->SaveScoreNow();
  game.Run(1);
  SwitchAndLoad(game, 1);
  EXPECT_EQ(Profile(), "Fern SE 7");
  EXPECT_EQ(CloudScores(), "1:900 2:500 3:400 ");
}

TEST(CloudSaveTest, WhoSignsInOnTheMapIsTakenToHisLevelWhenNothingIsOpen) {
  Connected game;
  game.WaitForAccount();
  Connected::HasWon({{24, 900}});
  game.Use("Facebook");
  game.SwitchDevice(1);
  game.OpenMap(3);
  game.RunUntil([&] { return game.IsMapFree(); });
  const auto firstLevelShown = [] { return MapWorldManager::Instance()->CurrentWorld()->minLevel; };
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::SETTING);
  game.TapWhenShown("Panel/Buttons/Facebook");
  game.Run(5);
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 25);
  // The level is known already, but the settings are still open, so the map stays at the world
  // that begins with level 1. Closing them sets off the move to the world that begins with level
  // 16 and holds level 25.
  EXPECT_EQ(firstLevelShown(), 1);
  game.PressBack();
  game.WaitForCurtain();
  EXPECT_EQ(firstLevelShown(), 16);
}

TEST(CloudSaveTest, ThePaidRewardsThatWaitOutliveTheNextLoad) {
  Connected game;
  game.WaitForAccount();
  // A function rather than a variable, because each switch of the device starts the game again and
  // the progress has to be fetched from the manager of that start.
  const auto season = [] { return TundrelPassManager::Instance()->playerProgress; };
  TundrelPassManager::Instance()->CheckMonth();
  season()->CurrentTier = 5;
  season()->IsPassPurchased = true;
  Connected::HasWon({{70, 900}});
  game.Use("Google");
  SwitchAndLoad(game, 0);
  EXPECT_TRUE(season()->TierIdsForCollectedPaidRewards.empty());

  // They wait on his other device, too, and each is taken once.
  game.SwitchDevice(1);
  game.Use("Google");
  EXPECT_TRUE(season()->IsPassPurchased);
  EXPECT_TRUE(season()->TierIdsForCollectedPaidRewards.empty());
  // Taking tier 5 and going from tier 5 to 6 happen on device 1. Device 0 must learn both from its
  // next load, or it would hand out the reward a second time.
  TundrelPassManager::Instance()->CollectPaidReward(5);
  TundrelPassManager::Instance()->UnlockNewTier();
  Connected::HasWon({{71, 900}});
  Qivas::Instance()->SaveScoreNow();
  game.Run(2);
  SwitchAndLoad(game, 0);
  EXPECT_EQ(season()->CurrentTier, 6);
  EXPECT_EQ(season()->TierIdsForCollectedPaidRewards, (List<int>{5}));
}

TEST(CloudSaveTest, ADeviceThatKnowsLessTakesNothingFromTheAccount) {
  Driver game;
  // Talks to the backend without any login and returns the user data as they are after the merge,
  // so two equal texts mean that the second save changed nothing.
  const auto save = [](const std::string& data) {
    const Json body = Json::Members{{"Scores", Json::Array()}, {"UserData", Json::Parse(data)}};
    return LocalBackend::Answer("ScoreAPI/save", "ada", body).Find("UserData")->ToText();
  };
  const std::string most = save(R"({"MaxLevel": 80, "IsLevelupTutorialComplete": true,
      "TundrelPassData": {"IsPassPurchased": true, "CurrentTier": 5, "CurrentSeasonMonth": 3},
      "CostumePackData": {"C_Prince": [true, false], "Perk_Prince": ["2024-03-02T10:00:00Z"]}})");
  // Each value here is less than what is stored: level 70 against 80, tier 2 against 5, a pass
  // that isn't bought and a costume that isn't unlocked. The answer has to be the same text as
  // before.
  EXPECT_EQ(save(R"({"MaxLevel": 70, "IsLevelupTutorialComplete": false,
      "TundrelPassData": {"IsPassPurchased": false, "CurrentTier": 2, "CurrentSeasonMonth": 3},
      "CostumePackData": {"C_Prince": [false, false], "Perk_Prince": ["0001-01-01T00:00:00"]}})"),
            most);
  EXPECT_EQ(save(R"({"CostumePackData": {}})"), most);
  const std::string paid = save(R"({"LocalAnalyticsData": {"TierValue": 9, "SessionCount": 5}})");
  EXPECT_NE(paid.find(R"("TierValue":9)"), std::string::npos);
  EXPECT_EQ(save(R"({"LocalAnalyticsData": {"TierValue": 0, "SessionCount": 5}})"), paid);
  // A later month isn't merged but replaces the pass, so tier 5 and the purchase of month 3 give
  // way to tier 1 without a purchase.
  const std::string nextMonth = R"({"IsPassPurchased":false,"CurrentTier":1,"CurrentSeasonMonth":4})";
  EXPECT_NE(save(R"({"TundrelPassData": )" + nextMonth + "}").find(nextMonth), std::string::npos);

  // The same month of another year is another season, also when an earlier version didn't tell the year.
  save(R"({"LastActivity": "2024-04-09T00:00:00Z", "TundrelPassData": {"CurrentTier": 9, "CurrentSeasonMonth": 4}})");
  const std::string nextYear = R"({"CurrentTier":1,"CurrentSeasonMonth":4,"CurrentSeasonYear":2025})";
  EXPECT_NE(save(R"({"LastActivity": "2025-04-02T00:00:00Z", "TundrelPassData": )" + nextYear + "}").find(nextYear),
            std::string::npos);
}

// Nothing is won after the payments, and the next phone signs in hours later.
TEST(CloudSaveTest, WhatWasPaidIsOnTheNextPhoneWithoutAWin) {
  Connected game;
  game.SetDate(DateTime(2024, 3, 10, 10, 0, 0, DateKind::Utc));
  game.WaitForAccount();
  Connected::HasWon({{90, 900}});
  game.Use("Google");
  // Gives each kind of possession a decimal digit: the pass 1, a costume purchase 10, the silver
  // reward 100 and the absence of ads 1000. With one of each the sum is 1111, and a wrong sum
  // shows which one is missing.
  const auto account = [] {
    return TundrelPassManager::Instance()->IsPassPurchased() + CostumePackManager::Instance()->GetPurchaseCount() * 10 +
           AppConfig::CheckRewardTaken(CrownType::SILVER) * 100 + !AdvManager::Instance()->CanShowAds() * 1000;
  };
  EXPECT_EQ(account(), 0);
  // The first answer is lost, and what was changed meanwhile goes up with the next try.
  Connected::Backend().AnswerNext(savePath, {.status = 503, .delay = 2});
  BillingManager::Instance()->Purchase(ProductIds::TUNDREL_PASS, "a test");
  game.Run(1);
  BillingManager::Instance()->Purchase(ProductIds::ROYAL_WARDROBE, "a test");
  game.Run(3);
  AppConfig::SaveData(CrownType::SILVER);
  game.Run(5);
  EXPECT_EQ(account(), 1111);
  const int sent = Connected::Requests(savePath);
  game.Run(130);
  EXPECT_EQ(Connected::Requests(savePath), sent);  // once is enough
  game.SwitchDevice(1);
  game.Use("Google");
  EXPECT_EQ(account(), 1111);
}

// Else the pack of this phone may hold the costume that was bought on the other one.
TEST(CloudSaveTest, TheAccountIsAskedBeforeASaleAlsoWhenTimeSitesWereOutOfReach) {
  Connected game;
  game.WaitForAccount();
  Connected::HasWon({{90, 900}});
  game.Use("Google");
  // Two failed reports are enough to count as offline, as the assertion below confirms. The
  // question before a sale must go out nevertheless, since the backend itself may be reachable.
  for (int site = 0; site < 2; site++) QivReachability::Instance()->ReportInternetResponse(false);
  ASSERT_TRUE(QivReachability::Instance()->IsOffline());
  const int asked = Connected::Requests(loadPath);
  StartFreeTask(Qivas::Instance()->ScoreLoader->AskOtherPhones(QivasScoreLoader::PATIENCE_TO_SELL));
  game.Run(5);
  EXPECT_GT(Connected::Requests(loadPath), asked);

  // Who looks at a sale while the internet is away isn't offline for minutes when it is back.
  LocalServer& sites = Service<WebServers>::As<LocalWebServers>()->server;
  // From here on the sites that tell whether there is an internet answer with an error as well.
  // After 61 s of this the obstacle goes, and the game has to find out within another 60 s.
  sites.PutBetween([](const auto&, const auto&) { return LocalReply{.status = 500}; });
  for (int site = 0; site < 2; site++) QivReachability::Instance()->ReportInternetResponse(false);
  StartFreeTask(Qivas::Instance()->ScoreLoader->AskOtherPhones(QivasScoreLoader::PATIENCE_TO_SELL));
  game.Run(61);
  sites.PutBetween({});
  game.RunUntil([] { return QivReachability::Instance()->IsReachable(); }, 60);
}

TEST(CloudSaveTest, WhatIsWonAfterALogoutReachesTheAccountWithTheNextLogin) {
  Connected game;
  game.Use("Google");
  // The second call signs out, so level 1 is won without an account and the save may not reach
  // user-1. The third call signs in again and brings it up.
  game.Use("Google");
  Connected::HasWon({{1, 900}});
  Qivas::Instance()->SaveScoreNow();
  game.Run(1);
  EXPECT_EQ(CloudScores(), "");
  game.Use("Google");
  EXPECT_EQ(CloudScores(), "1:900 ");

  Connected::HasWon({{2, 800}});
  // Signs out, with level 2 won but not saved by the test. Ben's account then has to get both
  // levels, although level 1 is marked as sent for the account before.
  game.Use("Google");
  game.Use("Google", Connected::Ben);
  EXPECT_EQ(CloudScores(Qivas::UserId()), "1:900 2:800 ") << "also where another account had them already";
}

TEST(CloudSaveTest, ABackendThatFailsTakesNothingAndGetsTheScoresLater) {
  Connected game;
  game.WaitForAccount();
  Connected::HasWon({{1, 900}});
  game.Use("Facebook");
  int best = 500;
  // These go from plain failures to answers that look right but aren't. 4294967305 is 2^32 + 9 and
  // would become level 9 if it were cut to 32 bits, and 4394967296 would become a score of
  // 100000000, which beats 900. The row with level 1 and score 1 is well formed, but must not
  // lower anything.
  const LocalReply broken[] = {
      {.status = 500},
      {.body = "<html>"},
      {.body = ""},
      {.breaksOff = true},
      {.body = R"({"Status": 1, "Scores": [{"LevelId": 2, "ScoreValue": 9000}]})"},
      {.body = R"({"Scores": [{"LevelId": 4294967305, "ScoreValue": 1}], "userData": {"MaxLevel": 2000000000}})"},
      {.body = R"({"Scores": [{"LevelId": 1, "ScoreValue": 1}], "userData": {"MaxLevel": 1}})"},
      {.body = R"({"Scores": [{"LevelId": 1, "ScoreValue": 4394967296}]})"},
      {.delay = 1000},
  };
  for (const LocalReply& reply : broken) {
    SCOPED_TRACE(reply.body);
    const int before = Connected::Requests(savePath);
    // A score that rises by one in each round, from 501 to 509, gives each save something new to
    // send. The same broken reply then meets both the load and the save.
    Connected::HasWon({{2, ++best}});
    Connected::Backend().AnswerNext(loadPath, reply);
    Connected::Backend().AnswerNext(savePath, reply);
    Qivas::Instance()->RefreshData(true);
    Qivas::Instance()->SaveScoreNow();
    // The last reply would take 1000 s, so the game runs past a minute to get to the point where
    // it gives up waiting.
    game.Run(reply.delay > 0 ? 61 : 0.2);
    EXPECT_GT(Connected::Requests(savePath), before);
    EXPECT_EQ(LevelPlayerPrefs::GetScore(1), 900);
    EXPECT_EQ(LevelPlayerPrefs::GetScore(2), best);
    EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 3);
  }
  Reachability::Set(NetworkKind::None);
  game.Run(1);
  Connected::HasWon({{3, 400}});
  Qivas::Instance()->SaveScoreNow();
  game.Run(1);
  EXPECT_EQ(CloudScores().find("3:"), std::string::npos);
  // The network is back with the new start, and level 3 and the scores whose saves were refused go
  // up without another win.
  game.Restart();
  game.WaitForAccount();
  game.Run(1);
  EXPECT_EQ(CloudScores(), "1:900 2:" + std::to_string(best) + " 3:400 ");
}

TEST(CloudSaveTest, ANewPhoneAsksUntilItHasTheLevels) {
  Connected game;
  game.WaitForAccount();
  Connected::HasWon({{90, 900}});
  game.Use("Facebook");
  game.SwitchDevice(1);
  game.WaitForAccount();
  // Three of the four refusals go to the loads that the login brings, the fourth to the first
  // repeated try. The fifth request succeeds, so the levels arrive between the two checks, with no
  // tap in between.
  for (int i = 0; i < 4; i++) Connected::Backend().AnswerNext(loadPath, {.status = 503});
  game.Use("Facebook");
  game.Run(50);
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 1);
  EXPECT_EQ(Connected::Requests(loadPath), 3);  // account, login and identity each bring one
  game.Run(80);
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 91);
  EXPECT_EQ(Connected::Requests(loadPath), 5);
}

TEST(CloudSaveTest, AllLevelsGoAThousandAtATimeAndLoadsKeepTheirDistance) {
  Connected game;
  game.Use("Facebook");
  for (int level = 1; level <= 1500; level++) Connected::HasWon({{level, 1}});
  Connected::Backend().AnswerNext(savePath, {.body = R"({"Scores": []})"});
  Qivas::Instance()->SaveScoreNow();
  game.Run(1);
  EXPECT_EQ(Connected::Requests(savePath), 1) << "a backend that keeps nothing is left in peace";
  Qivas::Instance()->SaveScoreNow();
  Qivas::Instance()->SaveScoreNow();  // while the first is put together
  game.Run(1);
  // The two new requests carry 1000 and 500 scores. The second call adds none of its own.
  EXPECT_EQ(Connected::Requests(savePath), 3);
  EXPECT_EQ(std::ranges::count(CloudScores(), ':'), 1500);

  std::string loads;
  for (const double minutes : {2, 4, 60, 125}) {
    const int before = Connected::Requests(loadPath);
    game.Pause();
    game.MoveDate(TimeSpan::FromMinutes(minutes));
    game.Resume();
    game.Run(0.5);  // a new session logs in again 3 s later
    loads += std::to_string(Connected::Requests(loadPath) - before);
  }
  // One digit for each absence: 2 minutes bring no load, 4 bring one, 60 none and 125 one.
  EXPECT_EQ(loads, "0101");
}

TEST(CloudSaveTest, ScoresOfAnEarlierVersionAreTakenOverOnce) {
  // The old scores have to be in the preferences before the game starts, as it would otherwise not
  // find them at the login.
  Connected game({.prepare = [] { Preferences::SetText("QivasScoreMapKey", R"({"us-east-1:1": {"7": 650}})"); }});
  game.Use("Facebook");
  EXPECT_EQ(LevelPlayerPrefs::GetScore(7), 650);
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 7);
  // The stored text has changed from a bare number to an object for each level, so the old format
  // is gone after it has been taken over.
  EXPECT_EQ(Preferences::GetText("QivasScoreMapKey"), R"({"us-east-1:1":{"7":{"Score":650,"GoldPinRushLevel":-1}}})");
  Qivas::Instance()->RefreshData(true);
  game.Step(5);
  const auto requests = Connected::Backend().Requests();
  // A body without the old id gives npos, which is never below the size. Exactly one request may
  // name the old user, even after the forced load above.
  EXPECT_EQ(
      std::ranges::count_if(requests, [](const auto& one) { return one.body.find("OldUserId") < one.body.size(); }), 1);
}

TEST(CloudSaveTest, TheUserDataOfAnOldIdentityCountsWhereItIsMore) {
  Connected game;
  game.WaitForAccount();
  Connected::Backend().AnswerNext(loadPath, {.body = R"({"Scores": [],
      "userData": {"MaxLevel": 12, "LocalAnalyticsData": {"SessionCount": 12, "InstallationDate": "2021-05-01T00:00:00Z"}},
      "oldUserData": {"MaxLevel": 35, "LocalAnalyticsData": {"SessionCount": 40, "InstallationDate": "2023-05-01T00:00:00Z"}}})"});
  game.Use("Facebook");
  // The larger number wins for levels (35 over 12) and sessions (40 over 12), but the earlier date
  // wins for the installation, and that one is in the current user's data.
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 35);
  EXPECT_EQ(LocalAnalytics::Instance()->GetAppSessionCount(), 40);
  EXPECT_EQ(LocalAnalytics::Instance()->LocalData()->InstallationDate.Year(), 2021);
}

}  // namespace
