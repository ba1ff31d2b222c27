/*
 * Checks that layout components fit screens of many shapes, and that widgets are measured, framed
 * and dragged correctly. The first test restarts the app for each shape in a table, builds a
 * camera and canvas, and compares what the components set with that row. The other tests share a
 * fixture with a running Driver, a tagged camera and a canvas, to which Widget adds images. Their
 * layout changes are read after a game.Step, since borders and aspect ratios are not expected to
 * be up to date before it.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "engine/picture/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "ui/dragging/DragGameObj.h"
#include "ui/dragging/DropGameObj.h"
#include "ui/placement/RectTransformExtensions.h"
#include "ui/placement/ScreenPlaces.h"
#include "ui/placement/SetBorder.h"
#include "ui/screens/AspectRatios.h"
#include "ui/screens/CameraOrthoSizeCtrl.h"
#include "ui/screens/CanvasWorldUtility.h"
#include "ui/screens/Resolution.h"
#include "ui/screens/SetCanvasSetting.h"
#include "ui/screens/ViewPortRectManager.h"

namespace {

// One screen size and what it should lead to: the canvas match, the inset at top and bottom, the y
// of the positioned widget and of the squirrel, and the camera's viewport in fractions of the
// screen.
struct Shape {
  int width, height;
  float match, inset, position, squirrel;
  Rect viewport;
};

// A component that sets itself up whenever it is enabled.
template <class T, class Prepare>
T* Enable(GameObject* parent, Prepare prepare) {
  auto* object = GameObject::Create("object", parent);
  // The object stays inactive until prepare has filled in the fields, so the component finds them
  // set when it is enabled. Adding it to an active object would let it run with its defaults.
  object->SetActive(false);
  object->MakeRect();
  auto* made = object->Add<T>();
  prepare(*made);
  object->SetActive(true);
  return made;
}

TEST(ScreenFittingTest, ScreensOfAllShapesAreFilled) {
  // Between 4:3 and 16:9 the position is interpolated by aspect: 1620 / 1080 = 1.5 lies 0.375 of
  // the way from 1.333 to 1.778, which gives 10 + 0.375 * 10 = 13.75. The last two shapes are too
  // tall and too wide, so the viewport leaves equal bars: 0.032 + 0.936 + 0.032 = 1, and 0.145 +
  // 0.71 + 0.145 = 1.
  const Shape shapes[] = {
      {1080, 1440, 1, 0, 10, -0.28f, {0, 0, 1, 1}},           {1080, 1620, 0.5f, 0, 13.75f, -0.39f, {0, 0, 1, 1}},
      {1080, 1920, 0.5f, 0, 20, -0.5f, {0, 0, 1, 1}},         {1080, 2340, 0, 40, 20, -0.5f, {0, 0, 1, 1}},
      {1080, 2700, 0, 40, 20, -0.5f, {0, 0.032f, 1, 0.936f}}, {1300, 1200, 1, 0, 10, -0.28f, {0.145f, 0, 0.71f, 1}},
  };
  for (const Shape& shape : shapes) {
    // The screen size is fixed at the start, so every shape needs an app of its own. The checks in
    // this loop are EXPECTs because an ASSERT would return before App::Quit.
    App::Start({.width = shape.width, .height = shape.height, .handDriven = true});
    SCOPED_TRACE(std::to_string(shape.width) + " x " + std::to_string(shape.height));
    auto* camera = GameObject::Create("camera")->Add<Camera>();
    camera->gameObject->tag = "MainCamera";
    auto* canvas = GameObject::Create("Canvas");
    // Two of the shapes expect this same 0.5; the others show that SetCanvasSetting replaces it
    // with 0 or 1.
    canvas->Add<Canvas>()->match = 0.5f;
    canvas->Add<SetCanvasSetting>();
    EXPECT_EQ(canvas->Get<Canvas>()->match, shape.match);

    const auto* positioner = Enable<ResolutionPositioner>(canvas, [](ResolutionPositioner& made) {
      made.ipadPos = {0, 10};
      made.iphonePos = {0, 20};
    });
    EXPECT_NEAR(positioner->gameObject->AnchoredPosition().y, shape.position, 0.01);
    // The container fills its parent first, so its offsets are the inset itself: the lower edge
    // moves up by 40 and the upper one down by 40 on the tall phones.
    const auto* container = Enable<iPhoneXContainer>(canvas, [](auto& made) { made.gameObject->StretchToParent(); });
    EXPECT_EQ(container->gameObject->OffsetMin(), (Vector2{0, shape.inset}));
    EXPECT_EQ(container->gameObject->OffsetMax(), (Vector2{0, -shape.inset}));
    const auto* squirrel = Enable<SetSquirrelPositionOffset>(nullptr, [](auto&) {});
    EXPECT_NEAR(squirrel->gameObject->LocalPosition().y, shape.squirrel, 0.001);

    ViewPortRectManager::Instance()->SetCameraViewport();
    EXPECT_NEAR(camera->viewport.x, shape.viewport.x, 0.001);
    EXPECT_NEAR(camera->viewport.y, shape.viewport.y, 0.001);
    EXPECT_NEAR(camera->viewport.width, shape.viewport.width, 0.001);
    EXPECT_NEAR(camera->viewport.height, shape.viewport.height, 0.001);
    // When the viewport does not cover the whole screen, a second camera is expected beside the
    // main one.
    const bool hasBars = shape.viewport.Size() != Vector2{1, 1};
    EXPECT_EQ(Camera::InOrder().size(), hasBars ? 2u : 1u);

    auto* width = camera->gameObject->Add<CameraOrthoSizeCtrl>();
    width->camera = camera;
    // This comes after the viewport is set, so the width of 4.5 must hold for the narrowed picture
    // as well as for the full screen.
    width->UpdateOrthoSize();
    EXPECT_NEAR(camera->ViewSize().x, 4.5f, 0.001) << "as much as on a phone of 16:9";
    App::Quit();
  }
}

class WidgetPlacesTest : public testing::Test {
 protected:
  void SetUp() override {
    camera = GameObject::Create("camera")->Add<Camera>();
    camera->gameObject->tag = "MainCamera";
    canvas = GameObject::Create("Canvas");
    canvas->Add<Canvas>();
  }
  // Adds an image of the given size to the canvas. The name matters to tests that drag, since Drag
  // finds its two ends by name.
  GameObject* Widget(const char* name, Vector2 at, Vector2 size) {
    auto* widget = GameObject::Create(name, canvas);
    widget->Add<Image>();
    widget->SetSize(size);
    widget->SetAnchoredPosition(at);
    return widget;
  }

  // As a member it is constructed before SetUp runs, so the engine is up when the camera and
  // canvas are created.
  Driver game{{.content = "tests/engine/data"}};
  Camera* camera = nullptr;
  GameObject* canvas = nullptr;
};

TEST_F(WidgetPlacesTest, CornersCountWhileTheyAreOnTheScreen) {
  auto* panel = Widget("panel", {0, 0}, {200, 200});
  // The panel reaches 100 to each side of its place and the screen ends at 360 and 640. At x 260
  // the right corners lie on 360 and no longer count, while at -260 the left ones lie on -360 and
  // still do. At 500 even the left corners, at 400, are outside.
  const std::pair<Vector2, int> cases[] = {{{0, 0}, 4},     {{360, 0}, 2},  {{260, 0}, 2}, {{259, 0}, 4},
                                           {{360, 640}, 1}, {{-260, 0}, 4}, {{500, 0}, 0}};
  for (const auto& [place, corners] : cases) {
    panel->SetAnchoredPosition(place);
    EXPECT_EQ(RectTransformExtensions::CountCornersVisibleFrom(*panel, *camera), corners) << place.x;
  }
  const Canvas& shown = *canvas->Get<Canvas>();
  // The depth of 9 plays no part in the canvas point and cannot be recovered, so the way back
  // gives a z of 0.
  const Vector2 point = CanvasWorldUtility::WorldToCanvasPoint({2.5f, -5, 9}, shown, *camera);
  EXPECT_EQ(point, (Vector2{180, -640}));
  EXPECT_EQ(CanvasWorldUtility::CanvasToWorldPoint(point, shown, *camera), (Vector3{2.5f, -5, 0}));
}

TEST_F(WidgetPlacesTest, FramesKeepTheirBorderAndTheShapeOfTheirPicture) {
  auto* picture = Widget("picture", {0, 0}, {300, 100});
  auto* inner = GameObject::Create("inner", picture);
  inner->MakeRect();
  inner->StretchToParent();
  auto* border = inner->Add<SetBorder>();
  game.Step();
  // The border is taken off both sides on each axis: 300 - 20 by 100 - 20.
  border->SetNewBorder(10);
  game.Step();
  EXPECT_EQ(inner->Size(), (Vector2{280, 80}));
  // Changing the field alone is not relied on; QueueRefresh asks for the new layout and the next
  // step applies it. The border then comes off the height once, 100 - 10, and the width is left
  // whole.
  border->setHeaderOnly = true;
  border->QueueRefresh();
  game.Step();
  EXPECT_EQ(inner->Size(), (Vector2{300, 90}));

  auto* frame = Widget("frame", {0, 0}, {10, 10});
  auto* fitter = frame->Add<AspectRatioFitter>();
  auto* follower = frame->Add<SetTargetAspectRatio>();
  follower->targetImage = picture->Get<Image>();
  // The frame's shape is that of the picture plus the border on every side, (300 + 20) / (100 +
  // 20), even though the border is still set to header only.
  follower->borderValueObj = border;
  game.Step();
  EXPECT_FLOAT_EQ(fitter->aspectRatio, 320.0f / 120);

  // A picture without a sprite has no shape.
  auto* plain = Widget("plain", {0, 0}, {10, 10});
  plain->Add<AspectRatioFitter>()->aspectRatio = 3;
  // With no sprite to measure, the ratio of 3 set beforehand must be left alone.
  plain->Add<SetAspectRatio>();
  game.Step();
  EXPECT_EQ(plain->Get<AspectRatioFitter>()->aspectRatio, 3);
}

TEST_F(WidgetPlacesTest, ADraggedObjectLightsUpWhereItCanBeDropped) {
  auto* source = Widget("source", {0, -300}, {100, 100});
  source->Add<DragGameObj>();
  auto* target = Widget("target", {0, 300}, {200, 200});
  target->Get<Image>()->color = {0, 0, 1, 1};
  // The target is inactive while it is wired, so DropGameObj has its containerImage by the time it
  // is enabled.
  target->SetActive(false);
  auto* place = target->Add<DropGameObj>();
  place->containerImage = target->Get<Image>();
  target->SetActive(true);
  std::string told;
  bool isLit = false;
  Vector2 iconSize;
  // The highlight and the dragged copy exist during the drag and are gone afterwards, so both are
  // recorded inside the callback. The copy is the canvas's last child, at half the source's size.
  place->objectEntered.Add([&](const Ref<DragGameObj>& dragged) {
    told += "entered by " + dragged->gameObject->Name();
    isLit = target->Get<Image>()->color == place->highlightColor;
    iconSize = canvas->Child(canvas->ChildCount() - 1)->Size();
  });
  place->objectDropped.Add([&](const Ref<DragGameObj>&) { told += ", dropped"; });
  game.Drag("source", "target");
  game.Step(2);
  EXPECT_EQ(told, "entered by source, dropped");
  EXPECT_TRUE(isLit);
  EXPECT_EQ(iconSize, (Vector2{50, 50}));
  EXPECT_EQ(target->Get<Image>()->color, (Color{0, 0, 1, 1}));
  // The two children left are source and target.
  EXPECT_EQ(canvas->ChildCount(), 2) << "the copy has gone";
}

}  // namespace
