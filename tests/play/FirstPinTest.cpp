/*
 * Drives the first-pin effect and the first-pin message on an app that is stepped by hand, without
 * a level. The effect is followed through its animations from entry to switching itself off, and
 * the message through the conditions under which it names a level.
 */
#include "play/menus/FirstPin.h"

#include <gtest/gtest.h>

#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/loading/QivAssetBundleManager.h"
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonView.h"
#include "engine/app/App.h"
#include "engine/ui/Canvas.h"
#include "map/MapFlow.h"
#include "ui/texts/QivText.h"

namespace {

class FirstPinTest : public testing::Test {
 protected:
  FirstPinTest() { App::Start(App::WithContent({.handDriven = true})); }
  ~FirstPinTest() override { App::Quit(); }
  static void Run(double seconds) {
    // One second is 60 steps. Adding 0.5 rounds to the nearest step, so a product such as 1.1 * 60
    // doesn't lose a step when it falls just below 66.
    for (int i = 0; i < static_cast<int>(seconds * 60 + 0.5); i++) App::Step();
  }
};

TEST_F(FirstPinTest, ThePinFliesInStaysAndLeaves) {
  GameObject* canvas = GameObject::Create("Canvas");
  canvas->Add<Canvas>();
  const auto made = QivAssetBundleManager::Instance()->GetGameSceneAsset("FirstPinEffect");
  const Ref<GameObject> effect = GameObject::Copy(*made, canvas);
  effect->SetActive(true);
  const auto pin = effect->GetBelow<SkeletonView>();
  Run(1.1);
  EXPECT_EQ(pin->Current(), "Entry");  // over by now, and held
  Run(0.2);
  EXPECT_EQ(pin->Current(), "Idle");
  Run(3);
  EXPECT_EQ(pin->Current(), "Idle");
  effect->Get<FirstPinEffectUI>()->HideFirstPinEffect();
  Run(0.5);
  EXPECT_EQ(effect->GetBelow<Animator>()->State(), "Gone");
  EXPECT_TRUE(effect->IsActive());
  Run(0.2);
  EXPECT_FALSE(effect->IsActive());

  effect->SetActive(true);
  Run(1.1);
  effect->Get<FirstPinEffectUI>()->HideFirstPinEffect();  // before it has arrived
  Run(0.3);
  EXPECT_EQ(pin->Current(), "Exit");
}

TEST_F(FirstPinTest, OnlyTheNewestLevelIsNamedUntilItWasPlayed) {
  const Ref<GameObject> message = GameObject::Create("Message");
  message->SetActive(false);
  const Ref<QivText> number = message->Add<QivText>();
  message->Add<FirstTimePinUI>()->levelNumber = number;
  int shown = 0;
  number->OnTextChanged.Add([&] { shown++; });
  // Switching the message on makes it decide, and a change of its text counts as showing. It is
  // switched off again so that the next call starts the same way.
  const auto showsAt = [&](int level) {
    GlobalData::Level = level;
    const int before = shown;
    message->SetActive(true);
    message->SetActive(false);
    return shown > before;
  };
  LevelPlayerPrefs::SetMaxUnlockedLevel(8);
  EXPECT_FALSE(showsAt(7));
  EXPECT_TRUE(showsAt(8));
  LevelPlayerPrefs::CheckAndSetFirstPinData();
  EXPECT_FALSE(showsAt(8));

  // On the map the level counts that is about to be played.
  LevelPlayerPrefs::SetMaxUnlockedLevel(9);
  message->Get<FirstTimePinUI>()->isOnMap = true;
  EXPECT_FALSE(showsAt(9));
  // The queued level decides here: GlobalData::Level is 8, yet the message shows.
  MapFlow::QueuedLevel = 9;
  EXPECT_TRUE(showsAt(8));
}

}  // namespace
