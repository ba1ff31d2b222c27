#pragma once

#include "core/QivSingleton.h"

class CameraOrthoSizeCtrl;

// The objects of the combined scene that make up the map, and those of the level.
class MapGameSceneObjectsHolder : public QivSingletonScene<MapGameSceneObjectsHolder> {
 public:
  static void Describe(Members<MapGameSceneObjectsHolder>& members);
  void ShowMapSceneObjects(bool show);
  void ShowGameSceneObjects(bool show);
  // There is one shop: on the map it is a page of the tab bar, else it waits among the popups.
  void ReparentShopForMapScene();
  void ReparentShopForGameScene();

  List<Ref<GameObject>> mapSceneObjects;
  Ref<GameObject> gameSceneObject;
  Ref<CameraOrthoSizeCtrl> gameSceneCamSizeCtrl;
  bool isShopParentSetToPopUpCanvas = true;
};
