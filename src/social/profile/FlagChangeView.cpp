/*
 * Builds a grid of flag buttons and follows the player's choice in it. Intiialize copies the
 * prefab once for each flag and then marks the stored country; later calls only mark again. A tap
 * runs from the button through its OnClose action to OnClickFlagButton, which changes the mark and
 * the large icon but stores nothing. Close writes the setting, and only after a tap.
 */
#include "social/profile/FlagChangeView.h"

#include "analytics/QivFirebaseCrashlytics.h"
#include "competition/tourney/TournamentPopup.h"
#include "config/GlobalData.h"
#include "core/helpers/QivExtensions.h"
#include "core/storage/QivSetting.h"
#include "engine/culture/Culture.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(FlagChangeButton, QivButtonInteractable) { FIELDS(icon, currentFlag); }

void FlagChangeButton::Set(const std::string& code, int id, const Action<Ref<FlagChangeButton>>& tapped) {
  FlagId = code;
  Id = id;
  // Despite its name this action runs at each tap of the button.
  OnClose = tapped;
  icon->sprite = QivExtensions::GetFlag(code);
}

void FlagChangeButton::OnClick() {
  QivButtonInteractable::OnClick();
  OnClose(this);
}

COMPONENT(FlagChangeView, Component) {
  FIELDS(buttonPrefab, parent, scrollRect, playerFlagIcon, tweener);
  OPERATIONS(Show, Close);
}

void FlagChangeView::Intiialize() {
  if (FlagButtons.empty()) {
    AddButton(FIRST_COUNTRY);
    // Choose reads CurrentFlagButton to clear the old mark, so it must point at a button before
    // SetPreviousFlag runs.
    CurrentFlagButton = FlagButtons[0];
    for (const auto& [longCode, code] : GlobalData::ISO_MAP()) {
      if (!code.empty() && QivExtensions::IsFlagPresent(code)) AddButton(code);
    }
    // Hidden only after the copying; AddButton switches each copy on by itself.
    buttonPrefab->gameObject->SetActive(false);
  }
  SetPreviousFlag();
  playerFlagIcon->sprite = QivExtensions::GetFlag(QivSetting::Instance()->userSetting->GetAvtaarCountry());
}

void FlagChangeView::AddButton(const std::string& code) {
  const Ref<FlagChangeButton> button =
      GameObject::Copy(*buttonPrefab->gameObject, parent.Get())->Get<FlagChangeButton>();
  button->gameObject->SetName(code);
  // The count before the push is the button's own index: the first gets 0, the second 1. Choose
  // relies on this, so the list must not be reordered or thinned out.
  button->Set(code, FlagButtons.Count(), {this, &FlagChangeView::OnClickFlagButton});
  button->ResetSelection();
  button->gameObject->SetActive(true);
  FlagButtons.push_back(button);
}

void FlagChangeView::Choose(const Ref<FlagChangeButton>& button) {
  // Clearing comes before marking, otherwise tapping the chosen flag again would leave it
  // unmarked.
  FlagButtons[CurrentFlagButton->Id]->ResetSelection();
  button->SetSelection();
  CurrentFlagButton = button;
  playerFlagIcon->sprite = QivExtensions::GetFlag(button->FlagId);
}

void FlagChangeView::OnClickFlagButton(Ref<FlagChangeButton> button) {
  try {
    Choose(button);
    // Reached only when Choose went through, so a failed tap doesn't make Close store anything.
    wasTapped = true;
  } catch (const std::exception&) {
    QivFirebaseCrashlytics::SendErrorReport(
        "flagChangeView.onClickFlagButton",
        Format("button==null: {0}, CurrentFlagButton==null: {1}, playerFlagIcon==null: {2}, count: {3}, id: {4}, flag: "
               "{5}",
               BoolText(!button), BoolText(!CurrentFlagButton), BoolText(!playerFlagIcon), FlagButtons.Count(),
               QivExtensions::GetSafeValue([&] { return CurrentFlagButton->Id; }),
               QivExtensions::GetSafeValue([&] { return CurrentFlagButton->FlagId; })));
  }
}

void FlagChangeView::SetPreviousFlag() {
  const std::string stored = QivSetting::Instance()->userSetting->GetAvtaarCountry();
  const std::string shortCode = GlobalData::ISO_MAP().Get(stored);
  // The setting may hold a long or a short code while a button carries one of them, so both are
  // compared. Without a match the present choice stays.
  const auto found = std::ranges::find_if(
      FlagButtons, [&](const auto& button) { return button->FlagId == stored || button->FlagId == shortCode; });
  if (found != FlagButtons.end()) Choose(*found);
}

void FlagChangeView::Close() {
  // Reading the flag also resets it, so a second Close without a new tap saves nothing.
  if (std::exchange(wasTapped, false)) {
    QivSetting::Instance()->userSetting->SetAvtaarCountry(CurrentFlagButton->FlagId);
    QivSetting::Instance()->SaveSetting();
  }
  if (tourneyPopup) tourneyPopup->Show();
  tweener->CloseDestroy();
}
