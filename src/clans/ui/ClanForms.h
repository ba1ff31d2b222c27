#pragma once

#include "clans/ClanRecords.h"
#include "engine/world/GameObject.h"

class Button;
class Image;
class InputField;
class QivText;
struct CreateClanResponse;

// The five settings of a clan, to be filled in. Which required level is chosen, the clan manager knows.
class ClanForm : public Component {
 public:
  static void Describe(Members<ClanForm>& members);

  Ref<Image> clanIcon;
  Ref<InputField> clanNameInputField, clanDescriptionInputField;
  Ref<QivText> errorMsgTxt_Name, errorMsgTxt_Description, errorMsgTxt_RequierdLevel;
  Ref<QivText> clanTypeTxt;
  Ref<Button> _leftClanTypeBtn, _rightClanTypeBtn;
  Ref<QivText> minimumRequiredLevelTxt;
  Ref<Button> _leftRequiredLevelBtn, _rightRequiredLevelBtn;

  void SetClanType();
  void IncreaseRequiredLevel();
  void DecreaseRequiredLevel();
  void ChooseClanIcon();

 protected:
  void UpdateClanTypeUI();
  void UpdateRequiredLevelUI();
  void HideErrorMessages();
  void SetClanIcon(int badge);
  // Shows what is wrong.
  bool Validate();

  int clanIconId = 1;
  CLAN_TYPE clanType = CLAN_TYPE::Open;

 private:
  static void checkRequireLevelBoundaries();
};

// The tab on which the player founds a clan. Each opening proposes another name and badge.
class ClanCreateUI : public ClanForm {
 public:
  static void Describe(Members<ClanCreateUI>& members);

  Ref<QivText> normalTxt, redTxt;  // the price
  Ref<Button> clanCreateButton;

  void Show();
  void Hide() { gameObject->SetActive(false); }
  void CreateClanClicked();
  void clanCreateButtonInteraction(bool on);
  void DeletePreviousResult();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void GemsChanged();
  static int GetRandomClanIcon();
  static void OnAnswered(const Ref<ClanCreateUI>& panel, bool isCreated, const Shared<CreateClanResponse>& answer);
};

// For the leaders. What they save shows at once, and is taken back if the backend refuses it.
class ClanEditPopUp : public ClanForm {
 public:
  static void Describe(Members<ClanEditPopUp>& members);

  void ShowEditPopup(const Shared<ClanInfo>& clan);
  void saveButtonClicked();
  void Close();

 private:
  void Save();
  static void OnRefused(const Shared<ClanInfo>& edited, const ClanInfo& before);
  static void OnSaved(const ClanInfo& sent, const ClanInfo& saved);

  Shared<ClanInfo> myClanInfo, myClanInfoDuplicate;
  bool isClosing = false;
};
