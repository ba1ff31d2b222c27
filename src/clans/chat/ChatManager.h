#pragma once

#include "clans/chat/ChatRecords.h"
#include "core/QivSingleton.h"

class ChatApiHandler;

// Keeps the chat of the player's clan as it was last fetched, and remembers which of the lives that his requests have
// brought he has claimed. Every list that it hands out is a copy, with the oldest message first. Nothing in the game
// calls FirstTimeMessagesLoaded yet.
class ChatManager : public QivSingleton<ChatManager> {
 public:
  static void Describe(Members<ChatManager>& members);

  struct ClaimedGiftInfo {
    DateTime TimeToDelete;  // the request itself is gone by then
    int Count = 0;

    static void Describe(Members<ClaimedGiftInfo>& members);
  };

  Event<const ClanChats&> OnHelpReceived;  // the player's gift has gone through, or others have changed something

  void Init() override;

  // Completes at once with what is kept, and again with the whole chat unless the last answer is too fresh.
  void FetchMessagesFromServer(const Action<ClanChats>& onComplete, float gapInSec);
  bool CanFetchNewMessages(float seconds) const;
  // Forbidden words go out masked.
  void SendTextMessage(const std::string& message, const Action<ClanChats>& onComplete, const Action<>& onFailed);
  void SendGiftRequestMessage(const Action<std::string, ClanChats>& onComplete);
  void SendGiftDonationMessage(const std::string& requestId, const Action<bool>& requestStatus,
                               const Action<ClanChats>& onComplete);

  // `given` is what the backend counts for the request.
  bool IsGiftClaimPending(const std::string& messageId, int given) const {
    return GetAvailableGiftCount(messageId, given) > 0;
  }
  int GetAvailableGiftCount(const std::string& messageId, int given) const;
  void OnGiftClaimed(const std::string& messageId, int count);
  void DeleteClaimedGiftsInfo(const std::string& messageId);
  void SaveClaimedGiftsLocal() const;

  // These take lists as the backend sends them, with the newest first.
  void FirstTimeMessagesLoaded(const ClanChats& messages);
  ClanChats FilterAndSortMessages(const ClanChats& messages);
  ClanChats AppendNewMessagesFromChat(const ClanChats& messages);
  void MessagesLoadedInChatResponse(std::optional<DateTime> nextFromDateUpdated);

  static void ToastProhibitedWord();
  // What is kept is so old that the next arrival on the map fetches it anew.
  bool IsReady() const;
  void ResetChatList() { chatMessagesFromServer.clear(); }
  void ResetPreviousData();

 private:
  static constexpr const char* PP_CHAT_GIFTS_KEY = "ChatManager.Gifts";
  static constexpr const char* PP_CHAT_REFRESH_KEY = "ChatManager.Refresh";
  static constexpr float REFRESH_HOURS = 3;
  static constexpr int MAX_MESSAGES = 150;

  Ref<ChatApiHandler> mApiHandler();

  Dictionary<std::string, Shared<ClaimedGiftInfo>> giftsClaimedByMe;
  DateTime timeMessagedFetched;  // by the device's clock
  ClanChats chatMessagesFromServer;
  DateTime lastChatMessagesFetchTime;  // by the backend's
};
