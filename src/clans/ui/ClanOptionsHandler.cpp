/*
 * Switches between the three tabs for joining, searching and founding, and leads a new player
 * through them. Every tab goes through Select, which hides the other panels and opens its own. The
 * tour is a small state machine: JoinedTab, SearchTab and CreateTab tell which tab it is at, step
 * tells whether that tab is being pointed at or explained, and each call of NextTutorial moves it
 * on by one step. Show starts both parts, and Close resets the selection and empties the panels.
 */
#include "clans/ui/ClanOptionsHandler.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "clans/ClanChangeNotifier.h"
#include "clans/ClanManager.h"
#include "clans/ui/ClanForms.h"
#include "clans/ui/ClanPickerUI.h"
#include "clans/ui/ClanPopups.h"
#include "clans/ui/ClanUIController.h"
#include "engine/animation/SkeletonView.h"
#include "text/TextStrings.h"
#include "ui/buttons/ReadyButtons.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

COMPONENT(ClanOptionsHandler, Component) {
  FIELDS(joinBtn, searchBtn, createBtn, ResponseErrorInfoPopup, panelParent, Join, Search, Create, CharacterObj,
         ButtonOverlay, TapToContinue, desText, guide);
  OPERATIONS(ShowClanPickerUI, ShowClanSearchUI, ShowClanCreateUI, NextTutorial);
}

void ClanOptionsHandler::OnStarted() { DressClanGuide(guide); }

void ClanOptionsHandler::OnEnabled() {
  ClanManager::OnClanResponse->AddOnce(this, &ClanOptionsHandler::OnClanResponse);
  ClanChangeNotifier::SubscribeToClanJoinEvent({this, &ClanOptionsHandler::OnJoinedClan});
  ClanChangeNotifier::SubscribeToRefusalEvent({this, &ClanOptionsHandler::ListAnew});
}

void ClanOptionsHandler::OnDisabled() {
  ClanManager::OnClanResponse->Remove(this, &ClanOptionsHandler::OnClanResponse);
  ClanChangeNotifier::UnsubscribeFromClanJoinEvent({this, &ClanOptionsHandler::OnJoinedClan});
  ClanChangeNotifier::UnsubscribeFromRefusalEvent({this, &ClanOptionsHandler::ListAnew});
}

void ClanOptionsHandler::OnClanResponse(bool isAnswered) { ResponseErrorInfoPopup->SetActive(!isAnswered); }

void ClanOptionsHandler::Show(bool canOpenJoinClan) {
  gameObject->Get<PlaneTweener>()->Show();
  ResponseErrorInfoPopup->SetActive(false);
  // The tour begins at the join tab, so that tab is opened for it even if the caller didn't ask
  // for it.
  if (canOpenJoinClan || !ClanManager::IsClanTutorialShown) ShowClanPickerUI();
  // Called after the tour has been seen as well: it then only hides the tour's objects, because no
  // tab flag is set and NextTutorial does nothing.
  BeginTour();
}

void ClanOptionsHandler::Close() {
  gameObject->Get<PlaneTweener>()->CloseDisable();
  // Without this, Select would take the same tab for already open at the next Show and return
  // early.
  selectedPanel = PanelTypes::None;
  // A panel exists only once its tab has been opened, hence the checks. The picker fetches only
  // while it has no rows, so emptying it brings fresh clans next time.
  if (m_clanPickerUI) m_clanPickerUI->DeletePreviousResult();
  if (m_clanSearchUI) m_clanSearchUI->DeletePreviousResult();
  if (m_clanCreateUI) m_clanCreateUI->DeletePreviousResult();
}

void ClanOptionsHandler::OnJoinedClan() { ClanUIController::Instance()->ShowJoinedClan(); }

// A clan that the player wanted to join may have gone.
void ClanOptionsHandler::ListAnew() {
  if (m_clanPickerUI) m_clanPickerUI->ListAnew();
  if (m_clanSearchUI && m_clanSearchUI->gameObject->IsActive()) m_clanSearchUI->OnSearchClick();
}

// --- the tabs

template <class Panel>
void ClanOptionsHandler::Select(PanelTypes tab, ButtonBgChanger& button, Ref<Panel>& panel, const char* name) {
  // Stores the new tab and compares the old one in one go; a second tap on the open tab changes
  // nothing.
  if (std::exchange(selectedPanel, tab) == tab) return;
  for (const Ref<ButtonBgChanger>& each : {joinBtn, searchBtn, createBtn}) each->ShowPressedUI(each.Get() == &button);
  if (m_clanPickerUI) m_clanPickerUI->Hide();
  if (m_clanSearchUI) m_clanSearchUI->Hide();
  if (m_clanCreateUI) m_clanCreateUI->Hide();
  MakePopup(panel, PopUpAssetLoader::GetClanPopUp(name), panelParent)->Show();
}

void ClanOptionsHandler::ShowClanPickerUI() { Select(PanelTypes::Join, *joinBtn, m_clanPickerUI, "ClanPickerUI"); }
void ClanOptionsHandler::ShowClanSearchUI() { Select(PanelTypes::Search, *searchBtn, m_clanSearchUI, "SearchClanUI"); }

void ClanOptionsHandler::ShowClanCreateUI() {
  Select(PanelTypes::Create, *createBtn, m_clanCreateUI, "CreateClanUI");
  // Has to follow Select, which fills m_clanCreateUI at the first opening.
  ClanUIController::Instance()->clanCreateUI = m_clanCreateUI;
}

// --- the tour

// Who has left it in the middle begins again.
void ClanOptionsHandler::BeginTour() {
  for (const Ref<TweenMe>& shown : {Join, Search, Create, CharacterObj}) shown->gameObject->SetActive(false);
  TapToContinue->SetActive(false);
  ButtonOverlay->SetActive(false);
  step = TutorialStep::None;
  JoinedTab = !ClanManager::IsClanTutorialShown;
  SearchTab = CreateTab = false;
  NextTutorial();
}

// One step for each call. BeginTour makes the first, which points at Join; six more explain Join,
// point at Search, explain it, point at Create, explain it and end the tour. The returns matter,
// because a step may set the flag of the next tab, which must wait for the next call.
void ClanOptionsHandler::NextTutorial() {
  if (JoinedTab) return TourJoinTab();
  if (SearchTab) return TourSearchTab();
  if (CreateTab) TourCreateTab();
}

void ClanOptionsHandler::TourJoinTab() {
  if (step == TutorialStep::None) {
    QivFirebaseAnalytics::SendFtueClanEvent(TapOnJoin);
    ButtonOverlay->SetActive(true);
    PointAt(*Join);
  } else if (step == TutorialStep::ButtonStep) {
    Explain(*Join, 1);
  } else {
    // PointAt leaves ButtonStep behind, which is the step that TourSearchTab starts from.
    PointAt(*Search);
    JoinedTab = false;
    SearchTab = !SearchTab;
  }
}

void ClanOptionsHandler::TourSearchTab() {
  if (step == TutorialStep::ButtonStep) {
    QivFirebaseAnalytics::SendFtueClanEvent(TapOnSearch);
    Explain(*Search, 2);
    ShowClanSearchUI();
  } else if (step == TutorialStep::CharacterStep) {
    PointAt(*Create);
    SearchTab = false;
    CreateTab = !CreateTab;
  }
}

void ClanOptionsHandler::TourCreateTab() {
  if (step == TutorialStep::ButtonStep) {
    QivFirebaseAnalytics::SendFtueClanEvent(TapOnCreate);
    Explain(*Create, 3);
    ShowClanCreateUI();
  } else if (step == TutorialStep::CharacterStep) {
    TapToContinue->SetActive(false);
    ButtonOverlay->SetActive(false);
    CharacterObj->CloseDisable();
    CreateTab = false;
    step = TutorialStep::None;
    // Set only at the very end, so a tour broken off earlier doesn't count as seen.
    ClanManager::IsClanTutorialShown = true;
  }
}

void ClanOptionsHandler::PointAt(TweenMe& pointer) {
  TapToContinue->SetActive(false);
  pointer.Show();
  // Reads the old step, so it has to stand before the assignment: the guide is only put away if
  // she was explaining something.
  if (step == TutorialStep::CharacterStep) CharacterObj->CloseDisable();
  step = TutorialStep::ButtonStep;
}

void ClanOptionsHandler::Explain(TweenMe& pointer, int tab) {
  TapToContinue->SetActive(true);
  pointer.CloseDisable();
  CharacterObj->Show();
  SetTutorialText(tab);
  step = TutorialStep::CharacterStep;
}

void ClanOptionsHandler::SetTutorialText(int tab) {
  constexpr Localization::rowIds rows[] = {Localization::ID_CLAN_TUTORIAL_2, Localization::ID_CLAN_TUTORIAL_3,
                                           Localization::ID_CLAN_TUTORIAL_4};
  // Tabs count from 1, so tab 2 takes rows[1], which is ID_CLAN_TUTORIAL_3. Other numbers leave
  // the text as it is.
  if (tab >= 1 && tab <= 3) desText->Set(TextStrings::Get(rows[tab - 1]));
}
