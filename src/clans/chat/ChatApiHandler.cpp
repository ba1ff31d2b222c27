/*
 * Sends the four chat calls to the clan service: fetching messages, and posting a text, a gift
 * request or a gift donation. Each method builds its request, wraps the caller's onComplete in a
 * lambda that logs first, and starts the task that AskChatService returns. That one helper
 * serializes the request, reads the reply and decides which callbacks run, so a rule for all chat
 * calls belongs there.
 */
#include "clans/chat/ChatApiHandler.h"

#include "backend/QivasAPI.h"
#include "clans/ClanExchange.h"

COMPONENT(ChatApiHandler, Component) {}

namespace {

// clang-format off
constexpr ClanExchange fetchChat{QivasAPI::CLAN_GET_CHATS, "FetchChatMessages::=======>",
    "Failed FetchChatMessages::", "FetchChatMessages Error:"};
// The three posts share one endpoint and are told apart by the request's Type and the data block
// that goes with it; the texts here serve only the log.
constexpr ClanExchange postText{QivasAPI::CLAN_CREATE_CHAT, "SendTextMessage response ::",
    "Failed SendTextMessage response ::", "Failed SendTextMessage Error:", true};
constexpr ClanExchange postGiftRequest{QivasAPI::CLAN_CREATE_CHAT, "CreateChatGiftRequestAPI response ::=======>",
    "CreateChatGiftRequestAPI response ::", "Failed SendGiftRequestMessage Error:", true};
constexpr ClanExchange postDonation{QivasAPI::CLAN_CREATE_CHAT, "CreateChatGiftDonationAPI response ::=======>",
    "CreateChatGiftDonationAPI response ::", "Failed SendGiftDonationMessage Error:", true};
// clang-format on

std::optional<DateTime> ChangesSince(DateTime lastFetch) {
  // DateTime::Min() stands for never having fetched. It becomes an empty optional, which
  // ToClanJson leaves out, so the request then names no starting date.
  return lastFetch == DateTime::Min() ? std::nullopt : std::optional(lastFetch);
}

// Fills what all posts share. The caller must still add the data block that matches the type.
CreateChatRequest NewChatMessage(const std::string& clanId, CHAT_TYPE type, DateTime lastFetch) {
  CreateChatRequest request;
  request.ClanId = clanId;
  request.Type = type;
  request.FromDateUpdated = ChangesSince(lastFetch);
  return request;
}

// Runs onGranted only for a usable answer, and then onEnded with true; a failed one gets onEnded
// with false alone. onEnded may be left out, as gift requests do.
template <class Response, class Request>
Task<> AskChatService(const ClanExchange& exchange, const Request& request, Action<Shared<Response>> onGranted,
                      Action<bool> onEnded = {}) {
  // Captures by value, since the reply may come after this function has returned and its reference
  // parameters are gone.
  const auto handle = [=, asker = ClanAsker()](bool isAnswered, const std::string& text) {
    // Neither callback runs once the asker is gone, so callers cannot count on onEnded for their
    // cleanup.
    if (asker.IsGone()) return;
    const Shared<Response> answer = exchange.Read<Response>(isAnswered, text);
    if (answer) {
      // Done before onGranted, so that each handler sees the list only in this form.
      answer->ChatList = WithoutGaps(answer->ChatList);
      onGranted(answer);
    }
    onEnded(answer != nullptr);
  };
  return QivasAPI::CallGlobalLambdaProxy(exchange.endpoint, ToClanJson(request), handle);
}

}  // namespace

void ChatApiHandler::FetchChatMessages(const std::string& clanId, DateTime lastFetch,
                                       const Action<Shared<QueryChatResponse>>& onComplete,
                                       const Action<bool>& isSuccess) {
  QueryClanChatRequest request;
  request.ClanId = clanId;
  request.FromDateUpdated = ChangesSince(lastFetch);
  // Copies onComplete, because the reference would dangle by the time a late reply arrives. The
  // other methods do the same.
  const auto granted = [onComplete](Shared<QueryChatResponse> answer) {
    QivLog::WarnGreen("Success FetchChatMessages::" + ToClanJson(answer->ChatList, QivJsonConvert::Indented));
    onComplete(answer);
  };
  StartTask(AskChatService<QueryChatResponse>(fetchChat, request, granted, isSuccess));
}

void ChatApiHandler::SendTextMessage(const std::string& clanId, const std::string& message, DateTime lastFetch,
                                     const Action<Shared<CreateChatResponse>>& onComplete,
                                     const Action<bool>& isSuccess) {
  CreateChatRequest request = NewChatMessage(clanId, CHAT_TYPE::Text, lastFetch);
  // The data block is created only here, for the Text type; NewChatMessage does not make one.
  request.TextData = MakeShared<ClanChat::ChatTextData>();
  request.TextData->Message = message;
  const auto granted = [onComplete](Shared<CreateChatResponse> answer) {
    QivLog::WarnGreen("Success SendTextMessage chat::" + ToClanJson(answer));
    onComplete(answer);
  };
  StartTask(AskChatService<CreateChatResponse>(postText, request, granted, isSuccess));
}

// Takes no isSuccess, so the caller hears of a success through onComplete and of a failure not at
// all.
void ChatApiHandler::SendGiftRequestMessage(const std::string& clanId, int maxCount, CLAN_GIFT_TYPE gift,
                                            DateTime lastFetch, const Action<Shared<CreateChatResponse>>& onComplete) {
  CreateChatRequest request = NewChatMessage(clanId, CHAT_TYPE::GiftRequest, lastFetch);
  request.GiftRequestData = MakeShared<ClanChat::ChatGiftRequestData>();
  request.GiftRequestData->RequestItem = gift;
  request.GiftRequestData->MaxCount = maxCount;
  const auto granted = [onComplete](Shared<CreateChatResponse> answer) {
    QivLog::WarnGreen("Success CreateChatGiftRequestAPI chat::" + ToClanJson(answer->Chat));
    onComplete(answer);
  };
  StartTask(AskChatService<CreateChatResponse>(postGiftRequest, request, granted));
}

// Here isSuccess comes before onComplete in the parameters, yet onComplete still runs first. It
// gets only the chat list and not the whole answer.
void ChatApiHandler::SendGiftDonationMessage(const std::string& clanId, const std::string& requestId, int count,
                                             const Action<bool>& isSuccess, const Action<ClanChats>& onComplete) {
  // Passes Min, so a donation never sends a starting date, unlike the other posts, which hand on
  // the caller's lastFetch.
  CreateChatRequest request = NewChatMessage(clanId, CHAT_TYPE::GiftDonation, DateTime::Min());
  request.GiftDonationData = MakeShared<ClanChat::ChatGiftDonationData>();
  request.GiftDonationData->GiftRequestChatId = requestId;
  request.GiftDonationData->Count = count;
  const auto granted = [onComplete](Shared<CreateChatResponse> answer) {
    QivLog::WarnGreen("Success CreateChatGiftDonationAPI chat::" + ToClanJson(answer->Chat));
    onComplete(answer->ChatList);
  };
  StartTask(AskChatService<CreateChatResponse>(postDonation, request, granted, isSuccess));
}
