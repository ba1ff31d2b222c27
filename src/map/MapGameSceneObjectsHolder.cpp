/*
 * Switches the objects of map and level on and off and moves the one shop between the tab bar and
 * the popups. The flag isShopParentSetToPopUpCanvas remembers where the shop was last put.
 */
#include "map/MapGameSceneObjectsHolder.h"

#include "economy/shop/ShopUI.h"
#include "map/footer/PaginationTabController.h"
#include "popups/PopupCanvas.h"
#include "ui/screens/CameraOrthoSizeCtrl.h"

COMPONENT(MapGameSceneObjectsHolder, Component) { FIELDS(mapSceneObjects, gameSceneObject, gameSceneCamSizeCtrl); }

void MapGameSceneObjectsHolder::ShowMapSceneObjects(bool show) {
  for (const Ref<GameObject>& object : mapSceneObjects) object->SetActive(show);
}

void MapGameSceneObjectsHolder::ShowGameSceneObjects(bool show) {
  // The camera size is optional and is adjusted before the level's objects change.
  if (gameSceneCamSizeCtrl) gameSceneCamSizeCtrl->CheckOrthoSize(show);
  gameSceneObject->SetActive(show);
}

void MapGameSceneObjectsHolder::ReparentShopForMapScene() {
  if (!ShopUI::HasInstance() || !PaginationTabController::HasInstance()) return;
  ShopUI::Instance()->gameObject->SetActive(true);
  PaginationTabController::Instance()->AddShop(ShopUI::Instance());
  isShopParentSetToPopUpCanvas = false;
}

void MapGameSceneObjectsHolder::ReparentShopForGameScene() {
  // Repeated calls do nothing until the map has taken the shop back. If a singleton is absent, the
  // flag stays down and a later call tries again.
  if (isShopParentSetToPopUpCanvas || !ShopUI::HasInstance() || !PopupCanvas::HasInstance()) return;
  PopupCanvas::Instance()->ReparentShopForGame();
  isShopParentSetToPopUpCanvas = true;
}
