/*
 * Plays a small set of clips on three nested objects and checks states, values and calls after a
 * counted number of steps. SetUp writes the clip file and its pictures before the app starts, then
 * builds the objects. The tests add an Animator or a ClipPlayer and drive it through Steps. The
 * expected values follow from the step length: 15 steps come to 0.25 seconds, so one step is 1/60
 * of a second.
 */
#include <gtest/gtest.h>

#include "TestFolder.h"
#include "engine/animation/Animator.h"
#include "engine/app/App.h"
#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/picture/SpriteRenderer.h"

namespace {

// Stands for any component with fields and operations that clips name.
class Lamp : public Component {
 public:
  static void Describe(Members<Lamp>& members);
  void Blink() { calls += "blink "; }
  void Count(int number) { calls += std::to_string(number) + " "; }
  void HideMe() { gameObject->SetActive(false); }
  float light = 0;
  std::string label;
  std::string calls;
};
// Clips reach a field or an operation by the name listed here. A name that is not listed, such as
// "colour" or "Sing" below, only leads to a line in the log.
COMPONENT(Lamp, Component) {
  FIELDS(light, label);
  OPERATIONS(Blink, Count, HideMe);
}

// A key is a time, its value or values, and optionally a way to get there: the turn reaches 90 at
// 0.5 and is 45 halfway. The path "." means the object that holds the player, and "Lid/Shine" a
// child of its child. "Open" gives no length, so its last keys and event, at 0.5, decide it.
constexpr const char* box = R"({
  "type": "ClipSet",
  "clips": {
    "Idle": {"exits": [{"to": "Open", "on": "open"}, {"to": "Lesson", "when": {"Play": true, "Index": 3}}]},
    "Open": {"keys": {"Lid": {"turn": [[0, 0], [0.5, 90, "Linear"]], "position": [[0, 1, 2]]},
                      ".": {"scale": [[0, 1], [0.25, 2, "Linear"], [0.5, 1]]},
                      "Lid/Shine": {"sprite": [[0, "@bright"], [0.2, "@dim"]], "active": [[0, true], [0.4, false]], "alpha": [[0, 1], [0.5, 0, "Linear"]]}},
             "events": [[0.1, "Blink"], [0.5, "Count", 7]],
             "exits": [{"to": "Idle"}]},
    "Lesson": {"length": 1, "loop": true, "keys": {".": {"Lamp.light": [[0, 0], [1, 1, "Linear"]],
                                           "label": [[0, "dark"], [0.5, "bright"]]}}},
    "Gone": {"length": 0.1, "events": [[0.1, "HideMe"]]}
  },
  "exits": [{"to": "Gone", "on": "die"}]
})";

class AnimatorTest : public testing::Test {
 protected:
  void SetUp() override {
    content.Write("resources/box.data.json", box);
    for (const char* picture : {"bright", "dim"}) {
      content.Write("resources/" + std::string(picture) + ".svg",
                    "<svg xmlns='http://www.w3.org/2000/svg' width='8' height='8'><rect width='8' height='8'/></svg>");
    }
    App::Start({.contentFolder = content.Path()});
    // Drops what the start may have logged, since two tests count the lines.
    Log::Clear();
    object = GameObject::Create("box");
    lid = GameObject::Create("Lid", object);
    shine = GameObject::Create("Shine", lid);
    shine->Add<SpriteRenderer>();
    lamp = object->Add<Lamp>();
  }
  void TearDown() override { App::Quit(); }
  Animator* Animate() {
    auto* animator = object->Add<Animator>();
    animator->clips = Resources::Get<ClipSet>("box");
    return animator;
  }
  void Steps(int count) {
    for (int i = 0; i < count; i++) App::Step();
  }

  TestFolder content;
  GameObject *object = nullptr, *lid = nullptr, *shine = nullptr;
  Lamp* lamp = nullptr;
};

TEST_F(AnimatorTest, ATriggerLeadsThroughItsStateAndBack) {
  Animator* animator = Animate();
  lid->SetLocalPosition({5, 5, 0});
  Steps(2);
  EXPECT_EQ(animator->State(), "Idle");
  animator->SetTrigger("unknown");
  animator->SetTrigger("open");
  Steps(1);
  EXPECT_EQ(animator->State(), "Open");
  EXPECT_EQ(lid->LocalPosition(), (Vector3{1, 2, 0})) << "its beginning shows in the same step";
  // The clip is now at 0.25 seconds: halfway through the turn and the alpha, at the peak of the
  // scale, past Blink at 0.1 and the sprite change at 0.2, but before Count at 0.5.
  Steps(15);
  EXPECT_NEAR(lid->LocalEuler().z, 45, 0.01f);
  EXPECT_NEAR(object->LocalScale().x, 2, 0.01f);
  EXPECT_NEAR(shine->Get<SpriteRenderer>()->color.a, 0.5f, 0.01f);
  EXPECT_EQ(shine->Get<SpriteRenderer>()->sprite->name, "dim");
  EXPECT_EQ(lamp->calls, "blink ");
  // 29 steps are about 0.48 seconds, past the switch-off at 0.4 but short of the end.
  Steps(14);
  EXPECT_FALSE(shine->IsActive());
  // These two pass 0.5, so the last event still fires before the exit without a condition leads
  // back to Idle.
  Steps(2);
  EXPECT_EQ(lamp->calls, "blink 7 ");
  EXPECT_EQ(animator->State(), "Idle");
  EXPECT_EQ(lid->LocalPosition(), (Vector3{5, 5, 0})) << "what the next state doesn't change is as it was";
  EXPECT_TRUE(shine->IsActive());
  Steps(60);
  EXPECT_EQ(animator->State(), "Idle") << "the trigger was used up";
  EXPECT_TRUE(Log::Lines().empty());
}

TEST_F(AnimatorTest, ValuesDecideOnTheWay) {
  Animator* animator = Animate();
  animator->SetInteger("Index", 3);
  // The exit to Lesson asks for both values, so Index alone changes nothing.
  Steps(2);
  EXPECT_EQ(animator->State(), "Idle");
  animator->SetBool("Play", true);
  // One step changes the state and 30 more play half a second of it.
  Steps(31);
  EXPECT_EQ(animator->State(), "Lesson");
  EXPECT_NEAR(lamp->light, 0.5f, 0.01f);
  EXPECT_EQ(lamp->label, "bright");
  animator->SetEnabled(false);
  Steps(30);
  EXPECT_NEAR(lamp->light, 0.5f, 0.01f) << "off holds the picture";
  animator->SetEnabled(true);
  Steps(15);
  EXPECT_NEAR(lamp->light, 0.75f, 0.01f);
}

TEST_F(AnimatorTest, OffAndOnBeginsAnewAndKeepsWhatWasSetMeanwhile) {
  Animator* animator = Animate();
  animator->Play("Open");
  Steps(10);
  object->SetActive(false);
  // Switching the object off puts back what the clip had changed at once, without a step in
  // between.
  EXPECT_EQ(object->LocalScale(), Vector3::One());
  animator->SetTrigger("die");
  Steps(5);
  object->SetActive(true);
  Steps(1);
  EXPECT_EQ(animator->State(), "Gone");
  // Six steps reach the HideMe event at 0.1 seconds.
  Steps(6);
  EXPECT_FALSE(object->IsActive()) << "a clip may switch its own object off";
  object->SetActive(true);
  Steps(1);
  EXPECT_EQ(animator->State(), "Idle");
}

TEST_F(AnimatorTest, ClipsPlayByNameAndStopWhereTheyAre) {
  auto* player = object->Add<ClipPlayer>();
  player->clips = Resources::Get<ClipSet>("box");
  EXPECT_EQ(player->Length("Open"), 0.5f);
  EXPECT_EQ(player->Length("Shut"), 0);
  player->Play("Shut");
  EXPECT_FALSE(player->IsPlaying());
  player->Play("Open");
  Steps(15);
  EXPECT_TRUE(player->IsPlaying());
  player->Stop();
  Steps(5);
  // A stopped player leaves the lid as it was at 0.25 seconds, whereas an Animator puts values
  // back when it leaves a state.
  EXPECT_NEAR(lid->LocalEuler().z, 45, 0.01f);
  player->Play("Open");
  Steps(31);
  EXPECT_FALSE(player->IsPlaying());
  EXPECT_FLOAT_EQ(lid->LocalEuler().z, 90);
}

TEST_F(AnimatorTest, WhatAClipDoesNotFindIsLeftOut) {
  content.Write("resources/odd.data.json", R"({"type": "ClipSet", "clips": {"A": {"keys": {
    "Door": {"turn": [[0, 1]]}, ".": {"colour": [[0, 1]], "scale": [[0, 1, 2, 3, 4]], "label": [[0, 5]], "light": [[0, 3]]}},
    "events": [[0, "Sing"]]}}})");
  // The app starts again with the new file in place. SetUp also replaces the objects and clears
  // the log, and TearDown ends this second run.
  App::Quit();
  SetUp();
  auto* player = object->Add<ClipPlayer>();
  player->clips = Resources::Get<ClipSet>("odd");
  player->Play();
  Steps(2);
  EXPECT_EQ(lamp->light, 3);
  // One line each for the missing child Door, the unknown field colour, four numbers for a scale,
  // a number for a text, and the unknown operation Sing.
  EXPECT_EQ(Log::Lines().size(), 5u);
}

}  // namespace
