#pragma once

#include "clans/chat/ChatRecords.h"
#include "engine/world/Component.h"

// Turns each chat operation into one request. One that fails never completes; `isSuccess` is told last, however it
// ends. The smallest date stands for a chat that was never fetched.
class ChatApiHandler : public Component {
 public:
  static void Describe(Members<ChatApiHandler>& members);

  void FetchChatMessages(const std::string& clanId, DateTime lastFetch,
                         const Action<Shared<QueryChatResponse>>& onComplete, const Action<bool>& isSuccess);
  void SendTextMessage(const std::string& clanId, const std::string& message, DateTime lastFetch,
                       const Action<Shared<CreateChatResponse>>& onComplete, const Action<bool>& isSuccess);
  void SendGiftRequestMessage(const std::string& clanId, int maxCount, CLAN_GIFT_TYPE gift, DateTime lastFetch,
                              const Action<Shared<CreateChatResponse>>& onComplete);
  void SendGiftDonationMessage(const std::string& clanId, const std::string& requestId, int count,
                               const Action<bool>& isSuccess, const Action<ClanChats>& onComplete);
};
