/*
 * Checks how panels and world objects come and go: slides, scaling and fading, turning round on
 * the way, and the dark veil behind popups. The tests make a panel with a known size and place,
 * call Show and Close, and compare its look at the start, on the way and at the end. Closing may
 * overlap with showing, for one panel or for two that share the veil, and much of what is checked
 * is that such changes stay smooth. The veil is a single object that moves between popups, so its
 * parent, its activity and its darkness are followed across them.
 */
#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/world/Time.h"
#include "ui/panels/FrostOverlay.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/panels/TweenMeNonUI.h"
#include "ui/panels/TweenSize.h"

namespace {

class PanelAnimationTest : public testing::Test {
 protected:
  void SetUp() override {
    App::Start({.handDriven = true});
    canvas = GameObject::Create("Canvas");
    canvas->Add<Canvas>();
  }
  void TearDown() override { App::Quit(); }
  static void Run(double seconds) {
    for (int i = 0; i < static_cast<int>(seconds * 60 + 0.5); i++) App::Step();
  }
  // As a popup comes out of its template: not yet active.
  template <class T>
  T* Make(typename T::ShowEffect effect, GameObject* parent = nullptr) {
    auto* object = GameObject::Create("panel", parent ? parent : canvas);
    object->SetActive(false);
    object->MakeRect();
    object->SetSize({200, 100});
    object->SetAnchoredPosition({10, 20});
    auto* made = object->Add<T>();
    made->showEffect = effect;
    return made;
  }
  GameObject* canvas = nullptr;
};

TEST_F(PanelAnimationTest, SlidesComeFromJustOutsideAndLeaveTheSameWay) {
  using enum TweenMe::ShowEffect;
  const std::pair<TweenMe::ShowEffect, Vector2> cases[] = {
      {FromLeft, {-190, 20}}, {FromRight, {210, 20}}, {FromUp, {10, 120}}, {FromBottom, {10, -80}}};
  Time::SetScale(0);  // as in a paused level
  for (const auto& [effect, outside] : cases) {
    auto* panel = Make<PlaneTweener>(effect);
    bool shown = false, closed = false;
    panel->Show([&] { shown = true; });
    EXPECT_EQ(panel->gameObject->AnchoredPosition(), outside);
    EXPECT_TRUE(panel->IsShow());
    Run(0.45);
    EXPECT_EQ(panel->gameObject->AnchoredPosition(), (Vector2{10, 20}));
    EXPECT_TRUE(shown);
    // The callback itself looks at the panel, which proves that the panel is inactive before the
    // callback runs.
    panel->Close([&] { closed = !panel->gameObject->IsActive(); });
    Run(0.35);
    EXPECT_EQ(panel->gameObject->AnchoredPosition(), outside);
    EXPECT_TRUE(closed);
  }
}

TEST_F(PanelAnimationTest, WhatHasNoMovementKeepsItsPlaceWhenClosedUnseen) {
  auto* panel = Make<TweenMe>(TweenMe::ShowEffect::None);
  panel->Close();
  Run(0.1);
  panel->Show();
  EXPECT_EQ(panel->gameObject->AnchoredPosition(), (Vector2{10, 20}));
}

TEST_F(PanelAnimationTest, WhatTurnsRoundOnItsWayDoesSoWhereItStands) {
  using enum TweenMe::ShowEffect;
  for (const auto effect : {FromLeft, Scale0to1, ScaleCustom, Alpha}) {
    auto* panel = Make<TweenMe>(effect);
    // Makes the custom scale end at 1, so that one measure from 0 to 1 fits all four effects.
    panel->endScale = {1, 1, 1};
    GameObject& object = *panel->gameObject;
    auto* group = object.Add<CanvasGroup>();
    object.SetActive(true);
    // From 0, hidden, to 1.
    const auto share = [&] {
      // The slide runs from -190 to 10, so x = -90 gives (-90 + 190) / 200 = 0.5.
      return effect == FromLeft ? (object.AnchoredPosition().x + 190) / 200
             : effect == Alpha  ? group->alpha
                                : object.LocalScale().x;
    };
    bool shown = false;
    panel->Show([&] { shown = true; });
    Run(0.2);
    // Half the way after 0.2 seconds means that showing takes 0.4 seconds.
    EXPECT_NEAR(share(), 0.5f, 0.01f);
    panel->Close();
    App::Step();
    EXPECT_NEAR(share(), 0.5f, 0.1f);
    Run(0.1);
    const float onItsWayOut = share();
    EXPECT_LT(onItsWayOut, 0.4f);
    panel->Show();
    App::Step();
    // The panel must go on from where closing had brought it; a jump to either end would exceed
    // the tolerance.
    EXPECT_NEAR(share(), onItsWayOut, 0.1f);
    Run(0.4);
    EXPECT_EQ(share(), 1);
    // Close drops the callback of the Show that it interrupts, and the later Show was given none.
    EXPECT_FALSE(shown);

    object.SetActive(false);
    panel->Close();
    panel->Show();  // nobody has seen it, so it comes from outside
    EXPECT_EQ(share(), 0);
  }
}

TEST_F(PanelAnimationTest, WithoutAnEffectActionsRunAtOnceOrInTheNextStep) {
  auto* panel = Make<PlaneTweener>(TweenMe::ShowEffect::None);
  int shown = 0, closed = 0;
  panel->Show([&] { shown++; });
  // Without an effect there is nothing to wait for, so the callback runs inside Show. Closing is
  // different: its callback runs during the following steps.
  EXPECT_EQ(shown, 1);
  EXPECT_FALSE(panel->IsShow());
  panel->CloseDestroy([&] { closed++; });
  EXPECT_EQ(closed, 0);
  // Taken before the destruction, because the panel pointer cannot be used afterwards.
  const Ref<GameObject> object = panel->gameObject;
  App::Step();
  App::Step();
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(object);

  auto* worldObject = Make<TweenMeNonUI>(TweenMeNonUI::ShowEffect::None);
  worldObject->gameObject->SetActive(true);
  worldObject->CloseDisable();
  Run(0.1);
  EXPECT_FALSE(worldObject->gameObject->IsActive());
}

TEST_F(PanelAnimationTest, APanelThatWasNeverActiveStartsOneFrameLater) {
  auto* panel = Make<TweenMe>(TweenMe::ShowEffect::Scale0to1);
  panel->scaleDimension = ScaleDimension::Y;
  panel->Show();
  // The object is not activated inside Show but in the next step, already with its first scale, so
  // it is not seen at full size. Only y starts at 0, as the dimension demands.
  EXPECT_FALSE(panel->gameObject->IsActive());
  App::Step();
  EXPECT_TRUE(panel->gameObject->IsActive());
  EXPECT_EQ(panel->gameObject->LocalScale(), (Vector3{1, 0, 1}));
  Run(0.5);
  EXPECT_EQ(panel->gameObject->LocalScale(), Vector3::One());
}

TEST_F(PanelAnimationTest, OneVeilMovesBehindTheNewestPopup) {
  auto* lowerLayer = GameObject::Create("lower", canvas);
  auto* upperLayer = GameObject::Create("upper", canvas);
  auto* lower = Make<PlaneTweener>(TweenMe::ShowEffect::Alpha, lowerLayer);
  auto* upper = Make<PlaneTweener>(TweenMe::ShowEffect::Alpha, upperLayer);
  lower->ReportToFrostOverlay = upper->ReportToFrostOverlay = true;
  // The veil is made on demand: there is none until the first popup that reports to it is shown.
  EXPECT_FALSE(FrostOverlay::HasInstance());
  lower->Show();
  const Ref<GameObject> veil = FrostOverlay::Instance()->gameObject;
  const auto alpha = [&] { return veil->Get<CanvasGroup>()->alpha; };
  EXPECT_EQ(veil->Parent(), lowerLayer);
  // As the first child it is drawn behind the popup in the same layer.
  EXPECT_EQ(veil->SiblingIndex(), 0);
  Run(0.5);
  EXPECT_EQ(alpha(), 1);

  upper->Show();
  EXPECT_EQ(veil->Parent(), upperLayer);
  Run(0.1);
  upper->Close();
  // The veil goes back as soon as closing begins, not when it ends, and from then on it darkens
  // what lies behind the lower popup.
  EXPECT_EQ(veil->Parent(), lowerLayer);
  Run(0.5);
  EXPECT_EQ(alpha(), 1);

  lower->CloseWithoutDisable([] {});
  Run(0.35);
  EXPECT_FALSE(veil->IsActive());
  // When the last popup has gone the veil is kept without a parent, and the same object is used
  // again at the next Show.
  EXPECT_FALSE(veil->Parent());
  lower->Show();
  EXPECT_TRUE(veil->IsActiveInTree());
}

TEST_F(PanelAnimationTest, PopupsTakeTurnsWithoutASuddenChangeOfLight) {
  auto* lower = Make<PlaneTweener>(TweenMe::ShowEffect::Scale0to1, GameObject::Create("lower", canvas));
  auto* upper = Make<PlaneTweener>(TweenMe::ShowEffect::Scale0to1, GameObject::Create("upper", canvas));
  lower->ReportToFrostOverlay = upper->ReportToFrostOverlay = true;
  // What all that is dark in these layers lets through.
  const auto light = [](const GameObject& layer) {
    float share = 1;
    for (const auto& group : layer.GetAllBelow<CanvasGroup>()) {
      // Layers multiply: two that each let half the light through leave 0.5 * 0.5 = 0.25. Every
      // active group found here needs an Image beside it, because its colour is read without a
      // check.
      if (group->gameObject->IsActiveInTree()) share *= 1 - group->alpha * group->gameObject->Get<Image>()->color.a;
    }
    return share;
  };
  float before = 1, beforeOnLower = 1;
  const auto watch = [&](double seconds) {
    for (int i = 0; i < seconds * 60; i++) {
      App::Step();
      const float now = light(*canvas), onLower = light(*upper->gameObject->Parent());
      // std::exchange returns the light of the frame before and stores the new one. Both values
      // outlive a call of watch, so a jump caused by Show or Close between two calls is caught as
      // well.
      EXPECT_NEAR(now, std::exchange(before, now), 0.1f);
      // The upper layer alone may change faster, since darkness passes between the layers while
      // the total stays even.
      EXPECT_NEAR(onLower, std::exchange(beforeOnLower, onLower), 0.2f);
    }
    return before;
  };
  lower->Show();
  const float dark = watch(0.5);
  EXPECT_LT(dark, 0.3f);
  upper->Show();
  // Checked in the middle of the change and again after it, because two popups in motion must
  // together be as dark as one.
  EXPECT_NEAR(watch(0.2), dark, 0.01f);
  EXPECT_NEAR(watch(0.3), dark, 0.01f);
  upper->Close();
  EXPECT_NEAR(watch(0.2), dark, 0.01f);
  EXPECT_NEAR(watch(0.3), dark, 0.01f);
  lower->Close();
  watch(0.1);
  lower->Show();  // turns round
  EXPECT_NEAR(watch(0.5), dark, 0.01f);
  lower->Close();
  // One popup closes and the other opens in the same frame, so the darkness must pass over without
  // a bright gap.
  upper->Show();
  EXPECT_NEAR(watch(0.3), dark, 0.01f);
  EXPECT_NEAR(watch(0.2), dark, 0.01f);
  upper->Close();
  EXPECT_EQ(watch(0.5), 1);
  lower->tweenObject = GameObject::Create("inner", lower->gameObject);  // the veil lies in the popup, which is hidden
  lower->Show();
  watch(0.5);
  lower->Close();
  upper->Show();
  EXPECT_NEAR(watch(0.5), dark, 0.01f);
  upper->Close();
  EXPECT_EQ(watch(0.5), 1);

  lower->Show();
  upper->Show();
  Run(0.5);
  upper->gameObject->Parent()->SetActive(false);  // leaves without its animation
  App::Step();
  // The upper layer was hidden without Close, yet one step later the remaining popup must have the
  // full darkness behind it.
  EXPECT_NEAR(light(*canvas), dark, 0.01f);
}

TEST_F(PanelAnimationTest, AVeilThatIsHiddenWithItsPopupNeitherComesBackNorDarkensTheNextOneAtOnce) {
  auto* page = GameObject::Create("page", canvas);
  auto* first = Make<PlaneTweener>(TweenMe::ShowEffect::Scale0to1, page);
  auto* next = Make<PlaneTweener>(TweenMe::ShowEffect::Scale0to1, GameObject::Create("next", canvas));
  first->ReportToFrostOverlay = next->ReportToFrostOverlay = true;
  // The veil lies beside the popup or in it.
  for (GameObject* moving : {first->gameObject, GameObject::Create("inner", first->gameObject)}) {
    first->tweenObject = moving;
    for (const bool isClosedBefore : {false, true}) {
      for (const bool comesBack : {false, true}) {
        // Half of the rounds leave the page hidden, so each round has to show it first.
        page->SetActive(true);
        first->Show();
        Run(0.5);
        const Ref<GameObject> veil = FrostOverlay::Instance()->gameObject;
        EXPECT_EQ(veil->Parent(), moving->Parent());
        if (isClosedBefore) first->Close();
        // If Close was called, this stops in the middle of closing, so the page vanishes before
        // the veil has faded out.
        Run(0.1);
        page->SetActive(false);
        page->SetActive(comesBack);
        Run(0.5);
        EXPECT_FALSE(veil->IsActiveInTree());
        next->Show();
        App::Step();
        // The veil was hidden while dark. It must begin anew from almost nothing, or the next
        // popup would darken the screen in a single frame.
        EXPECT_LT(veil->Get<CanvasGroup>()->alpha, 0.1f);
        Run(0.5);
        EXPECT_EQ(veil->Get<CanvasGroup>()->alpha, 1);
        next->Close();
        Run(0.5);
      }
    }
  }
}

TEST_F(PanelAnimationTest, WorldObjectsFadeAndPanelsUnfold) {
  auto* sprite = GameObject::Create("sprite");
  sprite->Add<SpriteRenderer>()->color = Color(1, 0, 0, 0.5f);
  auto* fader = sprite->Add<TweenMeNonUI>();
  fader->showEffect = TweenMeNonUI::ShowEffect::Alpha;
  fader->Show();
  EXPECT_EQ(sprite->Get<SpriteRenderer>()->color, Color(1, 0, 0, 0));
  Run(0.5);
  // Fading in ends at full opacity, not at the 0.5 the sprite had before, and leaves red, green
  // and blue as they were.
  EXPECT_EQ(sprite->Get<SpriteRenderer>()->color, Color(1, 0, 0, 1));

  auto* panel = GameObject::Create("panel", canvas);
  panel->MakeRect();
  panel->SetSizeDelta({50, 60});
  auto* unfolding = panel->Add<TweenSize>();
  unfolding->start = 10;
  unfolding->final = 300;
  unfolding->time = 0.5f;
  unfolding->Initialize();
  EXPECT_FALSE(unfolding->IsVisible());
  // Show returns how long the unfolding takes, while Hide with false is done at once and returns
  // 0.
  EXPECT_EQ(unfolding->Show(true, {}), 0.5f);
  Run(0.6);
  // Only the width runs from start to final; the height of 60 is left alone.
  EXPECT_EQ(panel->SizeDelta(), (Vector2{300, 60}));
  EXPECT_EQ(unfolding->Hide(false, {}), 0);
  EXPECT_FALSE(unfolding->IsVisible());
}

}  // namespace
