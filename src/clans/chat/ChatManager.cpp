/*
 * Keeps one list of chat messages in memory and feeds it from the backend's answers. A fetch asks
 * for the whole chat and replaces the list, while a post asks for what has changed since
 * lastChatMessagesFetchTime and adds that to the end. Fetches, texts and gift requests first move
 * the fetch times on and then store their messages; a donation only adds what it changed. Claims
 * on gifts are counted apart from the chat, by message id, and are written to the prefs so that
 * they outlast a restart.
 */
#include "clans/chat/ChatManager.h"

#include "backend/Qivas.h"
#include "clans/ClanConstants.h"
#include "clans/ClanManager.h"
#include "clans/ProfanityFilter.h"
#include "clans/chat/ChatApiHandler.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "text/TextStrings.h"
#include "ui/panels/QivToast.h"

COMPONENT(ChatManager, Component) {}

void ChatManager::ClaimedGiftInfo::Describe(Members<ClaimedGiftInfo>& members) {
  members("TimeToDelete", &ClaimedGiftInfo::TimeToDelete);
  members("Count", &ClaimedGiftInfo::Count);
}

void ChatManager::Init() {
  if (!mApiHandler()) gameObject->Add<ChatApiHandler>();
  const DateTime now = QivUnbiasedTime::UtcNow();
  // Claims that have expired aren't taken over. They stay in the prefs until the next save writes
  // the table without them.
  const auto stored = QivJsonConvert::DeserializeObscuredPrefs<decltype(giftsClaimedByMe)>(PP_CHAT_GIFTS_KEY);
  for (const auto& [messageId, claimed] : stored) {
    if (claimed && claimed->TimeToDelete >= now) giftsClaimedByMe.Set(messageId, claimed);
  }
}

Ref<ChatApiHandler> ChatManager::mApiHandler() { return gameObject->Get<ChatApiHandler>(); }

// --- the backend

bool ChatManager::CanFetchNewMessages(float seconds) const {
  // Both times come from the device's clock. After DateTime::Min() the difference is huge, so a
  // chat that was reset may be fetched at once. If the clock was set back the difference is
  // negative, and the answer is no until the old time has passed again.
  const double passed = (DateTime::UtcNow() - timeMessagedFetched).TotalSeconds();
  return passed > 0 && passed > seconds && Qivas::IsUserAuthorized();
}

void ChatManager::FetchMessagesFromServer(const Action<ClanChats>& onComplete, float gapInSec) {
  // onComplete can run before this method returns, and a second time with messages that it has
  // already had.
  if (!chatMessagesFromServer.empty()) onComplete(chatMessagesFromServer);
  if (!CanFetchNewMessages(gapInSec)) return;
  const auto fetched = [this, onComplete](Shared<QueryChatResponse> answer) {
    MessagesLoadedInChatResponse(answer->NextFromDateUpdated);
    onComplete(FilterAndSortMessages(answer->ChatList));
  };
  // He may have been thrown out.
  const auto ended = [](bool isFetched) {
    if (!isFetched) ClanManager::Instance()->FetchMyClanData();
  };
  mApiHandler()->FetchChatMessages(ClanManager::Instance()->MyClanId(), DateTime::Min(), fetched, ended);
}

void ChatManager::SendTextMessage(const std::string& message, const Action<ClanChats>& onComplete,
                                  const Action<>& onFailed) {
  // Only the censored copy goes out. The caller's text stays as it was typed, so a line that
  // failed can be offered again unmasked.
  std::string censored;
  if (ProfanityFilter::Instance()->CensorProfaneWords(message, censored)) ToastProhibitedWord();
  const auto posted = [this, onComplete](Shared<CreateChatResponse> answer) {
    MessagesLoadedInChatResponse(answer->NextFromDateUpdated);
    if (onComplete) onComplete(AppendNewMessagesFromChat(answer->ChatList));
  };
  const auto ended = [onFailed](bool isPosted) {
    if (!isPosted) onFailed();
  };
  mApiHandler()->SendTextMessage(ClanManager::Instance()->MyClanId(), censored, lastChatMessagesFetchTime, posted,
                                 ended);
}

void ChatManager::SendGiftRequestMessage(const Action<std::string, ClanChats>& onComplete) {
  const auto posted = [this, onComplete](Shared<CreateChatResponse> answer) {
    const std::string messageId = answer->Chat->MessageId;
    // If the backend hands out an id that was used before, claims counted for the old request
    // would hide the lives given to the new one.
    DeleteClaimedGiftsInfo(messageId);
    MessagesLoadedInChatResponse(answer->NextFromDateUpdated);
    if (onComplete) onComplete(messageId, AppendNewMessagesFromChat(answer->ChatList));
  };
  mApiHandler()->SendGiftRequestMessage(ClanManager::Instance()->MyClanId(), ClanConstants::GIFT_MAX_HELPS,
                                        CLAN_GIFT_TYPE::Life, lastChatMessagesFetchTime, posted);
}

void ChatManager::SendGiftDonationMessage(const std::string& requestId, const Action<bool>& requestStatus,
                                          const Action<ClanChats>& onComplete) {
  const auto given = [this, onComplete](ClanChats changed) {
    if (onComplete) onComplete(AppendNewMessagesFromChat(changed));
  };
  // One call gives a single piece. The answer doesn't move lastChatMessagesFetchTime, so the next
  // post may list the changed request once more.
  mApiHandler()->SendGiftDonationMessage(ClanManager::Instance()->MyClanId(), requestId, 1, requestStatus, given);
}

void ChatManager::ToastProhibitedWord() {
  QivToast::Instance()->Show(TextStrings::Get(Localization::ID_WARNING) + " - " +
                             TextStrings::Get(Localization::ID_TOURNEY_ERROR_PROFANE) + " " +
                             TextStrings::Get(Localization::ID_DETECTED));
}

// --- claimed lives

int ChatManager::GetAvailableGiftCount(const std::string& messageId, int given) const {
  // With 5 given and 2 claimed, 3 are left; without a record all 5 are.
  const Shared<ClaimedGiftInfo> claimed = giftsClaimedByMe.Get(messageId);
  return claimed ? given - claimed->Count : given;
}

void ChatManager::OnGiftClaimed(const std::string& messageId, int count) {
  if (!giftsClaimedByMe.Contains(messageId)) {
    // The two days run from the first claim, and later claims don't prolong them.
    giftsClaimedByMe.Set(messageId, MakeShared<ClaimedGiftInfo>())->TimeToDelete = QivUnbiasedTime::UtcNow().AddDays(2);
  }
  giftsClaimedByMe[messageId]->Count += count;
  SaveClaimedGiftsLocal();
}

void ChatManager::DeleteClaimedGiftsInfo(const std::string& messageId) {
  if (const Shared<ClaimedGiftInfo> claimed = giftsClaimedByMe.Get(messageId)) claimed->Count = 0;
  SaveClaimedGiftsLocal();
}

void ChatManager::SaveClaimedGiftsLocal() const {
  QivJsonConvert::SerializeObscuredPrefs(PP_CHAT_GIFTS_KEY, giftsClaimedByMe);
}

// --- what is kept

void ChatManager::FirstTimeMessagesLoaded(const ClanChats& messages) {
  // Neither fetch time moves here, so CanFetchNewMessages answers as if this list had never come.
  FilterAndSortMessages(messages);
  QivEventManager::Instance()->ResetRegisterEventHours(PP_CHAT_REFRESH_KEY, REFRESH_HOURS);
}

ClanChats ChatManager::FilterAndSortMessages(const ClanChats& messages) {
  // An empty answer leaves the kept list alone, and the caller gets an empty one.
  if (messages.empty()) return {};
  // rend() lies just past the newest message, so stepping back from it picks the newest ones. Of
  // 200 messages the range runs from index 149 down to 0, which leaves out the 50 oldest.
  chatMessagesFromServer.assign(messages.rend() - std::min(messages.Count(), MAX_MESSAGES), messages.rend());
  return chatMessagesFromServer;
}

ClanChats ChatManager::AppendNewMessagesFromChat(const ClanChats& messages) {
  if (messages.empty()) return {};
  // Nothing is compared by id: a message that has changed is added again behind its older state,
  // so whoever reads the list must let the later one win.
  chatMessagesFromServer.insert(chatMessagesFromServer.end(), messages.rbegin(), messages.rend());
  return chatMessagesFromServer;
}

void ChatManager::MessagesLoadedInChatResponse(std::optional<DateTime> nextFromDateUpdated) {
  // Without a date the old mark stays, and the next post asks from there again.
  if (nextFromDateUpdated) lastChatMessagesFetchTime = *nextFromDateUpdated;
  timeMessagedFetched = DateTime::UtcNow();
  QivEventManager::Instance()->ResetRegisterEventHours(PP_CHAT_REFRESH_KEY, REFRESH_HOURS);
}

bool ChatManager::IsReady() const { return QivEventManager::Instance()->IsReady(PP_CHAT_REFRESH_KEY, true); }

void ChatManager::ResetPreviousData() {
  ResetChatList();
  // The next fetch then isn't held back by the gap. Claimed gifts are kept, since they don't hang
  // on the chat list.
  timeMessagedFetched = lastChatMessagesFetchTime = DateTime::Min();
}
