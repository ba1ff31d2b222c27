/*
 * Draws three test buttons near the right edge and hands each tap to the shared music player,
 * which changes the track.
 */
#include "ui/audio/BgMusicTest.h"

#include "core/loading/QivAssetBundleManager.h"
#include "engine/picture/Screen.h"
#include "engine/ui/TestersPanel.h"
#include "ui/audio/BgMusicManager.h"

COMPONENT(BgMusicTest, Component) {}
COMPONENT(BgTestPlayMode, Component) {}

void BgMusicTest::DrawTestersPanel() {
  const auto isTapped = [](float below, const char* label) {
    // On a screen of 1000 by 600 the buttons start at x 900 and at y 300, 390 and 480.
    const auto left = static_cast<float>(Screen::Width() - 100), middle = static_cast<float>(Screen::Height()) / 2;
    return Gui::Button(Rect{left, middle + below, 80, 50}, label);
  };
  const auto music = BgMusicManager::Instance();
  if (isTapped(0, "Map")) music->PlayMapClip();
  if (isTapped(90, "Game")) music->PlayGameClip(QivAssetBundleManager::Instance()->GetGameMusic("InGame_1"), 0.5f);
  if (isTapped(180, "Win")) music->PlayWinClip();
}
