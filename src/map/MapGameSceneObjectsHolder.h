#pragma once

#include "core/QivSingleton.h"

class CameraOrthoSizeCtrl;

// The objects of the combined scene that make up the map, and those of the level.
class MapGameSceneObjectsHolder : public QivSingletonScene<MapGameSceneObjectsHolder> {
 public:
  static void Describe(Members<MapGameSceneObjectsHolder>& members);
  void ShowMapSceneObjects(bool show);
  void ShowGameSceneObjects(bool show);

  List<Ref<GameObject>> mapSceneObjects;
  Ref<GameObject> gameSceneObject;
  Ref<CameraOrthoSizeCtrl> gameSceneCamSizeCtrl;
};
