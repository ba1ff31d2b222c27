/*
 * Plays made-up fingers to the engine and checks which touches, events, taps and scrolls come of
 * them. Press, Move and Release only line up what a finger does; App::Step then lets it happen,
 * one phase at a time, so a test has to step before it looks. Handlers report through Tell into
 * one string of the fixture, and Told hands that string over and empties it, so each check sees
 * just what came since the last. The scroll tests build a masked list with ten buttons on top of
 * the same fixture.
 */
#include "engine/input/Touches.h"

#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/picture/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Mask.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"

namespace {

// Belongs to the running fixture. It is null outside a test, and Tell then drops what it is given.
std::string* touchStory;

void Tell(const std::string& what) {
  if (touchStory) *touchStory += what + " ";
}

// Writes down what the finger does to it.
class Puppet : public Component,
               public PressHandler,
               public ClickHandler,
               public HoverHandler,
               public DragHandler,
               public DropHandler {
 public:
  static void Describe(Members<Puppet>& members);
  void OnPointerDown(PointerEvent&) override { Say("down"); }
  void OnPointerUp(PointerEvent&) override { Say("up"); }
  void OnPointerClick(PointerEvent&) override { Say("click"); }
  void OnPointerEnter(PointerEvent&) override { Say("enter"); }
  void OnPointerExit(PointerEvent&) override { Say("exit"); }
  void OnBeginDrag(PointerEvent&) override { Say("begin"); }
  void OnDrag(PointerEvent&) override { Say("drag"); }
  void OnEndDrag(PointerEvent&) override { Say("end"); }
  // The event goes to the one that receives, so a thing dropped on the box is told as
  // "box:gets-thing".
  void OnDrop(PointerEvent& event) override { Say("gets-" + event.dragged->Name()); }

 private:
  void Say(const std::string& what) { Tell(gameObject->Name() + ":" + what); }
};

COMPONENT(Puppet, Component) {}

class TouchTest : public testing::Test {
 protected:
  void SetUp() override {
    touchStory = &told;
    App::Start({});
    auto* camera = GameObject::Create("Camera")->Add<Camera>();
    camera->gameObject->tag = "MainCamera";
    camera->gameObject->SetPosition({0, 0, -10});
    canvas = GameObject::Create("Canvas")->Add<Canvas>()->gameObject;
  }
  void TearDown() override {
    // Comes before Quit, so nothing that objects do while the engine shuts down is written into
    // the story.
    touchStory = nullptr;
    App::Quit();
  }
  // A picture whose lower left corner is at these pixels.
  GameObject* Picture(const std::string& name, Rect place, GameObject* parent = nullptr) {
    GameObject* made = GameObject::Create(name, parent ? parent : canvas);
    // With anchors and pivot in the lower left corner, a place counts from that corner of the
    // parent. A child at 0, 0 of a picture at 100, 100 is therefore at 100, 100 on the screen.
    made->SetAnchors({0, 0}, {0, 0});
    made->SetPivot({0, 0});
    made->SetAnchoredPosition({place.x, place.y});
    made->SetSize(place.Size());
    made->Add<Image>();
    return made;
  }
  // A press and its release never share a step, so it takes two until the whole tap has been told.
  void Tap(Vector2 at) {
    Touches::Press(at);
    Touches::Release();
    App::Step();
    App::Step();
  }
  std::string Told() { return std::exchange(told, ""); }

  std::string told;
  GameObject* canvas;
};

TEST_F(TouchTest, EachPhaseLastsAStep) {
  std::string phases;
  const auto step = [&] {
    App::Step();
    for (const Touch& touch : Touches::All()) phases += EnumName(touch.phase) + std::to_string(touch.index) + " ";
    phases += "| ";
  };
  // All five calls are made before the first step. The two moves are merged into one, while the
  // second press waits until the first finger has ended, which gives Began, Moved, Ended, Began
  // and, with nothing left to do, Stationary.
  Touches::Press({10, 10});
  Touches::Move({15, 10});
  Touches::Move({20, 30});
  Touches::Release();
  Touches::Press({50, 50});
  for (int i = 0; i < 5; i++) step();
  EXPECT_EQ(phases, "Began0 | Moved0 | Ended0 | Began0 | Stationary0 | ");
  EXPECT_EQ(Touches::Pointer(), (Vector2{50, 50}));
  phases.clear();
  Touches::Press({1, 1}, 3);
  step();
  // Finger 3 is already down and stays, but finger 5 is not let in any more. Release without a
  // number means finger 0.
  Touches::SetMultiTouch(false);
  Touches::Press({1, 1}, 5);
  Touches::Release();
  step();
  // Cancelling has a phase of its own that lasts one step like the others; after it no touch is
  // left.
  Touches::Cancel();
  step();
  step();
  EXPECT_EQ(phases, "Stationary0 Began3 | Ended0 Stationary3 | Cancelled3 | | ");
}

TEST_F(TouchTest, ATapReachesOnlyTheTopmostWidgetThatCatchesIt) {
  GameObject* low = Picture("low", {0, 0, 200, 200});
  low->Add<Puppet>();
  GameObject* high = Picture("high", {100, 100, 200, 200});
  high->Add<Puppet>();
  // It covers 100 to 150 on the screen, so the tap at 120 meets it first. Having no handlers, it
  // leaves the events to its parent.
  GameObject* label = Picture("label", {0, 0, 50, 50}, high);
  Tap({50, 50});
  EXPECT_EQ(Told(), "low:enter low:down low:up low:click low:exit ");
  Tap({120, 120});
  EXPECT_EQ(Told(), "high:enter high:down high:up high:click high:exit ");
  Tap({400, 400});
  EXPECT_EQ(Told(), "");

  // Gives the picture that is hit and not the one that handles the events, so the label shows up
  // here.
  const auto reached = [&] { return Pointer::ObjectAt({120, 120})->Name(); };
  EXPECT_EQ(reached(), "label");
  label->Get<Image>()->catchesTouches = false;
  EXPECT_EQ(reached(), "high");
  high->Add<CanvasGroup>()->blocksRaycasts = false;
  EXPECT_EQ(reached(), "low");
  high->Get<CanvasGroup>()->blocksRaycasts = true;
  high->SetLocalScale(0);
  EXPECT_EQ(reached(), "low");
  high->SetLocalScale(1);
  // The first sibling is drawn before the others and so lies beneath them.
  high->SetFirstSibling();
  EXPECT_EQ(reached(), "low");
  // A canvas with its own order beats the order of siblings, so high is on top again although it
  // is still the first.
  auto* lifted = high->Add<Canvas>();
  lifted->overrideSorting = true;
  lifted->order = 1;
  EXPECT_EQ(reached(), "high");
  lifted->catchesTouches = false;
  EXPECT_EQ(reached(), "low");
}

TEST_F(TouchTest, DraggedThingsAreDroppedOnWhatLiesBelow) {
  Picture("thing", {0, 0, 100, 100})->Add<Puppet>();
  Picture("box", {300, 0, 100, 100})->Add<Puppet>();
  // Two pixels are too few to make a drag of it, so nothing but the press is told.
  Touches::Press({50, 50});
  Touches::Move({52, 50});
  App::Step();
  App::Step();
  EXPECT_EQ(Told(), "thing:enter thing:down ");
  // Now the drag begins, and it belongs to the thing although the finger is already over the box.
  Touches::Move({350, 50});
  App::Step();
  EXPECT_EQ(Told(), "thing:exit box:enter thing:begin thing:drag ");
  // The box gets the thing before the thing hears that its drag has ended.
  Touches::Release();
  App::Step();
  EXPECT_EQ(Told(), "thing:up box:gets-thing thing:end box:exit ");
}

TEST_F(TouchTest, ButtonsListenToGroupsAndToCode) {
  GameObject* object = Picture("button", {0, 0, 100, 100});
  auto* button = object->Add<Button>();
  int taps = 0;
  button->onClick.Add([&] { taps++; });
  Tap({50, 50});
  EXPECT_EQ(taps, 1);
  auto* group = canvas->Add<CanvasGroup>();
  group->interactable = false;
  Tap({50, 50});
  EXPECT_EQ(taps, 1);
  // Raise calls the listeners straight away and does not ask whether the button may be used.
  button->onClick.Raise();
  EXPECT_EQ(taps, 2);
  group->interactable = true;
  button->interactable = false;
  // Unlike Raise, this goes by the rules for a finger, so a button that is switched off stays
  // silent.
  Pointer::Click(object);
  EXPECT_EQ(taps, 2);
  button->interactable = true;
  Pointer::Click(object);
  EXPECT_EQ(taps, 3);
}

TEST_F(TouchTest, AButtonShowsThatItIsPressed) {
  GameObject* object = Picture("button", {0, 0, 100, 100});
  auto* button = object->Add<Button>();
  const auto image = object->Get<Image>();
  button->colors.pressed = {0.5f, 0.5f, 0.5f, 1};
  Touches::Press({50, 50});
  for (int i = 0; i < 10; i++) App::Step();
  EXPECT_EQ(image->tint, button->colors.pressed);
  // The finger is still down, but leaving the button is enough to take the pressed look away.
  Touches::Move({500, 50});
  for (int i = 0; i < 10; i++) App::Step();
  EXPECT_EQ(image->tint, Color());
  // The button works on the tint alone and leaves the picture's own colour as it was.
  EXPECT_EQ(image->color, Color());
}

TEST_F(TouchTest, AnEventTriggerWorksBesideAButton) {
  GameObject* object = Picture("button", {0, 0, 100, 100});
  object->Add<Button>()->onClick.Add([&] {
    Tell("tapped");
    // Switches the object off in the middle of its own click. The trigger beside the button must
    // still get its turn.
    object->SetActive(false);
  });
  auto* trigger = object->Add<EventTrigger>();
  trigger->onPointerDown.Add([] { Tell("down"); });
  trigger->onPointerUp.Add([] { Tell("up"); });
  trigger->onPointerClick.Add([] { Tell("click"); });
  Tap({50, 50});
  EXPECT_EQ(Told(), "down up tapped click ");
}

TEST_F(TouchTest, ATogglesEventFollowsRealChangesOnly) {
  auto* toggle = Picture("toggle", {0, 0, 100, 100})->Add<Toggle>();
  toggle->graphic = Picture("mark", {0, 0, 10, 10}, toggle->gameObject)->Get<Image>();
  toggle->onValueChanged.Add([&](bool on) {
    Tell(on ? "on" : "off");
    // Sets the value it was just told. If that raised the event again, this would never come to an
    // end.
    toggle->SetIsOn(on);
  });
  Tap({50, 50});
  toggle->SetIsOn(true);
  EXPECT_TRUE(toggle->graphic->IsEnabled());
  toggle->SetIsOnSilently(false);
  toggle->SetIsOn(true);
  // The finger lands on the mark, a child of the toggle, and still switches the toggle.
  Tap({5, 5});
  // The first tap and the last SetIsOn each give "on" and the second tap "off"; setting the same
  // value and the silent change give nothing.
  EXPECT_EQ(Told(), "on on off ");
  EXPECT_FALSE(toggle->graphic->IsEnabled());
}

// A list 400 high shows a content of 1000, which leaves 600 to scroll. The content hangs from the
// top edge, so place 0 shows its beginning and 600 its end.
class ScrollTest : public TouchTest {
 protected:
  void SetUp() override {
    TouchTest::SetUp();
    GameObject* port = Picture("list", {0, 0, 300, 400});
    port->Add<Mask>();
    view = port->Add<ScrollView>();
    GameObject* content = GameObject::Create("content", port);
    content->SetAnchors({0, 1}, {1, 1});
    content->SetPivot({0.5f, 1});
    content->SetSize({300, 1000});
    content->SetAnchoredPosition({0, 0});
    view->content = content;
    for (int i = 0; i < 10; i++) {
      // Unscrolled, the content begins at -600 on the screen. Row 0 thus covers 300 to 390 and row
      // 2 covers 100 to 190, with gaps of 10 between the rows.
      GameObject* row = Picture("row" + std::to_string(i), {0, 900.0f - 100 * static_cast<float>(i), 300, 90}, content);
      row->Add<Button>()->onClick.Add([row] { Tell(row->Name()); });
    }
  }
  // Steps before each move so that no two are merged, and leaves the finger down for the test to
  // release.
  void Drag(std::initializer_list<Vector2> way) {
    Touches::Press(*way.begin());
    for (const Vector2 point : way) {
      App::Step();
      Touches::Move(point);
    }
    App::Step();
  }
  void Steps(int count) {
    for (int i = 0; i < count; i++) App::Step();
  }
  float Place() const { return view->content->AnchoredPosition().y; }

  ScrollView* view;
};

TEST_F(ScrollTest, AFlingRunsOnAndStaysInsideTheEdges) {
  EXPECT_FLOAT_EQ(view->VerticalPosition(), 1);
  Drag({{100, 100}, {100, 120}, {100, 140}, {100, 160}, {100, 180}});
  EXPECT_NEAR(Place(), 60, 0.1);  // what tells a drag from a tap is not made up for
  EXPECT_EQ(Told(), "");
  Touches::Release();
  Steps(2);
  EXPECT_GT(Place(), 65);
  const float early = view->Velocity().y;
  Steps(30);
  EXPECT_LT(view->Velocity().y, early);
  Steps(600);
  // The speed must be exactly zero, so it is not enough for it to keep shrinking.
  EXPECT_EQ(view->Velocity(), Vector2());
  Tap({100, 20});
  EXPECT_NE(Told(), "");

  view->SetVerticalPosition(0);
  EXPECT_NEAR(Place(), 600, 0.01);
  Drag({{100, 100}, {100, 120}, {100, 320}});
  // The finger goes 220 up, of which 20 are lost in telling the drag. Following it fully would
  // lead to 800, but beyond the edge the list gives way less and less than the finger asks.
  EXPECT_GT(Place(), 620);
  EXPECT_LT(Place(), 780);
  Touches::Release();
  Steps(120);
  EXPECT_NEAR(Place(), 600, 0.01);
  EXPECT_NEAR(view->VerticalPosition(), 0, 0.001);
}

TEST_F(ScrollTest, ARestingFingerStopsTheFling) {
  Drag({{100, 100}, {100, 150}, {100, 200}});
  // While the finger rests the speed has to die away, or the release would fling the list with the
  // old one.
  Steps(60);
  Touches::Release();
  App::Step();
  const float place = Place();
  Steps(60);
  EXPECT_NEAR(Place(), place, 1);
}

TEST_F(ScrollTest, ATapMaySlipALittle) {
  Drag({{100, 100}, {100, 108}, {100, 112}});
  Touches::Release();
  App::Step();
  EXPECT_EQ(Place(), 0);
  // A slip of 12 is still a tap, and at 112 the finger has not left row 2.
  EXPECT_EQ(Told(), "row2 ");
}

TEST_F(ScrollTest, AFingerThatStopsTheListTapsNothing) {
  Drag({{100, 100}, {100, 150}, {100, 200}, {100, 250}});
  Touches::Release();
  Steps(5);
  // Above this speed a touch catches the list and taps no row. By the second tap it stands still,
  // so that one counts.
  EXPECT_GT(view->Velocity().y, ScrollView::fastestToTap);
  const float place = Place();
  Tap({100, 200});
  EXPECT_NEAR(Place(), place, 0.01f);
  EXPECT_EQ(Told(), "");
  Tap({100, 200});
  EXPECT_NE(Told(), "");
}

TEST_F(ScrollTest, RowsOutsideTheMaskCannotBeTouched) {
  EXPECT_EQ(Pointer::ObjectAt({100, 310})->Name(), "row0");
  // Row 0 now covers 450 to 540 and would lie under the finger at 460, but the mask ends at 400.
  view->content->SetAnchoredPosition({0, 150});
  EXPECT_FALSE(Pointer::ObjectAt({100, 460}));
}

}  // namespace
