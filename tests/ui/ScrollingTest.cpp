/*
 * Checks scrolling by touch, nested lists, a list of reused rows and the stacking of screens. A
 * Driver opens the scrolling scene; tests then send touches through game.Drag, or through Touches
 * with a step after each report when the timing matters. TouchScroller turns these into a position
 * and a velocity that outlasts the touch. The list and screen tests build their own canvases and
 * compare positions, rows or orders before and after an action.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "engine/input/Touches.h"
#include "engine/picture/Camera.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "ui/panels/QivBlockableCanvas.h"
#include "ui/scrolling/QivScrollRect.h"
#include "ui/scrolling/ScrollableItemsManager.h"
#include "ui/scrolling/TouchScroller.h"
#include "ui/texts/QivText.h"

namespace {

constexpr int scrollingScene = 1;

class ScrollingTest : public testing::Test {
 protected:
  // The game member is constructed before this body runs, so Camera::Main() has a scene to come
  // from.
  ScrollingTest() : game({.firstScene = scrollingScene}) { Camera::Main()->orthographicSize = 6.4f; }
  Driver game;
};

TEST_F(ScrollingTest, AFlingRunsOnAndTurnsRoundAtTheEndOfTheMap) {
  auto* map = GameObject::Create("Map")->Add<TouchScroller>();
  // Moving the finger down by 400 raises scrollPosition.y by about 400. That is some 2000 a
  // second, so the fling has plenty of speed left when the finger lifts.
  game.Drag(Vector2(300, 800), Vector2(300, 400), 0.2);
  const float dragged = map->scrollPosition.y;
  EXPECT_NEAR(dragged, 400, 40);
  EXPECT_GT(map->ScrollVelocity().y, 500);
  game.Run(0.1);
  EXPECT_GT(map->scrollPosition.y, dragged + 50);

  // The owner lets it go no further.
  const Vector2 end = map->scrollPosition;
  // Plays the owner, who puts the map back at its end after each step while it still pushes on.
  // The loop stops as soon as the velocity has turned, before another step could slow it, which is
  // why the exact -maxFlipVelocity can be compared.
  for (int i = 0; i < 3 && map->ScrollVelocity().y > 0; i++) {
    game.Step();
    if (map->ScrollVelocity().y > 0) map->UpdatePosition(end);
  }
  EXPECT_EQ(map->ScrollVelocity().y, -map->maxFlipVelocity);
  game.Run(5);
  EXPECT_EQ(map->ScrollVelocity(), Vector2());
}

TEST_F(ScrollingTest, ARestingFingerFlingsNothingAndPopupsHoldTheMap) {
  auto* map = GameObject::Create("Map")->Add<TouchScroller>();
  Touches::Press({300, 800});
  game.Step();
  Touches::Move({300, 600});
  // Three steps without movement use up the speed of the move, so the release leaves the position
  // at exactly 200.
  game.Step(3);
  Touches::Release();
  game.Step(3);
  EXPECT_EQ(map->scrollPosition, Vector2(0, 200));

  auto* popup = GameObject::Create("Popup");
  // While the popup is active the map ignores the drag; deactivating the popup is enough to enable
  // the map again.
  popup->Add<DisableTouchScroller>();
  game.Step();
  game.Drag(Vector2(300, 800), Vector2(300, 400), 0.2);
  EXPECT_EQ(map->scrollPosition, Vector2(0, 200));
  popup->SetActive(false);
  EXPECT_TRUE(map->IsEnabled());
  map->height = 0.5f;  // the upper half
  // From y 500 to 300 the finger stays below the upper half, so the map must not follow.
  game.Drag(Vector2(300, 500), Vector2(300, 300), 0.2);
  EXPECT_EQ(map->scrollPosition, Vector2(0, 200));
}

TEST_F(ScrollingTest, AFlickIsAsFastAsTheFingerHoweverItsReportsFall) {
  // The finger averages about 24 a step, or 1440 a second at 60 steps. Speed taken from the last
  // step alone would fail: a way of 6 gives 360 a second, 48 gives 2880 and 0 gives none.
  const struct {
    std::vector<float> ways;  // of the finger, in each step until it leaves
    const char* reports;
  } cases[] = {{{24, 24, 24, 24, 24}, "one in each step"},
               {{24, 24, 24, 24, 6}, "the last one soon after the one before"},
               {{24, 24, 0, 48, 24, 0}, "two in a step, none in the last"},
               {{48, 0, 48, 0, 48, 0}, "one in two steps"}};
  for (const auto& [ways, reports] : cases) {
    auto* map = GameObject::Create("Map")->Add<TouchScroller>();
    Vector2 finger{300, 800};
    Touches::Press(finger);
    game.Step();
    for (const float way : ways) {
      finger.y -= way;
      // A way of 0 sends no report at all, yet the step still passes, so time goes on without news
      // of the finger.
      if (way > 0) Touches::Move(finger);
      game.Step();
    }
    Touches::Release();
    game.Step();
    EXPECT_NEAR(map->ScrollVelocity().y, 24 * 60, 400) << reports;
    // The old map has to be gone before the next case presses, or two scrollers would share the
    // touches.
    map->gameObject->Destroy();
    game.Step();
  }
}

TEST_F(ScrollingTest, AnInnerListLeavesDragsAcrossToTheOuterOne) {
  auto* canvas = GameObject::Create("Canvas");
  canvas->Add<Canvas>();
  // Makes a list with an image and a larger content object inside it, and returns both. The
  // scrolling component is left to the caller because the two lists use different ones.
  const auto makeList = [](GameObject* parent, const char* name, Vector2 size, Vector2 contentSize) {
    auto* list = GameObject::Create(name, parent);
    list->Add<Image>();
    list->SetSize(size);
    auto* content = GameObject::Create("Content", list);
    content->MakeRect();
    content->SetSize(contentSize);
    return std::pair(list, content);
  };
  const auto [pages, row] = makeList(canvas, "Pages", {600, 600}, {1800, 600});
  auto* outer = pages->Add<ScrollView>();
  outer->content = row;
  outer->horizontal = true;
  outer->vertical = false;
  const auto [rows, column] = makeList(row, "Rows", {500, 500}, {500, 1500});
  auto* inner = rows->Add<QivScrollRect>();
  inner->content = column;
  // Parent is where the inner list passes drags that run across its own direction.
  inner->Parent = outer;
  game.Drag(Vector2(360, 640), Vector2(260, 640), 0.2);
  EXPECT_LT(row->AnchoredPosition().x, -50);
  EXPECT_EQ(column->AnchoredPosition(), Vector2());
  const float x = row->AnchoredPosition().x;
  game.Drag(Vector2(300, 640), Vector2(300, 740), 0.2);
  EXPECT_GT(column->AnchoredPosition().y, 50);
  // The row may still be gliding to the left from the first drag, so it is allowed to go further
  // but not to come back.
  EXPECT_LE(row->AnchoredPosition().x, x);
}

TEST_F(ScrollingTest, ListsKeepTheirRowsAndBeginAtTheTop) {
  auto* canvas = GameObject::Create("Canvas");
  canvas->Add<Canvas>();
  auto* list = GameObject::Create("List", canvas);
  // The list is kept inactive until the row, content and template are connected. Once enabled, the
  // manager hides the template row and works with copies of it.
  list->SetActive(false);
  list->MakeRect();
  list->SetSize({400, 300});
  auto* content = GameObject::Create("Content", list);
  content->MakeRect();
  content->SetSize({400, 900});
  auto* row = GameObject::Create("Row", content);
  row->Add<Text>();
  // The right side of an assignment is evaluated first, so QivText is added before
  // ScrollableItemUI.
  row->Add<ScrollableItemUI>()->txt = row->Add<QivText>();
  list->Add<ScrollView>()->content = content;
  auto* manager = list->Add<ScrollableItemsManager>();
  manager->itemTemplate = row->Get<ScrollableItemUI>();
  list->SetActive(true);
  EXPECT_FALSE(row->IsActive());
  manager->Show({{.text = "one"}, {.text = "two"}});
  // A shorter list overwrites rows from the front and removes none: "three" replaces "one", while
  // "two" stays in place and visible.
  manager->Show({{.text = "three"}});
  ASSERT_EQ(manager->spawnedItems.Count(), 2);
  EXPECT_EQ(manager->spawnedItems[0]->txt->Get(), "three");
  EXPECT_EQ(manager->spawnedItems[1]->txt->Get(), "two");
  EXPECT_TRUE(manager->spawnedItems[1]->gameObject->IsActive());
  EXPECT_EQ(manager->myScrollBar->VerticalPosition(), 1);
}

TEST_F(ScrollingTest, TheNewestScreenTakesTheTouchesUntilItHides) {
  const auto make = [](int order) {
    auto* screen = GameObject::Create("Screen");
    screen->Add<Canvas>()->order = order;
    return screen->Add<QivBlockableCanvas>();
  };
  const auto canvas = [](const QivBlockableCanvas* screen) { return screen->gameObject->Get<Canvas>(); };
  // The names follow the order of showing, not the canvas orders: lower starts with 3 and upper
  // with 1, so Show has to raise upper past it.
  auto *lower = make(3), *upper = make(1);
  lower->Show();
  upper->Show();
  EXPECT_FALSE(canvas(lower)->catchesTouches);
  EXPECT_GT(canvas(upper)->order, canvas(lower)->order);
  EXPECT_GT(SortingLayers::PlaceOf(canvas(upper)->sortingLayer), SortingLayers::PlaceOf("UI"));
  lower->Show();
  EXPECT_GT(canvas(lower)->order, canvas(upper)->order);
  // Hiding gives back the order the canvas had before it was first shown, and the touches go to
  // the screen that remains.
  lower->Hide();
  EXPECT_EQ(canvas(lower)->order, 3);
  EXPECT_TRUE(canvas(upper)->catchesTouches);
}

}  // namespace
