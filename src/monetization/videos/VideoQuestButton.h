#pragma once

#include "map/hud/CancelAutoPlayButton.h"

class Material;
class VideoQuestUI;

// Opens the video quest from the map.
class VideoQuestButton : public CancelAutoPlayButton {
 public:
  static void Describe(Members<VideoQuestButton>& members);
  static constexpr const char* VIDEO_QUEST_PATH = "VideoQuestUI[off]";

  Ref<GameObject> Parent;  // of the popup
  Ref<Material> unlockMaterial, lockMaterial;
  bool isLocked = false;

  void OnClick() override;

  // Nothing in the game calls this yet.
  static bool IsVideoAvailable();

 private:
  void OnEnabled() override;

  Ref<::VideoQuestUI> VideoQuestUI;
};
