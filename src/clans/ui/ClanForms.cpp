/*
 * Fills in, checks and sends the settings of a clan, both to found one and to edit one. The shared
 * form keeps its labels and arrows in step with the values, while the required level is an index
 * held by ClanManager, so each form sets it on opening. Founding waits for the answer before its
 * button can work again. Editing changes the local record at once and closes, and the answer then
 * confirms the change or brings the old settings back.
 */
#include "clans/ui/ClanForms.h"

#include "backend/Qivas.h"
#include "clans/ClanConstants.h"
#include "clans/ClanManager.h"
#include "clans/ClanMessages.h"
#include "clans/ui/ClanAssetsHandler.h"
#include "clans/ui/ClanReports.h"
#include "clans/ui/ClanUIController.h"
#include "economy/ItemManager.h"
#include "engine/base/Random.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "popups/PopupCanvas.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/panels/QivToast.h"
#include "ui/texts/QivText.h"

COMPONENT(ClanForm, Component) {
  FIELDS(clanIcon, clanNameInputField, clanDescriptionInputField, errorMsgTxt_Name, errorMsgTxt_Description,
         errorMsgTxt_RequierdLevel, clanTypeTxt, _leftClanTypeBtn, _rightClanTypeBtn, minimumRequiredLevelTxt,
         _leftRequiredLevelBtn, _rightRequiredLevelBtn);
  OPERATIONS(SetClanType, IncreaseRequiredLevel, DecreaseRequiredLevel, ChooseClanIcon);
}

// The form knows two types, so one switch serves both directions.
void ClanForm::SetClanType() {
  clanType = clanType == CLAN_TYPE::Open ? CLAN_TYPE::Closed : CLAN_TYPE::Open;
  UpdateClanTypeUI();
}

void ClanForm::UpdateClanTypeUI() {
  const bool isOpen = clanType == CLAN_TYPE::Open;
  clanTypeTxt->Set(TextStrings::Get(isOpen ? Localization::ID_OPEN : Localization::ID_CLOSE));
  // Left leads to Open and right to Closed, so the arrow towards the present type is off.
  _leftClanTypeBtn->interactable = !isOpen;
  _rightClanTypeBtn->interactable = isOpen;
}

void ClanForm::IncreaseRequiredLevel() {
  // The step may leave the list; UpdateRequiredLevelUI brings the index back before it is used.
  ClanManager::Instance()->requiredLvlIndex++;
  UpdateRequiredLevelUI();
}

void ClanForm::DecreaseRequiredLevel() {
  ClanManager::Instance()->requiredLvlIndex--;
  UpdateRequiredLevelUI();
}

// With 5 levels the index stays within 0 and 4: a step to 5 becomes 4, and one to -1 becomes 0.
// The list must hold at least one level, or the upper bound would lie below the lower.
void ClanForm::checkRequireLevelBoundaries() {
  const Ref<ClanManager> clans = ClanManager::Instance();
  clans->requiredLvlIndex = std::clamp(clans->requiredLvlIndex, 0, clans->requiredLvlArray.Count() - 1);
}

void ClanForm::UpdateRequiredLevelUI() {
  checkRequireLevelBoundaries();
  const Ref<ClanManager> clans = ClanManager::Instance();
  minimumRequiredLevelTxt->Set(std::to_string(clans->ChosenRequiredLevel()));
  _leftRequiredLevelBtn->interactable = clans->requiredLvlIndex > 0;
  _rightRequiredLevelBtn->interactable = clans->requiredLvlIndex < clans->requiredLvlArray.Count() - 1;
}

void ClanForm::ChooseClanIcon() {
  // The choice comes back through SetClanIcon, the same way the forms set their first badge.
  ClanUIController::Instance()->ShowClanIconSelectPopUp({this, &ClanForm::SetClanIcon});
}

void ClanForm::SetClanIcon(int badge) {
  // The number is kept beside the sprite because the requests carry the number.
  clanIconId = badge;
  clanIcon->sprite = ClanAssetsHandler::Instance()->GetClanIconSpriteID(badge);
}

void ClanForm::HideErrorMessages() {
  for (const Ref<QivText>& label : {errorMsgTxt_Name, errorMsgTxt_Description, errorMsgTxt_RequierdLevel}) {
    label->gameObject->SetActive(false);
  }
}

bool ClanForm::Validate() {
  const Ref<ClanManager> clans = ClanManager::Instance();
  const bool isValid =
      clans->IsValidClanCreation(clanNameInputField->Text(), clanDescriptionInputField->Text(), *errorMsgTxt_Name,
                                 *errorMsgTxt_Description, *errorMsgTxt_RequierdLevel);
  // Each label is set on every run, so one that was shown for an earlier mistake goes away once
  // its field passes.
  errorMsgTxt_Name->gameObject->SetActive(clans->isBlockedName);
  errorMsgTxt_Description->gameObject->SetActive(clans->isBlockedDescription);
  errorMsgTxt_RequierdLevel->gameObject->SetActive(clans->isBlockedLevel);
  return isValid;
}

// --- founding

COMPONENT(ClanCreateUI, ClanForm) {
  FIELDS(normalTxt, redTxt, clanCreateButton);
  OPERATIONS(CreateClanClicked);
}

void ClanCreateUI::OnEnabled() {
  ItemManager::GemsChanged->AddOnce(this, &ClanCreateUI::GemsChanged);
  // The event tells only of later changes, so the present sum is looked at here.
  GemsChanged();
}

void ClanCreateUI::OnDisabled() { ItemManager::GemsChanged->Remove(this, &ClanCreateUI::GemsChanged); }

void ClanCreateUI::GemsChanged() {
  const bool isTooDear = *ItemManager::Gems < ClanConstants::CLAN_CREATE_COST;
  for (const Ref<QivText>& price : {normalTxt, redTxt}) {
    price->Set(std::to_string(ClanConstants::CLAN_CREATE_COST));
    // Exactly one label shows. With too few gems isTooDear is true, so redTxt gives true == true
    // and appears, while normalTxt gives false == true and hides.
    price->gameObject->SetActive((price == redTxt) == isTooDear);
  }
}

void ClanCreateUI::Show() {
  gameObject->SetActive(true);
  UpdateClanTypeUI();
  // The index is shared with the edit popup, which may have left the level of another clan in it.
  ClanManager::Instance()->requiredLvlIndex = 0;
  UpdateRequiredLevelUI();
  HideErrorMessages();
  SetClanIcon(GetRandomClanIcon());
  clanNameInputField->SetText(RandomClanNameUtil::GetRandomName());
  GemsChanged();
}

// The last badge is for those who look for it.
int ClanCreateUI::GetRandomClanIcon() {
  return Random::Range(ClanConstants::CLAN_ICON_FIRST_ID, ClanConstants::CLAN_ICON_LAST_ID);
}

// Show puts in a new name but leaves the description as it was, so emptying that takes this call.
void ClanCreateUI::DeletePreviousResult() { clanDescriptionInputField->SetText({}); }

void ClanCreateUI::clanCreateButtonInteraction(bool on) {
  if (clanCreateButton) clanCreateButton->interactable = on;
}

void ClanCreateUI::CreateClanClicked() {
  if (!Qivas::IsInitialized()) return QivToast::Instance()->Show(TextStrings::Get(Localization::ID_INTERNAL_ERROR));
  HideErrorMessages();
  // The price comes before the check of the fields, so a player who can't pay goes to the shop
  // without being told of mistakes in his text.
  if (!ItemManager::Instance()->HaveEnoughGems(ClanConstants::CLAN_CREATE_COST, ReasonLabel::CreateClan, true)) {
    return PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP, "ClanCreate");
  }
  if (!Validate()) return;
  // Stays off while the answer is awaited, so that more clicks don't send more requests.
  clanCreateButtonInteraction(false);
  const Ref<ClanManager> clans = ClanManager::Instance();
  // The panel is bound as a Ref instead of a bare pointer, because it may be gone when the answer
  // comes; OnAnswered tests it before it touches the button.
  clans->SendRequestToCreateClans(clanNameInputField->Text(), clanDescriptionInputField->Text(), clanType, clanIconId,
                                  clans->ChosenRequiredLevel(), std::bind_front(&OnAnswered, Ref<ClanCreateUI>(this)));
}

// The clan is paid for also when the panel has gone meanwhile.
void ClanCreateUI::OnAnswered(const Ref<ClanCreateUI>& panel, bool isCreated,
                              const Shared<CreateClanResponse>& answer) {
  if (!isCreated) {
    if (ClanManager::Instance()->AmIPartOfClan()) return;  // it was the second request for the same clan
    // An earlier one may have founded it, and its answer is late or lost.
    const auto tell = [] {
      if (ClanManager::Instance()->AmIPartOfClan()) return;  // else he may still wait to be let into another one
      QivToast::Instance()->Show(TextStrings::Get(Localization::ID_CLAN_CREATION_FAILED));
    };
    // The same function is passed for both callbacks, so the failure is told only after the
    // membership has been asked for once more.
    ClanManager::Instance()->FetchMyClanData(tell, tell);
  } else if (!answer || !ClanManager::HasInstance()) {
    return QivLog::Error("ClanManager.Instance or response is null. Cannot Create Clan.");
  } else {
    // This comes before the test of the membership below, which decides whether the button is
    // turned on again.
    ClanManager::Instance()->ClanCreatedSuccessfully(answer->ClanPlayer);
  }
  if (panel && !ClanManager::Instance()->AmIPartOfClan()) panel->clanCreateButtonInteraction(true);
}

// --- editing

COMPONENT(ClanEditPopUp, ClanForm) { OPERATIONS(saveButtonClicked, Close); }

void ClanEditPopUp::ShowEditPopup(const Shared<ClanInfo>& clan) {
  try {
    gameObject->Get<PlaneTweener>()->Show();
    myClanInfo = clan;
    SetClanIcon(clan->IconId);
    clanNameInputField->SetText(clan->Name);
    clanDescriptionInputField->SetText(clan->Description);
    // The type is set directly, since SetClanType would switch it to the other one.
    clanType = clan->Type;
    UpdateClanTypeUI();
    // The record holds a level, the form an index: with the levels 10, 20 and 30, a MinLevel of 20
    // gives 1.
    ClanManager::Instance()->requiredLvlIndex = ClanManager::Instance()->requiredLvlArray.IndexOf(clan->MinLevel);
    UpdateRequiredLevelUI();
  } catch (const std::exception&) {
    // Each pair names a part and says whether it is missing, so the report shows which one was
    // null when the exception came.
    ReportMissingParts("claneditpopup.showeditpopup", {{"mClanInfo", !clan},
                                                       {"clanIcon", !clanIcon},
                                                       {"clanNameInputField", !clanNameInputField},
                                                       {"clanDescriptionInputField", !clanDescriptionInputField},
                                                       {"minimumRequiredLevelTxt", !minimumRequiredLevelTxt}});
  }
}

void ClanEditPopUp::saveButtonClicked() {
  try {
    // A click while the popup is closing is ignored, so one edit isn't sent twice.
    if (ClanManager::HasInstance() && !isClosing && Validate()) Save();
  } catch (const std::exception&) {
    ReportMissingParts("claneditpopup.savebuttonclicked", {{"clanNameInputField", !clanNameInputField},
                                                           {"clanDescriptionInputField", !clanDescriptionInputField},
                                                           {"minimumRequiredLevelTxt", !minimumRequiredLevelTxt},
                                                           {"clanManager", !ClanManager::HasInstance()},
                                                           {"myClanInfo", !myClanInfo},
                                                           {"myClanInfoDuplicate", !myClanInfoDuplicate}});
  }
}

void ClanEditPopUp::Save() {
  const Ref<ClanManager> clans = ClanManager::Instance();
  // The record is taken anew, as another may have replaced the one the popup was opened with.
  myClanInfo = clans->MyClanInfo();
  // The copy keeps the old settings, because changeLocalClanInfo is given the record itself. Both
  // the comparison and a refusal need them.
  myClanInfoDuplicate = MakeShared<ClanInfo>(*myClanInfo);
  const ClanInfo& before = *myClanInfoDuplicate;
  const std::string &name = clanNameInputField->Text(), &description = clanDescriptionInputField->Text();
  const bool hasName = name != before.Name, hasDescription = description != before.Description;
  const bool hasType = clanType != before.Type, hasIcon = clanIconId != before.IconId;
  const bool hasLevel = clans->ChosenRequiredLevel() != before.MinLevel;
  if (hasName || hasDescription || hasType || hasIcon || hasLevel) {
    clans->changeLocalClanInfo(myClanInfo, clanIconId, name, description, clanType);
    // This has to follow the local change, so that sent holds the new settings. The popup isn't
    // captured, as it closes without waiting for the answer; edited shares the record, while sent
    // and before are copies.
    const auto answered = [edited = myClanInfo, sent = *myClanInfo, before](bool isSaved, Shared<ClanInfo> saved) {
      isSaved ? OnSaved(sent, *saved) : OnRefused(edited, before);
    };
    clans->SendRequestToEditClan(myClanInfo, hasName, hasDescription, hasType, hasIcon, hasLevel, answered);
  } else {
    // No request goes out, so no answer will clear the flag.
    clans->haveLocalClanChanges = false;
  }
  Close();
}

// What another leader has changed meanwhile comes with the answer. A newer edit waits for its own.
void ClanEditPopUp::OnSaved(const ClanInfo& sent, const ClanInfo& saved) {
  const Ref<ClanManager> clans = ClanManager::Instance();
  // If the name went from A to B and then to C, the answer for B finds C here and leaves both the
  // settings and the flag to the later answer.
  if (!clans->myLocalClanInfo || !clans->myLocalClanInfo->HasSettingsOf(sent)) return;
  // The player may have changed clans meanwhile, and the settings of the old one mustn't land in
  // the new.
  if (clans->MyClanId() == saved.ClanId) {
    clans->changeLocalClanInfo(clans->MyClanInfo(), saved.IconId, saved.Name, saved.Description, saved.Type,
                               saved.MinLevel);
  }
  clans->haveLocalClanChanges = false;
}

// A record that was fetched meanwhile has the edit too.
void ClanEditPopUp::OnRefused(const Shared<ClanInfo>& edited, const ClanInfo& before) {
  const Ref<ClanManager> clans = ClanManager::Instance();
  // The edited record is put back first, even if it is no longer the current one; the current one
  // follows if it belongs to the same clan.
  edited->TakeSettingsOf(before);
  if (clans->MyClanId() == before.ClanId) {
    clans->changeLocalClanInfo(clans->MyClanInfo(), before.IconId, before.Name, before.Description, before.Type,
                               before.MinLevel);
  }
  clans->haveLocalClanChanges = false;
  QivToast::Instance()->Show(TextStrings::Get(Localization::ID_INTERNAL_ERROR));
}

void ClanEditPopUp::Close() {
  // The flag is set on the first call and never cleared here, so Save and a click on the close
  // button together start CloseDestroy once.
  if (!std::exchange(isClosing, true)) gameObject->Get<PlaneTweener>()->CloseDestroy();
}
