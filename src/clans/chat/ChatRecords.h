#pragma once

#include "clans/ClanRecords.h"

enum class CHAT_TYPE { Text, Animoji, GiftRequest, GiftDonation, PassGift, MemberJoin, MemberLeft, RoleChange };
enum class CLAN_GIFT_TYPE { Life };

// One message of a clan's chat. Of the payloads it carries the one that its type names.
struct ClanChat {
  struct ChatTextData {
    std::string Message;
    static void Describe(Members<ChatTextData>& members);
  };
  struct ChatAnimojiData {
    std::string AnimojiId;
    static void Describe(Members<ChatAnimojiData>& members);
  };
  struct ChatGiftRequestData {
    struct DonorData {
      std::string PlayerId;
      std::string DateDonated;
      int Count = 0;
      static void Describe(Members<DonorData>& members);
    };
    CLAN_GIFT_TYPE RequestItem = CLAN_GIFT_TYPE::Life;
    int MaxCount = 0;
    // These are the backend's to keep.
    int MaxDonationPerPlayer = 0;
    int Count = 0;
    List<DonorData> DonorList;
    static void Describe(Members<ChatGiftRequestData>& members);
  };
  struct ChatGiftDonationData {
    std::string GiftRequestChatId;
    int Count = 0;
    static void Describe(Members<ChatGiftDonationData>& members);
  };
  struct ChatPassGiftData {
    static void Describe(Members<ChatPassGiftData>&) {}
  };
  // Who let it happen.
  struct Approved {
    std::string ApproverPlayerId;
    Shared<PlayerData> ApproverPlayerData;
    static void Describe(Members<Approved>& members);
  };
  struct ChatMemberJoinData : Approved {
    CLAN_PLAYER_ROLE Role = CLAN_PLAYER_ROLE::Leader;  // Pending for somebody who asks to join
    std::string MemberJoinPlayerId;
    Shared<PlayerData> MemberJoinPlayerData;
    static void Describe(Members<ChatMemberJoinData>& members);
  };
  struct ChatMemberLeftData : Approved {
    CLAN_PLAYER_ROLE MemberLeftPlayerRole = CLAN_PLAYER_ROLE::Leader;
    std::string MemberLeftPlayerId;
    Shared<PlayerData> MemberLeftPlayerData;
    static void Describe(Members<ChatMemberLeftData>& members);
  };
  // From leader to leader is the founding of the clan.
  struct ChatRoleChangeData : Approved {
    CLAN_PLAYER_ROLE OldRole = CLAN_PLAYER_ROLE::Leader, NewRole = CLAN_PLAYER_ROLE::Leader;
    std::string RoleChangePlayerId;
    Shared<PlayerData> RoleChangePlayerData;
    static void Describe(Members<ChatRoleChangeData>& members);
  };

  std::string ClanId;
  CHAT_TYPE Type = CHAT_TYPE::Text;
  std::string PlayerId;  // who wrote, asked or gave
  std::string DateExpiry;
  Shared<ChatTextData> TextData;
  Shared<ChatAnimojiData> AnimojiData;
  Shared<ChatGiftRequestData> GiftRequestData;
  Shared<ChatGiftDonationData> GiftDonationData;
  Shared<ChatPassGiftData> PassGiftData;
  std::string MessageId;
  Shared<ChatMemberJoinData> MemberJoinData;
  Shared<ChatMemberLeftData> MemberLeftData;
  Shared<ChatRoleChangeData> RoleChangeData;

  // It has the payload that the screen will read.
  bool IsWhole() const;
  static void Describe(Members<ClanChat>& members);
};

using ClanChats = List<Shared<ClanChat>>;

struct QueryClanChatRequest : APIRequest {
  std::string ClanId;
  std::optional<DateTime> FromDateUpdated;  // only what has changed since

  static void Describe(Members<QueryClanChatRequest>& members);
};

struct CreateChatRequest : ClanChat {
  std::string GameId;
  std::optional<DateTime> FromDateUpdated;  // the answer lists what has changed since
  int HoursToExpire = 0;

  CreateChatRequest();
  static void Describe(Members<CreateChatRequest>& members);
};

struct QueryChatResponse : APIResponse<QueryChatResponse> {
  ClanChats ChatList;  // the newest first
  std::optional<DateTime> NextFromDateUpdated;

  static void Describe(Members<QueryChatResponse>& members);
};

struct CreateChatResponse : APIResponse<CreateChatResponse> {
  Shared<ClanChat> Chat;  // the one just made
  ClanChats ChatList;     // the newest first
  std::optional<DateTime> NextFromDateUpdated;

  bool IsWhole() const { return Chat != nullptr; }
  static void Describe(Members<CreateChatResponse>& members);
};
