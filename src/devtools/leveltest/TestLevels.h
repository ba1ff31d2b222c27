#pragma once

#include "devtools/LevelRoutines.h"
#include "engine/world/Scenes.h"

// The console's plain sibling: one small window over the game that needs no templates. Its switches are its own.
class TestLevels : public Component, public LevelRoutines {
 public:
  static void Describe(Members<TestLevels>& members);

  static inline Static<Ref<TestLevels>> Instance;
  static inline Static<bool> IS_DEVICE_TIME, TestTundrelPass, AddDummyStars, DisablePremiumFactor;
  static inline Static<bool> makeLoveTaleEasyForTesters;
  static inline Static<int> localDay, days;

 private:
  void OnCreated() override;
  void OnStarted() override;
  void DrawTestersPanel() override;
  void OnSceneLoaded(const Scenes::LoadNotice& notice);
  void TesterToolWindow(int windowId);
  void DrawEvents();
  void DrawUnlocking();
  void DrawLocking();
  void DrawLevels();
  void DrawCoins();
  void DrawCompleting();
  void DrawQuests();

  bool showDebugControls = false;
  std::string levels = "0", coins = "0", cLevel = "0";
  std::string buttonStatus = "On";
  bool isTestingNotifications = false;
};

// Three keys for the table of levels: fetch it, take the built-in one, and put that into a mirror of the data site.
class TestLevelsCloudConfig : public Component {
 public:
  static void Describe(Members<TestLevelsCloudConfig>& members);

  std::string localFilePath;  // the mirror's folder

  static std::string url();
  static void DownloadNow();
  static void TestLocalNow();
  static std::string LoadFromResources();
  std::string GetFilePath() const;
  void CopyToS3() const;

 private:
  void OnCreated() override;
  void DrawTestersPanel() override;
};
