/*
 * Lists by name the members of the records that travel between the chat and the backend, and tells
 * whether a message carries what its row will read. ChatUI drops messages that fail IsWhole before
 * it makes rows or caches names, which is why the code behind it reads payloads without testing
 * them. A new type of message therefore needs its payload in ClanChat::Describe and, if the screen
 * reads it, a case in IsWhole.
 */
#include "clans/chat/ChatRecords.h"

#include "backend/Qivas.h"

void ClanChat::ChatTextData::Describe(Members<ChatTextData>& members) { members("Message", &ChatTextData::Message); }

void ClanChat::ChatAnimojiData::Describe(Members<ChatAnimojiData>& members) {
  members("AnimojiId", &ChatAnimojiData::AnimojiId).NotDefault();
}

void ClanChat::ChatGiftRequestData::DonorData::Describe(Members<DonorData>& members) {
  members("PlayerId", &DonorData::PlayerId).NotDefault();
  // The date is kept as text, like DateExpiry, and has to be parsed before it can be compared with
  // a DateTime.
  members("DateDonated", &DonorData::DateDonated).NotDefault();
  members("Count", &DonorData::Count);
}

void ClanChat::ChatGiftRequestData::Describe(Members<ChatGiftRequestData>& members) {
  members("RequestItem", &ChatGiftRequestData::RequestItem);
  members("MaxCount", &ChatGiftRequestData::MaxCount);
  members("MaxDonationPerPlayer", &ChatGiftRequestData::MaxDonationPerPlayer).NotDefault();
  // This total is what the progress bar and the claims go by. The Count of a donor is his own
  // share, which is held against MaxDonationPerPlayer.
  members("Count", &ChatGiftRequestData::Count).NotDefault();
  members("DonorList", &ChatGiftRequestData::DonorList).NotDefault();
}

void ClanChat::ChatGiftDonationData::Describe(Members<ChatGiftDonationData>& members) {
  members("GiftRequestChatId", &ChatGiftDonationData::GiftRequestChatId).NotDefault();
  members("Count", &ChatGiftDonationData::Count);
}

void ClanChat::Approved::Describe(Members<Approved>& members) {
  members("ApproverPlayerId", &Approved::ApproverPlayerId).NotDefault();
  members("ApproverPlayerData", &Approved::ApproverPlayerData);
}

void ClanChat::ChatMemberJoinData::Describe(Members<ChatMemberJoinData>& members) {
  // The approver's members are described once in Approved and taken over here, as in the two
  // records below.
  members.Inherit<Approved>();
  // Role starts as Leader, so a join whose role was never filled in counts as a real member and
  // not as somebody who asks.
  members("Role", &ChatMemberJoinData::Role);
  members("MemberJoinPlayerId", &ChatMemberJoinData::MemberJoinPlayerId).NotDefault();
  members("MemberJoinPlayerData", &ChatMemberJoinData::MemberJoinPlayerData);
}

void ClanChat::ChatMemberLeftData::Describe(Members<ChatMemberLeftData>& members) {
  members.Inherit<Approved>();
  members("MemberLeftPlayerRole", &ChatMemberLeftData::MemberLeftPlayerRole);
  members("MemberLeftPlayerId", &ChatMemberLeftData::MemberLeftPlayerId).NotDefault();
  members("MemberLeftPlayerData", &ChatMemberLeftData::MemberLeftPlayerData);
}

void ClanChat::ChatRoleChangeData::Describe(Members<ChatRoleChangeData>& members) {
  members.Inherit<Approved>();
  // Both roles start as Leader. If neither is filled in, the row reads as the founding of the
  // clan.
  members("OldRole", &ChatRoleChangeData::OldRole);
  members("NewRole", &ChatRoleChangeData::NewRole);
  members("RoleChangePlayerId", &ChatRoleChangeData::RoleChangePlayerId).NotDefault();
  members("RoleChangePlayerData", &ChatRoleChangeData::RoleChangePlayerData);
}

void ClanChat::Describe(Members<ClanChat>& members) {
  members("ClanId", &ClanChat::ClanId).NotDefault();
  members("Type", &ClanChat::Type);
  members("PlayerId", &ClanChat::PlayerId).NotDefault();
  members("DateExpiry", &ClanChat::DateExpiry).NotDefault();
  members("TextData", &ClanChat::TextData);
  members("AnimojiData", &ClanChat::AnimojiData);
  members("GiftRequestData", &ClanChat::GiftRequestData);
  members("GiftDonationData", &ClanChat::GiftDonationData);
  // This payload has no members of its own, so nothing but its presence can be told.
  members("PassGiftData", &ClanChat::PassGiftData);
  members("MessageId", &ClanChat::MessageId).NotDefault();
  members("MemberJoinData", &ClanChat::MemberJoinData).NotDefault();
  members("MemberLeftData", &ClanChat::MemberLeftData).NotDefault();
  members("RoleChangeData", &ClanChat::RoleChangeData).NotDefault();
}

// Only the payload itself is tested. The player data inside it may still be null, which
// ChatMessageUI::NameOf turns into an empty name.
bool ClanChat::IsWhole() const {
  switch (Type) {
    case CHAT_TYPE::Text:
      return TextData != nullptr;
    case CHAT_TYPE::GiftRequest:
      // The progress is Count divided by MaxCount, so a request for 0 would divide by zero.
      return GiftRequestData && GiftRequestData->MaxCount > 0;
    case CHAT_TYPE::MemberJoin:
      return MemberJoinData != nullptr;
    case CHAT_TYPE::MemberLeft:
      return MemberLeftData != nullptr;
    case CHAT_TYPE::RoleChange:
      return RoleChangeData != nullptr;
    default:
      // The remaining types pass because the rows read none of their payloads.
      return true;
  }
}

void QueryClanChatRequest::Describe(Members<QueryClanChatRequest>& members) {
  members.Inherit<APIRequest>();
  members("ClanId", &QueryClanChatRequest::ClanId).NotDefault();
  members("FromDateUpdated", &QueryClanChatRequest::FromDateUpdated).NotDefault();
}

// PlayerId belongs to the base, so it can't stand in the initializer list and is set in the body.
CreateChatRequest::CreateChatRequest() : GameId(Qivas::GameId()) { PlayerId = Qivas::FireAuthId(); }

void CreateChatRequest::Describe(Members<CreateChatRequest>& members) {
  // The request is itself a message, so a member added to ClanChat::Describe goes out with each
  // new post too.
  members.Inherit<ClanChat>();
  members("GameId", &CreateChatRequest::GameId).NotDefault();
  members("FromDateUpdated", &CreateChatRequest::FromDateUpdated).NotDefault();
  members("HoursToExpire", &CreateChatRequest::HoursToExpire).NotDefault();
}

void QueryChatResponse::Describe(Members<QueryChatResponse>& members) {
  members.Inherit<APIResponse>();
  members("ChatList", &QueryChatResponse::ChatList);
  // The date may be missing, and then ChatManager goes on with the one it had.
  members("NextFromDateUpdated", &QueryChatResponse::NextFromDateUpdated);
}

void CreateChatResponse::Describe(Members<CreateChatResponse>& members) {
  members.Inherit<APIResponse>();
  // The new message is needed apart from the list, because a gift request's id is read from it.
  members("Chat", &CreateChatResponse::Chat);
  members("ChatList", &CreateChatResponse::ChatList);
  members("NextFromDateUpdated", &CreateChatResponse::NextFromDateUpdated);
}
