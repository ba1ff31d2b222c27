/*
 * Plays the comic frame by frame, then shows the versus picture and the button to the menu.
 * SlideComicStrip moves a frame in, OnComplete starts the reading time, and ShowNextFrame goes on
 * when that runs out or the player skips. ComicButton is the way into this scene.
 */
#include "play/lessons/ComicStripsManager.h"

#include "core/Constants.h"
#include "core/loading/QivSceneManager.h"
#include "engine/world/Tween.h"

COMPONENT(ComicStripsManager, Component) {
  FIELDS(slideEase, comicSprites, finalPos, versusBG, rotatingBG, goodGuys, badGuys, actionImage, skipButton,
         goToMenuButton);
  OPERATIONS(BtnSkipDelay, KillScene);
}

COMPONENT(ComicButton, QivButtonInteractable) {}

namespace {

constexpr float slideTime = 1, readingTime = 10, versusTime = 1.5f;

}  // namespace

void ComicStripsManager::OnStarted() {
  currentFrame = 0;
  SlideComicStrip();
}

void ComicStripsManager::SlideComicStrip() {
  const auto frame = static_cast<size_t>(currentFrame);
  // Frames and final places are paired by index, so finalPos needs an entry for each frame. The
  // first frame waits 1 s, slides for 1 s and is read for 10 s, so the second starts after about
  // 12 s.
  Tween::Move(comicSprites[frame].Get(), finalPos[frame]->Position(), slideTime)
      .Delay(frame == 0 ? 1 : 0)
      .Ease(slideEase)
      .OnStart([this] { skipButton->SetActive(true); })
      .OnComplete({this, &ComicStripsManager::OnComplete});
}

// A frame that arrives after the next one was asked for takes nothing from that one's time.
void ComicStripsManager::OnComplete() {
  waitator.Stop();
  waitator = StartTask(GoOnLater());
}

Task<> ComicStripsManager::GoOnLater() {
  co_await Seconds(readingTime);
  ShowNextFrame();
}

void ComicStripsManager::ShowNextFrame() {
  // Without this, a skip during the reading time would leave the old wait running, and it would
  // move the comic on once more.
  waitator.Stop();
  if (currentFrame < comicSprites.Count() - 1) {
    currentFrame++;
    SlideComicStrip();
  } else {
    skipButton->SetActive(false);
    StartTask(Show());
  }
}

Task<> ComicStripsManager::Show() {
  for (const auto& part : {versusBG, rotatingBG, goodGuys, badGuys, actionImage}) part->SetActive(true);
  co_await Seconds(versusTime);
  // Hidden a second time in case a late slide has shown the button again in its OnStart.
  skipButton->SetActive(false);
  goToMenuButton->SetActive(true);
}

void ComicStripsManager::KillScene() { QivSceneManager::LoadSceneAsync(Constants::Levels::MenuScene()); }

void ComicButton::OnClick() {
  QivButtonInteractable::OnClick();
  QivSceneManager::LoadSceneAsync(ComicStripsManager::sceneIndex);
}
