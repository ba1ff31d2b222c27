#include "map/MapGameSceneObjectsHolder.h"

COMPONENT(MapGameSceneObjectsHolder, Component) {
  members("mapSceneObjects", &MapGameSceneObjectsHolder::mapSceneObjects);
  members("gameSceneObject", &MapGameSceneObjectsHolder::gameSceneObject);
}

void MapGameSceneObjectsHolder::ShowMapSceneObjects(bool show) {
  for (const Ref<GameObject>& object : mapSceneObjects) object->SetActive(show);
}

void MapGameSceneObjectsHolder::ShowGameSceneObjects(bool show) { gameSceneObject->SetActive(show); }
