/*
 * Checks the effects that answer the player or follow another object: shaking, pressed buttons,
 * grey panels, copied labels, spacing and speech bubbles. The tests wire the components by hand,
 * let frames or seconds pass and then look at the result. Several of them ask whether a temporary
 * change is undone, or kept, when its object is hidden or its time is over.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "ui/effects/CanvasGroupExt.h"
#include "ui/effects/Duplicates.h"
#include "ui/effects/DynamicLayoutSpacing.h"
#include "ui/effects/PressedEffectController.h"
#include "ui/effects/ShakeEffect.h"
#include "ui/effects/ShortMessages.h"
#include "ui/panels/TweenMeNonUI.h"

namespace {

class FeedbackTest : public testing::Test {
 protected:
  FeedbackTest() : game({.firstScene = 1}) {
    canvas = GameObject::Create("Screen");
    canvas->Add<Canvas>();
  }
  // A button with an image and a size, so that a tap can find it.
  GameObject* MakeButton(const std::string& name) {
    auto* object = GameObject::Create(name, canvas);
    object->Add<Image>();
    object->SetSize({200, 80});
    object->Add<Button>();
    return object;
  }
  Driver game;
  GameObject* canvas;
};

// The place at rest has three different coordinates, so a mixed-up or forgotten one is noticed.
TEST_F(FeedbackTest, WhatShakesComesToRestWhereItWasAlsoWhenHidden) {
  const Vector3 rest{3, 4, 5};
  auto* shaken = GameObject::Create("Shaken");
  shaken->SetLocalPosition(rest);
  auto* effect = GameObject::Create("Effect")->Add<ShakeEffect>();
  effect->duration = 0.2f;
  effect->magnitude = 0.1f;
  effect->shakeObj = {shaken};
  for (const bool hidden : {false, true}) {
    effect->Shake();
    // The second call comes while the first still shakes. It must not take the displaced position
    // for the place of rest.
    effect->Shake();
    // During the shake x stays within 0.1 of zero, not of the 3 it rests at, while z keeps its 5.
    EXPECT_LE(std::abs(shaken->LocalPosition().x), 0.1f);
    EXPECT_EQ(shaken->LocalPosition().z, rest.z);
    // In the second round the effect is hidden in the middle of the shake and must still bring the
    // object back.
    effect->gameObject->SetActive(!hidden);
    // Longer than the 0.2 seconds of the shake, so the first round ends by itself.
    game.Run(0.3);
    EXPECT_EQ(shaken->LocalPosition(), rest);
  }
}

TEST_F(FeedbackTest, ATappedButtonKeepsHiddenWhatItHid) {
  GameObject* button = MakeButton("Press");
  GameObject* shine = GameObject::Create("Shine", canvas);
  auto* effect = button->Add<PressedEffectController>();
  effect->selectable = button->Get<Button>();
  effect->disableObjects = {shine};
  // Lets the effect go through its first frames before the tap.
  game.Step(2);
  game.Tap("Press");
  // The tap hides the object, and letting go of the button must not bring it back.
  EXPECT_FALSE(shine->IsActive());
}

// The group is switched off and on again, and both touches and colour have to follow both ways.
TEST_F(FeedbackTest, AGreyPanelTakesNoTouches) {
  MakeButton("Buy");
  auto* label = GameObject::Create("Label", canvas)->Add<RichText>();
  canvas->Add<CanvasGroup>();
  auto* group = canvas->Add<CanvasGroupExt>();
  EXPECT_TRUE(game.CanTap("Buy"));
  group->DisableCanvas(true);
  game.Step();
  EXPECT_FALSE(game.CanTap("Buy"));
  // A label is drawn with a material given to it or, without one, with its own, so the look is
  // read from whichever applies.
  EXPECT_EQ(label->material ? label->material->look : label->OwnMaterial().look, Look::Grey);
  group->DisableCanvas(false);
  game.Step();
  EXPECT_TRUE(game.CanTap("Buy"));
  EXPECT_EQ(label->OwnMaterial().look, Look::Normal);
}

TEST_F(FeedbackTest, DuplicatesFollowWhatTheyShow) {
  auto* first = GameObject::Create("First", canvas)->Add<RichText>();
  auto* second = GameObject::Create("Second", canvas)->Add<RichText>();
  // The reference is set after the component was added, and the text is changed after that, so the
  // copy must come from a later frame.
  second->gameObject->Add<DuplicateLabel>()->referenceLabel = first;
  first->text = "7 days";
  game.Step();
  EXPECT_EQ(second->text, "7 days");
}

// At a width of 700 the items stand 28 apart; at 600 the spacing is -5.4, and a negative spacing
// makes neighbours overlap. Check is called directly, so no frame is needed in between.
TEST_F(FeedbackTest, WideLayoutsSpreadTheirItemsAndNarrowOnesOverlapThem) {
  auto* row = GameObject::Create("Row", canvas)->Add<RowLayout>();
  auto* spacing = row->gameObject->Add<DynamicLayoutSpacing>();
  spacing->layoutGroup = row;
  for (const auto& [width, expected] : {std::pair(700.0f, 28.0f), std::pair(600.0f, -5.4f)}) {
    row->gameObject->SetSize({width, 100});
    spacing->Check();
    EXPECT_FLOAT_EQ(row->spacing, expected);
  }
}

TEST_F(FeedbackTest, ASpeechBubbleLeavesByItself) {
  auto* object = GameObject::Create("Speech");
  // Hidden until its parts are wired, so that nothing runs with empty fields; Show brings it up.
  object->SetActive(false);
  auto* bubble = object->Add<SpeechBubble>();
  bubble->emoteRenderer = object->Add<SpriteRenderer>();
  bubble->tweenMe = object->Add<TweenMeNonUI>();
  // The list must have an entry to choose from, and a single one leaves nothing to chance. An
  // empty sprite is enough, as no picture is checked.
  bubble->emotesSprites = {nullptr};
  bubble->Show();
  // The bubble still stands after 1.1 seconds and has left by 1.7, without a call to hide it.
  game.Run(1.1);
  EXPECT_TRUE(object->IsActive());
  game.Run(0.6);
  EXPECT_FALSE(object->IsActive());
}

}  // namespace
