#pragma once

#include "engine/base/Lists.h"
#include "engine/world/Component.h"

class QivText;
class Sprite;
class SpriteRenderer;
class TweenMe;
class TweenMeNonUI;

// A bubble beside a character that shows a feeling for a moment.
class SpeechBubble : public Component {
 public:
  static void Describe(Members<SpeechBubble>& members);

  static constexpr float VISIBLE_DELAY = 1.2f;

  Ref<TweenMeNonUI> tweenMe;
  List<Ref<Sprite>> emotesSprites;
  Ref<SpriteRenderer> emoteRenderer;

  void Show();
  void Hide();

 private:
  Task<> HideLater();
};

// A text that comes, stays for a while and leaves. Nothing in the game shows it yet.
class CustomTextEffect : public Component {
 public:
  static void Describe(Members<CustomTextEffect>& members);

  Ref<QivText> text;
  Ref<TweenMe> tween;

  void Show(std::string shown, float duration, Action<> callback);
  void ShowContinue(Action<> callback);
};
