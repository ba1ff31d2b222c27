#pragma once

#include "core/QivUpdateManager.h"
#include "map/hud/CancelAutoPlayButton.h"

class ClipPlayer;
class Material;
class QivQuestUI;

// Opens the quest from the map; grey until the player has come far enough.
class QuestButton : public CancelAutoPlayButton {
 public:
  static void Describe(Members<QuestButton>& members);

  std::string resourceName = "QivQuestUI";
  Ref<Material> unlockMaterial, lockMaterial;

  void OnClick() override;

 private:
  void OnEnabled() override;

  Ref<QivQuestUI> questUI;
};

// Wiggles while the quest's reward waits.
class QuestWiggleAnimator : public QivUpdater {
 public:
  static void Describe(Members<QuestWiggleAnimator>& members);

  Ref<ClipPlayer> anim;

 private:
  void OnCreated() override;
  void QivUpdate() override;
};
