/*
 * Shows the player's avatar and runs the popup in which another is picked. OnPlayerAvtarEditClick
 * asks the tournament popup manager for the popup and passes InitializeAvtaarView to receive it;
 * the first time, Adopt takes over its parts and fills the grid. A tapped cell comes back through
 * OnAvtaarClick, which stores the choice at once, without a confirmation. CachedAvtaarView is the
 * cell that currently stands for the choice, and Select moves the mark from it to the next.
 */
#include "social/profile/ProfileChangeView.h"

#include "analytics/LocalAnalytics.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "competition/tourney/TournamentPopup.h"
#include "competition/tourney/TourneyPage.h"
#include "core/storage/QivSetting.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/world/Tween.h"
#include "passes/season/TundrelPassManager.h"
#include "social/profile/FlagChangeView.h"
#include "social/profile/NameChangeView.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(AvtaarView, Component) {
  FIELDS(Avtaar, Selection);
  OPERATIONS(OnAvtaarClick);
}

void AvtaarView::SetAvtaarImage(Ref<Sprite> picture, Color color, int id, const Action<Ref<AvtaarView>>& tapped) {
  selectedAvtaar = tapped;
  Avtaar->sprite = picture;
  Id = id;
  BG_Color = color;
  // Drawn opaque whatever alpha came in; BG_Color keeps the colour as given.
  gameObject->Get<Image>()->color = {color.r, color.g, color.b, 1};
}

COMPONENT(AvatarPopupHelper, Component) {
  FIELDS(avatarParent, avtaarView, scrollRect);
  OPERATIONS(Close);
}

COMPONENT(ProfileChangeView, Component) {
  FIELDS(PopupContent, PlayerProfileImage, PlayerProfileBGImage, ProfileFrameImage, ProfileWhiteFrame,
         ProfileGoldenFrame, PremiumShine, PlayerProfileAvtaars, previousAvtaarViewId);
  OPERATIONS(Show, Hide, OnPlayerAvtarEditClick, OnAvtarSelectionClose, ResettoPreviousOne);
}

void ProfileChangeView::OnEnabled() {
  // A list set on the component wins over the loader's. One of them must hold an avatar, because
  // FindAvtaar falls back on the first entry.
  if (PlayerProfileAvtaars.empty()) PlayerProfileAvtaars = SpriteLoader::Instance()->PlayerAvtaars;
  const Avtaar stored = FindAvtaar(QivSetting::Instance()->userSetting->AvtaarId);
  ShowFace(stored.Sprite, stored.Color);

  const bool hasPass = TundrelPassManager::HasPerks();
  // The shine is for players who have paid something but lack the pass's perks, and only on cards
  // that have a shine object.
  const bool shines = !hasPass && PremiumShine && LocalAnalytics::Instance()->GetDollarsInAppPurchase() > 0;
  ProfileFrameImage->sprite = hasPass ? ProfileGoldenFrame : ProfileWhiteFrame;
  // Taking out the blue turns the white frame yellow while the shine is on: {1, 1, 0, 1} instead
  // of {1, 1, 1, 1}.
  ProfileFrameImage->color = {1, 1, shines ? 0.f : 1.f, 1};
  if (PremiumShine) PremiumShine->SetActive(shines);
}

// Until the grid is filled, a cell that nobody sees stands for the player's choice.
void ProfileChangeView::HoldStoredChoice() {
  if (CachedAvtaarView) return;
  CachedAvtaarView = GameObject::Create("Chosen", gameObject)->Add<AvtaarView>();
  SetSelectionID(QivSetting::Instance()->userSetting->AvtaarId);
}

Avtaar ProfileChangeView::FindAvtaar(int id) const {
  const auto found = std::ranges::find(PlayerProfileAvtaars, id, &Avtaar::Id);
  // An id that is no longer in the list shows the first avatar instead of failing.
  return found == PlayerProfileAvtaars.end() ? PlayerProfileAvtaars[0] : *found;
}

void ProfileChangeView::ShowFace(const Ref<Sprite>& face, Color behind) {
  PlayerProfileImage->sprite = face;
  PlayerProfileBGImage->color = {behind.r, behind.g, behind.b, 1};
}

void ProfileChangeView::Show() { PopupContent->gameObject->SetActive(true); }

void ProfileChangeView::Hide() { PopupContent->Close(); }

void ProfileChangeView::OnPlayerAvtarEditClick() {
  TourneyPopupManager::Instance()->ShowAvtaarPopup({this, &ProfileChangeView::InitializeAvtaarView});
}

void ProfileChangeView::InitializeAvtaarView(Ref<GameObject> popup) {
  // Later openings reuse the adopted popup and its cells.
  if (!AvtaarSelectionPopup) Adopt(popup);
  // The account may have brought another face since the last opening.
  for (const Ref<AvtaarView>& cell : AvtaarViewList) {
    // Select only moves the mark and the editor's preview; the setting already holds this id, so
    // nothing is saved or raised. If no cell has the id, the mark stays where it was.
    if (cell->Id == QivSetting::Instance()->userSetting->AvtaarId) Select(cell);
  }
  AvtaarSelectionPopup->Get<PlaneTweener>()->Show();
  // OnAvtarSelectionClose switches this off, so it has to be switched on again at each opening.
  AvtaarSelectionPopup->Get<CanvasGroup>()->interactable = true;
  AvtaarSelectionPopup->Get<NameChangeView>()->Initialize();
  Tween::Call(
      0.1f, [list = scrollRect] { list->SetVerticalPosition(1); }, AvtaarSelectionPopup.Get());
}

void ProfileChangeView::Adopt(const Ref<GameObject>& popup) {
  // Done before the cells are built, so a choice is held even if none of them matches the stored
  // id.
  HoldStoredChoice();
  const Ref<AvatarPopupHelper> helper = popup->Get<AvatarPopupHelper>();
  // Closing the popup is routed to this card, replacing any handler set before.
  helper->onClose = {this, &ProfileChangeView::OnAvtarSelectionClose};
  AvtaarSelectionPopup = popup;
  flagChangeView = popup->Get<FlagChangeView>();
  AvtaarViewReference = helper->avtaarView;
  Holder = helper->avatarParent;
  scrollRect = helper->scrollRect;

  // The popup may have been filled by the card of an earlier screen.
  for (const Ref<AvtaarView>& old : Holder->GetAllBelow<AvtaarView>(Search::InactiveToo)) old->gameObject->DestroyNow();
  // Drops the references to cells of an earlier filling before the new ones are added, in the
  // order of PlayerProfileAvtaars.
  AvtaarViewList.clear();
  for (const Avtaar& avatar : PlayerProfileAvtaars) {
    const Ref<AvtaarView> cell = GameObject::Copy(*AvtaarViewReference->gameObject, Holder.Get())->Get<AvtaarView>();
    cell->gameObject->SetName("Avatar" + std::to_string(avatar.Id));
    cell->SetAvtaarImage(avatar.Sprite, avatar.Color, avatar.Id, {this, &ProfileChangeView::OnAvtaarClick});
    // Copies start unmarked; InitializeAvtaarView marks the stored one afterwards.
    cell->Selection->SetActive(false);
    AvtaarViewList.push_back(cell);
    cell->gameObject->SetActive(true);
  }
}

void ProfileChangeView::Select(const Ref<AvtaarView>& cell) {
  // The old mark goes off first, so selecting the same cell twice still leaves it marked.
  if (CachedAvtaarView && CachedAvtaarView->Selection) CachedAvtaarView->Selection->SetActive(false);
  CachedAvtaarView = cell;
  cell->Selection->SetActive(true);
  // Passes the cell on to the name editor in the same popup, which shows its face as the current
  // profile.
  AvtaarSelectionPopup->Get<NameChangeView>()->OnAvtaarClick(cell);
}

void ProfileChangeView::OnAvtaarClick(Ref<AvtaarView> cell) {
  // The setting is written and saved before the event at the end, so listeners who read it find
  // the new id.
  QivSetting::Instance()->userSetting->AvtaarId = cell->Id;
  QivSetting::Instance()->SaveSetting();
  // The tournament manager keeps its own copy of the id, which must change along with the setting.
  QivasTournamentManager::Instance()->PlayerProfileId = cell->Id;
  Select(cell);
  ShowFace(cell->Avtaar->sprite, cell->BG_Color);
  QivSetting::OnAvtaarIconIdUpdate->Raise(cell->Id);
}

void ProfileChangeView::OnAvtarSelectionClose() {
  if (TournamentPopup::HasInstance()) TournamentPopup::Instance()->SetLeaderBoard();  // the own row gets the new face
  AvtaarSelectionPopup->Get<PlaneTweener>()->Close();
  // Stops input while the popup is closing, so a late tap can't change the choice.
  AvtaarSelectionPopup->Get<CanvasGroup>()->interactable = false;
}

void ProfileChangeView::ResettoPreviousOne() {
  // Before the first opening there is no popup to close and no grid to return to.
  if (!AvtaarSelectionPopup) return;
  PlayerProfileImage->sprite = FindAvtaar(previousAvtaarViewId).Sprite;
  AvtaarSelectionPopup->Get<PlaneTweener>()->Close([self = Ref(this)] {
    // The card may be gone when the closing calls back, so the reference is tested before any
    // member is used.
    if (!self) return;
    self->flagChangeView->SetPreviousFlag();
    self->Select(self->AvtaarViewList[self->previousAvtaarViewId]);
  });
}
