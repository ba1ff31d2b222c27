#pragma once

#include "ui/buttons/QivButtonBase.h"

class Image;
class Sprite;
class Text;
class TweenSize;
enum class GameType;

// Flies to a place and ends there in something else.
class MushRoomEffect : public Component {
 public:
  static void Describe(Members<MushRoomEffect>& members);

  Ref<GameObject> endEffect;

  void SpawnEffect(Vector3 position, float time, const Action<>& onComplete);
};

// Shows how many shots there were when it appeared.
class BubbleCountUpdater : public Component {
 public:
  static void Describe(Members<BubbleCountUpdater>& members);

  Ref<Text> countText;

 private:
  void OnStarted() override;
};

// Unfolds the boosts of a level. No shot is fired meanwhile.
class VerticalBoostButton : public QivButtonInteractable {
 public:
  static void Describe(Members<VerticalBoostButton>& members);

  Ref<TweenSize> myTweener;
  Ref<GameObject> closeButton;
  Ref<Image> icon;
  Ref<Sprite> open, close;

  bool IsVisible() const;
  void Check();
  void OnClick() override;

 private:
  void OnCreated() override;
  void OnEnabled() override;
};

// Exists for one type of game only.
class GameTypeObject : public Component {
 public:
  static void Describe(Members<GameTypeObject>& members);

  GameType gameType{};

 private:
  void OnEnabled() override;
};
