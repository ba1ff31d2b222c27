#pragma once

#include "clans/ClanRecords.h"
#include "engine/world/GameObject.h"

class ClanPlayerRowUI;
class Image;
class PlayerText;
class QivText;

// One clan with its members, and the buttons that fit what the player has to do with it.
class ClanInfoUI : public Component {
 public:
  static void Describe(Members<ClanInfoUI>& members);

  Ref<Image> clanIcon;
  Ref<PlayerText> clanName, clanDescription;
  Ref<QivText> clanCapacity, clanScore, clanReqdLvl, clanActivity, clanType;
  Ref<GameObject> itemRef, scrollContent;
  Ref<GameObject> joinClanBtn, editClanBtn, leaveClanBtn;
  Ref<GameObject> RequestedBtn, JoinedBtn;  // the player has asked to join, and has been let in

  void Show(const Shared<ClanInfo>& clan);
  void Close();
  void setClanInfo(const Shared<ClanInfo>& clan);
  void FetchPlayers(const Action<ClanPlayers>& onFetched = {});

  void OnJoinClanBtnClick();
  void OnEditClanBtnClick();
  void OnLeaveClanBtnClick();

  // For the rows. One of them at a time shows its buttons.
  void SetPreviousInfoUI(const Ref<::ClanPlayerRowUI>& row);
  void UpdateRoleChangeInClan(const std::string& playerId, CLAN_PLAYER_ROLE role);
  bool GetClanHaveCoLeader() const;
  int totalPlayersInClan() const;

 private:
  void OnStarted() override;
  void OnDestroyed() override;
  void Hide();
  void OnLeaveClan();
  void OnRoleChangeInClan(const Shared<ClanPlayer>& member);
  void OnSuccessPlayerKick(const Shared<ClanPlayer>& member);
  void OnFailedToConnect();
  void LookAgain();

  void Fill(const Shared<ClanInfo>& clan);
  void ListAnew(const ClanPlayers& players);
  Task<> AddPlayersToScroll(ClanPlayers players);
  void ShowBtns();
  void ShowBtnsFor(const ClanPlayers& players);
  bool IsRequested() const;

  Shared<ClanInfo> mClanInfo;
  int64_t local_clanTotalScore = 0;
  Ref<::ClanPlayerRowUI> ClanPlayerRowUI;  // whose buttons show
  Dictionary<std::string, Ref<::ClanPlayerRowUI>> clanPlayerRowUI;
  ClanPlayers clanPlayers;
  TaskHandle rowsToCome;
};
