#pragma once

#include "ui/buttons/QivButtonBase.h"

class Image;
class QivText;
class Texture;
class TruncateName;
struct QivasLBFriend;

// In a level: the next friend to beat. After the last one it shows somebody to invite, or else the player.
class FbFriend : public QivButtonBase {
 public:
  static void Describe(Members<FbFriend>& members);

  Ref<GameObject> shown;  // only while there is anybody to show
  Ref<Image> photo;
  Ref<QivText> score;
  Ref<TruncateName> myName;
  int winIndex = -1;  // on the leaderboard
  int64_t winTargetScore = 0;
  std::string invitableToken, fbFriendId;

  void Refresh();
  void SetScore(const std::string& text);
  // None when there is no such entry.
  const QivasLBFriend* GetWin() const { return Entry(winIndex); }
  // A picture that is too small gives way to the name.
  void TweenSprite(Ref<Texture> texture, const std::string& fallback);
  void OnClick() override;

  // Nothing in the game calls this yet.
  const QivasLBFriend* GetLose() const { return Entry(winIndex + 1); }

 private:
  void OnEnabled() override;
  void OnFrame() override;
  void Begin();
  static const QivasLBFriend* Entry(int index);
  void ShowFaceOf(const QivasLBFriend& entry);
  void TweenAlpha(float alpha, float seconds, const Action<>& then = {});

  bool hasAnybody = false;
  int64_t lastScore = 0;
  Ref<Texture> prevText2D;
  std::string prevFallback;
  int fade = 0;
};
