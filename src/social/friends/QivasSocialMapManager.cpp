/*
 * Keeps the stored table of social ids and rebuilds two lookups by backend user from it. Facebook
 * friends, ids in other games and linked friends are each turned into a list of keys for the
 * ScoreLoader. Initialize reads the table, subscribes, and then calls two of the handlers itself
 * for data that came earlier. A Facebook login leads to a delayed submission through the
 * ScoreSaver.
 */
#include "social/friends/QivasSocialMapManager.h"

#include "backend/Qivas.h"
#include "backend/cloud/QivasScoreLoader.h"
#include "backend/cloud/QivasScoreSaver.h"
#include "engine/world/Tween.h"
#include "social/friends/QivasLinkFriendsManager.h"
#include "social/network/FacebookManager.h"
#include "social/network/SPFacebook.h"

void QivasSocialMap::Describe(Members<QivasSocialMap>& members) {
  members("SocialId", &QivasSocialMap::SocialId);
  members("UserId", &QivasSocialMap::UserId);
  members("Name", &QivasSocialMap::Name);
  members("PhotoUrl", &QivasSocialMap::PhotoUrl);
  members("Email", &QivasSocialMap::Email);
}

std::string QivasSocialMap::ToString() const {
  return "[QivasSocialMap: SocialId=" + SocialId + ", UserId=" + UserId + ", Name=" + Name + ", PhotoUrl=" + PhotoUrl +
         ", Email=" + (Email.empty() ? "" : "***") + "]";
}

void QivasSocialMapManager::Initialize() {
  ReadLocal();
  SPFacebook::OnUserDataRequestCompleteAction->AddOnce(this, &QivasSocialMapManager::OnFBLogin);
  SPFacebook::OnFriendsDataRequestCompleteAction->AddOnce(this, &QivasSocialMapManager::OnFriendsResult);
  QivasLinkFriendsManager::LinkFriendsUpdated->AddOnce(this, &QivasSocialMapManager::OnLinkFriendUpdate);
  OnFbFriendsLoaded();
  OnCrossIdsLoaded();
}

void QivasSocialMapManager::ReadLocal() {
  SocialIdMap = QivJsonConvert::DeserializeObscuredPrefs<decltype(SocialIdMap)>(PP_KEY);
  SocialIdMapUpdated();
}

void QivasSocialMapManager::SaveLocal() const { QivJsonConvert::SerializeObscuredPrefs(PP_KEY, SocialIdMap); }

// Has to follow a change to SocialIdMap, and also writes the table back. For a user with a Google
// and a Facebook entry, the Facebook one ends up in UserIdMap whichever comes first, and FriendIds
// gets the user once. Of two Facebook entries the later one stays.
void QivasSocialMapManager::SocialIdMapUpdated() {
  FriendIds.clear();
  UserIdMap.Clear();
  for (const auto& [socialId, map] : SocialIdMap) {
    if (!map) continue;
    const bool isNew = !UserIdMap.Contains(map->UserId);
    if (isNew) FriendIds.push_back(map->UserId);
    if (isNew || IsFbMap(*map)) {
      UserIdMap.Set(map->UserId, map);
    } else {
      QivLog::Info("rejecting map: " + map->ToString());
    }
  }
  QivLog::Info(" SocialIdMapUpdated: MyFriends = " + QivJsonConvert::SerializeObject(FriendIds));
  SaveLocal();
}

void QivasSocialMapManager::OnFbFriendsLoaded() {
  if (!SPFacebook::HasInstance() || SPFacebook::Instance()->friends.IsEmpty() || !Qivas::IsConnected()) return;
  List<std::string> ids;
  for (const std::string& id : SPFacebook::Instance()->friendsIds()) ids.push_back(GetFbSocialId(id));
  // The player's own entry is asked for along with the friends', as Facebook.42 for the id 42.
  ids.push_back(GetFbSocialId(FacebookManager::Instance()->UserId()));
  Qivas::Instance()->ScoreLoader->LoadSocialIds(ids);
}

void QivasSocialMapManager::OnCrossIdsLoaded() {
  if (!SPFacebook::HasInstance() || SPFacebook::Instance()->FbCrossIdList.empty() || !Qivas::IsConnected()) return;
  List<SocialKey> keys;
  for (const FbCrossId& other : SPFacebook::Instance()->FbCrossIdList) {
    if (other.GameId != Qivas::GameId()) keys.push_back({GetFbSocialId(other.FbId), other.GameId});
  }
  Qivas::Instance()->ScoreLoader->LoadCrossUserData(keys);
}

void QivasSocialMapManager::OnLinkFriendUpdate(const List<Shared<LinkFriend>>& links) {
  if (links.empty()) return;
  List<std::string> ids;
  for (const Shared<LinkFriend>& link : links) {
    for (const std::string& id : {link->FriendId, link->UserId}) {
      // Links often share an end: A with B and A with C ask for three ids, not four.
      if (!ids.Contains(id)) ids.push_back(id);
    }
  }
  Qivas::Instance()->ScoreLoader->LoadFriendScores(ids);
}

void QivasSocialMapManager::SubmitSocialMap() {
  // A new call restarts the ten seconds, so calls at 0, 4 and 8 seconds make one submission at 18.
  Tween::Cancel(tweenId);
  tweenId = Tween::Call(
      10, [] { Qivas::Instance()->ScoreSaver->SaveSocialMap(); }, gameObject);
}
