#include "Tester.h"
#include "devtools/editor/MapSpriteTools.h"
#include "devtools/leveltest/LevelChecks.h"
#include "devtools/leveltest/TestLevels.h"
#include "devtools/trials/ServiceTrials.h"
#include "engine/assets/Resources.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/storage/Files.h"

namespace {

class TrialsTest : public testing::Test, public Tester {
 protected:
  using Tester::Run;

  TrialsTest() {
    WaitForTitle();
    QivLog::SetLoggingLevel(QivLog::DEBUG);
    ReadLog();
  }
  template <class T>
  static T* Place() {
    return GameObject::Create("Trial")->Add<T>();
  }
  static int Count(LogKind kind) { return static_cast<int>(std::ranges::count(Log::Lines(), kind, &Log::Line::kind)); }
};

TEST_F(TrialsTest, EachRunsInASceneAndTellsWhatItFound) {
  const std::pair<const char*, const char*> trials[] = {
      {"TestAnalytics", "QivGoogleAnalytics"},
      {"TestJsonConvert", R"(True : After ["1","2","3"])"},
      {"JsonTest", "Read val = "},
      {"TestLoadTime", "STARTED START"},
      {"TestStopCoroutines", "1 --- Cor 2 ----"},
      {"FbAddTestDevices", "test devices"},
      {"QivFacebookTest", "FacebookManager"},
      {"PrintPosition", "Trial :  Screen[1280x720]: "},
      {"TestDummy", "persistentDataPath"},
      {"EditorLevelShuffle", "Replacing Level"},
      {"TestPlayerPrefs", ""},
      {"TestUnbiasedTIme", ""},
      {"TestButton", ""},
      {"TestScreenshot", ""},
      {"TestUnlockUI", ""},
      {"BgMusicTest", ""},
      {"TestAnimations", ""},
      {"LTTest", ""},
      {"QivCrypterTest", ""},
      {"TestLevelsCloudConfig", ""},
      {"TestLogin", ""},
      {"QivasScoreTest", ""},
  };
  for (const auto& [name, told] : trials) {
    GameObject* object = GameObject::Create("Trial");
    object->Add(*engine::ComponentType::Find(name));
    Step(2);
    object->DestroyNow();
    EXPECT_EQ(Count(LogKind::Exception), 0) << name;
    EXPECT_NE(ReadLog().find(told), std::string::npos) << name;
  }
}

TEST_F(TrialsTest, NoBuiltInLevelHasAWrongModeAndOnlyOddNumbersOfBirdsAreListed) {
  Place<CheckLevelTypeAndGameModeConflicts>();
  Step();
  EXPECT_EQ(Count(LogKind::Error), 0) << ReadLog();
  CheckLevelTypeAndGameModeConflicts::Check(7, GameMode::ChariotMode, LevelType::BigBird);
  CheckLevelTypeAndGameModeConflicts::Check(8, GameMode::ChariotMode, LevelType::Normal);
  CheckLevelTypeAndGameModeConflicts::Check(9, GameMode::FeedTheBaker, LevelType::LeadTheBird);
  EXPECT_EQ(Count(LogKind::Error), 2);
  ReadLog();
  CountBirdsInLevels* counter = Place<CountBirdsInLevels>();
  counter->levelType = LevelType::LeadTheBird;
  counter->mode = GameMode::ChariotMode;
  Step();
  const std::string told = ReadLog();
  EXPECT_NE(told.find("ChariotMode : Lvl :"), std::string::npos);
  EXPECT_EQ(told.find("Bird :5"), std::string::npos);
  EXPECT_EQ(told.find("LeadTheBird : Lvl :"), std::string::npos) << told;
}

TEST_F(TrialsTest, AShuffleMovesRowAndBoardTogetherAndLeavesDoubleBosses) {
  const TestFolder folder;
  const auto boardFile = [](int level) { return "Levels/config_level_data_" + std::to_string(level) + ".txt"; };
  std::string table = "Version,1\nLevel,Was\n";
  for (int level = 85; level <= 104; level++) {
    table += Format("{0},{0}\n", level);
    folder.Write(boardFile(level), std::to_string(level));
  }
  folder.Write("GameLevelsConfigV14.csv", table);
  EditorLevelShuffle* shuffle = Place<EditorLevelShuffle>();
  shuffle->FOLDER = folder.Path() + "/";
  shuffle->isDryRun = false;
  shuffle->minLevel = 85;
  shuffle->maxLevel = 104;
  Step();

  const std::string shuffled = Files::Read(shuffle->FOLDER + "GameLevelsConfigV14.csv");
  EXPECT_NE(shuffled, table);
  EXPECT_NE(shuffled.find("\n90,90\n"), std::string::npos);
  for (int level = 85; level <= 104; level++) {
    const std::string board = Files::Read(shuffle->FOLDER + boardFile(level));
    EXPECT_NE(shuffled.find(Format("\n{0},{1}\n", level, board)), std::string::npos) << level;
  }
}

TEST_F(TrialsTest, TheMirrorGetsTheBuiltInTableAndKeepsItsOldOneOnce) {
  const TestFolder mirror;
  mirror.Write("blossara/gameconfig/GameLevelsConfigV14.csv", "old");
  TestLevelsCloudConfig* keys = Place<TestLevelsCloudConfig>();
  keys->localFilePath = mirror.Path();
  keys->CopyToS3();
  Run(2);
  keys->CopyToS3();
  EXPECT_EQ(Files::Read(keys->GetFilePath()), TestLevelsCloudConfig::LoadFromResources());
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(mirror.Path() + "/blossara/gameconfig"), {}), 2);
}

TEST_F(TrialsTest, ImagesBecomeAStripOfSprites) {
  GameObject* strip = GameObject::Create("Strip");
  EditorSpawnSprites* spawner = Place<EditorSpawnSprites>();
  spawner->parent = strip;
  for (const char* name : {"Map 1", "Map 10", "Cloud"}) {
    GameObject::Create(name, GameObject::Create("Frame", GameObject::Create("Page", spawner->gameObject)))
        ->Add<Image>();
  }
  spawner->Do();
  FixAllYPosition* fixer = strip->Add<FixAllYPosition>();
  fixer->toSet = {Resources::Get<Sprite>("Boot/Sky"), Resources::Get<Sprite>("Boot/Cloud")};
  fixer->SetY();
  fixer->SetSprites();
  EXPECT_FLOAT_EQ(strip->Find("WorldSprite10")->LocalPosition().y, 69.12f);
  EXPECT_EQ(strip->Find("WorldSprite01")->Get<SpriteRenderer>()->sprite, fixer->toSet[0]);
  EXPECT_EQ(strip->Find("WorldSprite10")->Get<SpriteRenderer>()->sprite, fixer->toSet[1]);
  EXPECT_FALSE(strip->Find("WorldSprite")->Get<SpriteRenderer>()->sprite);
}

}  // namespace
