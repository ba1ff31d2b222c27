/*
 * Leads the game between title, map and levels, and returns when the curtain is open again. Ways
 * that start at the title wait for it themselves. GoToMap loads the map's scene directly, while
 * OpenMap goes by the Play button.
 */
#include "PlayedMap.h"

#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "engine/world/Scenes.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/QivLoading.h"

void PlayedMap::WaitForTitle() {
  RunUntil([this] { return CanTap("Play") && !Scenes::FindObject("Loader"); });
}

void PlayedMap::WaitForCurtain() {
  // The curtain is still open when this is called, so its closing is awaited first; the second
  // wait alone would end at once.
  RunUntil([] { return !QivLoading::Instance()->IsSnowFlakeHidden(); });
  RunUntil([] { return QivLoading::Instance()->IsSnowFlakeHidden(); });
}

void PlayedMap::TapWhenShown(const std::string& path, std::source_location from) {
  RunUntil([&] { return CanTap(path); }, 30, from);
  Run(0.6);
  Tap(path);
}

void PlayedMap::GoToMap() {
  WaitForTitle();
  SeeGreetings();
  ReturnToMap();
}

void PlayedMap::ReturnToMap() {
  WaitForTitle();
  QivLoading::Instance()->LoadScene(Constants::Levels::MAP);
  // Set anew at each check until the map is there, so that its opening scroll counts as done.
  RunUntil([] { return MapFlow::AutoScrollFinished = true, Constants::Levels::IsMap(); });
  RunUntil([] { return QivLoading::Instance()->IsSnowFlakeHidden(); });
}

void PlayedMap::OpenMap(int reached) {
  WaitForTitle();
  MoveDate(TimeSpan::FromHours(50));
  LevelPlayerPrefs::SetMaxUnlockedLevel(reached);
  SeeGreetings();
  Tap("Buttons/Play");
  WaitForCurtain();
}

void PlayedMap::ComeBackFrom(int level) {
  GlobalData::Level = MapFlow::LastVisit = level;
  MapGameSceneTransitioner::Instance()->GoToGameFromMapScene();
  WaitForCurtain();
  // Winning 12 unlocks 13. Only if SetUnlock agrees is the map told to move the icon and to give
  // the new level's reward.
  if (LevelPlayerPrefs::SetUnlock(level + 1)) {
    MapFlow::NewUnlockedLevel = level + 1;
    MapFlow::NeedUpdateMoveSquirrelIcon = true;
    MapFlow::NewLevelRewardRecieved = false;
  }
  MapGameSceneTransitioner::Instance()->GoToMapFromGameScene();
  WaitForCurtain();
}
