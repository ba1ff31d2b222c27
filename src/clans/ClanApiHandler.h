#pragma once

#include "clans/ClanMessages.h"
#include "engine/world/Component.h"

// Turns each clan operation into one request. Nothing is tried again. When one fails, lists come back empty, flags
// false, and an operation without either tells only its `onFailed`, if it has one.
class ClanApiHandler : public Component {
 public:
  static void Describe(Members<ClanApiHandler>& members);

  void SendRequestToFetchClans(const Action<ClanInfos>& onComplete);
  void SendRequestToSearchClans(const std::string& keyword, const Action<ClanInfos>& onComplete);
  void SendRequestToCreateClan(const std::string& name, const std::string& description, CLAN_TYPE type, int iconId,
                               int requiredLevel, int myLevel,
                               const Action<bool, Shared<CreateClanResponse>>& onComplete);
  // What is empty or none stays as it is.
  void SendRequestToEditClan(const std::string& clanId, const std::string& name, const std::string& description,
                             std::optional<CLAN_TYPE> type, std::optional<int> iconId, std::optional<int> requiredLevel,
                             const Action<bool, Shared<ClanInfo>>& onComplete);
  void SendRequestToJoinOpenClan(const std::string& clanId, int myLevel, const Action<Shared<ClanPlayer>>& onComplete,
                                 const Action<>& onFailed);
  void SendRequestToLeaveClan(const Action<Shared<ClanPlayer>>& onComplete, const Action<>& onFailed);
  void SendRequestToGetClanInfo(const std::string& clanId, const Action<Shared<GetClanResponse>>& onComplete,
                                const Action<>& onFailed);
  void SendRequestToGetAllClanPlayers(const std::string& clanId, const Action<ClanPlayers>& onComplete);
  void SendRequestToGetMyClanData(bool includeChats, const Action<Shared<GetMyClanDataResponse>>& onComplete,
                                  const Action<>& onFailed);
  void SendRequestToUpdateClanPlayer(const std::string& clanId, std::optional<int> maxLevel,
                                     const Shared<PlayerData>& profile,
                                     const Action<Shared<UpdateClanPlayerResponse>>& onComplete);
  void SendRequestToChangePlayerRole(const std::string& clanId, const std::string& playerId, CLAN_PLAYER_ROLE role,
                                     const Action<Shared<ClanPlayer>>& onComplete);
  // A role spares who has another one by now.
  void SendRequestToKickClanPlayer(const std::string& playerId, std::optional<CLAN_PLAYER_ROLE> role,
                                   const Action<Shared<ClanPlayer>>& onComplete);
};
