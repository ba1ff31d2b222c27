#pragma once

#include "clans/ClanRecords.h"
#include "core/QivSingleton.h"
#include "core/storage/StoredValue.h"

class ClanApiHandler;
class QivText;
struct CreateClanResponse;
enum class ActiveScene;
enum class GiftType;

// Owns all that the game knows of the player's clan. It asks the backend anew at each arrival on the map, and runs
// whatever the clan screens offer. A request that fails leaves everything as it was. Nothing in the game calls
// AddGiftToChatInventory yet.
class ClanManager : public QivSingleton<ClanManager> {
 public:
  static void Describe(Members<ClanManager>& members);

  struct GiftData {
    ::GiftType GiftType{};
    int GiftCount = 0;

    static void Describe(Members<GiftData>& members);
  };

  // After most requests: whether an answer came at all.
  static inline Static<Event<bool>> OnClanResponse;
  // A gift that was claimed in the chat has arrived.
  static inline Static<Event<>> OnClaimGift;
  static constexpr StoredValue<bool> IsClanTutorialShown{"IsClanTutorialShown", false};

  bool IsUserJoinedAnyClan = true;  // it is worth asking for the player's clan
  // An edit shows at once, and is held here until the backend has it.
  bool haveLocalClanChanges = false;
  Shared<ClanInfo> myLocalClanInfo;
  // The levels that a clan can require, and the one that is chosen on the form.
  int requiredLvlIndex = 0;
  List<int> requiredLvlArray;
  // What was wrong at the last check of a form.
  bool isBlockedName = false, isBlockedDescription = false, isBlockedLevel = false;

  bool isClanRewardEnabled = false;  // the clan's help is offered in this level
  bool haveUsedHelp = false;         // whether it is has been decided
  List<GiftData> receivedGifts;

  ClanManager();
  void Init() override;

  bool IsUnlocked() const;
  bool IsTutorialAvailable();
  // Who has only asked to join is in no clan yet.
  bool AmIPartOfClan() const { return HasClan() && mPlayer->Role() != CLAN_PLAYER_ROLE::Pending; }
  // Or waits to be let into one.
  bool HasClan() const { return mPlayer && mPlayer->HasClan(); }
  // The backend has not yet told whether the player has a clan, though it was worth asking.
  bool IsMembershipUnknown() const { return IsUserJoinedAnyClan && !isMembershipTold; }
  // HasClan, also where the map has not asked for it yet. Who can't find out is taken for a member.
  void AskWhetherHasClan(const Action<bool>& answered);
  bool IsThisMyClan(const std::string& clanId) const { return AmIPartOfClan() && mPlayer->ClanId == clanId; }
  bool CanEditClan() const { return MyRoleInClan() <= CLAN_PLAYER_ROLE::CoLeader; }
  CLAN_PLAYER_ROLE MyRoleInClan() const { return mPlayer ? mPlayer->Role() : CLAN_PLAYER_ROLE::Pending; }
  // Also of the clan that the player waits for.
  Shared<ClanInfo> MyClanInfo() const { return mClanInfo; }
  std::string MyClanId() const { return mClanInfo ? mClanInfo->ClanId : ""; }
  std::string MyClanName() const { return mClanInfo ? mClanInfo->Name : ""; }
  int MyClanIconId() const { return mClanInfo ? mClanInfo->IconId : 1; }
  int ChosenRequiredLevel() const { return requiredLvlArray[static_cast<size_t>(requiredLvlIndex)]; }

  // Strangers count as elders: they wait for nothing and may do nothing.
  CLAN_PLAYER_ROLE GetMyClanPlayerRole(const std::string& playerId) const;
  Shared<PlayerData> GetMyClanPlayer(const std::string& playerId) const;
  // With those who wait to be let in, the oldest first.
  const Dictionary<std::string, Shared<ClanPlayer>>& MyClanPlayers() const { return mClanPlayers; }
  void SetMyClanPlayersInfo(const std::optional<ClanPlayers>& players);
  // The chat remembers names for the messages of those who are gone.
  std::string GetLeftClanName(const std::string& playerId) const { return leftPlayers.Get(playerId); }
  void CachePlayerNames(const std::string& playerId, const std::string& name);
  void ClearLeftPlayersInfo() { leftPlayers.Clear(); }
  void ResetPreviousData();
  // Completes once the clan's record is there; a player without a clan counts as a failure.
  void FetchMyClanData(const Action<>& onComplete = {}, const Action<>& onFailed = {});

  void SendRequestToFetchClans(const Action<ClanInfos>& onComplete);
  void SendRequestToSearchClans(const std::string& keyword, const Action<ClanInfos>& onComplete);
  // Fails also for a clan that has gone.
  void SendRequestToGetClan(const std::string& clanId, const Action<Shared<ClanInfo>>& onComplete,
                            const Action<>& onFailed);
  void SendRequestToGetClanPlayers(const std::string& clanId, const Action<ClanPlayers>& onComplete);

  // Writes what is wrong into the labels, for each field its first fault.
  bool IsValidClanCreation(const std::string& name, const std::string& description, QivText& nameError,
                           QivText& descriptionError, QivText& levelError);
  void SendRequestToCreateClans(const std::string& name, const std::string& description, CLAN_TYPE type, int iconId,
                                int requiredLevel, const Action<bool, Shared<CreateClanResponse>>& onComplete);
  // Takes the price, now that the clan exists.
  void ClanCreatedSuccessfully(const Shared<ClanPlayer>& founder);

  // The required level is the chosen one unless another is given.
  void changeLocalClanInfo(const Shared<ClanInfo>& clan, int iconId, const std::string& name,
                           const std::string& description, CLAN_TYPE type, std::optional<int> requiredLevel = {});
  void SendRequestToEditClan(const Shared<ClanInfo>& clan, bool isNameChanged, bool isDescriptionChanged,
                             bool isTypeChanged, bool isIconChanged, bool isLevelChanged,
                             const Action<bool, Shared<ClanInfo>>& onComplete);

  // For closed clans too, where it makes the player wait.
  void SendRequestToJoinOpenClan(const std::string& clanId, const Action<>& onFailed);
  void OnClanJoined(const Shared<ClanPlayer>& me, CLAN_TYPE type, const Action<>& onFailed = {});
  void SendRequestToLeaveClan(const Action<>& onSuccess, const Action<>& onFailed);
  // When only the joining fails, the player is left without a clan.
  void SendRequestToSwitchClan(const std::string& clanId, CLAN_TYPE type, const Action<>& onSuccess,
                               const Action<>& onFailed);
  void SendRequestToChangePlayerRoleClan(const std::string& clanId, const std::string& playerId, CLAN_PLAYER_ROLE role);
  void SendRequestToKickPlayerClan(const std::string& playerId);
  // Only while he still waits to be let in.
  void SendRequestToDeclinePlayer(const std::string& playerId);
  void OnPlayerNameUpdated(const std::string& /*name*/) { TellOfMyProfile(); }
  void OnPlayerProfileUpdated(int /*avatarId*/) { TellOfMyProfile(); }
  static void OnRequestCallBack(bool isAnswered) { OnClanResponse->Raise(isAnswered); }

  // Gifts, and the help in a level.
  void LoadGiftData();
  void SaveGiftData() const;
  void AddGiftToChatInventory(GiftType type, int count);
  bool CanShowClanReward();
  void GiftConsumed(GiftType, int /*count*/, int /*index*/) {}  // a help that was used stays in the list
  void GiftClaimedFromChat(GiftType type, int count);

 private:
  static constexpr const char* ReceivedGiftsKey = "ReceivedGifts";
  static constexpr int DoubleDigitBubbles = 10;

  // Known before the clan's record is there. On a slow network answers still tell of an earlier one.
  std::string JoinedClanId() const { return HasClan() ? mPlayer->ClanId : ""; }
  Ref<ClanApiHandler> mApiHandler();
  void OnSceneSwitched(ActiveScene scene);
  void SetUserJoinedAnyClan();
  void OnUserChanged();
  void LookAgain();
  void FetchMyClanInfo(const std::string& clanId, const Action<Shared<ClanInfo>>& onComplete,
                       const Action<>& onFailed = {});
  void OnClanLeft(const Shared<ClanPlayer>& me);
  void OnUpdatePlayer(const Shared<ClanPlayer>& member);
  void RemovePlayer(const Shared<ClanPlayer>& member);
  void UpdateMyMaxLevelInClan();
  void TellOfMyProfile();
  void UpdateMeInClan(std::optional<int> level, const Shared<PlayerData>& profile);

  Shared<ClanPlayer> mPlayer;
  Shared<ClanInfo> mClanInfo;
  Dictionary<std::string, Shared<ClanPlayer>> mClanPlayers;
  Dictionary<std::string, std::string> leftPlayers;
  bool isMembershipTold = false;  // since the last login
  bool fetchMessages = true;      // once the clan has been fetched
};
