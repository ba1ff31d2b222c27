#pragma once

#include "engine/world/Component.h"

class Image;
class QivText;
class Sprite;
class Texture;
class TruncateName;
struct FbUser;
struct QivasSocialMap;

// Somebody on the friends' leaderboard or on the map.
struct QivasLBFriend {
  int64_t Score = 0;  // or the level, where the board goes by levels
  std::string SocialId, UserId, Name, PhotoUrl;
  bool IsInvitable = false;  // doesn't play yet
  bool IsTopRanker = false;

  QivasLBFriend() = default;
  QivasLBFriend(const QivasSocialMap& map, int64_t score);
  QivasLBFriend(const std::string& token, std::string name, std::string photoUrl);

  bool IsFbUser() const;
  bool IsNativeUser() const;
  // Empty for those of other networks.
  std::string GetFbId() const;
  std::string GetNativeId() const;
  int64_t GetMaxLevel() const;
  // The callback gets none when there is no picture.
  void LoadPhoto(const Action<Ref<Texture>>& loaded) const;
  std::string ToString() const;
};

// The frame around a friend's picture. Nothing in the game calls SetImageSprite yet.
class FriendFrame : public Component {
 public:
  static void Describe(Members<FriendFrame>& members);

  Ref<Image> img;  // the own one unless another is named

  void SetImageSprite(Ref<Sprite> sprite);
};

// A badge with either a number or a picture on it. Nothing in the game calls Reset or Set yet.
class LBStar : public Component {
 public:
  static void Describe(Members<LBStar>& members);

  Ref<QivText> myLevelText;
  Ref<Image> img, messageImg;
  Ref<Sprite> defaultSprite;

  void Reset();
  void Set(Ref<Sprite> sprite, const std::string& text, bool setChildImage);

 private:
  void OnCreated() override;
};

// Shows one friend. A tap pokes who plays, and invites who doesn't.
class QivasLBFriendUI : public Component {
 public:
  static void Describe(Members<QivasLBFriendUI>& members);

  Ref<Image> photo, crown;
  Ref<FriendFrame> frame;
  Ref<QivText> scoreText;
  Ref<TruncateName> nameText, alternatePhotoText;
  Ref<LBStar> star;
  Ref<GameObject> ropeObj;  // leads to the row before
  bool animateMyself = false;
  QivasLBFriend user;

  void Initialize(const QivasLBFriend& entry);
  void FriendClicked();

 private:
  void LoadPhoto();
  void ShowPhoto(const Ref<Texture>& texture);

  int filling = 0;  // rises with each entry, so that a late photo finds no other person here
};
