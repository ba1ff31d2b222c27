#pragma once

#include "clans/ClanRecords.h"
#include "engine/world/GameObject.h"

class Image;
class InputField;
class PlayerText;
class QivText;

// One clan in a list. A tap opens its details, where the player can join.
class ClanJoinRowUI : public Component {
 public:
  static void Describe(Members<ClanJoinRowUI>& members);

  Ref<Image> clanIcon;
  Ref<PlayerText> clanName;
  Ref<QivText> clanCapacity;

  void SetData(const Shared<ClanInfo>& clan);
  void ShowClanDetailsUI();

 private:
  Shared<ClanInfo> mClanInfo;
};

// A tab of the options that lists clans.
class ClanListPanel : public Component {
 public:
  static void Describe(Members<ClanListPanel>& members);

  Ref<GameObject> itemRef, scrollContent;

  void Hide() { gameObject->SetActive(false); }
  void DeletePreviousResult();

 protected:
  void AddRow(const Shared<ClanInfo>& clan);
};

// The clans that the backend suggests. It is asked only while the list is empty.
class ClanPickerUI : public ClanListPanel {
 public:
  static void Describe(Members<ClanPickerUI>& members);

  void Show();
  void ListAnew();

 private:
  void FetchClans();
  void AddClansToScroll(const ClanInfos& clans);
};

// The clans whose names hold a word.
class ClanSearchUI : public ClanListPanel {
 public:
  static void Describe(Members<ClanSearchUI>& members);

  Ref<::InputField> InputField;
  Ref<GameObject> searchFailedMsg;

  void Show();
  void OnSearchClick();
  void OnJoinTabClick();

 private:
  void OnFound(const ClanInfos& clans) { StartOwnedTask(AddClansToScroll(clans)); }
  Task<> AddClansToScroll(ClanInfos clans);

  bool isSearching = false;
};
