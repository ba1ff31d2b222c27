/*
 * Shows the player's name and flag on a card and keeps them current. Each enabling reads the
 * stored values through SetData; after ShowUI the setting's events bring later changes too. The
 * rank and the red alert are pushed in by callers.
 */
#include "social/profile/PlayerInfo.h"

#include "clans/ui/PlayerText.h"
#include "competition/tourney/TourneyPage.h"
#include "core/helpers/QivExtensions.h"
#include "core/storage/QivSetting.h"
#include "engine/ui/Image.h"
#include "passes/season/TundrelPassManager.h"

COMPONENT(PlayerInfo, Component) {
  FIELDS(nameTxt, nameTxtGold, flagIcon, tourneyRankIcon, tourneyRankTxt, notificationIcon, uiType);
  OPERATIONS(ChangeName, TutorialBegin, ShowRedAlertForNewItem);
}

void PlayerInfo::OnStarted() {
  // Other kinds of card follow the events only once somebody calls ShowUI or TutorialBegin.
  if (uiType == UIType::Tourney) ShowUI();
}

void PlayerInfo::OnDestroyed() {
  // Undoes what ShowUI registered, so that the events don't call a destroyed card.
  QivSetting::OnAvtaarNameUpdate->Remove(this, &PlayerInfo::OnPlayerNameUpdate);
  QivSetting::OnFlagUpdate->Remove(this, &PlayerInfo::OnFlagUpdate);
}

void PlayerInfo::ShowUI() {
  gameObject->SetActive(true);
  QivSetting::OnAvtaarNameUpdate->AddOnce(this, &PlayerInfo::OnPlayerNameUpdate);
  QivSetting::OnFlagUpdate->AddOnce(this, &PlayerInfo::OnFlagUpdate);
}

void PlayerInfo::SetData() {
  // Both texts get the name, whichever is visible, so switching to gold needs no refill.
  OnPlayerNameUpdate(QivSetting::Instance()->userSetting->GetAvtaarName());
  const bool isGolden = TundrelPassManager::Instance()->IsPassPurchased();
  nameTxt->gameObject->SetActive(!isGolden);
  nameTxtGold->gameObject->SetActive(isGolden);
  SetFlag();
}

void PlayerInfo::SetFlag() {
  try {
    OnFlagUpdate(QivSetting::Instance()->userSetting->GetAvtaarCountry());
    // Brings the icon back after an earlier failure had hidden it.
    flagIcon->gameObject->SetActive(true);
  } catch (const std::exception&) {
    flagIcon->gameObject->SetActive(false);
  }
}

void PlayerInfo::OnPlayerNameUpdate(const std::string& name) {
  nameTxt->Show(name);
  nameTxtGold->Show(name);
}

void PlayerInfo::OnFlagUpdate(const std::string& country) { flagIcon->sprite = QivExtensions::GetFlag(country); }

void PlayerInfo::SetTourneyRankAndIcon(int rank, Ref<Sprite> badge) {
  // Without a badge the icon is hidden and keeps its old sprite.
  tourneyRankIcon->gameObject->SetActive(static_cast<bool>(badge));
  if (badge) tourneyRankIcon->sprite = badge;
  // Rank 0 shows "-", rank 12 shows "12".
  tourneyRankTxt->Set(rank == 0 ? "-" : std::to_string(rank));
}

void PlayerInfo::ShowRedAlertForNewItem(bool show) {
  if (uiType == UIType::MapScene) notificationIcon->SetActive(show);
}

void PlayerInfo::ChangeName() { TourneyPopupManager::Instance()->ShowNameChangeUI(); }
