/*
 * Puts single widgets on an otherwise empty screen, works them by taps, the back key or direct
 * calls, and lets game time run between the steps. The fixture starts the game first, then makes
 * the canvas that Make fills. Many of the waits are chosen around a limit, such as the half second
 * in which a tapped button takes no second tap, so a changed duration in a widget usually means
 * changed numbers here.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "core/helpers/QivTween.h"
#include "engine/assets/Bundle.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Toggle.h"
#include "engine/world/Scenes.h"
#include "engine/world/Time.h"
#include "services/rating/LocalRatingPrompt.h"
#include "ui/buttons/QivEscapeButton.h"
#include "ui/buttons/ReadyButtons.h"
#include "ui/panels/FrostOverlay.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/panels/QivToast.h"
#include "ui/texts/QivText.h"
#include "ui/toggles/CustomToggle.h"
#include "ui/toggles/ObjectStates.h"
#include "ui/toggles/QivToggle.h"

namespace {

constexpr int interfaceScene = 1;

// Widgets as screens use them, tapped with a finger.
class ControlsTest : public testing::Test {
 protected:
  // The game is a member and is therefore running before this body creates the first object in it.
  ControlsTest() : game({.firstScene = interfaceScene, .prepare = MakeManagers}) {
    canvas = GameObject::Create("Screen");
    canvas->Add<Canvas>();
  }
  // Handed to the driver as its prepare step. The results are dropped, because asking for the two
  // managers is the whole purpose.
  static void MakeManagers() {
    QivUpdateManager::Instance();
    QivTween::Instance();
  }
  // Builds a control of type Widget and returns the component T that is under test. The image
  // gives a tap something to hit, and Widget is added before T so that T finds it in place. Two
  // widgets at y 100 and -100 are 80 high and so stay 120 apart.
  template <class Widget, class T>
  T* Make(const std::string& name, float y) {
    auto* object = GameObject::Create(name, canvas);
    object->Add<Image>();
    object->SetSize({200, 80});
    object->SetAnchoredPosition({0, y});
    object->Add<Widget>();
    return object->Add<T>();
  }
  Driver game;
  GameObject* canvas;
};

// Counts purchases through the half second of rest after a tap. The handler is added twice, so one
// click counts 2 until one of the two is removed.
TEST_F(ControlsTest, ASecondTapWithinHalfASecondBuysNothing) {
  auto* buy = Make<Button, QivButtonInteractable>("Buy", 0);
  int bought = 0;
  const Action<> pay([&] { bought++; });
  buy->AddOnClick(pay);
  buy->AddOnClick(pay);
  // An empty action is accepted and must not break the click that follows.
  buy->AddOnClick(nullptr);
  // With game time standing still, the rest after a tap has to run on real time, or the button
  // would stay locked in a paused game.
  Time::SetScale(0);
  game.Tap("Buy");
  EXPECT_EQ(bought, 2);
  EXPECT_FALSE(game.CanTap("Buy"));
  // A click fired by code passes the lock that stops fingers: 2 becomes 4.
  buy->FireClick();
  EXPECT_EQ(bought, 4);
  game.Run(0.55);
  // Removes one of the two equal handlers, so the next tap adds 1 and gives 5.
  buy->RemoveOnClick(pay);
  game.Tap("Buy");
  EXPECT_EQ(bought, 5);
  // Shown again, it takes taps at once.
  buy->gameObject->SetActive(false);
  buy->gameObject->SetActive(true);
  game.Tap("Buy");
  EXPECT_EQ(bought, 6);
}

// The click hides the button before its own listeners may have run and while its rest has just
// begun. Neither may cost a click, now or later.
TEST_F(ControlsTest, AButtonThatHidesItselfIsHeardAndTakesTapsWhenItIsShownAgain) {
  auto* send = Make<Button, QivButtonInteractable>("Send", 0);
  int heard = 0;
  send->AddOnClick([&] { heard++; });
  const auto* setActive = engine::TypeInfo::Find(typeid(GameObject))->FindOperation("SetActive");
  // Binds SetActive(false) to the click as data: a target, an operation found by name, and its
  // argument.
  send->button->onClick.bound = {
      {.target = send->gameObject, .operation = setActive, .argument = std::make_shared<bool>(false)}};
  // No time passes between the two rounds, so the second tap fails if hiding leaves the lock of
  // the first in place.
  for (const int taps : {1, 2}) {
    game.Tap("Send");
    EXPECT_EQ(heard, taps);
    EXPECT_FALSE(send->gameObject->IsActive());
    send->gameObject->SetActive(true);
  }
}

// Follows the counts of two back buttons through three presses of the key: the newer one takes the
// first, nobody the second, the older one the third.
TEST_F(ControlsTest, TheBackKeyTapsTheNewestBackButtonThatTakesTaps) {
  int first = 0, second = 0;
  Make<Button, QivEscapeButton>("First", 100)->AddOnClick([&] { first++; });
  auto* newest = Make<Button, QivEscapeButton>("Second", -100);
  newest->AddOnClick([&] { second++; });
  // The waits of 0.7 seconds are longer than the rest after a tap, so a press that has no effect
  // is not due to that.
  game.Run(0.7);
  game.PressBack();
  game.Run(0.7);
  newest->SetInteractable(false);
  game.PressBack();
  // A newest button that is shown but takes no taps still holds the key back from the older one,
  // so the counts stay at 0 and 1.
  EXPECT_EQ(std::pair(first, second), std::pair(0, 1));
  // Once it is hidden, the key goes to the older button.
  newest->gameObject->SetActive(false);
  game.Run(0.7);
  game.PressBack();
  EXPECT_EQ(std::pair(first, second), std::pair(1, 1));
}

// Checks that a click on the twin reaches its target, at once or after a delay, and that a target
// which is switched off stays untouched.
TEST_F(ControlsTest, AButtonTapsAnotherOneUnlessThatIsOff) {
  int taps = 0;
  auto* target = Make<Button, QivButtonInteractable>("Target", 100);
  target->AddOnClick([&] { taps++; });
  auto* twin = Make<Button, DuplicateButton>("Twin", -100);
  twin->dupButton = target;
  twin->addDelay = true;
  game.Tap("Twin");
  EXPECT_EQ(taps, 0);
  game.Run(0.6);
  EXPECT_EQ(taps, 1);
  // Gives both buttons time to take taps again, so that the switched-off target is the one reason
  // for the count to stay at 1.
  game.Run(0.6);
  target->SetInteractable(false);
  twin->addDelay = false;
  game.Tap("Twin");
  EXPECT_EQ(taps, 1);
}

TEST_F(ControlsTest, TheRatingButtonGoesWhenThePlayerWasAsked) {
  auto* rate = Make<Button, RateMeButton>("Rate", 0);
  rate->showNativePopup = true;
  // The local prompt keeps a list of the calls it receives, which shows where a tap has led.
  const auto prompt = Service<RatingPrompt>::As<LocalRatingPrompt>();
  game.Tap("Rate");
  EXPECT_EQ(prompt->Calls().back().name, "OpenDialog");
  game.Run(0.6);
  // Without a dialog of the system, the same button has to open the store page.
  prompt->hasDialog = false;
  game.Tap("Rate");
  EXPECT_EQ(prompt->Calls().back().name, "OpenStorePage");
  // The player has been asked by now, so a button made afterwards removes itself within a step.
  // The Ref turns empty when its object is destroyed.
  const Ref<GameObject> copy = GameObject::Copy(*rate->gameObject, canvas);
  game.Step();
  EXPECT_FALSE(copy);
}

TEST_F(ControlsTest, APopupClosesByItsButtonAndByTheBackKey) {
  const Ref<GameObject> popup = GameObject::Copy(*Bundle::Open("widgets")->Get<GameObject>("Popup"), canvas);
  // The second round also shows that a popup can be opened again after it was closed.
  for (const bool byKey : {false, true}) {
    popup->Get<PlaneTweener>()->Show();
    game.Run(0.7);
    byKey ? game.PressBack() : game.Tap("Panel/Close");
    game.Run(0.4);
    EXPECT_FALSE(popup->IsActive());
    // The overlay behind the popup must go with it, or it would stay on the screen without a
    // popup.
    EXPECT_FALSE(FrostOverlay::Instance()->gameObject->IsActive());
  }
}

// The toggle is worked once by a finger and once by code, and its two objects must follow both
// ways.
TEST_F(ControlsTest, TogglesShowTheirStateAndTellOnce) {
  auto* looks = Make<Toggle, QivToggle>("Music", 100);
  looks->onObj = GameObject::Create("On", canvas);
  looks->offObj = GameObject::Create("Off", canvas);
  game.Tap("Music");
  EXPECT_TRUE(looks->onObj->IsActive());
  EXPECT_FALSE(looks->offObj->IsActive());
  looks->Toggle();
  EXPECT_FALSE(looks->myToggle->IsOn());
  EXPECT_TRUE(looks->offObj->IsActive());

  auto* custom = Make<Toggle, CustomToggle>("Custom", -100);
  custom->OnGroup = GameObject::Create("On", canvas);
  std::vector<bool> told;
  custom->toggleDelegate.Add([&](bool on) { told.push_back(on); });
  custom->Toggle();
  // The second false asks for silence: the look changes, but the delegate hears nothing. The list
  // therefore holds just the true from Toggle().
  custom->SetToggle(false, false);
  EXPECT_FALSE(custom->OnGroup->IsActive());
  EXPECT_EQ(told, std::vector<bool>{true});
}

// Runs the same delay once on a tween and once without, then turns to objects that end themselves.
TEST_F(ControlsTest, ObjectsAppearAndVanishAfterTheirTime) {
  const Ref<GameObject> late = GameObject::Create("Late", canvas);
  for (const bool byTween : {true, false}) {
    auto* owner = GameObject::Create("Owner", canvas);
    // The owner is hidden while its component is set up, so that the delay and the list are in
    // place when it is first enabled.
    owner->SetActive(false);
    auto* delayed = owner->Add<DelayedEnable>();
    delayed->delay = 0.5f;
    delayed->useTweenTimer = byTween;
    delayed->toEnable = {late};
    owner->SetActive(true);
    // In the second round the object is still shown from the first, so enabling the owner has to
    // hide it before the wait begins.
    EXPECT_FALSE(late->IsActive());
    game.Run(0.3);
    // Hidden after 0.3 of 0.5 seconds. The next 0.3 pass the old end at 0.5, and nothing may
    // appear: hiding the owner cancels the wait.
    owner->SetActive(false);
    game.Run(0.3);
    EXPECT_FALSE(late->IsActive());
    // The wait starts again from zero, so 0.55 seconds are needed and the 0.3 from before do not
    // count.
    owner->SetActive(true);
    game.Run(0.55);
    EXPECT_TRUE(late->IsActive());
  }
  const Ref<GameObject> spark = GameObject::Create("Spark");
  spark->Add<SelfDestroy>()->Initialize(0.5f, SelfDestroy::KillType::DEACTIVATE);
  game.Run(0.6);
  EXPECT_FALSE(spark->IsActive());
  spark->SetActive(true);
  // Showing it again restarts the countdown: 0.4 of 0.5 seconds leave it visible.
  game.Run(0.4);
  EXPECT_TRUE(spark->IsActive());
  // The countdown under way ends during the next run, yet the object must still be there to be
  // shown again. The new kind thus takes hold with the countdown after it, which destroys the
  // object.
  spark->Get<SelfDestroy>()->killType = SelfDestroy::KillType::DESTROY;
  game.Run(0.2);
  spark->SetActive(true);
  game.Run(0.6);
  EXPECT_FALSE(spark);
}

// Checks the queue by time since the first call: at 0.3 and 1.2 seconds the first text stands, at
// 1.8 the second, and at 3.4 the strip is gone. Game time stands still, so toasts have to run on
// real time.
TEST_F(ControlsTest, ToastsComeOneAfterTheOther) {
  const auto toast = QivToast::Instance();
  const auto strip = toast->canvasGroup->gameObject;
  Time::SetScale(0);
  // An empty text takes no place in the queue; otherwise "first" would not be the one shown at 0.3
  // seconds.
  toast->Show("");
  toast->Show("first", 1);
  toast->Show("second", 1);
  // Showing begins with a later frame, not within the call.
  EXPECT_FALSE(toast->IsVisible());
  game.Run(0.3);
  EXPECT_TRUE(strip->IsActiveInTree());
  EXPECT_EQ(toast->textUI->Get(), "first");
  game.Run(0.9);
  EXPECT_EQ(toast->textUI->Get(), "first");
  game.Run(0.6);
  EXPECT_EQ(toast->textUI->Get(), "second");
  game.Run(1.6);
  EXPECT_FALSE(toast->IsVisible());
  EXPECT_FALSE(strip->IsActive());
}

}  // namespace
