#include "social/friends/QivasFriendsMap.h"

#include "backend/Qivas.h"
#include "backend/cloud/QivasScoreManager.h"
#include "map/MapFlow.h"
#include "social/friends/QivasSocialMapManager.h"

COMPONENT(QivasFriendsMap, Component) { FIELDS(friendPrefab); }

void QivasFriendsMap::OnEnabled() {
  RefreshInstance();
  if (Qivas::IsConnected()) Initialize();
}

void QivasFriendsMap::Initialize() {
  Regroup([](const std::string& id) { return Qivas::Instance()->ScoreManager->GetUserMaxLevelScore(id, 0); });
}

void QivasFriendsMap::Regroup(const std::function<int64_t(const std::string&)>& levelOf) {
  Clean();
  friendMap.Clear();
  const Ref<QivasSocialMapManager> people = Qivas::Instance()->SocialMapManager;
  for (const std::string& id : people->FriendIds) {
    if (id == Qivas::FireAuthId()) continue;
    const int64_t reached = levelOf(id);
    if (reached < 1 || reached > MapFlow::MAXLEVEL) {
      QivLog::Warn(GetSocial(id) + " score is  " + std::to_string(reached));
    } else if (const Shared<QivasSocialMap> known = people->UserIdMap.Get(id)) {
      const int level = static_cast<int>(reached);
      if (!friendMap.Contains(level)) friendMap.Set(level, {});
      friendMap[level].emplace_back(*known, level);
    } else {
      QivLog::Error(GetSocial(id) + " :  Does not exist in UserIdMap");
    }
  }
  FriendsUpdated->Raise();
}

void QivasFriendsMap::Clean() { friendPrefab->gameObject->SetActive(false); }

Ref<QivasLBFriendUI> QivasFriendsMap::GetNewFriend() {
  return GameObject::Copy(*friendPrefab->gameObject, gameObject)->Get<QivasLBFriendUI>();
}

std::string QivasFriendsMap::GetSocial(const std::string& userId) {
  const Shared<QivasSocialMap> known = Qivas::Instance()->SocialMapManager->UserIdMap.Get(userId);
  return known ? known->SocialId + "-" + known->Name : userId;
}
