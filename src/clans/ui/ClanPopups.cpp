/*
 * Runs the small overlays of the clans' page: the tutorial, a message, and the questions before
 * leaving or switching a clan. The message popup is only disabled when it closes and can be shown
 * again, while the two questions destroy themselves. Those two share one scheme: Show allows taps,
 * confirming sets touchDisabled before the request goes out, and the second callback of the
 * request clears it for another try.
 */
#include "clans/ui/ClanPopups.h"

#include "analytics/QivFirebaseCrashlytics.h"
#include "characters/themes/Themes.h"
#include "clans/ClanChangeNotifier.h"
#include "clans/ClanManager.h"
#include "clans/ui/ClanUIController.h"
#include "clans/ui/PlayerText.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "devtools/EnhancedDebugTool.h"
#include "engine/animation/SkeletonView.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "map/footer/PaginationTabController.h"
#include "map/world/LevelSelectController.h"
#include "ui/lookups/SpineLoader.h"
#include "ui/panels/PlaneTweener.h"

void DressClanGuide(const Ref<SkeletonView>& guide) {
  if (!guide) return;
  guide->data = SpineLoader::Instance()->GetSkeletonData(CharacterTheme::PlrCharacter_1);
  guide->Initialize(true);
  guide->SetSkin("Dress-01");
}

COMPONENT(ClanTutorialPopup, Component) {
  FIELDS(guide, fastCloseBtn, pointer);
  OPERATIONS(ImitateClanButton, TapOnTutorial, JoinClan, OnClickFastClose);
}

void ClanTutorialPopup::OnStarted() {
  try {
    // The button shows only if the debug tool exists and has ForceClosePopups set; without the
    // tool the test ends before its instance is needed.
    fastCloseBtn->SetActive(EnhancedDebugTool::HasInstance() && EnhancedDebugTool::Instance()->ForceClosePopups);
    DressClanGuide(guide);
  } catch (const std::exception& error) {
    // These two checks go through GetSafeValue because the guide or the loader may be the very
    // thing that is missing. In the report, 4 reads the other way round from the rest: true means
    // that the loader is there.
    const std::string hasNoData = QivExtensions::GetSafeValue([&] { return !guide->data; });
    const std::string hasNoHeroine = QivExtensions::GetSafeValue(
        [] { return !SpineLoader::Instance()->GetSkeletonData(CharacterTheme::PlrCharacter_1); });
    QivFirebaseCrashlytics::SendErrorReport("clantutorial.start", "1: " + BoolText(!fastCloseBtn) +
                                                                      ", 2: " + BoolText(!guide) + ", 3: " + hasNoData +
                                                                      ", 4: " + BoolText(SpineLoader::HasInstance()) +
                                                                      ", 5: " + hasNoHeroine + ", ex: " + error.what());
  }
}

void ClanTutorialPopup::OnLateFrame() {
  // An overlay without a pointer skips this. Otherwise the position is taken anew in each late
  // frame, so the pointer follows the tab when the layout moves it.
  if (!pointer || !ClanUIController::HasInstance()) return;
  const GameObject& tab = *ClanUIController::Instance()->ClanButton->gameObject;
  pointer->SetPosition(tab.ToWorld().Point(tab.OwnRect().Center()));
}

void ClanTutorialPopup::ImitateClanButton() { ClanUIController::Instance()->ClickOnClanButton(); }
void ClanTutorialPopup::TapOnTutorial() { ClanUIController::Instance()->TapOnTutorial(); }

void ClanTutorialPopup::JoinClan() {
  // This also opens the options, or the network warning when offline, before the footer is asked
  // for the page.
  ClanUIController::Instance()->HideTutorialPopup();
  PaginationTabController::Instance()->GoToPage(TABS::CLAN);
}

void ClanTutorialPopup::OnClickFastClose() {
  ClanManager::IsClanTutorialShown = true;
  gameObject->SetActive(false);
}

COMPONENT(ClanMessageInfoPopup, Component) {
  FIELDS(ClanMessagePopupText);
  OPERATIONS(PlayLevel, Close);
}

void ClanMessageInfoPopup::UpdateMessage(const std::string& message) {
  gameObject->Get<PlaneTweener>()->Show();
  ClanMessagePopupText->Set(message);
}

void ClanMessageInfoPopup::PlayLevel() {
  gameObject->Get<PlaneTweener>()->CloseDisable();
  // The dialog is handed over as a callback, and the highest level is read when that runs rather
  // than at the tap.
  PaginationTabController::Instance()->GoToPage(
      TABS::MAP, [] { LevelSelectController::ShowPlayDialog(UnlockManager::MaxLevelUnlocked()); });
}

// The footer is asked at once: when the player has just gone to another tab, it is still deaf and stays there.
void ClanMessageInfoPopup::Close() {
  gameObject->Get<PlaneTweener>()->CloseDisable();
  PaginationTabController::Instance()->GoToPage(TABS::MAP);
}

COMPONENT(LeaveClanPopUp, Component) {
  FIELDS(clanDeleteTextObject);
  OPERATIONS(LeaveClan, Close);
}

void LeaveClanPopUp::Show(int memberCount) {
  gameObject->Get<PlaneTweener>()->Show();
  clanDeleteTextObject->SetActive(memberCount == 1);
  EnableTouch();
}

void LeaveClanPopUp::LeaveClan() {
  // The exchange sets the flag and returns its old value: the first tap gets false and goes on, a
  // second one gets true and stops, so a request isn't sent twice.
  if (std::exchange(touchDisabled, true)) return;
  ClanManager::Instance()->SendRequestToLeaveClan({this, &LeaveClanPopUp::ClosePopUp},
                                                  {this, &LeaveClanPopUp::EnableTouch});
}

void LeaveClanPopUp::Close() {
  if (!touchDisabled) ClosePopUp();
}

void LeaveClanPopUp::ClosePopUp() {
  // The flag stays set while the popup goes away, so a late tap can neither send a request nor
  // close it again.
  touchDisabled = true;
  gameObject->Get<PlaneTweener>()->CloseDestroy();
}

COMPONENT(SwitchClanPopUp, Component) {
  FIELDS(myClanNameTxt, newClanNameTxt, myClanIcon, newClanIcon);
  OPERATIONS(SwitchClan, Close);
}

void SwitchClanPopUp::Show(const Shared<ClanInfo>& otherClan) {
  gameObject->Get<PlaneTweener>()->Show();
  newClanInfo = otherClan;
  EnableTouch();
  newClanNameTxt->Show(otherClan->Name);
  myClanNameTxt->Show(ClanManager::Instance()->MyClanName());
  // This subscription ends in ClosePopUp, which is reached both when the player closes the popup
  // and when the new clan is known.
  ClanChangeNotifier::SubscribeToClanJoinEvent({this, &SwitchClanPopUp::OnJoinedClan});
}

// It stays until the new clan is known.
void SwitchClanPopUp::SwitchClan() {
  if (std::exchange(touchDisabled, true)) return;
  // Close does nothing as long as touchDisabled is set, so the first callback leaves the popup
  // open, and OnJoinedClan is what closes it.
  ClanManager::Instance()->SendRequestToSwitchClan(
      newClanInfo->ClanId, newClanInfo->Type, {this, &SwitchClanPopUp::Close}, {this, &SwitchClanPopUp::EnableTouch});
}

void SwitchClanPopUp::Close() {
  if (!touchDisabled) ClosePopUp();
}

void SwitchClanPopUp::OnJoinedClan() {
  ClosePopUp();
  ClanUIController::Instance()->ShowJoinedClan();
}

void SwitchClanPopUp::ClosePopUp() {
  touchDisabled = true;
  ClanChangeNotifier::UnsubscribeFromClanJoinEvent({this, &SwitchClanPopUp::OnJoinedClan});
  gameObject->Get<PlaneTweener>()->CloseDestroy();
}
