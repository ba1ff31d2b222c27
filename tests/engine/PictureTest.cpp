/*
 * Checks the drawn picture pixel by pixel, with a camera small enough to work out positions by
 * hand. Tests place sprites, captures draw the scene as it stands, and single pixels are compared
 * as 0xRRGGBB numbers. Small components defined here hook into the drawing to fade, mask or
 * disturb it. Further tests ask ScreenPicture which areas it drew again, and others cover curves
 * from SVG, broken input and the loading of pictures from a content folder.
 */
#include <gtest/gtest.h>

#include <ranges>

#include "TestFolder.h"
#include "engine/app/App.h"
#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/picture/Camera.h"
#include "engine/picture/DrawingWalk.h"
#include "engine/picture/Screen.h"
#include "engine/picture/ScreenPicture.h"
#include "engine/picture/SharedWork.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/picture/Trail.h"
#include "engine/ui/Image.h"

namespace {

// Written as 0xRRGGBB without alpha, the form in which At returns a pixel.
constexpr uint32_t black = 0x000000, white = 0xffffff, red = 0xff0000, green = 0x00ff00, blue = 0x0000ff;

Color ColorOf(uint32_t rgb) {
  return {static_cast<float>(rgb >> 16 & 255) / 255, static_cast<float>(rgb >> 8 & 255) / 255,
          static_cast<float>(rgb & 255) / 255, 1};
}

std::vector<uint8_t> Bytes(std::initializer_list<uint32_t> rgba) {
  std::vector<uint8_t> bytes;
  for (const uint32_t pixel : rgba) {
    // Red comes first and alpha last: 0xff0000ff becomes 255, 0, 0, 255. The shift is a signed int
    // because the loop ends by going below zero.
    for (int shift = 24; shift >= 0; shift -= 8) bytes.push_back(static_cast<uint8_t>(pixel >> shift));
  }
  return bytes;
}

// Does to its branch what the test asks for.
class Veil : public Component {
 public:
  static void Describe(Members<Veil>& members);
  // Has to be set before the next picture is drawn, since calling an empty std::function throws.
  std::function<void(engine::DrawingWalk&)> appear;

 private:
  void Appear(engine::DrawingWalk& walk) override { appear(walk); }
};

COMPONENT(Veil, Component) {}

// Changes its texture in place of showing it.
class Scribbler : public SpriteRenderer {
 public:
  static void Describe(Members<Scribbler>& members);
  // The change happens in the middle of drawing, which is the point of this class.
  void Draw(Painter&) override { sprite->texture->SetPixels(0, 0, 1, 1, Bytes({0x000000ff})); }
};

COMPONENT(Scribbler, SpriteRenderer) {}

// Two white bands, one above the other, that share their corners as the parts of a sliced picture do.
class Bands : public SpriteRenderer {
 public:
  static void Describe(Members<Bands>& members);
  float bottom = 0, seam = 0, top = 0;

  void Draw(Painter& painter) override {
    std::vector<Vertex> vertices;
    for (const float y : {bottom, seam, top}) {
      for (const float x : {-0.2f, 0.2f}) vertices.push_back({{x, y, 0}, {}, Color::White()});
    }
    // Vertices come in pairs, left and right: 0 and 1 at the bottom, 2 and 3 on the seam, 4 and 5
    // at the top. The first two triangles fill the lower band and the other two the upper one;
    // both use 2 and 3, so the seam has the very same coordinates on either side.
    painter.Triangles(nullptr, nullptr, vertices, std::array{0, 2, 3, 0, 3, 1, 2, 4, 5, 2, 5, 3});
  }
};

COMPONENT(Bands, SpriteRenderer) {}

// The camera shows 100 by 200 pixels, one unit for 100 of them, with the world's origin in the middle.
class PictureTest : public testing::Test {
 protected:
  void SetUp() override {
    AppOptions options;
    options.width = 100;
    options.height = 200;
    App::Start(options);
    camera = GameObject::Create("Camera")->Add<Camera>();
    camera->gameObject->tag = "MainCamera";
    // Half the height shown: two units fill the 200 pixels.
    camera->orthographicSize = 1;
  }
  void TearDown() override { App::Quit(); }

  static Texture* Make(int width, int height, std::initializer_list<uint32_t> rgba) {
    return new Texture(width, height, Bytes(rgba));
  }
  // A square of 40 pixels.
  SpriteRenderer* Square(uint32_t color, Vector3 at = {}, GameObject* parent = nullptr) {
    // All white, so that the renderer's colour alone decides what is seen.
    Texture* texture = Make(2, 2, {0xffffffff, 0xffffffff, 0xffffffff, 0xffffffff});
    auto* renderer = GameObject::Create("Square", parent)->Add<SpriteRenderer>();
    renderer->sprite = Sprite::Whole(texture);
    renderer->color = ColorOf(color);
    // Two texels of 0.01 units, times 20, are 0.4 units or 40 pixels.
    renderer->gameObject->SetLocalScale(20);
    renderer->gameObject->SetLocalPosition(at);
    return renderer;
  }
  SpriteRenderer* Show(Texture* texture, float scale = 1) {
    auto* renderer = GameObject::Create("Picture")->Add<SpriteRenderer>();
    renderer->sprite = Sprite::Whole(texture);
    renderer->gameObject->SetLocalScale(scale);
    return renderer;
  }
  // The colour at this pixel, counted from the middle of the picture, y up.
  uint32_t At(int x, int y) {
    // Each call captures the scene as it is now, so a test may change something and look again
    // without a step of the app. Pixel (0, 0) is the one just right of and above the middle.
    const std::unique_ptr<Texture> picture(Screen::Capture({50.0f + x, 100.0f + y, 1, 1}));
    const std::vector<uint8_t> pixel = picture->Pixels();
    return pixel[0] << 16 | pixel[1] << 8 | pixel[2];
  }

  Camera* camera;
};

TEST_F(PictureTest, NoRowIsLeftOutWhereASeamRunsThroughTheMiddleOfPixels) {
  auto* bands = GameObject::Create("Bands")->Add<Bands>();
  int gaps = 0;
  for (int i = 0; i < 200; i++) {
    // 12.5 pixels below the middle is exactly the centre line of pixel row -13. The tiny shifts
    // put the seam just above it, just below it and on it; in each case one of the two bands has
    // to claim the row.
    bands->seam = -0.125f + 4e-8f * static_cast<float>(i % 5 - 2);
    // Both outer edges wander so that the triangles get a new shape each time. The seam stays
    // between them: at the last turn they are at about -0.627 and 0.162.
    bands->bottom = -0.9f + 0.00137f * static_cast<float>(i);
    bands->top = 0.9f - 0.00371f * static_cast<float>(i);
    // Looks near both side edges, which lie 20 pixels from the middle.
    gaps += At(-18, -13) != white || At(18, -13) != white;
  }
  EXPECT_EQ(gaps, 0);
}

TEST_F(PictureTest, LayerOrderDepthAndTreeDecideWhatIsInFront) {
  SpriteRenderer* first = Square(red);
  SpriteRenderer* second = Square(green);
  // With all else equal, what comes later in the tree is in front. Each change below sets a
  // stronger rule against the weaker ones: depth beats the tree, order beats depth, and the layer
  // beats order.
  EXPECT_EQ(At(0, 0), green);
  first->gameObject->SetLocalPosition({0, 0, -1});
  EXPECT_EQ(At(0, 0), red);
  second->order = 1;
  EXPECT_EQ(At(0, 0), green);
  first->sortingLayer = "UI";
  EXPECT_EQ(At(0, 0), red);
  first->gameObject->SetActive(false);
  EXPECT_EQ(At(0, 0), green);
}

TEST_F(PictureTest, ACanvasIsOnePieceInsideWhichTheTreeDecides) {
  GameObject* canvas = GameObject::Create("Canvas");
  int order = 0;
  // Captures the order by reference, so the assignment further down moves the canvas in the next
  // picture.
  canvas->Add<Veil>()->appear = [&](engine::DrawingWalk& walk) { walk.StartCanvas("Default", order, nullptr); };
  Square(red, {}, canvas)->order = 5;
  Square(green, {}, canvas);
  SpriteRenderer* outside = Square(blue);
  outside->order = 1;
  // The red square's order of 5 does not lift it over the blue one: only the canvas's own order,
  // 0, is compared with the 1 outside.
  EXPECT_EQ(At(0, 0), blue);
  order = 2;
  // Inside the canvas the later child wins, although the earlier one has the higher order.
  EXPECT_EQ(At(0, 0), green);
}

TEST_F(PictureTest, GroupsFadeAndMasksCutTheirBranch) {
  GameObject* group = GameObject::Create("Group");
  Square(white, {}, group);
  Veil* veil = group->Add<Veil>();
  veil->appear = [](engine::DrawingWalk& walk) { walk.Fade(0.5f); };
  // White at half strength over black.
  EXPECT_NEAR(At(0, 0) & 255, 128, 1);
  // The mask spans x from -10 to 0 and y from -10 to 10 in pixels, while the square itself reaches
  // 20 to each side.
  veil->appear = [](engine::DrawingWalk& walk) { walk.MaskBelow({-0.1f, -0.1f, 0.1f, 0.2f}); };
  EXPECT_EQ(At(-5, 0), white);
  EXPECT_EQ(At(5, 0), black);
  EXPECT_EQ(At(-15, 0), black);
  // Only the upper half of the shape is opaque.
  const Sprite* shape = Sprite::Whole(Make(1, 2, {0xffffffff, 0xffffff00}));
  veil->appear = [&](engine::DrawingWalk& walk) { walk.MaskBelow({-0.2f, -0.2f, 0.4f, 0.4f}, shape); };
  EXPECT_EQ(At(0, 15), white);
  EXPECT_EQ(At(0, -15), black);
  veil->appear = [](engine::DrawingWalk& walk) { walk.Hide(); };
  EXPECT_EQ(At(0, 0), black);
}

TEST_F(PictureTest, SpritesTurnMirrorAndHaveAPivot) {
  Texture* texture = Make(2, 1, {0xff0000ff, 0x0000ffff});
  // Without blending between the two texels each half has one pure colour.
  texture->filter = Texture::Filter::Point;
  // The picture is 20 pixels wide and 10 high, so -5 and 5 are the middles of its halves.
  SpriteRenderer* renderer = Show(texture, 10);
  EXPECT_EQ(At(-5, 0), red);
  EXPECT_EQ(At(5, 0), blue);
  renderer->flipX = true;
  EXPECT_EQ(At(-5, 0), blue);
  renderer->flipX = false;
  renderer->gameObject->SetLocalScale({-10, 10, 1});
  EXPECT_EQ(At(-5, 0), blue);
  renderer->gameObject->SetLocalScale(10);
  // A half turn about the upright axis shows the back, which is drawn as a mirror image and not
  // left out.
  renderer->gameObject->SetLocalEuler({0, 180, 0});
  EXPECT_EQ(At(-5, 0), blue);
  renderer->gameObject->SetLocalEuler({0, 0, 90});
  // Positive angles turn against the clock, so the left end points down.
  EXPECT_EQ(At(0, -5), red);
  EXPECT_EQ(At(0, 5), blue);
  renderer->gameObject->SetLocalEuler({});
  // With the pivot in its lower left corner the picture covers x from 0 to 20 and y from 0 to 10.
  renderer->sprite->pivot = {0, 0};
  EXPECT_EQ(At(-5, 5), black);
  EXPECT_EQ(At(15, 5), blue);
}

TEST_F(PictureTest, MaterialsChangeTheLook) {
  camera->clearColor = ColorOf(blue);
  SpriteRenderer* renderer = Square(red);
  const SpriteRenderer* other = Square(red, {0, 0.5f, 0});
  // Asking twice gives the same material, so settings made one by one add up.
  EXPECT_EQ(&renderer->OwnMaterial(), &renderer->OwnMaterial());
  renderer->OwnMaterial().look = Look::Additive;
  EXPECT_EQ(At(0, 0), red | blue);
  renderer->OwnMaterial().SetColor("_TintColor", Color::Black());
  // A black tint leaves nothing to add, and the blue behind remains.
  EXPECT_EQ(At(0, 0), blue);
  renderer->OwnMaterial().SetColor("_TintColor", Color::White());
  renderer->OwnMaterial().SetKeyword("GRAY_OUT", true);
  renderer->color = Color::White();
  EXPECT_EQ(At(0, 0), white);
  // The other square must not have got a material through its neighbour's; had it turned additive,
  // it would be magenta on this blue.
  EXPECT_FALSE(other->material);
  EXPECT_EQ(At(0, 50), red);
}

TEST_F(PictureTest, MaterialsMoveTheirTextureAndCutHoles) {
  Texture* texture = Make(2, 1, {0xff0000ff, 0x0000ffff});
  texture->filter = Texture::Filter::Point;
  SpriteRenderer* renderer = Show(texture, 20);
  renderer->OwnMaterial().SetTextureOffset("_MainTex", {0.5f, 0});
  // Half a width of offset makes the halves change places, since the texture goes on from its
  // other edge.
  EXPECT_EQ(At(-10, 0), blue);
  EXPECT_EQ(At(10, 0), red);
  // A hole as wide as a quarter of the picture, at its left edge.
  renderer->OwnMaterial().SetTexture("_BlendTex", Make(1, 1, {0xffffffff}));
  renderer->OwnMaterial().SetTextureTiling("_BlendTex", {4, 1});
  // The picture spans -20 to 20, so with a tiling of 4 the mask covers -20 to -10. Beyond that it
  // does not repeat.
  EXPECT_EQ(At(-15, 0), black);
  EXPECT_EQ(At(-5, 0), blue);
}

TEST_F(PictureTest, ATrailFollowsItsObjectAndVanishes) {
  auto* trail = GameObject::Create("Star")->Add<Trail>();
  trail->OwnMaterial().SetColor("_TintColor", ColorOf(red));
  for (int i = 0; i <= 6; i++) {
    trail->gameObject->SetLocalPosition({0.1f * i - 0.3f, 0, 0});
    App::Step();
  }
  // Only red is present, so comparing the whole numbers compares brightness. The trail runs from
  // -30 to 30 and is brightest near its newest end.
  EXPECT_GT(At(25, 0), 0xc00000u);
  EXPECT_GT(At(25, 0), At(-20, 0));
  EXPECT_GT(At(-20, 0), black);
  EXPECT_EQ(At(35, 0), black);
  // A third of a second at rest is enough for the whole trail to run out.
  for (int i = 0; i < 20; i++) App::Step();
  EXPECT_EQ(At(25, 0), black);
}

TEST_F(PictureTest, CamerasShowTheirPartOfThePicture) {
  camera->viewport = {0, 0.25f, 1, 0.5f};
  camera->clearColor = ColorOf(green);
  // The viewport takes the middle half of the height, from 50 below the centre to 50 above it.
  EXPECT_EQ(At(0, 49), green);
  EXPECT_EQ(At(0, 51), black);
  EXPECT_EQ(camera->PixelRect(), (Rect{0, 50, 100, 100}));
  camera->gameObject->SetLocalPosition({3, 0, -10});
  const Vector3 point = camera->WorldToScreen({4, 1, 0});
  // The two units of height now fill 100 pixels, so one unit is 50. The point lies one unit right
  // of and above the camera: 50 + 50 and 100 + 50, with the distance of 10 as z.
  EXPECT_FLOAT_EQ(point.x, 100);
  EXPECT_FLOAT_EQ(point.y, 150);
  EXPECT_FLOAT_EQ(point.z, 10);
  EXPECT_EQ(camera->ScreenToWorld(point), (Vector3{4, 1, 0}));

  Square(red, {3, 0, 0})->gameObject->layer = 2;
  EXPECT_EQ(At(0, 0), red);
  // Each layer is one bit, and this shows all of them but layer 2.
  camera->layers = ~(1 << 2);
  EXPECT_EQ(At(0, 0), green);
  EXPECT_TRUE(Camera::Main());
  camera->SetEnabled(false);
  EXPECT_FALSE(Camera::Main());
  EXPECT_EQ(At(0, 0), black);
}

TEST_F(PictureTest, OnlyWhatChangedIsDrawnAgain) {
  engine::ScreenPicture& picture = engine::ScreenPicture::Get();
  SpriteRenderer* first = Square(red, {-0.25f, 0.5f, 0});
  SpriteRenderer* second = Square(green);
  // The first picture covers everything; a second one without a change draws nothing.
  EXPECT_EQ(picture.Refresh(), (engine::Area{0, 0, 100, 200}));
  EXPECT_TRUE(picture.Refresh().IsEmpty());
  second->gameObject->SetLocalPosition({0.1f, 0, 0});
  // The square moved from columns 30..70 to 40..80. Both its old and its new place have to be
  // drawn, and the union is widened to tiles of 32 pixels: 0 to 96.
  EXPECT_EQ(picture.Refresh(), (engine::Area{0, 64, 96, 128}));  // whole tiles
  // The same bytes as before, yet writing them counts as a change of the texture.
  second->sprite->texture->SetPixels(Bytes({0xffffffff, 0xffffffff, 0xffffffff, 0xffffffff}));
  EXPECT_EQ(picture.Refresh(), (engine::Area{32, 64, 96, 128}));
  second->gameObject->DestroyNow();
  EXPECT_EQ(picture.Refresh(), (engine::Area{32, 64, 96, 128}));
  EXPECT_EQ(At(0, 0), black);

  // Nobody sees what moves behind something opaque.
  SpriteRenderer* cover = Square(blue);
  // Four units wide and high, more than the camera shows, so nothing of the first square is left
  // to see.
  cover->gameObject->SetLocalScale(200);
  picture.Refresh();
  first->gameObject->SetLocalPosition({});
  EXPECT_TRUE(picture.Refresh().IsEmpty());
  // Barely transparent is no longer opaque, so what is behind counts again.
  cover->color.a = 0.99f;
  // Uses up the change of the cover itself; what the last check finds can only come from the moved
  // square.
  picture.Refresh();
  first->gameObject->SetLocalPosition({0.1f, 0, 0});
  EXPECT_FALSE(picture.Refresh().IsEmpty());
}

// The window spares every second picture of a calm scene.
TEST_F(PictureTest, ItIsCalmWhileNothingMovesOrFadesFast) {
  engine::ScreenPicture& picture = engine::ScreenPicture::Get();
  SpriteRenderer* square = Square(red);
  SpriteRenderer* late = Square(green, {0.2f, 0.5f, 0});
  late->SetEnabled(false);
  // Looks at the change since the last picture in relation to the steps in between, so the same
  // movement may be calm over two steps and not over one.
  const auto isCalm = [&](int steps) {
    for (int i = 0; i < steps; i++) App::Step();
    picture.Refresh();
    return picture.IsCalm();
  };
  // Everything is new in the first picture, which is not calm.
  EXPECT_FALSE(isCalm(1));
  EXPECT_TRUE(isCalm(1));
  const auto moveBy = [&](float pixels) {
    square->gameObject->SetLocalPosition(square->gameObject->LocalPosition() + Vector3(pixels / 100, 0, 0));
  };
  moveBy(0.3f);
  EXPECT_TRUE(isCalm(1));
  moveBy(0.6f);
  // 0.6 pixels in two steps are as slow as 0.3 in one.
  EXPECT_TRUE(isCalm(2));
  moveBy(0.6f);
  EXPECT_FALSE(isCalm(1));
  square->color.a = 0.98f;
  EXPECT_TRUE(isCalm(1));
  square->color.a = 0.8f;
  EXPECT_FALSE(isCalm(1));
  late->SetEnabled(true);
  // What appears all at once is not calm, even if nothing moves.
  EXPECT_FALSE(isCalm(1));
  square->gameObject->SetLocalScale(4);
  // The shrinking is itself a jump, so the smaller square is judged only from the next picture on.
  EXPECT_FALSE(isCalm(1));
  moveBy(0.6f);
  EXPECT_TRUE(isCalm(1)) << "small things may go faster";
}

TEST_F(PictureTest, AWindowHearsOfAllThatHasChangedSinceItLastAsked) {
  engine::ScreenPicture& picture = engine::ScreenPicture::Get();
  SpriteRenderer* square = Square(red);
  picture.Refresh();
  EXPECT_FALSE(picture.TakeUnseen().empty());
  EXPECT_TRUE(picture.TakeUnseen().empty());
  square->color = ColorOf(green);
  // The capture brings the picture up to date, so the next Refresh finds nothing new. The window
  // has not seen the change though, and must still be told.
  EXPECT_EQ(At(0, 0), green);  // a capture between two pictures of the window
  picture.Refresh();
  // The square lies in columns 30 to 70 and rows 80 to 120, which touches two rows of tiles; each
  // row is an area of its own.
  EXPECT_EQ(picture.TakeUnseen(), (std::vector<engine::Area>{{0, 64, 96, 96}, {0, 96, 96, 128}}));
}

// As a new letter does to the page that holds the letters before it.
TEST_F(PictureTest, ATextureMayChangeWhileThePictureIsListed) {
  auto* page = new Texture(64, 64, std::vector<uint8_t>(64 * 64 * 4, 255));
  Show(page, 0.25f);
  // It comes after the page in the tree, so the page is already listed when its pixels change.
  GameObject::Create("Scribbler")->Add<Scribbler>()->sprite = Sprite::Whole(page);
  EXPECT_EQ(At(0, 0), white);
}

TEST_F(PictureTest, ATableOfColoursChangesThePicture) {
  SpriteRenderer* square = Square(red);
  // Two colours along each edge: red and blue change places.
  auto* filter = camera->gameObject->Add<ColorFilter>();
  // Red runs along a tile, green down the rows, and blue goes from the left tile to the right. The
  // second entry is pure red and holds blue, the third is pure blue and holds red; green keeps its
  // place.
  filter->table = Make(4, 2,
                       {0x000000ff, 0x0000ffff, 0xff0000ff, 0xff00ffff,  //
                        0x00ff00ff, 0x00ffffff, 0xffff00ff, 0xffffffff});
  EXPECT_EQ(At(0, 0), blue);
  square->color = ColorOf(0x80a0c0);
  // Exchanging red and blue would give 0xc0a080; mixing leaves each channel one lower.
  EXPECT_EQ(At(0, 0), 0xbf9f7fu) << "colours between those of the table are mixed";
  filter->SetEnabled(false);
  EXPECT_EQ(At(0, 0), 0x80a0c0u);
}

TEST_F(PictureTest, CapturesHaveTheWantedSizeAndSurviveTheirFile) {
  // Centred on the lower left corner of the picture, so its visible quarter is 20 pixels wide and
  // 20 high.
  Square(red, {-0.5f, -1, 0});
  const std::unique_ptr<Texture> whole(Screen::Capture());
  EXPECT_EQ(whole->Size(), Vector2(100, 200));
  const std::unique_ptr<Texture> part(Screen::Capture({0, 0, 30, 20}));
  EXPECT_EQ(part->Size(), Vector2(30, 20));
  const std::unique_ptr<Texture> read(Texture::Decode(part->EncodePng(), "part"));
  ASSERT_TRUE(read);
  EXPECT_EQ(read->Pixels(), part->Pixels());
  EXPECT_EQ(read->Pixels()[0], 0xff);                // the upper left pixel lies inside the square
  // Row 19, column 25, four bytes a pixel; the square ends at column 20.
  EXPECT_EQ(read->Pixels()[(19 * 30 + 25) * 4], 0);  // and this one right of it
}

TEST_F(PictureTest, CurvesAreSharpAtAnySize) {
  const std::string curves =
      "<svg xmlns='http://www.w3.org/2000/svg' width='4' height='4'>"
      "<rect width='2' height='4' fill='#ff0000'/><rect x='2' width='2' height='4' fill='#0000ff'/></svg>";
  const std::unique_ptr<Texture> texture(Texture::Decode(curves, "halves"));
  ASSERT_TRUE(texture);
  EXPECT_EQ(texture->Size(), Vector2(4, 4));
  Show(texture.get(), 20);
  // Each of the four pixels becomes 20 wide. Enlarging them would blend the colours up to 10
  // pixels around the middle, so pure colour at 2 shows that the curves were drawn anew.
  EXPECT_EQ(At(-2, 0), red);
  EXPECT_EQ(At(2, 0), blue);
}

TEST_F(PictureTest, TheCornersOfAPanelDecideHowLargeItsCurvesAreDrawn) {
  Texture* texture = Texture::Decode("<svg xmlns='http://www.w3.org/2000/svg' width='40' height='40'/>");
  auto* panel = GameObject::Create("Panel")->Add<Image>();
  panel->sprite = Sprite::Whole(texture);
  panel->sprite->border = {15, 15, 15, 15};
  panel->type = Image::Type::Sliced;
  // Makes one unit of the panel's size one pixel on the screen.
  panel->gameObject->SetLocalScale(0.01f);
  // The corners of 15 and 15 fit into each size, the last two only just. They are shown at their
  // natural size, so the picture has to be drawn 40 wide however far the middle parts are
  // stretched or squeezed.
  for (const Vector2 size : {Vector2(100, 200), Vector2(100, 30.5f), Vector2(31, 31)}) {
    panel->gameObject->SetSize(size);
    engine::ScreenPicture::Get().Refresh();
    for (const engine::Piece& piece : engine::ScreenPicture::Get().Listed().pieces | std::views::drop(1)) {
      EXPECT_EQ(piece.pixels->width, 40) << size.y;
    }
    // Nine parts of the sliced panel and one piece for the clearing.
    EXPECT_EQ(engine::ScreenPicture::Get().Listed().pieces.size(), 10u);  // the camera clears first
  }
}

TEST_F(PictureTest, LargeCurvesAreDrawnInStripsThatFitTogether) {
  const std::string curves =
      "<svg xmlns='http://www.w3.org/2000/svg' stroke-width='8' width='600' height='900' viewBox='10 20 200 300' %s>"
      "<linearGradient id='g' x2='0%' y2='100%'><stop offset='0' stop-color='red'/><stop offset='1' stop-color='blue'/>"
      "</linearGradient><ellipse cx='110' cy='170' rx='80' ry='130' fill='url(#g)' stroke='white'/></svg>";
  const auto draw = [&](const std::string& attribute) {
    Texture* texture = Texture::Decode(std::string(curves).replace(curves.find("%s"), 2, attribute));
    const engine::Pixels& pixels = texture->Fitting(1).Ready();
    std::vector<int> channels;
    for (int y = 0; y < 900; y++) {
      // A stride of 7 visits all four channels in turn, as 7 and 4 share no factor, and looks at a
      // seventh of the bytes.
      for (int x = 0; x < 600 * 4; x += 7) channels.push_back(reinterpret_cast<const uint8_t*>(pixels.Row(y))[x]);
    }
    return channels;
  };
  // The view box and the size have the same proportions, 200 to 300 and 600 to 900, so the
  // attribute must not change the look. The two results may then be compared byte by byte.
  const std::vector<int> inStrips = draw(""), whole = draw("preserveAspectRatio='none'");
  int different = 0;
  // Small differences at the edges are allowed; a strip that is shifted or missing would exceed
  // 40.
  for (size_t i = 0; i < whole.size(); i++) different += std::abs(inStrips[i] - whole[i]) > 40;
  EXPECT_EQ(different, 0);
  // Keeps the test from passing with two empty pictures.
  EXPECT_GT(std::ranges::count(whole, 255), 50000);
}

TEST_F(PictureTest, APictureInAHurryShowsLargeCurvesSoftAndLaterOnesSharp) {
  engine::SharedWork::UseThreads(1);  // nothing is drawn between the pictures
  std::string curves = "<svg xmlns='http://www.w3.org/2000/svg' width='1600' height='1600' viewBox='0 0 4 4'>";
  // Ten equal layers change nothing in the look but make the drawing take longer.
  for (int i = 0; i < 10; i++) curves += "<rect width='2' height='4' fill='#ff0000'/>";
  Show(Texture::Decode(curves + "</svg>"));
  engine::ScreenPicture& picture = engine::ScreenPicture::Get();
  const auto hurriedAt = [&](int x) {
    picture.Refresh(engine::ScreenPicture::Patience::Hurry);
    // The mask removes the alpha byte, so the result compares with the colours above.
    return picture.Shown().Row(100)[50 + x] & white;
  };
  EXPECT_EQ(hurriedAt(-10), red);
  // The red ends in the middle of the screen. In the first, soft picture its edge is blurred
  // across this pixel, while ten pixels away the colour is already pure.
  EXPECT_NE(hurriedAt(-1), red);
  // Repeated pictures give the sharp version the chance to be finished and put in place.
  for (int i = 0; i < 30; i++) hurriedAt(0);
  EXPECT_EQ(hurriedAt(-1), red);
}

TEST_F(PictureTest, WhatIsNoPictureGivesNoneAndOneLine) {
  // Nothing, plain text, a tag that breaks off, and a PNG signature with no data behind it.
  for (const std::string bytes : {"", "no picture", "<svg", "\x89PNG\r\n\x1a\n"}) {
    // The lines of the last round must go, since exactly one is expected for each input.
    Log::Clear();
    EXPECT_FALSE(Texture::Decode(bytes, "broken"));
    ASSERT_EQ(Log::Lines().size(), 1u);
    EXPECT_NE(Log::Lines()[0].text.find("broken"), std::string::npos);
  }
}

TEST_F(PictureTest, ADestroyedTextureShowsNothing) {
  // The sprite still refers to the texture, and drawing has to cope with that both at once and
  // after a step.
  Square(red)->sprite->texture->DestroyNow();
  EXPECT_EQ(At(0, 0), black);
  App::Step();
  EXPECT_EQ(At(0, 0), black);
}

TEST(PictureFilesTest, PicturesBecomeTexturesAndSprites) {
  // Declared first and filled before the app starts, so that the folder is there for as long as
  // the app may read from it.
  const TestFolder content;
  content.Write("resources/Flag.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='30' height='20'/>");
  content.Write("resources/Flag.sprite.json", R"({"pivot": [0.5, 0], "border": [4, 4, 4, 4]})");
  content.Write("resources/Faded.material.json", R"({"look": "Grey", "texture": "@Flag"})");
  content.Write("resources/Swap.colors.json", R"({"red": [0, 0, 1], "blue": [1, 0, 0]})");
  App::Start({.contentFolder = content.Path()});
  const Ref<Sprite> sprite = Resources::Get<Sprite>("Flag");
  ASSERT_TRUE(sprite);
  EXPECT_EQ(sprite->texture, Resources::Get<Texture>("Flag"));
  // 30 by 20 pixels are 0.3 by 0.2 units, and the pivot in the middle of the lower edge puts the
  // left side at -0.15 and the bottom at 0.
  EXPECT_EQ(sprite->Bounds(), (Rect{-0.15f, 0, 0.3f, 0.2f}));
  EXPECT_EQ(sprite->border.height, 4);
  const Ref<Texture> colors = Resources::Get<Texture>("Swap");
  ASSERT_TRUE(colors);
  EXPECT_EQ(colors->Size(), Vector2(256, 16));
  // 256 by 16 are sixteen tiles of 16 by 16, with red growing along the first row of each.
  EXPECT_EQ(colors->Pixels()[15 * 4], 0);  // the purest red of the first tile has become blue
  EXPECT_EQ(colors->Pixels()[15 * 4 + 2], 255);
  const Ref<Material> material = Resources::Get<Material>("Faded");
  ASSERT_TRUE(material);
  EXPECT_EQ(material->look, Look::Grey);
  // The name after the @ leads to the same texture the sprite uses, not to a second copy.
  EXPECT_EQ(material->texture, sprite->texture);
  App::Quit();
}

}  // namespace
