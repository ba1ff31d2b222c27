#pragma once

#include "core/QivSingleton.h"
#include "map/MapFlow.h"

class Camera;
class CanvasGroup;
class Image;
class LevelPortal;
class MapWorld;
class MapWorldManager;
class MR_MapIconCanvas;
class PreLevelPopUp;
class SelectLevel;
class TouchScroller;
class WhatsNextButton;

// The world map: it scrolls under the finger, shows where the player stands and leads to the levels. Heights are units
// of the world; the scroller counts in hundredths of them. Nothing in the game calls MoveCameraToMinion yet.
class LevelSelectController : public QivSingletonScene<LevelSelectController>, public MapFlow {
 public:
  static void Describe(Members<LevelSelectController>& members);

  static constexpr float LEVEL_INDICATOR_SPEED = 1.7f;  // units in a second
  static constexpr float CAM_Y_OFFSET = 3;  // the camera looks above the indicator and stops below the portal
  static constexpr float MIN_MOVE_VISIBILITY_CHECK = 0.5f;
  static constexpr float MAX_CAM_MOVE_PER_FRAME = 0.9f;
  static constexpr float FADE_TIME = 1;

  Ref<MapWorldManager> worldManager;
  Ref<GameObject> MapCanvas;
  Ref<WhatsNextButton> whatsNextButton;
  Ref<Camera> mapScrollCamera;
  Ref<Camera> mainCamera;        // goes along with it
  Ref<GameObject> squirrelIcon;  // the indicator of the player's level
  Ref<GameObject> smokeScreen;
  Ref<GameObject> referenceXPosition;
  Ref<PreLevelPopUp> preLevelPopup;
  Ref<MR_MapIconCanvas> raceMapIconCanvas;

  // Before the map comes back.
  static void ComeBackFrom(int level);
  // The dialog opens when the map has come to rest.
  static void ShowPlayDialog(int level);

  void MoveCameraToIndicator();
  void MoveCameraToMinion(int) { isAutoScrolling = true; }  // the thief moves the camera himself
  // To that level, and from there so many levels up.
  void MoveCameraToRaceRivals(int targetLevel, int levelGap, const Action<>& onComplete);
  void EnableMapScrolling(bool on);
  // For what plays on the map by itself: the bars leave the screen meanwhile.
  void DisableMapTouch(bool disable);
  void SetIconAtLevel();
  void UpdateCamPosition(float height);
  float GetClampedPosition(float height) const;
  void SetMaxCam(const Ref<LevelPortal>& portal, bool moveCamera);
  void MoveCam(float height);
  Ref<Camera> GetMapCamera() const { return mapScrollCamera; }
  float GetWorldPosition(int worldNumber) const;

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  void OnLateFrame() override;

  void OpenPlayDialog();
  void LevelsCameFromCloud();
  Task<> ReloadWhenFree();

  void Position();
  void PlaceAtCurrentLevel(const Ref<SelectLevel>& button);
  void PlaceAtNewLevel(const Ref<SelectLevel>& button);
  void PlaceAtBeatenBoss(const Ref<SelectLevel>& button);
  Ref<MapWorld> World() const;
  void CheckPortal();
  void Arrive();
  void PutIndicatorAt(const Ref<SelectLevel>& button, bool raised = false);
  static float ButtonOffset();

  void FollowScroller();
  Task<> AutoScroll();
  Task<> PanOverLevels(int from, int to, Action<> onComplete);
  Task<> WaitForButton();

  // --- the love tale's map

  void LoadLoveTales();
  void StoryWorldLoaded(const Ref<MapWorld>& world);
  void SetMaxCamForLoveTale(const Ref<GameObject>& endPoint, bool moveCamera);
  Task<> MoveCameraToLoveTaleLatestLevel();
  Task<> MoveCameraToLoveTaleLatestLevelContinue();
  Task<> PanTo(float height, float seconds);

  Task<> UnlockingAnimations();
  Task<> MovingIcon();
  Task<> FadeIndicatorTo(Ref<SelectLevel> button);
  void FadeIndicator(float from, float to);

  Ref<TouchScroller> myScroller;
  bool finishedPositioning = false;
  bool setCamPosOnlyOnce = false;
  bool isAutoScrolling = false;
  bool loveTaleMapLoaded = false;  // or on its way
  int pan = 0;                     // the tween that moves the camera
  float lastCheckPosY = 0;
  float prevY = 0;  // the scroller's last height; the lowest number while there was none
};
