/*
 * Sends the clan requests and turns each reply into a typed answer or a failure for the caller. A
 * method fills in a request and starts a task; most go through AskClanService, which pairs it with
 * the ClanExchange of its endpoint, tells ClanManager how the request went and reads the text.
 * Fetching suggestions and the player's own clan data use handlers of their own, as they need the
 * raw reply. How a failure reaches the caller differs by method: an empty list, a false, onFailed
 * or silence.
 */
#include "clans/ClanApiHandler.h"

#include "backend/Qivas.h"
#include "backend/QivasAPI.h"
#include "clans/ClanExchange.h"
#include "clans/ClanManager.h"

COMPONENT(ClanApiHandler, Component) {}

namespace {

// clang-format off
constexpr ClanExchange suggestClans{QivasAPI::CLAN_SUGGEST, " SuggestClansAPI ::=======>",
    " Suggest Clan Api Error ::=======>", "Suggest Clan Api Error:"};
constexpr ClanExchange searchClans{QivasAPI::CLAN_SEARCH, nullptr,
    " Search Clan Api Error ::=======>", "Search Clan Api Error:"};
constexpr ClanExchange createClan{QivasAPI::CLAN_CREATE, "CreateClanOpenAPI response ::=======>",
    " Create Clan Api Error ::=======>", "Create Clan Api Error:", true};
constexpr ClanExchange editClan{QivasAPI::CLAN_UPDATE, "EditClanOpenAPI response ::=======>",
    " Edit Clan Api Error ::=======>", "Edit Clan Api Error:", true};
constexpr ClanExchange joinClan{QivasAPI::CLAN_JOIN, "-JoinClanOpenAPI::",
    " Join Clan Api Error ::=======>", "Join Clan Api Error:", true};
constexpr ClanExchange leaveClan{QivasAPI::CLAN_LEAVE, " LeaveClanAPI ::",
    " Leave Clan Api Error ::=======>", "Leave Clan Api Error:", true};
constexpr ClanExchange getClan{QivasAPI::CLAN_GET, "-GetClanInfo response ::=======>",
    " Get Clan Api Error ::=======>", "Get Clan Api Error:"};
constexpr ClanExchange getClanPlayers{QivasAPI::CLAN_GET_ALL_CLAN_PLAYERS, "-GetAllClanPlayersAPI ::",
    " Get Clan Players Api Error ::=======>", "Get Clan Players Api Error:"};
constexpr ClanExchange getMyClanData{QivasAPI::CLAN_GET_MY_CLAN_DATA, "-GetMyClanDataAPI ::",
    " Get My Clan Data Api Error ::=======>", "Get My Clan Data Api Error:"};
constexpr ClanExchange updateClanPlayer{QivasAPI::CLAN_UPDATE_CLAN_PLAYER, "-UpdateClanPlayerAPI::",
    " Update Clan Player Api Error ::=======>", "Update Clan Player Api Error:"};
constexpr ClanExchange changeClanRole{QivasAPI::CLAN_PROMOTE_CLAN_PLAYER, "-UpdateClanPlayerResponse::",
    nullptr, nullptr, true};
constexpr ClanExchange kickClanPlayer{QivasAPI::CLAN_KICK_CLAN_PLAYER, "-KickClanPlayerAPI::",
    nullptr, nullptr, true};
// clang-format on

enum class Screens { AreTold, AreNotTold };

// `handle` gets the answer, or none when the request has failed in whatever way.
template <class Response, class Request>
Task<> AskClanService(const ClanExchange& exchange, const Request& request, Action<Shared<Response>> handle,
                      Screens screens = Screens::AreTold) {
  // The request becomes text during this call, so the caller's local may go out of scope. The
  // handler copies the exchange, handle and screens, because the reply can come after this
  // function has returned.
  return QivasAPI::CallGlobalLambdaProxy(exchange.endpoint, ToClanJson(request),
                                         [=, asker = ClanAsker()](bool isAnswered, const std::string& text) {
                                           // The asker is noted when the request is sent. If it is
                                           // gone by the time of the reply, handle still runs,
                                           // with no answer, but the screens aren't told.
                                           if (asker.IsGone()) return handle(nullptr);
                                           // Reports whether a reply came, not whether it could be
                                           // read: an unreadable reply is told as answered, while
                                           // handle gets none.
                                           if (screens == Screens::AreTold) ClanManager::OnRequestCallBack(isAnswered);
                                           handle(exchange.Read<Response>(isAnswered, text));
                                         });
}

template <class T>
void LogGranted(const std::string& marker, const T& what,
                QivJsonConvert::Formatting formatting = QivJsonConvert::Compact) {
  QivLog::WarnGreen(marker + ToClanJson(what, formatting));
}

}  // namespace

void ClanApiHandler::SendRequestToFetchClans(const Action<ClanInfos>& onComplete) {
  const auto handle = [onComplete, asker = ClanAsker()](bool isAnswered, const std::string& text) {
    // Unlike in AskClanService, onComplete isn't called at all when the asker is gone.
    if (asker.IsGone()) return;
    ClanManager::OnRequestCallBack(isAnswered);
    // Parsed here for the log alone; what the caller gets is read again below through
    // suggestClans.
    if (const auto readable = isAnswered ? SuggestClansResponse::FromJson(text) : nullptr) {
      LogGranted("Success SuggestClansAPI:", readable->ClanList, QivJsonConvert::Indented);
    }
    const auto answer = suggestClans.Read<SuggestClansResponse>(isAnswered, text);
    // A failure gives an empty list, so the caller can't tell it from having no suggestions.
    onComplete(answer ? WithoutGaps(answer->ClanList) : ClanInfos());
  };
  StartTask(QivasAPI::CallGlobalLambdaProxy(suggestClans.endpoint, ToClanJson(SuggestClansRequest()), handle));
}

void ClanApiHandler::SendRequestToSearchClans(const std::string& keyword, const Action<ClanInfos>& onComplete) {
  SearchClansRequest request;
  request.Keyword = keyword;
  StartTask(AskClanService<SearchClansResponse>(searchClans, request, [onComplete](Shared<SearchClansResponse> answer) {
    if (!answer) return onComplete({});
    // An empty result is only a warning. The caller still gets its list, as it does after a
    // failure.
    if (answer->ClanList.empty()) {
      QivLog::WarnOrange("Error parsing CLAN_SEARCH_API_Response or ClanList is null.");
    } else {
      LogGranted("CLAN_SEARCH:", answer->ClanList, QivJsonConvert::Indented);
    }
    onComplete(WithoutGaps(answer->ClanList));
  }));
}

void ClanApiHandler::SendRequestToCreateClan(const std::string& name, const std::string& description, CLAN_TYPE type,
                                             int iconId, int requiredLevel, int myLevel,
                                             const Action<bool, Shared<CreateClanResponse>>& onComplete) {
  CreateClanRequest request;
  // The request owns the new ClanInfo; clan refers to it, so the lines below fill in the request
  // itself. The founder is made in the same way.
  ClanInfo& clan = *(request.ClanInfo = MakeShared<ClanInfo>());
  clan.Name = name;
  clan.Description = description;
  clan.MinLevel = requiredLevel;
  clan.Type = type;
  clan.IconId = iconId;
  ClanPlayer& founder = *(request.ClanPlayer = MakeShared<ClanPlayer>());
  // The founder is the signed-in player, while the level comes from the caller.
  founder.PlayerId = Qivas::FireAuthId();
  founder.PlayerData = PlayerData::GetMyPlayerData();
  founder.MaxLevel = myLevel;
  StartTask(AskClanService<CreateClanResponse>(createClan, request, [onComplete](Shared<CreateClanResponse> answer) {
    if (answer) LogGranted("Success CreateClanOpenAPI:", answer);
    // The flag and the pointer agree: true comes with an answer, false with null.
    onComplete(answer != nullptr, answer);
  }));
}

void ClanApiHandler::SendRequestToEditClan(const std::string& clanId, const std::string& name,
                                           const std::string& description, std::optional<CLAN_TYPE> type,
                                           std::optional<int> iconId, std::optional<int> requiredLevel,
                                           const Action<bool, Shared<ClanInfo>>& onComplete) {
  UpdateClanRequest request;
  request.ClanId = clanId;
  request.Name = name;
  request.Description = description;
  // An absent type, or one other than these two, leaves the request's own default in place.
  if (type == CLAN_TYPE::Open || type == CLAN_TYPE::Closed) request.Type = type;
  // An absent icon or level goes out as 0, just like a 0 that was asked for.
  request.IconId = iconId.value_or(0);
  request.MinLevel = requiredLevel.value_or(0);
  StartTask(AskClanService<UpdateClanResponse>(editClan, request, [onComplete](Shared<UpdateClanResponse> answer) {
    if (!answer) return onComplete(false, nullptr);
    // The caller is told before the log is written, and gets only the clan out of the answer.
    onComplete(true, answer->Clan);
    LogGranted("Success EditClanOpenAPI:", answer);
  }));
}

void ClanApiHandler::SendRequestToJoinOpenClan(const std::string& clanId, int myLevel,
                                               const Action<Shared<ClanPlayer>>& onComplete, const Action<>& onFailed) {
  JoinClanRequest request;
  request.MaxLevel = myLevel;
  request.ClanId = clanId;
  request.PlayerData = PlayerData::GetMyPlayerData();
  StartTask(AskClanService<JoinClanResponse>(joinClan, request, [=](Shared<JoinClanResponse> answer) {
    // onFailed also runs when the asker is gone, so the caller hears back either way.
    if (!answer) return onFailed();
    LogGranted("Success JoinClanOpenAPI::", answer->ClanPlayer);
    onComplete(answer->ClanPlayer);
  }));
}

void ClanApiHandler::SendRequestToLeaveClan(const Action<Shared<ClanPlayer>>& onComplete, const Action<>& onFailed) {
  // The request carries no clan id or player id from the caller.
  StartTask(AskClanService<LeaveClanResponse>(leaveClan, LeaveClanRequest(), [=](Shared<LeaveClanResponse> answer) {
    if (!answer) return onFailed();
    LogGranted("Success LeaveClanAPI::", answer->ClanPlayer);
    onComplete(answer->ClanPlayer);
  }));
}

void ClanApiHandler::SendRequestToGetClanInfo(const std::string& clanId,
                                              const Action<Shared<GetClanResponse>>& onComplete,
                                              const Action<>& onFailed) {
  GetClanRequest request;
  request.ClanId = clanId;
  StartTask(AskClanService<GetClanResponse>(getClan, request, [=](Shared<GetClanResponse> answer) {
    if (!answer) return onFailed();
    LogGranted("Success GetClanInfo:", answer);
    // Hands over the whole answer, where joining and leaving pass on only the player.
    onComplete(answer);
  }));
}

void ClanApiHandler::SendRequestToGetAllClanPlayers(const std::string& clanId, const Action<ClanPlayers>& onComplete) {
  GetAllClanPlayersRequest request;
  request.ClanId = clanId;
  const auto handle = [onComplete](Shared<GetAllClanPlayersResponse> answer) {
    // A failure looks like a clan without players; the caller gets an empty list in both cases.
    if (!answer) return onComplete({});
    LogGranted("Success GetAllClanPlayersAPI::", answer);
    onComplete(WithoutGaps(answer->ClanPlayerList));
  };
  StartTask(AskClanService<GetAllClanPlayersResponse>(getClanPlayers, request, handle));
}

void ClanApiHandler::SendRequestToGetMyClanData(bool includeChats,
                                                const Action<Shared<GetMyClanDataResponse>>& onComplete,
                                                const Action<>& onFailed) {
  GetMyClanDataRequest request;
  // Players are asked for each time, chats only when the caller wants them.
  request.IncludeClanPlayers = true;
  request.IncludeChats = includeChats;
  // Handled here and not by AskClanService, since the steps below must tell a failed request from
  // an empty reply and an unreadable one. If the asker is gone, neither callback runs.
  const auto handle = [=, asker = ClanAsker()](bool isAnswered, const std::string& text) {
    if (asker.IsGone()) return;
    ClanManager::OnRequestCallBack(isAnswered);
    if (const auto answer = getMyClanData.Read<GetMyClanDataResponse>(isAnswered, text)) {
      LogGranted("Success GetMyClanDataAPI::", answer);
      return onComplete(answer);
    }
    if (isAnswered && text.empty()) {
      QivLog::WarnOrange("Empty or null message received in GetMyClanDataAPI.");
    } else if (isAnswered) {
      // A reply with text that gives no answer is taken to mean that the player is in no clan. A
      // failed request or an empty reply says nothing about that, so the flag keeps its value.
      ClanManager::Instance()->IsUserJoinedAnyClan = false;
    }
    // Reached in all three cases without an answer; success has returned above.
    onFailed();
  };
  StartTask(QivasAPI::CallGlobalLambdaProxy(getMyClanData.endpoint, ToClanJson(request), handle));
}

void ClanApiHandler::SendRequestToUpdateClanPlayer(const std::string& clanId, std::optional<int> maxLevel,
                                                   const Shared<PlayerData>& profile,
                                                   const Action<Shared<UpdateClanPlayerResponse>>& onComplete) {
  UpdateClanPlayerRequest request;
  request.ClanId = clanId;
  // No level given is sent as 0.
  request.MaxLevel = maxLevel.value_or(0);
  request.PlayerData = profile;
  const auto handle = [onComplete](Shared<UpdateClanPlayerResponse> answer) {
    // A failure ends here without a word to the caller, so nothing should wait on onComplete.
    if (!answer) return;
    LogGranted("Success UpdateClanPlayerAPI::", answer->ClanPlayer);
    onComplete(answer);
  };
  // ClanManager isn't told how this request went, whether it succeeds or fails.
  StartTask(AskClanService<UpdateClanPlayerResponse>(updateClanPlayer, request, handle, Screens::AreNotTold));
}

void ClanApiHandler::SendRequestToChangePlayerRole(const std::string& clanId, const std::string& playerId,
                                                   CLAN_PLAYER_ROLE role,
                                                   const Action<Shared<ClanPlayer>>& onComplete) {
  PlayerRoleChangeRequest request;
  request.ClanId = clanId;
  request.PlayerIdToUpdate = playerId;
  request.Role = role;
  const auto handle = [onComplete](Shared<PlayerRoleChangeResponse> answer) {
    // As with the player's update, a failed change of role never calls back.
    if (!answer) return;
    LogGranted("Success UpdateClanPlayerResponse::", answer->ClanPlayer);
    onComplete(answer->ClanPlayer);
  };
  // The screens aren't told either, which leaves onComplete as the only sign of success.
  StartTask(AskClanService<PlayerRoleChangeResponse>(changeClanRole, request, handle, Screens::AreNotTold));
}

void ClanApiHandler::SendRequestToKickClanPlayer(const std::string& playerId, std::optional<CLAN_PLAYER_ROLE> role,
                                                 const Action<Shared<ClanPlayer>>& onComplete) {
  KickClanPlayerRequest request;
  request.PlayerIdToKick = playerId;
  // An absent role is passed on as absent, with no number put in its place.
  request.Role = role;
  const auto handle = [onComplete](Shared<KickClanPlayerResponse> answer) {
    // onComplete is skipped on failure, though ClanManager still hears of it while the asker is
    // there.
    if (!answer) return;
    LogGranted("Success KickClanPlayerAPI::", answer->RemovedPlayer);
    // The player handed over is the one removed, not the one who asked.
    onComplete(answer->RemovedPlayer);
  };
  // Screens keeps its default here, unlike in the change of role, so ClanManager is told the
  // outcome.
  StartTask(AskClanService<KickClanPlayerResponse>(kickClanPlayer, request, handle));
}
