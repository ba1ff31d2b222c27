/*
 * Checks components that decide what an image shows: pictures that change with time, a sprite
 * taken from a renderer, colours that are locked or shared, and the conversion of hues. Each test
 * starts the app anew on a folder with three small pictures, and time passes only when frames are
 * stepped by hand. Most tests fill in a component on an inactive object and then activate it,
 * since activation is what starts the pictures.
 */
#include <gtest/gtest.h>

#include "TestFolder.h"
#include "core/QivUpdateManager.h"
#include "engine/app/App.h"
#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "ui/effects/HueToColorUtility.h"
#include "ui/images/GrayoutExt.h"
#include "ui/images/ImageBlinker.h"
#include "ui/images/ImageColors.h"
#include "ui/images/LegacyImageToSprite.h"

namespace {

class ImagesTest : public testing::Test {
 protected:
  void SetUp() override {
    // The files lie under resources, so tests name them without that folder and without the
    // ending, as in look/a.
    for (const char* picture : {"a", "b", "c"}) {
      content.Write("resources/look/" + std::string(picture) + ".svg",
                    "<svg xmlns='http://www.w3.org/2000/svg' width='8' height='8'><rect width='8' height='8'/></svg>");
    }
    App::Start({.contentFolder = content.Path(), .handDriven = true});
    canvas = GameObject::Create("Canvas");
    canvas->Add<Canvas>();
    QivUpdateManager::Instance();
    object = GameObject::Create("object", canvas);
    // Inactive, so that a test can add components and set their fields before activation starts
    // them.
    object->SetActive(false);
  }
  void TearDown() override { App::Quit(); }
  static void Run(double seconds) {
    // Sixty frames make a second; the added half rounds to the nearest frame, so 0.55 gives 33
    // steps.
    for (int i = 0; i < static_cast<int>(seconds * 60 + 0.5); i++) App::Step();
  }

  TestFolder content;
  GameObject* canvas = nullptr;
  GameObject* object = nullptr;
};

TEST_F(ImagesTest, ABlinkerBeginsWithItsSecondPictureEachTime) {
  auto* image = object->Add<Image>();
  auto* blinker = object->Add<ResourceImageBlinker>();
  blinker->folderPath = "look";
  const auto shown = [&] { return image->sprite ? image->sprite->name : std::string(); };
  object->SetActive(true);
  Run(0.1);
  ASSERT_EQ(blinker->images.Count(), 3);
  const std::string second = blinker->images[1]->name;
  EXPECT_EQ(shown(), second);
  Run(0.5);
  EXPECT_EQ(shown(), blinker->images[2]->name);
  Run(0.5);
  EXPECT_EQ(shown(), blinker->images[0]->name);
  object->SetActive(false);
  Run(1);
  EXPECT_EQ(shown(), blinker->images[0]->name);
  // The shorter time is set while the object is hidden. It must not wake the blinker, yet it must
  // hold afterwards, as the change between 0.05 and 0.15 seconds after activation shows.
  blinker->UpdateBlinkTime(0.1f);
  Run(1);
  EXPECT_EQ(shown(), blinker->images[0]->name) << "a hidden one stands still";
  object->SetActive(true);
  Run(0.05);
  EXPECT_EQ(shown(), second);
  Run(0.1);
  EXPECT_EQ(shown(), blinker->images[2]->name);
}

TEST_F(ImagesTest, PicturesOfNamesRunFromTheFirstAgain) {
  auto* image = object->Add<Image>();
  auto* frames = object->Add<AnimatedResourceImages>();
  frames->resourcePath = "look/";
  frames->fileNames = {"c", "a"};
  for (int time = 0; time < 2; time++) {
    object->SetActive(true);
    const Ref<Sprite> first = image->overrideSprite;
    ASSERT_TRUE(first);
    Run(0.55);
    EXPECT_NE(image->overrideSprite, first);
    Run(0.5);
    EXPECT_EQ(image->overrideSprite, first);
    // Leaves the other picture showing, so the second round proves that activation goes back to
    // the first name.
    Run(0.5);
    object->SetActive(false);
  }
}

TEST_F(ImagesTest, AnImageFollowsTheSpriteOfTheWorld) {
  auto* image = object->Add<Image>();
  auto* world = object->Add<SpriteRenderer>();
  object->Add<LegacyImageToSprite>();
  object->SetActive(true);
  App::Step();
  EXPECT_FALSE(world->IsEnabled());
  EXPECT_FALSE(image->IsEnabled());
  world->sprite = Resources::Get<Sprite>("look/a");
  App::Step();
  EXPECT_TRUE(image->IsEnabled());
  EXPECT_EQ(image->sprite, world->sprite);

  auto* bare = GameObject::Create("bare")->Add<QivImage>();
  EXPECT_FALSE(bare->IsEnabled());
  EXPECT_EQ(Log::Lines().back().text, "bare  must have image or sprite");
}

TEST_F(ImagesTest, ALockedPanelGetsItsLookBack) {
  object->SetActive(true);
  auto* panel = object->Add<Image>();
  auto* label = GameObject::Create("label", object)->Add<RichText>();
  label->color = {1, 0, 0, 1};
  auto* lock = object->Add<GrayoutExt>();
  lock->SetLocked();
  // Locking twice must not store the gray look as the original, or the single unlock below would
  // bring gray back.
  lock->SetLocked();
  EXPECT_EQ(panel->color.a, 0);
  EXPECT_EQ(label->color, (Color{0.25f, 0.25f, 0.25f, 1}));
  lock->SetUnLocked();
  EXPECT_EQ(panel->color.a, 1);
  EXPECT_EQ(label->color, (Color{1, 0, 0, 1}));
  EXPECT_FALSE(lock->IsSet());
}

TEST_F(ImagesTest, AllButtonsOfARunHaveOneColor) {
  object->SetActive(true);
  Color first;
  for (int i = 0; i < 20; i++) {
    auto* button = GameObject::Create("button", object);
    auto* image = button->Add<Image>();
    button->Add<SetImageColor>()->imageColor = SetImageColor::ImageColor::ButtonBackground;
    App::Step();
    if (i == 0) first = image->color;
    EXPECT_EQ(image->color, first);
  }
}

TEST_F(ImagesTest, HuesBecomeColors) {
  // Hue is in degrees, followed by saturation and brightness: {240, 1, 0.5} is blue at half
  // strength, while saturation 0 makes the hue 77 irrelevant and leaves gray.
  const std::pair<Vector3, Color> cases[] = {{{0, 1, 1}, {1, 0, 0, 1}},   {{60, 1, 1}, {1, 1, 0, 1}},
                                             {{120, 1, 1}, {0, 1, 0, 1}}, {{240, 1, 0.5f}, {0, 0, 0.5f, 1}},
                                             {{300, 1, 1}, {1, 0, 1, 1}}, {{77, 0, 0.3f}, {0.3f, 0.3f, 0.3f, 1}}};
  for (const auto& [hsv, color] : cases) EXPECT_EQ(HueToColorUtility::GetColor(hsv, 1), color) << hsv.x;
}

}  // namespace
