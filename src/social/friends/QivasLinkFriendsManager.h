#pragma once

#include "backend/APIRecords.h"
#include "core/QivSingleton.h"
#include "core/storage/StoredRecord.h"

struct LinkReward {
  enum class LinkRewardType { LEVEL = 0 };
  enum class TaskStatus { PENDING = 0, COMPLETED = 1, AWARDED = 2 };

  LinkRewardType rewardType = LinkRewardType::LEVEL;
  int Level = 0;
  int Coins = 0;
  TaskStatus taskStatus = TaskStatus::PENDING;
  static void Describe(Members<LinkReward>& members);
};

// Two players of whom one has invited the other.
struct LinkFriend : RequestObject {
  OptionalText GameId, UserId, FriendId;
  OptionalText UserDp, FriendDp;  // the numbers of their avatars
  OptionalText UserName, FriendName;
  bool IsReferral = false;  // the user came by the friend's invitation
  int UserLevel = 0;
  List<LinkReward> FriendRewards;

  bool IsValid() const { return !GameId.empty() && !UserId.empty() && !FriendId.empty(); }
  static void Describe(Members<LinkFriend>& members);
};

struct LocalLinkFriendData {
  Shared<LinkFriend> ReferralLinkFriend;  // whose invitation brought the player here
  List<Shared<LinkFriend>> LinkFriends;
  List<std::string> CurrentSuccessFulReferals;
  bool IsAlreadyReferred = false;
  bool IsRewarded = false;
  static void Describe(Members<LocalLinkFriendData>& members);
};

// Keeps the player's links in step with the backend, and welcomes an invited player with a few gems. It rests until
// somebody calls Initialize. Nothing in the game does yet.
class QivasLinkFriendsManager : public QivSingleton<QivasLinkFriendsManager> {
 public:
  using Links = List<Shared<LinkFriend>>;

  static constexpr const char* SAVE_PATH_LOCAL_DATA = "linkFriendData";
  static constexpr const char* EVENT_FETCH_FRIENDS = "QivasLinkFriendsManager.EVENT_FETCH_FRIENDS";
  static constexpr const char* LINK_FRIEND_SOCIAL_ID = "LF";
  static constexpr int ReferalReward = 10;
  static constexpr float DELAY_FETCH = 2;
  static constexpr float REFRESH_HOURS_FRIENDS = 6;

  static inline Static<Event<const Links&>> LinkFriendsUpdated;

  void Initialize();
  void RefreshPause() override;
  void Save() override;

  Links GetLocalLinkFriends() const { return data ? data->LinkFriends : Links(); }
  void OnUserDataLoaded();
  void CreateMyReferralFriend();
  void CreateFriendNow(const LinkFriend& link);
  void GetLinkFriendsNow();
  void UpdateUnsyncedFriends(const Links& served);

 private:
  Task<> Refresh();
  void OnLinksFetched(bool success, const std::string& text);
  void OnLinkSaved(bool success, const std::string& text);

  StoredRecord<LocalLinkFriendData> data{SAVE_PATH_LOCAL_DATA};
  int tweenId = 0;
  TaskHandle refreshing;
};
