/*
 * Checks components that decide when objects appear, disappear, move to a place or end. Most tests
 * trigger a component by activating its object or by raising an event, step some frames, and then
 * look at which objects are active or still exist. A Ref turns false once its object is destroyed,
 * so tests hold one wherever they expect destruction. Several tests hide an object before its
 * delay has run out, because a leftover delay must not act later.
 */
#include <gtest/gtest.h>

#include "core/storage/QivSetting.h"
#include "engine/animation/Animator.h"
#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/picture/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Time.h"
#include "map/CanvasCameraAssigner.h"
#include "map/SceneComponents.h"
#include "rewards/AdjustLayerOnGifting.h"
#include "rewards/GiftUI.h"
#include "ui/objects/DelayedAnimator.h"
#include "ui/objects/DelayedDisable.h"
#include "ui/objects/MyCamVisibility.h"
#include "ui/objects/PrefabSpawner.h"
#include "ui/objects/ShowRandomHost.h"
#include "ui/placement/AlignAttachPoints.h"
#include "ui/visibility/DeviceOrientationMonitor.h"
#include "ui/visibility/PlatformMarkers.h"

namespace {

class ObjectLifeTest : public testing::Test {
 protected:
  void SetUp() override {
    App::Start({.handDriven = true});
    object = GameObject::Create("object");
  }
  void TearDown() override { App::Quit(); }
  static void Run(double seconds) {
    for (int i = 0; i < static_cast<int>(seconds * 60 + 0.5); i++) App::Step();
  }
  // Serves for templates, whose copies are what should be seen, and for objects whose components
  // must be filled in before they start.
  static GameObject* Hidden(const char* name) {
    auto* made = GameObject::Create(name);
    made->SetActive(false);
    return made;
  }

  GameObject* object = nullptr;
};

TEST_F(ObjectLifeTest, EffectsAreMadeForEachPlaceAndShownAgain) {
  auto* left = GameObject::Create("left", object);
  auto* right = GameObject::Create("right", object);
  left->SetPosition({3, 0, 0});
  auto* spawner = object->Add<PrefabSpawner>();
  spawner->prefabToSpawn = {Hidden("star"), Hidden("smoke"), Hidden("ring")};
  spawner->spawnPositions = {left, right};
  spawner->killType = SelfDestroy::KillType::DEACTIVATE;
  spawner->maxLife = 1;
  spawner->Spawn();
  // Every place gets a copy of every template, in the order of the list, so both places have the
  // ring as child 2.
  ASSERT_EQ(left->ChildCount(), 3);
  EXPECT_EQ(right->Child(2)->Name(), left->Child(2)->Name());
  const Ref<GameObject> star = left->Child(0);
  EXPECT_EQ(star->Position(), left->Position());
  EXPECT_TRUE(star->IsActive());
  Run(1.1);
  EXPECT_FALSE(star->IsActive());

  // The copies were only deactivated, so the same star is shown again instead of a new one being
  // made.
  spawner->Spawn();
  EXPECT_TRUE(star->IsActive());
  Run(0.5);
  spawner->Stop();
  EXPECT_FALSE(star->IsActive());
  spawner->Spawn();
  // Since the earlier Spawn 1.3 seconds have passed, more than maxLife. The star is still active
  // only because Stop and the new Spawn began its life afresh.
  Run(0.8);
  EXPECT_TRUE(star->IsActive()) << "it has its whole life again";
  EXPECT_EQ(left->ChildCount(), 3);

  // With one copy gone, the next Spawn replaces the whole set: even the star at the other place is
  // destroyed, and both places end with three new children. The frames that follow let the old
  // copies go before the count.
  right->Child(1)->DestroyNow();
  spawner->Spawn();
  Run(0.1);
  EXPECT_FALSE(star);
  EXPECT_EQ(left->ChildCount(), 3);
  EXPECT_EQ(right->ChildCount(), 3);
}

TEST_F(ObjectLifeTest, OneRandomEffectGoesWithItsSpawner) {
  auto* places = GameObject::Create("places");
  object->SetActive(false);
  auto* spawner = object->Add<PrefabSpawner>();
  spawner->prefabToSpawn = {Hidden("star"), Hidden("smoke")};
  // The same place is listed twice, so its two children show that the random template is chosen
  // once per Spawn and not once per position.
  spawner->spawnPositions = {places, places};
  spawner->spawnType = PrefabSpawner::SpawnType::ANY;
  spawner->autoSpawnStopWithEnable = true;
  spawner->destroyFromSetting = true;
  object->SetActive(true);
  ASSERT_EQ(places->ChildCount(), 2);
  EXPECT_EQ(places->Child(0)->Name(), places->Child(1)->Name());
  object->SetActive(false);
  // The destruction is complete only after a step, so the children are counted after one.
  App::Step();
  EXPECT_EQ(places->ChildCount(), 0);

  QivSetting::Instance()->userSetting->animationOn = false;
  // With animations switched off, activating a spawner that has destroyFromSetting must destroy
  // its own object and make no effects.
  const Ref<GameObject> unwanted = GameObject::Copy(*object);
  unwanted->SetActive(true);
  App::Step();
  EXPECT_FALSE(unwanted);
  EXPECT_EQ(places->ChildCount(), 0);
}

TEST_F(ObjectLifeTest, DelaysCountFromTheLastTimeAnObjectWasShown) {
  auto* hint = Hidden("hint");
  object->SetActive(false);
  auto* delayed = object->Add<DelayedDisable>();
  delayed->delay = 2;
  delayed->toDisable = {hint};
  // The delay must run in real time, so it has to end although the game time stands still.
  Time::SetScale(0);
  object->SetActive(true);
  Run(1.9);
  EXPECT_TRUE(hint->IsActive());
  Run(0.2);
  EXPECT_FALSE(hint->IsActive());
  object->SetActive(false);
  // Activation shows the hint and begins a new delay; hiding the object straight away must cancel
  // it, so the hint stays visible after 3 seconds.
  object->SetActive(true);
  object->SetActive(false);
  Run(3);
  EXPECT_TRUE(hint->IsActive());

  Time::SetScale(1);
  auto* bubble = Hidden("bubble");
  bubble->Add<SelfDisable>()->time = 1;
  bubble->SetActive(true);
  Run(0.5);
  // Half of the bubble's second is used up here. Showing it again starts a full second, so it is
  // still there 0.9 seconds later, 1.4 after the first time.
  bubble->SetActive(false);
  bubble->SetActive(true);
  Run(0.9);
  EXPECT_TRUE(bubble->IsActive());
  Run(0.2);
  EXPECT_FALSE(bubble->IsActive());
}

TEST_F(ObjectLifeTest, AnimatorsBeginLater) {
  auto* bird = GameObject::Create("bird")->Add<Animator>();
  object->SetActive(false);
  object->Add<DelayedAnimator>()->animators = {bird};
  object->SetActive(true);
  EXPECT_FALSE(bird->IsEnabled());
  Run(1.1);
  EXPECT_TRUE(bird->IsEnabled());
  object->SetActive(false);
  EXPECT_FALSE(bird->IsEnabled());
  object->SetActive(true);
  // The object is hidden before the delay is over, so the animator must not be enabled afterwards.
  object->SetActive(false);
  Run(1.1);
  EXPECT_FALSE(bird->IsEnabled());
}

TEST_F(ObjectLifeTest, AHostIsChosenByChance) {
  for (const char* name : {"owl", "fox", "hen"}) GameObject::Create(name, object);
  auto* hosts = object->Add<ShowRandomHost>();
  // A single entry makes the random position predictable.
  hosts->randomPositions = {{1, 2, 3}};
  std::set<std::string> seen;
  // Exactly one host may be active in each round. With equal chances, 60 rounds miss one of the
  // three hosts with a probability of about 3 * (2/3)^60, which is practically zero.
  for (int i = 0; i < 60; i++) {
    object->SetActive(false);
    object->SetActive(true);
    List<std::string> shown;
    for (const GameObject* host : object->Children()) {
      if (host->IsActive()) shown.push_back(host->Name());
    }
    ASSERT_EQ(shown.Count(), 1);
    seen.insert(shown[0]);
  }
  EXPECT_EQ(seen.size(), 3u);
  EXPECT_EQ(object->LocalPosition(), (Vector3{1, 2, 3}));
}

TEST_F(ObjectLifeTest, ASwitchOfTheModeBringsCanvasesTheirCameraAndEndsObjects) {
  const Ref<GameObject> effect = GameObject::Create("effect");
  effect->Add<SelfDestroyOnMapGameSceneSwitch>();
  auto* canvas = object->Add<Canvas>();
  object->Add<CanvasCameraAssigner>()->targetCanvas = canvas;
  App::Step();
  // Cleared so that the first line read below comes from the scene switch and not from the start.
  Log::Clear();
  MapGameSceneTransitioner::OnSceneSwitched->Raise(ActiveScene::MAP);
  EXPECT_TRUE(Log::Lines()[0].text.starts_with("No MainCamera found in scene: "));
  App::Step();
  EXPECT_FALSE(effect);

  // The camera appears after the assigner has already failed once, so the search must be repeated
  // at each switch.
  auto* camera = GameObject::Create("camera")->Add<Camera>();
  camera->gameObject->tag = "MainCamera";
  MapGameSceneTransitioner::OnSceneSwitched->Raise(ActiveScene::GAME);
  EXPECT_EQ(canvas->worldCamera, Ref<Camera>(camera));
}

TEST_F(ObjectLifeTest, GemsFlyToTheCounterThatIsShown) {
  auto* gifts = Hidden("gifts")->Add<GiftUI>();
  gifts->layover = GameObject::Create("layover");
  gifts->gameObject->SetActive(true);
  gifts->gemDestination = GameObject::Create("usual counter");
  const Ref<GameObject> usual = gifts->gemDestination;
  auto* canvas = object->Add<Canvas>();
  // Adding it to an active object takes effect at once: the gems get this object as their
  // destination, and the usual one is remembered until the object is hidden.
  object->Add<AdjustLayerOnGifting>();
  EXPECT_EQ(gifts->gemDestination, Ref<GameObject>(object));
  EXPECT_TRUE(gifts->DisableTopUIShow);
  gifts->OnGiftingAction.Raise(true);
  EXPECT_TRUE(canvas->overrideSorting);
  EXPECT_EQ(canvas->order, 103);
  gifts->OnGiftingAction.Raise(false);
  EXPECT_FALSE(canvas->overrideSorting);
  object->SetActive(false);
  EXPECT_EQ(gifts->gemDestination, usual);
  EXPECT_FALSE(gifts->DisableTopUIShow);
  // A hidden counter must no longer react to the event, or its canvas would be raised above
  // others.
  gifts->OnGiftingAction.Raise(true);
  EXPECT_FALSE(canvas->overrideSorting);
}

TEST_F(ObjectLifeTest, APointIsFoundByItsPathAndMet) {
  auto* hand = GameObject::Create("Hand", GameObject::Create("Figure", object));
  hand->SetPosition({5, 6, 7});
  auto* tool = GameObject::Create("tool", object);
  auto* grip = GameObject::Create("grip", tool);
  grip->SetLocalPosition({1, 1, 1});
  tool->SetActive(false);
  auto* align = tool->Add<AlignAttachPoints>();
  align->FindPointToAttach = align->SkipZAxisMovement = true;
  align->PointToAttachName = "Figure/Hand";
  align->ObjectToMove = tool;
  align->MoversAttachPoint = grip;
  align->AttachContinousTime = 1;
  tool->SetActive(true);
  // The tool moves so that its grip meets the hand: 5 - 1 = 4 and 6 - 1 = 5. The depth stays 0
  // because z is skipped.
  EXPECT_EQ(tool->Position(), (Vector3{4, 5, 0}));
  hand->SetPosition({0, 0, 0});
  Run(0.5);
  EXPECT_EQ(tool->Position(), (Vector3{-1, -1, 0}));
  // After 1.1 seconds in all, the following time of 1 second is over, so the next move of the hand
  // has no effect.
  Run(0.6);
  hand->SetPosition({5, 6, 7});
  Run(0.5);
  EXPECT_EQ(tool->Position(), (Vector3{-1, -1, 0}));
}

TEST_F(ObjectLifeTest, VisibilityIsToldOnceAFrameAfterTheStart) {
  auto* camera = GameObject::Create("camera")->Add<Camera>();
  camera->gameObject->tag = "MainCamera";
  for (const auto& [viewportHeight, visible] :
       {std::pair(1.9f, true), {2.01f, false}, {-1.49f, true}, {-1.51f, false}}) {
    auto* probe = GameObject::Create("probe")->Add<MyCamVisibility>();
    // Turns a viewport height into a world height, with 0.5 at the middle and 10 units to a full
    // view: 1.9 becomes 14, and -1.51 becomes -20.1. The cases show that objects well outside the
    // view still count as visible.
    probe->gameObject->SetPosition({0, (viewportHeight - 0.5f) * 10, 0});
    int told = 0;
    probe->VisibilityChanged = [&] { told++; };
    Run(0.1);
    EXPECT_EQ(probe->isVisbile, visible) << viewportHeight;
    // Six frames have passed, but the callback came once, and it comes for an invisible object
    // too.
    EXPECT_EQ(told, 1);
  }
}

TEST_F(ObjectLifeTest, ObjectsKeepToTheirOrientationAndPlatform) {
  using Orientation = DeviceOrientationMonitor::Orientation;
  object->Add<OrientationVisibility>()->visibleOrientation = Orientation::LANDSCAPE;
  // The component leaves the object alone until a later frame. After that it must also hear of a
  // new orientation while its object is inactive, or the object could never return.
  EXPECT_TRUE(object->IsActive());
  Run(0.1);
  EXPECT_FALSE(object->IsActive());
  DeviceOrientationMonitor::Instance()->SetOrientation(Orientation::LANDSCAPE);
  EXPECT_TRUE(object->IsActive());

  const Ref<GameObject> android = GameObject::Create("android"), other = GameObject::Create("other");
  android->Add<AndroidOnly>();
  android->Add<NonIosOnly>();
  other->Add<IosOnly>();
  App::Step();
  EXPECT_TRUE(android);
  EXPECT_FALSE(other);
}

}  // namespace
