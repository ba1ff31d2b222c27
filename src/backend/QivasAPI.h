#pragma once

#include "core/QivSingleton.h"

// The way to the maker's backend. Every request is a POST of JSON with a token of the game; nothing is tried again
// here.
class QivasAPI : public QivSingleton<QivasAPI> {
 public:
  static constexpr int CLIENT_TIMEOUT = 60;  // seconds

  // Where each kind of request goes.
  static constexpr const char* LOAD_SCORE_API = "ScoreAPI/get";
  static constexpr const char* SAVE_SCORE_API = "ScoreAPI/save";
  static constexpr const char* USER_DEVICE_API = "UserDeviceSyncAPI/";
  static constexpr const char* GET_LINK_FRIENDS_API = "LinkFriendsAPI/get";
  static constexpr const char* SAVE_LINK_FRIENDS_API = "LinkFriendsAPI/save";
  static constexpr const char* SEND_OTP = "CredentialAPI/sendOtp";
  static constexpr const char* VALIDATE_OTP = "CredentialAPI/validateOtp";
  static constexpr const char* TOURNAMENT_API_GET_LB = "StarTourneyAPI/getLeaderboard";
  static constexpr const char* TOURNAMENT_API_SAVE_SCORE = "StarTourneyAPI/saveScore";
  static constexpr const char* CLAN_SUGGEST = "ClansAPI/suggest";
  static constexpr const char* CLAN_SEARCH = "ClansAPI/search";
  static constexpr const char* CLAN_CREATE = "ClansAPI/create";
  static constexpr const char* CLAN_UPDATE = "ClansAPI/update";
  static constexpr const char* CLAN_JOIN = "ClansAPI/join";
  static constexpr const char* CLAN_LEAVE = "ClansAPI/leave";
  static constexpr const char* CLAN_GET = "ClansAPI/get";
  static constexpr const char* CLAN_GET_ALL_CLAN_PLAYERS = "ClansAPI/getAllClanPlayers";
  static constexpr const char* CLAN_GET_MY_CLAN_DATA = "ClansAPI/getMyClanData";
  static constexpr const char* CLAN_UPDATE_CLAN_PLAYER = "ClansAPI/updateClanPlayer";
  static constexpr const char* CLAN_PROMOTE_CLAN_PLAYER = "ClansAPI/promoteClanPlayer";
  static constexpr const char* CLAN_KICK_CLAN_PLAYER = "ClansAPI/kickClanPlayer";
  static constexpr const char* CLAN_GET_CHATS = "ClansAPI/getClanChats";
  static constexpr const char* CLAN_CREATE_CHAT = "ClansAPI/createClanChat";
  // Only older versions of the game send to these.
  static constexpr const char* TOURNEY_API = "TourneyAPI/";
  static constexpr const char* SAVE_SCORE_API_OLD = "SaveScoreAPI/";
  static constexpr const char* LOAD_SCORE_API_OLD = "LoadScoreAPI/";
  static constexpr const char* EVENT_SCORE_GET_API = "EventScoreAPI/get";
  static constexpr const char* EVENT_SCORE_SAVE_API = "EventScoreAPI/save";
  static constexpr const char* EVENT_SCORE_QUERY_API = "EventScoreAPI/query";
  // Nothing in the game reads this yet.
  static constexpr const char* GET_EMAIL_CRED = "CredentialAPI/getEmailCred";

  // The root before these paths.
  static std::string GLOBAL_QIVAS_API_PATH();

  std::string QivasGameId;

  void Init() override;
  void RefreshQivasAPISetting();

  // The caller starts the task on a component of its own, and with that it ends, without an answer. The callback gets
  // whether there was an answer, and the answer or what went wrong. Whether the backend did as asked, the answer tells.
  using Answered = std::function<void(bool success, const std::string& text)>;
  static Task<> CallGlobalLambdaProxy(std::string endpoint, std::string json, Answered callback);

  // For the log: the JSON text without what only the player and the backend may know.
  static std::string Masked(const std::string& json);

 private:
  int requests = 0;
};
