#pragma once

#include "core/QivSingleton.h"
#include "social/friends/QivasLBFriend.h"

// The friends by the level that they have reached, for the buttons of the map.
class QivasFriendsMap : public QivSingletonScene<QivasFriendsMap> {
 public:
  static void Describe(Members<QivasFriendsMap>& members);

  static inline Static<Event<>> FriendsUpdated;

  Ref<QivasLBFriendUI> friendPrefab;
  Dictionary<int, List<QivasLBFriend>> friendMap;

  // By the levels that the backend tells.
  void Initialize();
  void Regroup(const std::function<int64_t(const std::string& userId)>& levelOf);
  void Clean();
  List<QivasLBFriend> GetMapFriends(int level) const { return friendMap.Get(level); }
  Ref<QivasLBFriendUI> GetNewFriend();
  // For the log.
  static std::string GetSocial(const std::string& userId);

 private:
  void OnEnabled() override;
};
