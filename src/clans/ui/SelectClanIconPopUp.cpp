/*
 * Fills a popup with a button for each badge and reports the chosen one. A tap goes from the
 * button's OnClick to Choose, which starts closing the popup and then hands the badge to the
 * callback given to Show.
 */
#include "clans/ui/SelectClanIconPopUp.h"

#include "clans/ClanConstants.h"
#include "clans/ui/ClanAssetsHandler.h"
#include "engine/ui/Image.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"

COMPONENT(ClanIconChangeButton, QivButtonInteractable) { FIELDS(icon); }

void ClanIconChangeButton::Set(int badge, const Action<int>& onChosen) {
  gameObject->SetName(ClanAssetsHandler::GetClanIconSpriteName(badge));
  icon->sprite = ClanAssetsHandler::Instance()->GetClanIconSpriteID(badge);
  clanIconId = badge;
  OnClose = onChosen;
}

void ClanIconChangeButton::OnClick() {
  QivButtonInteractable::OnClick();
  OnClose(clanIconId);
}

COMPONENT(SelectClanIconPopUp, Component) {
  FIELDS(buttonPrefab, parent);
  OPERATIONS(Close);
}

void SelectClanIconPopUp::Show(const Action<int>& onChosen) {
  clanIconSelected = onChosen;
  // Both end ids are included. Earlier buttons aren't removed, so Show should run once for each
  // popup; ClanUIController makes a new one for every opening.
  for (int badge = ClanConstants::CLAN_ICON_FIRST_ID; badge <= ClanConstants::CLAN_ICON_LAST_ID; badge++) {
    OpenPopup<ClanIconChangeButton>(buttonPrefab->gameObject, parent)->Set(badge, {this, &SelectClanIconPopUp::Choose});
  }
  gameObject->Get<PlaneTweener>()->Show();
}

void SelectClanIconPopUp::Choose(int badge) {
  Close();
  clanIconSelected(badge);
}

void SelectClanIconPopUp::Close() { gameObject->Get<PlaneTweener>()->CloseDestroy(); }
