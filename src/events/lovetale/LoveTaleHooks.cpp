#include "events/lovetale/LoveTaleHooks.h"

#include "events/lovetale/LoveTaleHandler.h"
#include "map/arrival/ShowAdPopup.h"

bool LoveTaleHooks::ShowIntro() {
  const auto tale = LoveTaleHandler::Instance();
  if (!tale->canShowIntro()) return false;
  tale->ShowIntro();
  return true;
}

// Nothing else comes on its own map, whether an ad shows or not.
bool LoveTaleHooks::ShowAdBeforePopup() {
  const auto tale = LoveTaleHandler::Instance();
  if (!tale->loveTaleInProgress || !tale->IsAnyPopupAboutToCome()) return false;
  ShowAdPopup::Instance()->ShowAdvertisement("Map");
  return true;
}
