#pragma once

#include "clans/chat/ChatRecords.h"
#include "engine/world/Component.h"

class Button;
class PlayerText;
class QIVprogressBar;
class QivText;
enum class GiftType;

// One row of the chat. Each kind of message has a template of its own, which has only the parts that it needs.
class ChatMessageUI : public Component {
 public:
  static void Describe(Members<ChatMessageUI>& members);

  Ref<PlayerText> UserName;
  Ref<PlayerText> TextContent;
  Ref<QivText> Progress;
  Ref<QIVprogressBar> progressBar_Controller;
  Ref<Button> HelpBtn, ClaimBtn;
  std::string ReqPlayerId;  // who asks to join

  void SetData(const Shared<ClanChat>& chat);
  void UpdateRequestMsgType(const Shared<ClanChat>& chat);
  void SetRequestProgress();
  void SetName(const std::string& playerId);
  void SetPlayerName(const std::string& name, const std::string& playerId);

  void ClaimReward();
  void DonateRequest();
  bool CanGiveDonation() const;
  void AcceptRequest();
  void DeclineRequest();

  void DeleteOlderMsg();
  // A request that is full leaves the chat.
  void DisappearChatMsg(int given, int asked);
  void EnableClaimButton(bool on);
  void EnableHelpButton(bool on);
  static GiftType GetGiftType(CLAN_GIFT_TYPE gift);
  static void OnGiftDonationMessageCallBack(const ClanChats& messages);
  static std::string NameOf(const Shared<PlayerData>& player) { return player ? player->Name : ""; }

 private:
  static constexpr int DONOR_GEMS = 5;

  void ShowMessage(const std::string& message);
  void ShowRoleChange(const ClanChat::ChatRoleChangeData& change);

  Shared<ClanChat> mChat;
  bool isGiving = false;
};
