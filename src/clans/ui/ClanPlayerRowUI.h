/*
 * Declares the row that shows one member of a clan and offers actions on him; SetData comes first,
 * because IsMe, the tap and the role changes read what it stores.
 */
#pragma once

#include "clans/ClanRecords.h"
#include "engine/world/GameObject.h"

class Image;
class PlayerText;
class QivText;
class Sprite;

// One member in a clan's list. A tap shows what the player may do with him.
class ClanPlayerRowUI : public Component {
 public:
  static void Describe(Members<ClanPlayerRowUI>& members);

  Ref<PlayerText> nameTxt;
  Ref<QivText> rankTxt, helpsTxt, levelsText;
  Ref<Image> profilePic, profileIconFrame, topRankIcon;
  Ref<GameObject> normalRankBg, itsMeObject;
  Ref<Sprite> defaultFrameForProfileIcon, vipFrameForProfileIcon;
  Ref<GameObject> leaderObj, coLeaderObj;
  Ref<GameObject> playerInfoObj;  // holds the three buttons
  Ref<GameObject> promoteBtn, demoteBtn, kickBtn;

  void SetData(const Shared<ClanPlayer>& member, int rank, const Shared<ClanInfo>& clan);
  bool IsMe() const;
  void SetPlayerRoleUpdate(const Shared<ClanPlayer>& member);
  void DeletePlayerElement() { gameObject->Destroy(); }

  void OnPlayerInfo();
  void EnablePlayerInfoUI(bool on) { playerInfoObj->SetActive(on); }
  // Promoting and demoting differ only in the role that they ask for. Neither checks the right to
  // do so, since OnPlayerInfo has decided which buttons show.
  void OnPromotePlayer() { ChangeRole(CLAN_PLAYER_ROLE::CoLeader); }
  void OnDemotePlayer() { ChangeRole(CLAN_PLAYER_ROLE::Member); }
  void KickOutPlayer();
  void ViewPlayerProfile() {}

 private:
  void ChangeRole(CLAN_PLAYER_ROLE role);

  // Both are empty until SetData has run.
  Shared<ClanPlayer> mPlayer;
  Shared<ClanInfo> mClanInfo;
};
