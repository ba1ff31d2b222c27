#pragma once

#include "engine/base/Easing.h"
#include "engine/base/Lists.h"
#include "ui/buttons/QivButtonBase.h"

// The story as a comic: one frame after another slides to its place, and heroes and villains face each other at the
// end.
class ComicStripsManager : public Component {
 public:
  static void Describe(Members<ComicStripsManager>& members);

  static constexpr int sceneIndex = 6;

  Easing slideEase = Easing::Linear;
  List<Ref<GameObject>> comicSprites;  // in the order of reading
  List<Ref<GameObject>> finalPos;      // of each frame
  Ref<GameObject> versusBG, rotatingBG, goodGuys, badGuys, actionImage;
  Ref<GameObject> skipButton, goToMenuButton;
  int currentFrame = 0;

  void SlideComicStrip();
  void OnComplete();
  void ShowNextFrame();
  void BtnSkipDelay() { ShowNextFrame(); }
  void KillScene();

 private:
  void OnStarted() override;
  Task<> GoOnLater();
  Task<> Show();

  TaskHandle waitator;
};

// On the title.
class ComicButton : public QivButtonInteractable {
 public:
  static void Describe(Members<ComicButton>& members);
  void OnClick() override;
};
