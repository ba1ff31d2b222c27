#include "social/friends/QivasLBCanvas.h"

#include "backend/Qivas.h"
#include "backend/cloud/QivasScoreManager.h"
#include "config/LevelPlayerPrefs.h"
#include "core/helpers/QivExtensions.h"
#include "core/net/DownloadImage.h"
#include "engine/base/Random.h"
#include "engine/picture/Picture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "map/MapFlow.h"
#include "popups/PopupCanvas.h"
#include "social/account/QivFireAuthManager.h"
#include "social/friends/QivasLinkFriendsManager.h"
#include "social/friends/QivasSocialMapManager.h"
#include "social/gameservices/SocialLoginManager.h"
#include "social/network/FacebookManager.h"
#include "social/network/SPFacebook.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(QivasLBCanvas, Component) {
  FIELDS(friendPrefab, BG, parent, connectFbButton, myScrollBar, fbCanvas, InviteFriendInfoPopup, backGround,
         backGroundPink, backGroundBlue);
  OPERATIONS(OnInviteFriendInfoClick, OnInviteFriendInfoCloseClick);
}

void QivasLBCanvas::Init() {
  if (!myScrollBar) myScrollBar = gameObject->GetBelow<ScrollView>(Search::InactiveToo);
  FacebookManager::OnLogin->AddOnce(this, &QivasLBCanvas::Activate);
  SPFacebook::OnUserDataRequestCompleteAction->AddOnce(this, &QivasLBCanvas::ActivateFbRes);
  SocialLoginManager::OnPlayGamesLogin->AddOnce(this, &QivasLBCanvas::DownloadMyImage);
  SocialLoginManager::OnGameCenterLogin->AddOnce(this, &QivasLBCanvas::DownloadMyImage);
  Qivas::OnDataLoaded->AddOnce(this, &QivasLBCanvas::Activate);
  QivFireAuthManager::onLogout->AddOnce(this, &QivasLBCanvas::ResetImage);
}

void QivasLBCanvas::OnDestroyed() {
  FacebookManager::OnLogin->Remove(this, &QivasLBCanvas::Activate);
  SPFacebook::OnUserDataRequestCompleteAction->Remove(this, &QivasLBCanvas::ActivateFbRes);
  SocialLoginManager::OnPlayGamesLogin->Remove(this, &QivasLBCanvas::DownloadMyImage);
  SocialLoginManager::OnGameCenterLogin->Remove(this, &QivasLBCanvas::DownloadMyImage);
  Qivas::OnDataLoaded->Remove(this, &QivasLBCanvas::Activate);
  QivFireAuthManager::onLogout->Remove(this, &QivasLBCanvas::ResetImage);
}

void QivasLBCanvas::OnEnabled() {
  if (!Qivas::ENABLED) return gameObject->SetActive(false);
  ActivateFb();
}

void QivasLBCanvas::Show(const Action<>& callback, bool highlevelLB) {
  highLevelLB = highlevelLB;
  showing.Stop();
  showing = StartTask(ShowWhenKnown(callback));
}

Task<> QivasLBCanvas::ShowWhenKnown(Action<> callback) {
  co_await Until([] { return static_cast<bool>(SPFacebook::LoggedInUser()); });
  UpdateBg();
  callback();
  ActivateFb();
  myScrollBar->SetNormalizedPosition({1, 0});
}

void QivasLBCanvas::SetCanvasOrder(int order) { fbCanvas->order = order; }

void QivasLBCanvas::UpdateBg() {
  const Shared<FbUser> me = SPFacebook::LoggedInUser();
  const FbUser::Genders gender = me ? me->Gender : FbUser::Genders::Custom;
  backGroundBlue->SetActive(gender == FbUser::Genders::Male);
  backGroundPink->SetActive(gender == FbUser::Genders::Female);
  backGround->SetActive(gender == FbUser::Genders::Custom);
}

void QivasLBCanvas::ActivateFb() {
  if (!FacebookManager::HasInstance()) return;
  DownloadMyImage();
  Activate();
}

void QivasLBCanvas::Activate() {
  if (!FacebookManager::HasInstance()) return;
  friendPrefab->gameObject->SetActive(false);
  BG->SetActive(false);
  QivExtensions::SafeSetActive(connectFbButton, false);
  const bool isReady = Qivas::IsInitialized();
  myScrollBar->SetEnabled(isReady || FacebookManager::Instance()->HasGrantedFriendsPermissions());
  if (isReady) Initialize(MapFlow::QueuedLevel);
}

void QivasLBCanvas::Clean() {
  spawning.Stop();
  for (const Ref<QivasLBFriendUI>& row : spawnedFriends) row->gameObject->SetActive(false);
  LevelScoreList.clear();
}

void QivasLBCanvas::Initialize(int levelId) {
  if (!FacebookManager::Instance()->IsValidLogin()) return;
  Clean();
  if (levelId < 1 || levelId > MapFlow::MAXLEVEL) highLevelLB = true;
  const int level = highLevelLB ? 0 : levelId;
  AddFriends(level);
  AddLinkFriends(level);
  std::ranges::stable_sort(LevelScoreList, std::greater(),
                           [](const QivasLBFriend& entry) { return std::pair(entry.Score, entry.GetMaxLevel()); });
  if (!LevelScoreList.empty()) LevelScoreList[0].IsTopRanker = true;
  for (const QivasLBFriend& invitation : AddInvitableFriends(std::max(2, 6 - LevelScoreList.Count()))) {
    LevelScoreList.push_back(invitation);
  }
  if (gameObject->IsActiveInTree()) spawning = StartTask(Spawn());
  DataRefreshed->Raise();
  Initialised = true;
}

void QivasLBCanvas::AddFriends(int level) {
  const Ref<QivasScoreManager> scores = Qivas::Instance()->ScoreManager;
  const Ref<QivasSocialMapManager> people = Qivas::Instance()->SocialMapManager;
  for (const std::string& id : people->FriendIds) {
    int64_t value = highLevelLB ? scores->GetUserMaxLevelScore(id, 0) : scores->GetScore(id, level, 0);
    if (id == Qivas::FireAuthId()) {
      value = std::max<int64_t>(
          value, highLevelLB ? LevelPlayerPrefs::GetMaxUnlockedLevel() : LevelPlayerPrefs::GetScore(level));
    }
    if (highLevelLB) value = std::clamp<int64_t>(value, 1, MapFlow::MAXLEVEL);
    QivasSocialMap stranger;
    stranger.Name = "RandomName";
    LevelScoreList.emplace_back(people->UserIdMap.Contains(id) ? *people->UserIdMap[id] : stranger, value);
  }
}

void QivasLBCanvas::AddLinkFriends(int level) {
  if (!QivasLinkFriendsManager::HasInstance()) return;
  const auto add = [&](const std::string& id, const std::string& name, const std::string& photo) {
    if (std::ranges::find(LevelScoreList, id, &QivasLBFriend::UserId) != LevelScoreList.end()) return;
    const QivasSocialMap linked{{}, QivasLinkFriendsManager::LINK_FRIEND_SOCIAL_ID, id, name, photo, {}};
    LevelScoreList.emplace_back(linked, Qivas::Instance()->ScoreManager->GetScore(id, level, 0));
  };
  for (const Shared<LinkFriend>& link : QivasLinkFriendsManager::Instance()->GetLocalLinkFriends()) {
    add(link->UserId, link->UserName, link->UserDp);
    add(link->FriendId, link->FriendName, link->FriendDp);
  }
}

List<QivasLBFriend> QivasLBCanvas::AddInvitableFriends(int count) {
  if (!SPFacebook::HasInstance()) return {};
  List<Shared<FbUser>> left = SPFacebook::Instance()->QivInvitableFriendsList();
  left.resize(std::min(left.Count(), SPFacebook::INVI_FRIEND_SHOWN));
  List<QivasLBFriend> invitations;
  while (invitations.Count() < count && !left.empty()) {
    const int drawn = Random::Range(0, left.Count());
    const FbUser& user = *left[drawn];
    invitations.emplace_back(user.Id, user.Name, SPFacebook::Instance()->GetProfilePicUrl(user));
    left.RemoveAt(drawn);
  }
  return invitations;
}

// A long list is made in parts, so that no step stalls.
Task<> QivasLBCanvas::Spawn() {
  for (int missing = LevelScoreList.Count() - spawnedFriends.Count(); missing > 0;) {
    spawnedFriends.push_back(GameObject::Copy(*friendPrefab->gameObject, parent.Get())->Get<QivasLBFriendUI>());
    if (--missing % 6 == 0) co_await Seconds(0.2);
  }
  if (!spawnedFriends.empty()) QivExtensions::SafeSetActive(spawnedFriends[0]->ropeObj, false);
  for (int i = 0; i < LevelScoreList.Count(); i++) Set(*spawnedFriends[i], LevelScoreList[i]);
}

void QivasLBCanvas::Set(QivasLBFriendUI& row, const QivasLBFriend& entry) {
  BG->SetActive(true);
  row.gameObject->SetActive(true);
  row.Initialize(entry);
}

void QivasLBCanvas::DownloadMyImage() {
  const Action<Ref<Texture>> loaded(this, &QivasLBCanvas::PhotoDownloaded);
  if (const Shared<FbUser> me = SPFacebook::LoggedInUser()) {
    IsFbPhoto = true;
    SPFacebook::Instance()->LoadFbUserPhoto(*me, loaded);
  } else if (SocialLoginManager::HasInstance()) {
    IsFbPhoto = false;
    SocialLoginManager::Instance()->LoadNativeUserPhoto(loaded);
  }
}

void QivasLBCanvas::PhotoDownloaded(Ref<Texture> texture) {
  if (!DownloadImage::IsValidTex2D(texture)) return;
  MyPhoto = texture;
  DataRefreshed->Raise();
}

void QivasLBCanvas::ResetImage() {
  MyPhoto = nullptr;
  DataRefreshed->Raise();
}

Ref<Sprite> QivasLBCanvas::MyPhotoSprite() {
  if (!HasInstance() || !DownloadImage::IsValidTex2D(Instance()->MyPhoto)) return nullptr;
  return QivExtensions::ToSprite(Instance()->MyPhoto.Get());
}

void QivasLBCanvas::OnInviteFriendInfoClick() { InviteFriendInfoPopup->Show(); }
void QivasLBCanvas::OnInviteFriendInfoCloseClick() { InviteFriendInfoPopup->Close(); }

COMPONENT(ShowQivasLeaderboard, Component) { FIELDS(showOnlyIfFBConnected, addDelay, sortingOrder, showHighscoreLB); }

void ShowQivasLeaderboard::OnEnabled() {
  FacebookManager::OnLogin->AddOnce(this, &ShowQivasLeaderboard::Check);
  CallLater(this, &ShowQivasLeaderboard::Check, 0.5f);
}

void ShowQivasLeaderboard::OnDisabled() {
  FacebookManager::OnLogin->Remove(this, &ShowQivasLeaderboard::Check);
  CancelCalls();
  if (PopupCanvas::HasInstance()) PopupCanvas::Instance()->CloseLeaderboard();
}

void ShowQivasLeaderboard::Check() {
  if (showOnlyIfFBConnected && !FacebookManager::Instance()->HasGrantedFriendsPermissions()) return;
  if (addDelay > 0) return CallLater(this, &ShowQivasLeaderboard::ShowNow, 1);
  ShowNow();
}

void ShowQivasLeaderboard::ShowNow() {
  if (!PopupCanvas::HasInstance()) return;
  PopupCanvas::Instance()->ShowFBPopup(Scenes::Active().name, showHighscoreLB, sortingOrder);
}
