/*
 * Checks how a canvas takes its size from the picture and how widgets get places in the world in
 * front of the camera. Start has to run first in a test, since it opens the app and sets the
 * camera and canvas pointers. The picture is 10 world units high, so with 1280 canvas units of
 * height one of them is 1/128 of a world unit.
 */
#include "engine/ui/Canvas.h"

#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/picture/Camera.h"

namespace {

// The tolerance is about a quarter of a canvas unit when the canvas is 1280 units high.
void ExpectNear(Vector3 is, Vector3 wanted) {
  EXPECT_LT(Distance(is, wanted), 0.002f) << is.x << ", " << is.y << ", " << is.z;
}

class CanvasTest : public testing::Test {
 protected:
  void Start(int width, int height) {
    AppOptions options;
    options.width = width;
    options.height = height;
    App::Start(options);
    camera = GameObject::Create("Camera")->Add<Camera>();
    camera->gameObject->tag = "MainCamera";
    camera->gameObject->SetPosition({0, 0, -10});
    canvas = GameObject::Create("Canvas")->Add<Canvas>();
  }
  GameObject* Widget(GameObject* parent, Vector2 size) {
    GameObject* widget = GameObject::Create("Widget", parent);
    widget->SetSize(size);
    return widget;
  }
  void TearDown() override { App::Quit(); }

  Camera* camera;
  Canvas* canvas;
};

TEST_F(CanvasTest, FillsThePictureOfItsCamera) {
  const struct {
    int width, height;
    float match;
    Vector2 size;
  } cases[] = {{720, 1280, 0, {720, 1280}},
               {1440, 2560, 0, {720, 1280}},
               {720, 1680, 0, {720, 1680}},
               {960, 1280, 0, {720, 960}},
               {960, 1280, 1, {960, 1280}}};
  // Match 0 holds the width at 720, match 1 the height at 1280. For 960 by 1280, match 0 scales by
  // 960 / 720, which leaves 960 units of height.
  for (const auto& one : cases) {
    Start(one.width, one.height);
    canvas->match = one.match;
    const Vector2 size = canvas->gameObject->Size();
    EXPECT_NEAR(size.x, one.size.x, 0.01);
    EXPECT_NEAR(size.y, one.size.y, 0.01);
    Vector3 corners[4];
    canvas->gameObject->WorldCorners(corners);
    ExpectNear(corners[2], {5.0f * one.width / one.height, 5, -5});
    App::Quit();
  }
  // The loop has quit its last app, so this one is there for TearDown to quit.
  Start(720, 1280);
}

TEST_F(CanvasTest, WidgetsHavePlacesInTheWorldAndMoveWithTheCamera) {
  Start(720, 1280);
  GameObject* corner = Widget(canvas->gameObject, {100, 50});
  corner->SetAnchors({1, 1}, {1, 1});
  corner->SetPivot({1, 1});
  corner->SetAnchoredPosition({-36, 0});
  // The right edge is 360 units from the middle; 360 - 36 = 324, and 324 / 128 = 2.53125.
  ExpectNear(corner->Position(), {2.53125f, 5, -5});
  camera->gameObject->SetPosition({1, 20, -10});
  ExpectNear(corner->Position(), {3.53125f, 25, -5});

  GameObject* flying = GameObject::Create("Flying");
  flying->SetPosition(corner->Position());
  // Without Keep::Local the world position stays, and the local one is worked out from it.
  flying->SetParent(canvas->gameObject);
  ExpectNear(flying->Position(), corner->Position());
  ExpectNear(flying->LocalPosition(), {324, 640, 0});
}

TEST_F(CanvasTest, ABranchBecomesPartOfTheCanvasItIsPutInto) {
  Start(720, 1280);
  Canvas* popup = GameObject::Create("Popup")->Add<Canvas>();
  popup->gameObject->SetSize({300, 200});
  // A root canvas has the size of the picture, but the size set above is remembered and applies
  // once it has a parent.
  EXPECT_EQ(popup->gameObject->Size(), (Vector2{720, 1280}));
  popup->gameObject->SetParent(canvas->gameObject, Keep::Local);
  EXPECT_FALSE(popup->IsRoot());
  EXPECT_EQ(popup->gameObject->Size(), (Vector2{300, 200}));
  popup->gameObject->SetParent(nullptr, Keep::Local);
  EXPECT_EQ(popup->gameObject->Size(), (Vector2{720, 1280}));
}

}  // namespace
