#pragma once

#include "backend/APIRecords.h"
#include "backend/BaseModel.h"
#include "engine/world/Component.h"

struct FbFriendsResult;
struct FbUserResult;
struct LinkFriend;

// Who somebody of a social network is to the backend.
struct QivasSocialMap : BaseModel {
  OptionalText SocialId;  // the network's prefix and its id
  OptionalText UserId, Name, PhotoUrl, Email;

  // For the log, which gets no addresses.
  std::string ToString() const;
  static void Describe(Members<QivasSocialMap>& members);
};

// The player in another game of the same maker.
struct SocialKey {
  std::string SocialId, GameId;
};

// The player and their friends, by their ids in the networks and at the backend.
class QivasSocialMapManager : public Component {
 public:
  static constexpr std::string_view FACEBOOK_PREFIX = "Facebook.", GOOGLE_PREFIX = "Google.";
  static constexpr const char* PP_KEY = "SocialIdMapKey";

  Dictionary<std::string, Shared<QivasSocialMap>> SocialIdMap;  // stored; the other two follow from it
  Dictionary<std::string, Shared<QivasSocialMap>> UserIdMap;    // of several entries of a user Facebook's counts
  List<std::string> FriendIds;                                  // each once, the player's own too

  static std::string GetFbSocialId(const std::string& id) { return std::string(FACEBOOK_PREFIX) + id; }
  static bool IsFbMap(const QivasSocialMap& map) { return map.SocialId.starts_with(FACEBOOK_PREFIX); }

  void Initialize();
  void ReadLocal();
  void SaveLocal() const;
  void SocialIdMapUpdated();
  void OnFbFriendsLoaded();
  void OnCrossIdsLoaded();
  void OnLinkFriendUpdate(const List<Shared<LinkFriend>>& links);
  // A burst of calls makes one submission.
  void SubmitSocialMap();

 private:
  void OnFBLogin(const Shared<FbUserResult>&) { SubmitSocialMap(); }
  void OnFriendsResult(const FbFriendsResult&) { OnFbFriendsLoaded(); }

  int tweenId = 0;
};
