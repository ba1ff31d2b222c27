#pragma once

#include "core/QivSingleton.h"
#include "social/network/FbRecords.h"

class Texture;

// The bridge to the social network: what it has told of the player and their friends, and an event for each of its
// answers. The rest of the game logs in and out through FacebookManager. Nothing in the game calls LoadFriendsInfo yet.
class SPFacebook : public QivSingleton<SPFacebook> {
 public:
  using Users = Dictionary<std::string, Shared<FbUser>>;  // by id
  struct Cursor {
    enum Kind { After, Before } kind;
    std::string value;
  };

  static constexpr int INVI_FRIEND_SHOWN = 10;  // a friend to invite is drawn from among the first so many

  static inline Static<Event<>> OnInitCompleteAction, OnLoginStarted, OnLogOut;
  static inline Static<Event<bool>> OnFocusChangedAction;  // the game shows
  static inline Static<Event<const SocialNetwork::Reply&>> OnAuthCompleteAction;
  // None while nobody is logged in; a result may be a failed one.
  static inline Static<Event<const Shared<FbUserResult>&>> OnUserDataRequestCompleteAction;
  static inline Static<Event<const FbFriendsResult&>> OnFriendsDataRequestCompleteAction;

  List<std::string> permissions;
  Users friends;  // who play the game
  Users InvitableFriends, QivInvitableFriends;
  List<FbCrossId> FbCrossIdList;

  // The network takes reports.
  static bool IsReady() { return HasInstance() && Instance()->IsInited(); }
  // None unless the player is logged in and their data has come.
  static Shared<FbUser> LoggedInUser();

  bool IsInited() const { return _IsInited; }
  bool IsLoggedIn() const;
  std::string UserId() const;
  // None while all that is known is of somebody who was logged in before.
  Shared<FbUser> userInfo() const;
  bool HasFriendsPermission() const { return IsLoggedIn() && permissions.Contains("user_friends"); }
  List<std::string> friendsIds() const { return IdsOf(friends); }
  List<Shared<FbUser>> QivInvitableFriendsList() const;
  Shared<FbUser> GetFriendById(const std::string& fbId) const { return friends.Get(fbId); }

  void Init() override;
  void Login();
  void Logout();
  void EnableAdvertiserTracking(bool enable);
  void LoadPermissions();
  void LoadUserData();
  void GetLoggedInUserInfo(const Action<const Shared<FbUserResult>&>& callback);
  void LoadFriendsInfo(int count) { GetFriends(count, {this, &SPFacebook::OnFriendsDataRequestCallback}); }
  void GetFriends(int limit, const Action<const FbFriendsResult&>& callback, const std::optional<Cursor>& cursor = {});
  std::string GetProfilePicUrl(const FbUser& user) const;
  // The picture stays the downloader's.
  void LoadFbUserPhoto(const FbUser& user, const Action<Ref<Texture>>& downloaded) const;

  // Nothing in the game calls these yet.
  bool CanPost() const { return IsLoggedIn() && permissions.Contains("publish_actions"); }
  List<std::string> InvitableFriendsIds() const { return IdsOf(InvitableFriends); }

 private:
  static List<std::string> IdsOf(const Users& users);
  static void ParseFriendList(const List<Shared<FbUser>>& users, Users& table);
  static void OnHideVantix(bool isGameShown) { OnFocusChangedAction->Raise(isGameShown); }
  static void LoginCallback(const SocialNetwork::Reply& result) { OnAuthCompleteAction->Raise(result); }
  void OnInitComplete();
  void UserDataCallBack(const Shared<FbUserResult>& result);
  void OnFriendsDataRequestCallback(const FbFriendsResult& result);

  bool _IsInited = false;
  Shared<FbUser> s_CurrentUser;
};
