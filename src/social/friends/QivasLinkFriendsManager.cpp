/*
 * Loads the stored links, announces them, and later merges in what the backend serves. Initialize
 * must run first: it fills data, which the merge and the referral code dereference unchecked, and
 * it schedules the first refresh. A refresh passes through a wait and a readiness check to the
 * request, whose answer is merged and raised through LinkFriendsUpdated. When user data or a login
 * arrives, an invited beginner gets the gift once and the new link is sent to the backend; a
 * successful save leads to another fetch.
 */
#include "social/friends/QivasLinkFriendsManager.h"

#include "analytics/LocalAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "backend/Qivas.h"
#include "backend/QivasAPI.h"
#include "backend/QivasLogin.h"
#include "config/LevelPlayerPrefs.h"
#include "core/helpers/QivExtensions.h"
#include "core/net/QivReachability.h"
#include "core/storage/QivSetting.h"
#include "core/time/QivEventManager.h"
#include "engine/culture/Culture.h"
#include "engine/world/Scenes.h"
#include "engine/world/Tween.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"
#include "social/network/FacebookManager.h"
#include "social/network/SPFacebook.h"

void LinkReward::Describe(Members<LinkReward>& members) {
  members("rewardType", &LinkReward::rewardType);
  members("Level", &LinkReward::Level);
  members("Coins", &LinkReward::Coins);
  members("taskStatus", &LinkReward::taskStatus);
}

void LinkFriend::Describe(Members<LinkFriend>& members) {
  members("GameId", &LinkFriend::GameId);
  members("UserId", &LinkFriend::UserId);
  members("FriendId", &LinkFriend::FriendId);
  members("UserDp", &LinkFriend::UserDp);
  members("FriendDp", &LinkFriend::FriendDp);
  members("UserName", &LinkFriend::UserName);
  members("FriendName", &LinkFriend::FriendName);
  members("IsReferral", &LinkFriend::IsReferral);
  members("UserLevel", &LinkFriend::UserLevel);
  members("FriendRewards", &LinkFriend::FriendRewards);
}

void LocalLinkFriendData::Describe(Members<LocalLinkFriendData>& members) {
  members("ReferralLinkFriend", &LocalLinkFriendData::ReferralLinkFriend);
  members("LinkFriends", &LocalLinkFriendData::LinkFriends);
  members("CurrentSuccessFulReferals", &LocalLinkFriendData::CurrentSuccessFulReferals);
  members("IsAlreadyReferred", &LocalLinkFriendData::IsAlreadyReferred);
  members("IsRewarded", &LocalLinkFriendData::IsRewarded);
}

namespace {

struct GetLinkFriendsRequest : RequestObject {
  // Read anew whenever a request is built, so an id that was empty before sign-in is picked up by
  // the next call.
  std::string GameId = Qivas::GameId(), UserId = Qivas::FireAuthId();

  bool IsValid() const { return !GameId.empty() && !UserId.empty(); }
  static void Describe(Members<GetLinkFriendsRequest>& members) {
    members("GameId", &GetLinkFriendsRequest::GameId);
    members("UserId", &GetLinkFriendsRequest::UserId);
  }
};

struct GetLinkFriendsResponse : ResponseObject<GetLinkFriendsResponse> {
  QivasLinkFriendsManager::Links linkFriends;

  static void Describe(Members<GetLinkFriendsResponse>& members) {
    members.Inherit<ResponseStatus>();
    members("linkFriends", &GetLinkFriendsResponse::linkFriends);
  }
};

struct SaveLinkFriendResponse : ResponseObject<SaveLinkFriendResponse> {
  Shared<LinkFriend> linkFriend;

  static void Describe(Members<SaveLinkFriendResponse>& members) {
    members.Inherit<ResponseStatus>();
    members("linkFriend", &SaveLinkFriendResponse::linkFriend);
  }
};

}  // namespace

void QivasLinkFriendsManager::Initialize() {
  Qivas::OnDataLoaded->AddOnce(this, &QivasLinkFriendsManager::OnUserDataLoaded);
  QivasLogin::OnQivasLogin->AddOnce(this, &QivasLinkFriendsManager::OnUserDataLoaded);
  data.Load();
  if (!data) data = MakeShared<LocalLinkFriendData>();
  // UpdateUnsyncedFriends reads through these pointers without a check, so nulls must not get past
  // here.
  std::erase(data->LinkFriends, nullptr);
  // Together with the four seconds in Refresh, this puts the first request about six seconds after
  // Initialize, unless RefreshPause is called sooner from elsewhere.
  tweenId = Tween::Call(DELAY_FETCH, {this, &QivasLinkFriendsManager::RefreshPause}, gameObject);
  if (!data->LinkFriends.empty()) LinkFriendsUpdated->Raise(data->LinkFriends);
}

void QivasLinkFriendsManager::RefreshPause() {
  Tween::Cancel(tweenId);
  if (!data || LocalAnalytics::Instance()->IsContinuedSession) return;
  // Stopping the earlier wait makes calls in quick succession end in one check: after calls at 0
  // and 3 seconds it comes at 7.
  refreshing.Stop();
  refreshing = StartTask(Refresh());
}

Task<> QivasLinkFriendsManager::Refresh() {
  co_await Seconds(4);
  if (QivEventManager::Instance()->IsReady(EVENT_FETCH_FRIENDS, true)) GetLinkFriendsNow();
}

void QivasLinkFriendsManager::Save() {
  Tween::Cancel(tweenId);
  if (data) data.Save();
}

void QivasLinkFriendsManager::GetLinkFriendsNow() {
  const GetLinkFriendsRequest request;
  if (QivReachability::Instance()->IsOffline() || !request.IsValid()) return;
  StartTask(QivasAPI::CallGlobalLambdaProxy(QivasAPI::GET_LINK_FRIENDS_API, QivExtensions::ToJson(request),
                                            std::bind_front(&QivasLinkFriendsManager::OnLinksFetched, Ref(this))));
}

void QivasLinkFriendsManager::OnLinksFetched(bool success, const std::string& text) {
  QivLog::Dbg("~~~GetLinkFriends: Success= " + BoolText(success));
  if (!success) return QivLog::Warn("GetLinkFriends: Failed to get: " + text);
  GetLinkFriendsResponse response;
  if (!response.FromJson(text) || !response.IsSuccess()) {
    return QivLog::Error("GetLinkFriends : Failed: " + QivExtensions::ToJson(response));
  }
  QivLog::Info("~~~GetLinkFriends Response= " + QivExtensions::ToJsonIdent(response));
  if (!response.linkFriends.empty()) UpdateUnsyncedFriends(response.linkFriends);
  // Failures return above, so the six hours start after a good answer alone. An empty list counts
  // as one, though it raises no event.
  QivEventManager::Instance()->ResetRegisterEventHours(EVENT_FETCH_FRIENDS, REFRESH_HOURS_FRIENDS);
}

// UserId alone tells links apart. A known one takes over just the served rewards and keeps its
// stored names and avatars, an unknown one is appended, and one the backend doesn't send stays.
// With A stored and A and B served, the list becomes A, B. Nothing is written here, so the change
// reaches storage with the next save of data.
void QivasLinkFriendsManager::UpdateUnsyncedFriends(const Links& served) {
  Links& links = data->LinkFriends;
  for (const Shared<LinkFriend>& link : served) {
    if (!link) continue;
    const auto known = std::ranges::find_if(links, [&](const auto& mine) { return mine->UserId == link->UserId; });
    if (known == links.end()) {
      links.push_back(link);
    } else {
      (*known)->FriendRewards = link->FriendRewards;
    }
  }
  LinkFriendsUpdated->Raise(links);
}

void QivasLinkFriendsManager::OnUserDataLoaded() {
  if (!Qivas::HasInstance() || !SPFacebook::HasInstance() || !FacebookManager::Instance()->IsLoggedIn()) return;
  // The gift is for beginners: once level 2 is unlocked it is too late.
  if (LevelPlayerPrefs::GetMaxUnlockedLevel() > 1 || Scenes::Active().name == "Game") return;
  // FriendId is the inviter here, so nobody is paid for inviting themselves.
  if (data->IsRewarded || !data->ReferralLinkFriend || data->ReferralLinkFriend->FriendId == Qivas::FireAuthId())
    return;
  CreateMyReferralFriend();
  data->IsRewarded = true;
  data.Save();  // with the gift, or a kill would pay it again
  GiftManager::Instance()->GiveGift(
      MakeShared<GiftReward>(GiftType::GEMS, ReferalReward, ReasonLabel::FriendReferal_Accept));
}

// Needs ReferralLinkFriend, which OnUserDataLoaded has checked. The inviter stays the friend of
// the new link, and this player becomes its user. The reward entry holds ten coins and keeps the
// default pending status.
void QivasLinkFriendsManager::CreateMyReferralFriend() {
  const LinkFriend& referral = *data->ReferralLinkFriend;
  LinkFriend link;
  link.GameId = Qivas::GameId();
  link.UserId = Qivas::FireAuthId();
  link.FriendId = referral.FriendId;
  link.FriendName = referral.FriendName;
  link.IsReferral = true;
  link.FriendRewards = {{.Coins = ReferalReward}};
  // If one of these objects is missing, name and avatar fall back together: a name already read is
  // replaced by Guest too, and the link can still be sent.
  try {
    link.UserName = FacebookManager::Instance()->GetMyName();
    link.UserDp = std::to_string(QivSetting::Instance()->userSetting->AvtaarId);
    link.FriendDp = referral.FriendDp;
  } catch (const MissingReference&) {
    link.UserName = "Guest";
    link.UserDp = "0";
  }
  QivGoogleAnalytics::Instance()->SendEventHit("LinkFriend", link.FriendId + " has invited" + link.UserId, "", 1);
  CreateFriendNow(link);
}

void QivasLinkFriendsManager::CreateFriendNow(const LinkFriend& link) {
  if (QivReachability::Instance()->IsOffline() || !link.IsValid()) return;
  StartTask(QivasAPI::CallGlobalLambdaProxy(QivasAPI::SAVE_LINK_FRIENDS_API, QivExtensions::ToJson(link),
                                            std::bind_front(&QivasLinkFriendsManager::OnLinkSaved, Ref(this))));
}

void QivasLinkFriendsManager::OnLinkSaved(bool success, const std::string& text) {
  QivLog::Dbg("~~~~CreateLinkFriendNow: Success= " + BoolText(success));
  if (!success) return QivLog::Warn("~~~~CreateLinkFriendNow: Failed to get: " + text);
  SaveLinkFriendResponse response;
  if (!response.FromJson(text) || !response.IsSuccess()) {
    return QivLog::Error("~~~~CreateLinkFriendNow : Failed: " + QivExtensions::ToJson(response));
  }
  QivLog::Dbg("~~~~~CreateLinkFriendNow Response= " + QivExtensions::ToJsonIdent(response));
  // The answer's link isn't added to the list directly. That is left to the fetch and its merge,
  // which from here doesn't wait for the six hours to pass.
  GetLinkFriendsNow();
}
