// The components that no screen holds yet. Each is made from a template, as a screen would do it, and does its work
// once.

#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "PlayedMap.h"
#include "characters/birds/BabyBirdMovementController.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "engine/animation/Animator.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/animation/SkeletonView.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/picture/Camera.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/sound/AudioSource.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "map/HomeCanvas.h"
#include "map/world/LevelSelectController.h"
#include "ui/audio/PanelSounds.h"
#include "ui/audio/SoundController.h"
#include "ui/buttons/Guidance.h"
#include "ui/buttons/QivButtonAnimated.h"
#include "ui/effects/ParticleHelpers.h"
#include "ui/effects/ShortMessages.h"
#include "ui/motion/TweenEffects.h"
#include "ui/objects/DelayedAnimator.h"
#include "ui/popups/EverActivePopup.h"
#include "ui/scrolling/TouchScroller.h"
#include "ui/texts/QivText.h"

namespace {

// One component with the least surroundings it needs: the template as text, and what must be true
// of the object made from it.
struct Case {
  const char* json;
  // A plain function pointer, so a check cannot capture variables. What it needs reaches it
  // through the object and the driver.
  void (*check)(GameObject& made, Driver& game);
};

// Takes the same way as a shipped template: written to a file, loaded, then copied. Going through
// text also checks that the component and its fields are known to templates by these names. The
// caller has to destroy the returned object if it should not stay in the scene.
GameObject& Make(const std::string& json) {
  // Lives to the end of the function, so the file is there while the template is loaded from it.
  const TestFolder folder;
  folder.Write("Tried.json", json);
  AssetFile file;
  file.name = file.place = "Tried";
  file.path = folder.Path() + "/Tried.json";
  GameObject* loaded = engine::LoadTemplate(file);
  // The loaded object is merely the pattern; the copy is what lives in the scene and is returned.
  GameObject* made = GameObject::Copy(*loaded);
  loaded->DestroyNow();  // no bundle holds it
  return *made;
}

// Each is looked at a quarter of a second after it was made.
void Try(Driver& game, std::initializer_list<Case> cases) {
  for (const Case& tried : cases) {
    // Adds the template to the message of a failed check, since the cases of a test share one
    // loop.
    SCOPED_TRACE(tried.json);
    // A Ref notices when its object is destroyed, which a plain reference would not.
    const Ref<GameObject> made = &Make(tried.json);
    // The times in the checks count from here: a check that runs another 0.5 seconds looks at an
    // object 0.75 seconds old.
    game.Run(0.25);
    tried.check(*made, game);
    // A check may have led the object to destroy itself. Otherwise it goes now, so that it cannot
    // disturb the next case.
    if (made) made->DestroyNow();
  }
}

// Reads the child's own switch, not whether it can be seen: a child of a hidden parent still
// counts as shown. The cases that hide the parent and then look at its children depend on this.
bool Shows(GameObject& object, const char* child) { return object.Find(child)->IsActive(); }
// Raises the click directly, without a finger, so neither the place of the button nor a canvas
// matters.
void Click(GameObject& object) { object.Get<Button>()->onClick.Raise(); }

// Begins a check. The lambda has no captures, because only then does it turn into the function
// pointer in Case. The driver is marked as possibly unused since many checks need no further time.
#define THEN [](GameObject & made, [[maybe_unused]] Driver & game)

// Waits for the title first, so the components find the running game around them that they would
// have on a screen.
class GeneralComponentsTest : public testing::Test {
 protected:
  GeneralComponentsTest() { game.WaitForTitle(); }
  PlayedMap game;
};

// Some components work when enabled and undo it when hidden: ToggleObjects swaps its two children
// back, and StopTime returns the time scale from 0 to 1. ManageObjectState is tried for the first
// half alone. Dromi_LightEffect changes children every 0.2 seconds, so A is shown at 0.25 and B at
// 0.45. EverActivePopup stays active when hidden and goes to alpha 0 instead, and touch scrolling
// is off while it is open. DisableAnimator removes itself after Suicide, hence the Ref that must
// turn empty.
TEST_F(GeneralComponentsTest, ObjectsAreSwitchedMadeAndTakenAway) {
  // clang-format off
  Try(game, {
    {R"({"ToggleObjects": {"toEnable": ["A"], "toDisable": ["B"]}, "children": {"A": {"active": false}, "B": {}}})", THEN {
      EXPECT_TRUE(Shows(made, "A") && !Shows(made, "B"));
      made.SetActive(false);
      EXPECT_TRUE(!Shows(made, "A") && Shows(made, "B"));
    }},
    {R"({"ManageObjectState": {"enableObjects": ["A"], "disableObjects": ["B"]},
         "children": {"A": {"active": false}, "B": {}}})", THEN {
      EXPECT_TRUE(Shows(made, "A") && !Shows(made, "B"));
    }},
    {R"json({"CallVantixActions": {"eventList": "A.SetActive(false)"}, "OnEnableEvent": {"onEvent": "B.SetActive(false)"},
             "OnDisableEvent": {"onEvent": "C.SetActive(false)"}, "children": {"A": {}, "B": {}, "C": {}}})json", THEN {
      EXPECT_TRUE(!Shows(made, "A") && !Shows(made, "B") && Shows(made, "C"));
      made.SetActive(false);
      EXPECT_FALSE(Shows(made, "C"));
    }},
    {R"({"PrefabInitializer": {"prefabsToInit": ["@widgets/Bar", "@widgets/Text"]}})", THEN {
      EXPECT_EQ(made.ChildCount(), 2);
    }},
    {R"({"children": {"A": {"NonAndroidOnly": {}}}})", THEN { EXPECT_EQ(made.ChildCount(), 0); }},
    {R"({"Animator": {"clips": "@level/wiggle"}, "DisableAnimator": {}})", THEN {
      const Ref<DisableAnimator> end = made.Get<DisableAnimator>();
      end->disableAnimator();
      EXPECT_FALSE(made.Get<Animator>()->IsEnabled());
      end->Suicide();
      game.Run(0.2);
      EXPECT_FALSE(end);
    }},
    {R"({"StopTime": {}})", THEN {
      EXPECT_EQ(Time::Scale(), 0);
      made.SetActive(false);
      EXPECT_EQ(Time::Scale(), 1);
    }},
    {R"({"Dromi_LightEffect": {"delay": 0.2}, "children": {"A": {}, "B": {}}})", THEN {
      EXPECT_TRUE(Shows(made, "A") && !Shows(made, "B"));
      game.Run(0.2);
      EXPECT_TRUE(!Shows(made, "A") && Shows(made, "B"));
    }},
    {R"({"MenuButtonsUI": {"menu": "A"}, "children": {"A": {"size": [9, 9], "TweenMe": {"showEffect": "Scale0to1"}}}})", THEN {
      EXPECT_FALSE(Shows(made, "A"));
      MenuButtonsUI::Instance()->Show();
      game.Run(0.5);
      EXPECT_TRUE(Shows(made, "A"));
      MenuButtonsUI::Instance()->Close();
      game.Run(0.5);
      EXPECT_FALSE(Shows(made, "A"));
    }},
    {R"({"size": [9, 9], "EverActivePopup": {}, "CanvasGroup": {}, "PlayPlaneSound": {},
         "PlaneTweener": {"showEffect": "Scale0to1"}})", THEN {
      made.Get<EverActivePopup>()->Show();
      game.Run(0.5);
      EXPECT_FALSE(TouchScroller::Enabled);
      made.Get<EverActivePopup>()->Hide();
      game.Run(0.5);
      EXPECT_TRUE(made.IsActive() && TouchScroller::Enabled);
      EXPECT_EQ(made.Get<CanvasGroup>()->alpha, 0);
    }},
    // Marks without any work: they only have to be known to templates, and to leave their object alone.
    {R"({"AutoAudio": {}, "BugFixerText": {}, "RenderOrder": {}, "MoveAnimation": {}, "IOSNativeUtility": {},
         "BezierPoint": {}, "SetScale": {}, "Button": {}, "QivIosRecordingImage": {}})", THEN { EXPECT_TRUE(made.IsActive()); }},
  });
// clang-format on
}

// SpawnResourceUI makes one child however often it is clicked, here twice. QivButtonAnimated adds
// its arrow as a new last child and later hides it without removing it, which is why the old child
// count serves as its index. PointingHand takes an angle in degrees and a distance: 90 and 2 from
// the centre (1, 1) lead to (1 + 0, 1 + 2), or (1, 3). CustomTextEffect shows its text for one
// second: at 0.9 it is not over, at 1.5 the callback has run and the text is hidden.
TEST_F(GeneralComponentsTest, ButtonsAndTextsDoTheirPart) {
  // clang-format off
  Try(game, {
    {R"({"use": "widgets/Button", "ButtonAnalyticsSender": {"buttonName": "Ring"}})", THEN {
      game.ReadLog();
      Click(made);
      EXPECT_NE(game.ReadLog().find("Button source is empty"), std::string::npos);
    }},
    {R"({"use": "widgets/Button", "SpawnResourceUI": {"parent": "Label", "resourcePath": "PFX_BuildConfetti"}})", THEN {
      Click(made);
      Click(made);
      EXPECT_EQ(made.Find("Label")->ChildCount(), 1);
    }},
    {R"({"use": "widgets/Button", "QivButtonAnimated": {"mode": "DOWN", "arrowTemplate": "@widgets/Text"}})", THEN {
      const int parts = made.ChildCount();
      made.Get<QivButtonAnimated>()->ShowHelp(true);
      EXPECT_TRUE(made.Child(parts)->IsActive());
      made.Get<QivButtonAnimated>()->HideHelp();
      EXPECT_FALSE(made.Child(parts)->IsActive());
    }},
    {R"({"children": {"Middle": {"position": [1, 1]}, "Hand": {"PointingHand": {"center": "Middle"}}}})", THEN {
      made.GetBelow<PointingHand>()->Set(90, 2);
      game.Step(3);
      EXPECT_NEAR(Distance(made.Find("Hand")->Position(), {1, 3, 0}), 0, 0.001f);
    }},
    {R"({"CustomTextEffect": {"text": "A", "tween": "A"},
         "children": {"A": {"use": "widgets/Text", "QivText": {}, "TweenMe": {"showEffect": "Scale0to1"}}}})", THEN {
      bool isOver = false;
      made.Get<CustomTextEffect>()->Show("Hello", 1, [&] { isOver = true; });
      game.Run(0.9);
      EXPECT_EQ(made.GetBelow<QivText>()->Get(), "Hello");
      EXPECT_FALSE(isOver);
      game.Run(0.6);
      EXPECT_TRUE(isOver && !Shows(made, "A"));
    }},
    {R"({"size": [200, 50], "Text": {"color": "#ffffff"}, "SetFont": {"fontClass": "Billing"}})", THEN {
      EXPECT_FLOAT_EQ(made.Get<Text>()->color.b, 104 / 255.0f);
      EXPECT_EQ(made.Get<Text>()->maxSize, 100);
    }},
    {R"({"size": [200, 300], "ScrollView": {"content": "Rows"},
         "ScrollRectClamp": {"Content": "Rows", "Reference": "Rows/Row", "ScrollViewPort": ".", "ClampedButton": "Mine",
                             "ClampingScrollRect": ".", "Rank": 10},
         "children": {"Rows": {"anchor": "top", "pivot": "top", "size": [200, 2000], "children": {"Row": {"size": [200, 90]}}},
                      "Mine": {}}})", THEN {
      for (const auto& [scrolled, isPinned] : {std::pair{100.0f, true}, {800.0f, false}}) {
        // The view is 300 high and a row 90, so rank 10 lies somewhere between 810 and 990 below
        // the top, whether ranks count from 0 or 1. Scrolled by 100 the view covers 100 to 400 and
        // the player's own row is out of sight, so the pinned button must show. Scrolled by 800 it
        // covers 800 to 1100, and the button goes.
        made.Find("Rows")->SetAnchoredPosition({0, scrolled});
        // Gives the clamp frames in which to notice the new position.
        game.Step(2);
        EXPECT_EQ(Shows(made, "Mine"), isPinned) << scrolled;
      }
    }},
  });
// clang-format on
}

// Many numbers follow from the quarter second before a check. OffsetLoop at speed 2 has moved by 2
// * 0.25 = 0.5, whereas Offset goes by the game's clock and not by its own age.
// UnscaledParticleSystem goes on at time scale 0, so its particle is 0.25 + 0.5 = 0.75 seconds
// old; the scale is then set back to 1 for the cases after it. ResourceImage holds its sprite just
// while it is enabled. RandomColor and RandomRotation are checked for having changed something, as
// their values cannot be foretold.
TEST_F(GeneralComponentsTest, PicturesAndParticlesMove) {
  // clang-format off
  Try(game, {
    {R"({"size": [9, 9], "Image": {}, "DuplicateImage": {"referenceImage": "A"},
         "children": {"A": {"size": [9, 9], "Image": {"sprite": "@widgets/gem"}}}})", THEN {
      EXPECT_EQ(made.Get<Image>()->sprite->name, "gem");
    }},
    {R"({"size": [9, 9], "Image": {}, "ResourceImage": {"path": "Frost"}})", THEN {
      EXPECT_TRUE(made.Get<Image>()->sprite);
      made.SetActive(false);
      EXPECT_FALSE(made.Get<Image>()->sprite);
    }},
    {R"({"size": [9, 9], "Image": {}, "RandomColor": {}})", THEN { EXPECT_NE(made.Get<Image>()->color, Color::White()); }},
    {R"({"size": [9, 9], "Image": {}, "TweenImageAlpha": {}})", THEN {
      EXPECT_GT(made.Get<Image>()->tint.a, 0.8f);
      game.Run(3);
      EXPECT_EQ(made.Get<Image>()->tint.a, 0);
    }},
    {R"({"SpriteRenderer": {}, "Offset": {}})", THEN {
      EXPECT_NEAR(made.Get<Renderer>()->material->textureOffset.x, Time::Game() / 2, 0.02);
    }},
    {R"({"SpriteRenderer": {}, "OffsetLoop": {"loopSpeed": [0, 2]}})", THEN {
      EXPECT_NEAR(made.Get<Renderer>()->material->textureOffset.y, 0.5f, 0.05f);
    }},
    {R"({"SpriteRenderer": {}, "SetLayerOrder": {},
         "children": {"A": {"SpriteRenderer": {}, "SetSpriterSortingLayer": {"updateNow": true}}}})", THEN {
      EXPECT_EQ(made.Get<Renderer>()->sortingLayer, "UI");
      EXPECT_EQ(made.Find("A")->Get<Renderer>()->sortingLayer, "Animals");
    }},
    {R"({"size": [9, 9], "ShakeEffectUI": {"shake": true, "factor": 5}})", THEN {
      EXPECT_GT(made.AnchoredPosition3D().Length(), 0);
      EXPECT_LE(made.AnchoredPosition3D().Length(), 5);
    }},
    {R"({"children": {"A": {"RandomRotation": {}}, "B": {"CopyRotation": {"ObjectToCopy": "A"}}}})", THEN {
      EXPECT_NE(made.Find("A")->Euler().z, 0);
      EXPECT_NEAR(made.Find("B")->Euler().z, made.Find("A")->Euler().z, 0.01f);
    }},
    {R"({"size": [9, 9], "TweenMe": {"showEffect": "Scale0to1"}, "SkeletonView": {"data": "@characters/heroine"},
         "Tint": {"valueMat": "@widgets/grey"},
         "TweenSpineController": {"tweenMe": ".", "skeletonAnimation": ".", "animName": "Win"}})", THEN {
      EXPECT_NE(made.Get<SkeletonView>()->Current(), "Win");
      game.Run(0.3);
      EXPECT_EQ(made.Get<SkeletonView>()->Current(), "Win");
    }},
    {R"({"ParticleController": {}, "children": {"A": {"ParticleSystem": {"playOnEnable": false, "rate": 9}}, "B": {}}})", THEN {
      ParticleController::Instance()->CreateParticle(made.Find("B").Get(), made.GetBelow<ParticleSystem>());
      EXPECT_TRUE(made.Find("B")->GetBelow<ParticleSystem>()->IsPlaying());
      game.Run(2.6);
      EXPECT_EQ(made.Find("B")->ChildCount(), 0);
    }},
    {R"({"ParticalScaler": {}, "children": {"A": {"scale": 3, "ParticleSystem": {}}}})", THEN {
      EXPECT_EQ(made.Find("A")->LocalScale().x, 1);
    }},
    {R"({"ParticleSystem": {"bursts": [{"count": 1}]}, "UnscaledParticleSystem": {}})", THEN {
      Time::SetScale(0);
      game.Run(0.5);
      Time::SetScale(1);
      EXPECT_NEAR(made.Get<ParticleSystem>()->Particles().at(0).age, 0.75f, 0.06f);
    }},
    {R"({"ParticleSystem": {"bursts": [{"count": 1}], "startLifetime": 9, "startSpeed": 0}, "TweenParticle": {"target": "A"},
         "children": {"A": {"position": [2, 0]}}})", THEN {
      game.Run(1);
      EXPECT_NEAR(made.Get<ParticleSystem>()->Particles().at(0).position.x, 2, 0.01f);
    }},
  });
// clang-format on
}

// PlayAudioOnStart is silent at 0.25 seconds because of its delay of 0.5. At 1.0 it plays and is
// half a second into its fade, with a volume near 0.6. TweenVolume goes from 1 to 0 within a
// second and so stands at 0.5 halfway. The clips of the first two cases loop, so a short sound
// cannot end before it is looked at. SoundController starts its music without being told to.
TEST_F(GeneralComponentsTest, SoundsBeginAndFade) {
  // clang-format off
  Try(game, {
    {R"({"AudioSource": {"clip": "@sounds/pop", "loop": true}, "PlayAudioOnStart": {"delay": 0.5, "fadeTime": 1}})", THEN {
      EXPECT_FALSE(made.Get<AudioSource>()->IsPlaying());
      game.Run(0.75);
      EXPECT_TRUE(made.Get<AudioSource>()->IsPlaying());
      EXPECT_NEAR(made.Get<AudioSource>()->volume, 0.6f, 0.05f);
    }},
    {R"({"AudioSource": {"clip": "@sounds/pop", "loop": true}, "ToggleAudio": {}})", THEN {
      EXPECT_TRUE(made.Get<AudioSource>()->IsPlaying());
      made.Get<ToggleAudio>()->Toggle(false);
      EXPECT_FALSE(made.Get<AudioSource>()->IsPlaying());
    }},
    {R"({"AudioSource": {}, "QivAudioSource": {}, "TweenVolume": {}})", THEN {
      made.Get<TweenVolume>()->StartTween(1, 0, 1);
      game.Run(0.5);
      EXPECT_NEAR(made.Get<AudioSource>()->volume, 0.5f, 0.05f);
    }},
    {R"({"AudioListener": {}, "SoundController": {"m_Music": "@sounds/pop"}})", THEN {
      EXPECT_TRUE(made.Get<SoundController>()->IsMusicPlaying());
    }},
  });
// clang-format on
}

// The screen is that of a phone, 9:16.
TEST_F(GeneralComponentsTest, PlacesFollowTheScreen) {
  // clang-format off
  Try(game, {
    {R"({"MultiResolution": {}})", THEN { EXPECT_FLOAT_EQ(made.LocalScale().x, 0.9375f); }},
    {R"({"ResolutionItem": {"minObj": "A", "maxObj": "B"}, "children": {"A": {}, "B": {}}})", THEN {
      EXPECT_TRUE(Shows(made, "A") && !Shows(made, "B"));
    }},
    {R"({"size": [9, 9], "RowLayout": {},
         "ResolutionLayout": {"layoutGroup": "RowLayout", "maxSpacing": [20, 0], "maxPosition": [0, 30, 0]}})", THEN {
      EXPECT_NEAR(made.Get<LineLayout>()->spacing, 20, 0.1f);
      EXPECT_NEAR(made.AnchoredPosition().y, 30, 0.1f);
    }},
    {R"({"size": [9, 9], "Image": {"material": "@level/dots"}, "IconHighlightController": {"minOverlayAnchor": [7, 0]}})", THEN {
      EXPECT_NEAR(made.AnchoredPosition().x, 7, 0.1f);
    }},
    {R"({"ParticleSystem": {}, "StreamController": {"maxStartLifeTime": 5, "minStartLifeTime": 3}})", THEN {
      EXPECT_NEAR(made.Get<ParticleSystem>()->startLifetime.from, 3, 0.01f);
    }},
    {R"({"position": [1, 99], "SetPosToCamera": {}})", THEN {
      EXPECT_EQ(made.Position().y, Camera::Main()->gameObject->LocalPosition().y);
    }},
    {R"({"anchor": "stretch", "SetItemPosition": {}})", THEN { EXPECT_EQ(made.OffsetMin().y, 262); }},
  });
// clang-format on
}

// Walks from the title to the map, back by a button, and to the map again by a loader. The objects
// are made with Make alone and not with Try, because they have to outlive a change of scene
// instead of being removed after a quarter of a second.
TEST_F(GeneralComponentsTest, SomeFollowThePlayerFromTheTitleToTheMapAndBack) {
  // Held by a Ref, since the question is whether the object survives the change. Its second
  // component switches it off when the scene changes, so it should be alive but inactive.
  const Ref<GameObject> kept = &Make(R"({"DoNotDestroy": {}, "OnSceneSwitchStateStateSetter": {"enable": false}})");
  // Shows its content on the title alone. The object itself is looked at again on the map and
  // after the return, so it has to stay alive through both changes.
  GameObject& onTitle = Make(R"({"QivSceneActivator": {"myLevel": "MENU", "content": ["A"]}, "children": {"A": {}}})");
  game.GoToMap();
  // Stops here if the object is gone, as the next line reaches through the handle.
  ASSERT_TRUE(kept);
  EXPECT_FALSE(kept->IsActive());
  EXPECT_FALSE(Shows(onTitle, "A"));

  // Made on the map, because the star count and the map camera that it should pick up are looked
  // for there.
  GameObject& stars = Make(R"({"use": "widgets/Text", "TotalStarsCounter": {}, "Canvas": {}, "SetCamera": {}})");
  // Lets the components do their first frames before the text and the camera are read.
  game.Step(2);
  EXPECT_EQ(stars.Get<QivText>()->Get(), "0/3");
  EXPECT_EQ(stars.Get<Canvas>()->worldCamera, LevelSelectController::Instance()->GetMapCamera());

  Click(Make(R"({"use": "widgets/Button", "MenuLevelButton": {}})"));
  // Loading takes an unknown number of frames, so this waits for the state and not for a fixed
  // time.
  game.RunUntil([] { return Constants::Levels::IsMenu(); });
  // The activator must work in both directions: what it hid on the map is shown again on the
  // title.
  EXPECT_TRUE(Shows(onTitle, "A"));

  // Needs no click: the loader starts by itself once it is made, and scene 3 turns out to be the
  // map.
  Make(R"({"SceneLoader": {"LEVEL_INDEX": 3}})");
  game.RunUntil([] { return Constants::Levels::IsMap(); });
}

// These two components need a level in play, so this test stands outside the fixture, which stops
// at the title. The counter must repeat the text that the gameplay screen shows, and that text
// must not be empty, or two blank labels would pass. The bird wanders within a range; with equal
// ends, 1 to 1 and 2 to 2, one goal remains, so the test can wait for an exact position. The
// movement is read from the parent, not from the figure that carries the controller.
TEST(GeneralComponentsInLevelTest, ABirdWandersAndTheShotsAreCopied) {
  // Serves as the driver for Try, so its cases run their time inside level 3.
  PlayedLevel level(3);
  // clang-format off
  Try(level, {
    {R"({"size": [9, 9], "Text": {}, "BubbleCountUpdater": {"countText": "Text"}})", THEN {
      EXPECT_EQ(made.Get<Text>()->text, GameplayController::Instance()->txtRemainingBubble->text);
      EXPECT_NE(made.Get<Text>()->text, "");
    }},
    {R"({"children": {"Figure": {"SkeletonView": {"data": "@characters/heroine"}, "BabyBirdThemeAnimator": {},
                                 "BabyBirdMovementController": {"minX": 1, "maxX": 1, "minY": 2, "maxY": 2}}}})", THEN {
      made.GetBelow<BabyBirdMovementController>()->Initialize();
      game.RunUntil([&] { return made.Position() == Vector3{1, 2, -2}; });
      EXPECT_EQ(BabyBirdThemeAnimator::GetThemeSuffix(), "FlyAway_Bird_Purple");
    }},
  });
// clang-format on
}

}  // namespace
