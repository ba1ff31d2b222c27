/*
 * Runs the developers' trials and checks what they leave behind in the log, the scene, files and
 * the local services. A trial is started in one of two ways: SwitchOn copies a template and
 * activates one object in it, while Place puts a single component on a new object, whose fields a
 * test can set before the next Step. Many trials have no result but their log lines, so the log is
 * read after each and exceptions are counted. Trials that draw keys are destroyed before others
 * follow, because TapDrawn takes the first box with the right words.
 */
#include "Tester.h"
#include "config/AppConfig.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "core/loading/QivAssetBundleManager.h"
#include "core/storage/QivCrypter.h"
#include "devtools/editor/MapSpriteTools.h"
#include "devtools/leveltest/LevelChecks.h"
#include "devtools/leveltest/TestLevels.h"
#include "devtools/trials/ScreenTrials.h"
#include "devtools/trials/ServiceTrials.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/assets/Resources.h"
#include "engine/culture/Culture.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/storage/Files.h"
#include "map/arrival/UnlockUI.h"
#include "services/attribution/LocalAttribution.h"
#include "services/links/LocalShareSheet.h"
#include "ui/audio/BgMusicManager.h"
#include "ui/audio/QivAudioSource.h"

namespace {

// Both bases have a member called Run, GoogleTest's own being private, so the using declaration
// picks the one that lets game time pass. Without it a plain Run(1) would be ambiguous.
class TrialsTest : public testing::Test, public Tester {
 protected:
  using Tester::Run;

  // The title has to be up before a trial is put into the scene. What the start has logged is read
  // and dropped here, so that it isn't taken for the words of a trial.
  TrialsTest() {
    WaitForTitle();
    ReadLog();
  }
  // The component's fields may still be set after this returns, as nothing has stepped yet. The
  // object belongs to the scene, and the pointer is only good while it lives there.
  template <class T>
  static T* Place() {
    return GameObject::Create("Trial")->Add<T>();
  }
  // "Services/Cipher" is the object Cipher of the template Services.
  Ref<GameObject> SwitchOn(const std::string& path) {
    // The part before the slash names the resource and the rest the object inside the copy. What
    // is returned is that inner object, so destroying it ends the trial.
    const size_t slash = path.find('/');
    const auto all = Resources::Get<GameObject>("devtools/trials/" + path.substr(0, slash));
    const Ref<GameObject> trial = GameObject::Copy(*all)->Find(path.substr(slash + 1));
    trial->SetActive(true);
    Step(2);
    return trial;
  }
  static int Count(LogKind kind) { return static_cast<int>(std::ranges::count(Log::Lines(), kind, &Log::Line::kind)); }
  bool Told(const std::string& words) { return ReadLog().find(words) != std::string::npos; }
};

// At the level of logging that the game starts with, until a trial lowers it.
TEST_F(TrialsTest, EachTellsWhatItFound) {
  // Each row holds the object to switch on, words that its log must contain and, for some, a drawn
  // key to tap first. An empty text is found in every log, so rows such as "Editor/Marks" only
  // check that no exception comes.
  const struct {
    const char* path;
    const char* told;
    const char* key = nullptr;
  } trials[] = {
      {"LevelData/Conflicts", "= Start ="},
      {"LevelData/Birds", "ChariotMode : Lvl :"},
      {"LevelData/Shuffle", "Replacing Level"},
      {"LevelData/SkillOfShots", " , Used: 20 , Skill = "},
      {"LevelData/ShotsOfSkill", " , Skill: -5 , BallsToAdd = "},
      {"Editor/Place", "Place :  Screen[1280x720]: (1.00, 2.00"},
      {"Editor/PointInRectangle", "Calculated : (128.00, 256.00)"},
      {"Editor/Marks", ""},
      {"Screens/Rating", "persistentDataPath"},
      {"Screens/Unlocks", "Unlocking character theme", "Witches"},
      {"Services/JsonSet", R"(True : After ["1","2","3"])"},
      {"Services/JsonRecord", "Read val = "},
      {"Services/LoadTime", "STARTED START"},
      {"Services/Tasks", "1 --- Cor 2 ----"},
      {"Services/AdDevices", "test devices"},
      {"Services/TrustedClock", ""},
      {"Services/Preferences", " Level: ", "Level"},
      {"Services/DebugLines", ""},
      {"Services/Analytics", "QivGoogleAnalytics", " Send 1"},
      {"Services/Login", "FacebookManager"},
      {"LevelData/Table", "", "TestLocalNow"},
  };
  for (const auto& [path, told, key] : trials) {
    const Ref<GameObject> trial = SwitchOn(path);
    if (key) TapDrawn(key);
    // Destroyed before the exceptions are counted, so one that is thrown while the trial is taken
    // down counts too. It also clears the trial's keys away before the next row looks for its own.
    trial->DestroyNow();
    EXPECT_EQ(Count(LogKind::Exception), 0) << path;
    const std::string log = ReadLog();
    EXPECT_NE(log.find(told), std::string::npos) << path << "\n" << log;
  }
}

TEST_F(TrialsTest, ThoseOfServicesReachThem) {
  // Saved first, as the JsonRecord trial reads a record back and needs one to be there.
  JsonTest::Save();
  SwitchOn("Services/JsonRecord");
  EXPECT_TRUE(Told("Read val = [MyObj3: val3=val3, obj1=[MyObj1: val1=val1]"));

  SwitchOn("Services/Cipher");
  // The encrypted text itself is not compared. It is enough that some logged line, longer than the
  // eight letters of the word, decrypts to that word again.
  EXPECT_TRUE(std::ranges::any_of(Log::Lines(), [](const Log::Line& line) {
    return line.text.size() > 8 && QivCrypter::Decrypt(line.text, "") == "Blossara";
  }));

  LocalServer server;
  // The picture is 4 wide and 8 high, so one texel measures 1/4 by 1/8, which is the (0.25, 0.125)
  // awaited below.
  server.Serve("/picture", {.body = R"(<svg xmlns="http://www.w3.org/2000/svg" width="4" height="8"/>)"});
  const auto downloader = SwitchOn("Services/Download")->Get<GzipDownloader>();
  // The address has to be set before the download flag, as the trial is already running and acts
  // on the flag in a later frame.
  downloader->url = server.Url("/picture");
  downloader->download = true;
  RunUntil([this] { return Told("texelSize = (0.25, 0.125)"); });

  const auto attribution = Service<Attribution>::As<LocalAttribution>();
  // Earlier reports are forgotten, so the one ReportEvent counted below can only have come after
  // this point.
  attribution->ForgetCalls();
  SwitchOn("LevelData/Goals");
  Run(1);
  EXPECT_EQ(attribution->Calls("ReportEvent").size(), 1u);

  SwitchOn("Services/NothingLocked");
  TapDrawn("REAL");
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 75060);
  Restart();
  WaitForTitle();
  // No key is tapped this time. TEST has to be on either from before the restart or because the
  // trial has started again.
  SwitchOn("Services/NothingLocked");
  EXPECT_TRUE(*AppConfig::TEST);

  TestChildA::Instance()->Local();
  TestChildB::Instance()->Local();
  EXPECT_TRUE(Told("TestChildB.Init"));
  EXPECT_EQ(FbAddTestDevices::Md5Sum("a"), "0c9669ec677a29edba9daea8a68227df");
  // npos means that no character outside the upper-case hexadecimal digits was found.
  EXPECT_EQ(FbAddTestDevices::GetAndroidAdMobID().find_first_not_of("0123456789ABCDEF"), std::string::npos);
}

TEST_F(TrialsTest, ThoseOfScreensShowAndPlay) {
  MoveDate(TimeSpan::FromDays(20));  // past Christmas, which has music of its own
  const auto music = BgMusicManager::Instance();
  const Ref<GameObject> keys = SwitchOn("Screens/Music");
  // Taps a key and tells whether one of the given clips is on either of the two sources. Both are
  // asked because the test doesn't rely on which of them has taken the new music.
  const auto plays = [&](const char* key, const List<Ref<AudioClip>>& clips) {
    TapDrawn(key);
    Run(1);
    return clips.Contains(music->s1->Clip()) || clips.Contains(music->s2->Clip());
  };
  EXPECT_TRUE(plays("Game", {QivAssetBundleManager::Instance()->GetGameMusic("InGame_1")}));
  EXPECT_TRUE(plays("Map", {music->mapMusic}));
  EXPECT_TRUE(plays("Win", music->winClips));
  keys->DestroyNow();

  const Ref<GameObject> weather = SwitchOn("Screens/Weather");
  EXPECT_TRUE(weather->Find("Rain")->IsActive());
  EXPECT_FALSE(weather->Find("Snow")->IsActive());

  const Ref<GameObject> figure = SwitchOn("Screens/Animations")->Find("Walker/Figure");
  const Ref<GameObject> flight = SwitchOn("Screens/Flight");
  const Ref<GameObject> coin = flight->Find("Coin");
  Run(1);
  EXPECT_NE(figure->LocalEuler().z, 0);
  // The coin may end by being destroyed, which empties the reference, or by being switched off.
  // Either counts as having arrived, and asking for the reference first avoids calling into a coin
  // that is gone.
  RunUntil([&] { return !coin || !coin->IsActive(); }, 5);
  // The walker is the parent of the figure, so this removes both.
  figure->Parent()->DestroyNow();

  const Ref<GameObject> photo = SwitchOn("Screens/Photo");
  TapDrawn("Photo");
  // The picture is shared some frames after the tap. Exactly one share is awaited before the trial
  // is destroyed.
  RunUntil([] { return Service<ShareSheet>::As<LocalShareSheet>()->shared.Count() == 1; });
  photo->DestroyNow();
  const Ref<GameObject> unlocks = SwitchOn("Screens/Unlocks");
  for (const char* key : {"Animals", "BabyBird", "Dragon"}) {
    TapDrawn(key);
    Run(1);
    EXPECT_TRUE(Scenes::FindFirst<UnlockUI>()) << key;
    // Back has to close this unlock before the next key is tapped. Otherwise the next search for
    // an UnlockUI could find the old one.
    PressBack();
    Run(1);
  }
  unlocks->DestroyNow();

  SwitchOn("Screens/Scene");
  Tap("ToMap");
  // The store trial below is tried on the map, so the scene change has to be over and the map
  // given time to settle.
  RunUntil([] { return Constants::Levels::IsMap(); });
  Run(3);
  const auto offer = SwitchOn("Screens/Store")->GetBelow<BuyDialogTest>();
  EXPECT_EQ(offer->mytext->text, "GemLarge");
  Tap(*offer->gameObject);
  Run(1);
  EXPECT_TRUE(CanTap("Buy"));
  // Counted once for the whole test, so an exception from an early trial shows up here, together
  // with the log.
  EXPECT_EQ(Count(LogKind::Exception), 0) << ReadLog();
}

// Follows the gate by the clock. After 3 seconds there is one more particle system and the leaf
// hasn't moved; 2.5 seconds later it has. A change to the timing of the light or the leaves has to
// keep that order.
TEST_F(TrialsTest, LightFallsOnTheGateAndThenItOpens) {
  const Ref<GameObject> gate = SwitchOn("Screens/Gate");
  const Ref<GameObject> leaf = gate->Find("Leaves/Left");
  const Vector3 shut = leaf->LocalPosition();
  // Counted after the gate is switched on, so particle systems that it has from the start are not
  // taken for the new one.
  const size_t sparks = Scenes::FindAll<ParticleSystem>().size();
  Run(3);
  EXPECT_EQ(Scenes::FindAll<ParticleSystem>().size(), sparks + 1);
  EXPECT_EQ(leaf->LocalPosition(), shut);
  Run(2.5);
  EXPECT_NE(leaf->LocalPosition(), shut);
  EXPECT_EQ(Count(LogKind::Exception), 0) << ReadLog();
}

TEST_F(TrialsTest, NoBuiltInLevelHasAWrongModeAndOnlyOddNumbersOfBirdsAreListed) {
  Place<CheckLevelTypeAndGameModeConflicts>();
  Step();
  EXPECT_EQ(Count(LogKind::Error), 0) << ReadLog();
  // The count stood at zero just before, so these three calls together have to add exactly two
  // errors, and not one for each pair.
  CheckLevelTypeAndGameModeConflicts::Check(7, GameMode::ChariotMode, LevelType::BigBird);
  CheckLevelTypeAndGameModeConflicts::Check(8, GameMode::ChariotMode, LevelType::Normal);
  CheckLevelTypeAndGameModeConflicts::Check(9, GameMode::FeedTheBaker, LevelType::LeadTheBird);
  EXPECT_EQ(Count(LogKind::Error), 2);
  ReadLog();
  CountBirdsInLevels* counter = Place<CountBirdsInLevels>();
  // Set before the Step in which the counter does its work, so it looks for levels of this type
  // and mode only.
  counter->levelType = LevelType::LeadTheBird;
  counter->mode = GameMode::ChariotMode;
  Step();
  const std::string told = ReadLog();
  EXPECT_NE(told.find("ChariotMode : Lvl :"), std::string::npos);
  // Odd in the test's name means unusual, not uneven: a level with five birds must not be listed.
  EXPECT_EQ(told.find("Bird :5"), std::string::npos);
  EXPECT_EQ(told.find("LeadTheBird : Lvl :"), std::string::npos) << told;
}

// Each row and each board starts out carrying its own level number, which makes it possible to see
// afterwards where it came from. If the board of 92 ends up at 85, the file of 85 holds "92" and
// the table must have the row "85,92". A row that moved without its board, or the other way round,
// is noticed that way.
TEST_F(TrialsTest, AShuffleMovesRowAndBoardTogetherAndLeavesDoubleBosses) {
  const TestFolder folder;
  const auto boardFile = [](int level) { return "Levels/config_level_data_" + std::to_string(level) + ".txt"; };
  // Two heading lines come first, so even the row of level 85 has a line break before it, which
  // the searches for "\n85," and the like need.
  std::string table = "Version,1\nLevel,Was\n";
  for (int level = 85; level <= 104; level++) {
    table += Format("{0},{0}\n", level);
    folder.Write(boardFile(level), std::to_string(level));
  }
  folder.Write("GameLevelsConfigV14.csv", table);
  EditorLevelShuffle* shuffle = Place<EditorLevelShuffle>();
  // The slash belongs to the folder, as file names are appended to it directly.
  shuffle->FOLDER = folder.Path() + "/";
  shuffle->isDryRun = false;
  shuffle->minLevel = 85;
  shuffle->maxLevel = 104;
  Step();

  const std::string shuffled = Files::Read(shuffle->FOLDER + "GameLevelsConfigV14.csv");
  EXPECT_NE(shuffled, table);
  // Level 90 lies inside the range but has to keep its place, both number and origin.
  EXPECT_NE(shuffled.find("\n90,90\n"), std::string::npos);
  for (int level = 85; level <= 104; level++) {
    const std::string board = Files::Read(shuffle->FOLDER + boardFile(level));
    EXPECT_NE(shuffled.find(Format("\n{0},{1}\n", level, board)), std::string::npos) << level;
  }
}

// Copies the table twice onto a mirror that already holds another one. The folder must then have
// two entries: the new table and one copy of the old. A second copy made by the second call would
// bring it to three.
TEST_F(TrialsTest, TheMirrorGetsTheBuiltInTableAndKeepsItsOldOneOnce) {
  const TestFolder mirror;
  mirror.Write("blossara/gameconfig/GameLevelsConfigV14.csv", "old");
  TestLevelsCloudConfig* keys = Place<TestLevelsCloudConfig>();
  keys->localFilePath = mirror.Path();
  keys->CopyToS3();
  // The first copy gets time to finish before the second call meets its result.
  Run(2);
  keys->CopyToS3();
  EXPECT_EQ(Files::Read(keys->GetFilePath()), TestLevelsCloudConfig::LoadFromResources());
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(mirror.Path() + "/blossara/gameconfig"), {}), 2);
}

// The number at the end of an image's name goes into the name of its sprite with two digits: "Map
// 1" becomes WorldSprite01 and "Map 10" WorldSprite10. "Cloud" has no number and becomes plain
// WorldSprite.
TEST_F(TrialsTest, ImagesBecomeAStripOfSprites) {
  const auto spawner = SwitchOn("Editor/Pages")->Get<EditorSpawnSprites>();
  const Ref<GameObject> strip = spawner->parent;
  for (const char* name : {"Map 1", "Map 10", "Cloud"}) {
    // Every image gets a page and a frame of its own, so it lies three levels below the spawner.
    GameObject::Create(name, GameObject::Create("Frame", GameObject::Create("Page", spawner->gameObject)))
        ->Add<Image>();
  }
  spawner->Do();
  const auto fixer = strip->Get<FixAllYPosition>();
  fixer->SetY();
  fixer->SetSprites();
  EXPECT_FLOAT_EQ(strip->Find("WorldSprite10")->LocalPosition().y, 69.12f);
  EXPECT_EQ(strip->Find("WorldSprite01")->Get<SpriteRenderer>()->sprite, fixer->toSet[0]);
  // Sprites are dealt out in turn and not by number: WorldSprite10 is the second numbered one and
  // gets the second sprite. The one without a number stays empty.
  EXPECT_EQ(strip->Find("WorldSprite10")->Get<SpriteRenderer>()->sprite, fixer->toSet[1]);
  EXPECT_FALSE(strip->Find("WorldSprite")->Get<SpriteRenderer>()->sprite);
}

}  // namespace
