#include "engine/picture/Camera.h"
#include "engine/text/Text.h"
#include "map/QivLoading.h"
#include "play/GameplayController.h"

Task<> GameplayController::StartTheGamePhase1() {
  allLoadingDone = true;
  co_await Until([] { return !QivLoading::HasInstance() || QivLoading::Instance()->IsSnowFlakeHidden(); });
  startGamePhase1Ended = true;
  StartTask(StartTheGamePhase2());
}

Task<> GameplayController::StartTheGamePhase2() {
  const Ref<GameObject> camera = Camera::Main()->gameObject;
  const Vector3 place = camera->Position();
  camera->SetPosition({place.x, 0, place.z});
  txtRemainingBubble->gameObject->SetActive(true);
  gameStarted = true;
  CreateBubbleBullet(0);
  co_await Until([this] { return HasLoadedBubble() && HasWaitingBubble(); });
  OnAimSettingUpdate();
  canPause = true;
}
