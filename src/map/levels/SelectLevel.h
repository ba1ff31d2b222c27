#pragma once

#include "map/world/MapSpriteLoader.h"
#include "ui/buttons/QivButtonBase.h"

class ClipPlayer;
class Image;
class LevelStars;
class MapAchievementBox;
class QivText;
class RichText;

// The button of a level on the map. It shows what the player has reached there; a tap asks for the play dialog.
class SelectLevel : public QivButtonInteractable {
 public:
  static void Describe(Members<SelectLevel>& members);

  int ID = 0;  // the level; 0 until one is set
  LevelButtonTheme theme = LevelButtonTheme::Blue_Button;
  bool IsActive = false;  // taken from the pool
  Ref<QivText> MapName;
  Ref<LevelStars> StarContainer;
  Ref<Image> bgroundSprite;
  Ref<ClipPlayer> myAnimation;

  bool IsUnlocked() const;
  bool IsPlayed() const;
  bool IsLastLevelWithGoldenPin() const;
  bool isGiantMinionLevel() const;

  void SetLevel(int id);
  void SetLevel() { SetLevel(ID); }  // again
  void RefreshLevel(int id) { SetLevel(id); }
  void OnClick() override;
  // Puts the faces of the friends who stand at this level around the button.
  void AddFriends();

  // Nothing in the game calls these yet.
  static bool HeightComparer(const Ref<SelectLevel>& lower, const Ref<SelectLevel>& higher);
  static bool IsFirstPairLevel(int id);

 protected:
  void OnEnabled() override;

 private:
  bool IsPowerLevel() const;
  void ShowFace(const MapSpriteLoader::LevelButtonThemeSet& look);
  void SpawnAchievementBox();
  void SetFriendPosition(GameObject& face, int index);
  void ShowGoldenPin();
  Task<> FlyPin();
  void TurnGolden();
  void RaiseNumber();
  Ref<GameObject> EffectTemplate() const;
  void PlaceEffect();

  Ref<MapAchievementBox> myAchievementBox;
  Ref<GameObject> spawnedEffect;  // an enemy or a glow
  int counter = 0;                // above 0 once the golden pin was shown
};
