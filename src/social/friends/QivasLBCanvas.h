#pragma once

#include "core/QivSingleton.h"
#include "social/friends/QivasLBFriend.h"

class Canvas;
class PlaneTweener;
class ScrollView;
struct FbUserResult;

// The player among their friends, by the score of one level or by the level reached, and then some friends to invite.
// It also fetches the player's own photo for other screens.
class QivasLBCanvas : public QivSingletonSafe<QivasLBCanvas> {
 public:
  static void Describe(Members<QivasLBCanvas>& members);

  static inline Static<Event<>> DataRefreshed;  // a new list, or the photo has come or gone

  Ref<Texture> MyPhoto;
  bool IsFbPhoto = false;
  Ref<QivasLBFriendUI> friendPrefab;
  Ref<GameObject> BG;  // nothing shows of an empty list
  Ref<GameObject> parent, connectFbButton;
  Ref<ScrollView> myScrollBar;
  Ref<Canvas> fbCanvas;
  Ref<PlaneTweener> InviteFriendInfoPopup;
  Ref<GameObject> backGround, backGroundPink, backGroundBlue;
  List<QivasLBFriend> LevelScoreList;
  List<Ref<QivasLBFriendUI>> spawnedFriends;  // kept for the next list
  bool highLevelLB = false;
  bool Initialised = false;

  // None until a usable one has come.
  static Ref<Sprite> MyPhotoSprite();
  // Up to so many different ones from among the first who could be invited.
  static List<QivasLBFriend> AddInvitableFriends(int count);

  void Init() override;
  // The callback opens the panel, once Facebook has told who the player is.
  void Show(const Action<>& callback, bool highlevelLB = false);
  void CancelShow() { showing.Stop(); }
  void SetCanvasOrder(int order);
  void Activate();
  void ActivateFb();
  void Initialize(int levelId);
  void Clean();
  void Set(QivasLBFriendUI& row, const QivasLBFriend& entry);
  void UpdateBg();
  void DownloadMyImage();
  void PhotoDownloaded(Ref<Texture> texture);
  // The photo goes with the player who signs out.
  void ResetImage();
  void OnInviteFriendInfoClick();
  void OnInviteFriendInfoCloseClick();

 private:
  void OnEnabled() override;
  void OnDestroyed() override;
  void ActivateFbRes(const Shared<FbUserResult>&) { ActivateFb(); }
  Task<> ShowWhenKnown(Action<> callback);
  void AddFriends(int level);
  void AddLinkFriends(int level);
  Task<> Spawn();

  TaskHandle showing, spawning;
};

// The friends' leaderboard comes and goes with this object.
class ShowQivasLeaderboard : public Component {
 public:
  static void Describe(Members<ShowQivasLeaderboard>& members);

  bool showOnlyIfFBConnected = false;
  float addDelay = 0;  // any makes it a second later
  int sortingOrder = 8;
  bool showHighscoreLB = false;

  void Check();
  void ShowNow();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
};
