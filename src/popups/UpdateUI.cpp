/*
 * Asks for an update and holds back the caller's next step until the panel closes. UpdateUI
 * decides whether asking is due, makes the panel once and hands it the callback, which the panel
 * passes to its tweener on closing. ForceUpdateRequired steers both: it takes away the close
 * button, and when it is withdrawn the panel closes by itself.
 */
#include "popups/UpdateUI.h"

#include "config/AppVersionReader.h"
#include "core/time/QivEventManager.h"
#include "services/Services.h"
#include "services/links/Links.h"
#include "social/Communicator.h"
#include "ui/buttons/QivButtonBase.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(UpdateUIContent, Component) {
  FIELDS(btnClose, planeTweener);
  OPERATIONS(Close, ShowStorePage);
}

void UpdateUIContent::Show(bool showCloseButtom) {
  btnClose->gameObject->SetActive(showCloseButtom);
  planeTweener->Show();
  btnClose->SetInteractable(showCloseButtom);
  if (!showCloseButtom) StartTask(CloseWhenNotNeeded());
}

// The makers may take the minimum back while this keeps the player out.
Task<> UpdateUIContent::CloseWhenNotNeeded() {
  co_await Until([] { return !AppVersionReader::Instance()->ForceUpdateRequired; });
  Close();
}

void UpdateUIContent::Close() { planeTweener->Close(onClose); }

void UpdateUIContent::ShowStorePage() {
  Service<Links>::Get()->OpenFirst({Communicator::STORE_PAGE(), Communicator::STORE_WEB_PAGE()});
}

COMPONENT(UpdateUI, Component) {}

bool UpdateUI::IsDue() {
  if (!AppVersionReader::HasInstance()) return false;
  const auto versions = AppVersionReader::Instance();
  // A forced update does not wait for the event's hours; they count only for an optional one.
  return versions->ForceUpdateRequired ||
         (versions->UpdateAvailable && QivEventManager::Instance()->IsReady(UPDATE_UI_EVENT, true));
}

void UpdateUI::Show(const Action<>& callback) {
  if (!IsDue()) return callback();
  // The wait starts anew with the showing, not with the closing, and only after IsDue has looked
  // at the old one.
  QivEventManager::Instance()->ResetRegisterEventHours(UPDATE_UI_EVENT, UPDATE_UI_HOURS);
  Check();
  // Set before Show, because Close hands on whatever is stored here.
  content->onClose = callback;
  content->Show(!AppVersionReader::Instance()->ForceUpdateRequired);
}

void UpdateUI::Check() {
  if (content) return;
  GameObject* made = GameObject::Copy(*PopUpAssetLoader::GetPopUp(RESOURCE_NAME), gameObject);
  made->SetName(RESOURCE_NAME);
  content = made->Get<UpdateUIContent>();
}
