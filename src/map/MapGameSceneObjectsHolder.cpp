#include "map/MapGameSceneObjectsHolder.h"

#include "ui/screens/CameraOrthoSizeCtrl.h"

COMPONENT(MapGameSceneObjectsHolder, Component) {
  members("mapSceneObjects", &MapGameSceneObjectsHolder::mapSceneObjects);
  members("gameSceneObject", &MapGameSceneObjectsHolder::gameSceneObject);
  members("gameSceneCamSizeCtrl", &MapGameSceneObjectsHolder::gameSceneCamSizeCtrl);
}

void MapGameSceneObjectsHolder::ShowMapSceneObjects(bool show) {
  for (const Ref<GameObject>& object : mapSceneObjects) object->SetActive(show);
}

void MapGameSceneObjectsHolder::ShowGameSceneObjects(bool show) {
  if (gameSceneCamSizeCtrl) gameSceneCamSizeCtrl->CheckOrthoSize(show);
  gameSceneObject->SetActive(show);
}
