/*
 * Checks progress bars, a countdown, a coin panel and a memory readout while time is moved by
 * hand. The fixture starts the app as handDriven and makes the fill object that both bar tests
 * share. Time-dependent tests call Run, which turns seconds into steps at 60 to the second. Tests
 * wire the public fields themselves, then read the widgets to see what the components did to them.
 */
#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"
#include "engine/world/Time.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/progress/CoinProgressionUI.h"
#include "ui/progress/CountdownTimer.h"
#include "ui/progress/ProgressBar_Controller.h"
#include "ui/progress/QIVprogressBar.h"
#include "ui/progress/RamDisplay.h"

namespace {

class ProgressTest : public testing::Test {
 protected:
  void SetUp() override {
    App::Start({.handDriven = true});
    fill = GameObject::Create("Fill");
    fill->MakeRect();
    fill->SetSize({1, 30});
  }
  void TearDown() override { App::Quit(); }
  static void Run(double seconds) {
    // Adding 0.5 rounds to the nearest step, so a product that lands just under a whole number
    // does not lose one.
    for (int i = 0; i < static_cast<int>(seconds * 60 + 0.5); i++) App::Step();
  }
  GameObject* fill = nullptr;
};

TEST_F(ProgressTest, BarsShowNothingForNextToNothingAndEnoughForAnythingMore) {
  auto* byWidth = GameObject::Create("Bar")->Add<ProgressBar_Controller>();
  auto* byAmount = GameObject::Create("Bar")->Add<ProgressBar_Fill_Controller>();
  auto* image = GameObject::Create("Image")->Add<Image>();
  byWidth->progressBarFill = fill;
  byWidth->sizeX = 200;
  byWidth->sizeY = 20;
  byAmount->progressBarFill = image->gameObject;
  // Each case is value, share shown, visible. 0.01 counts as nothing, 0.05 is raised to 0.15 (30
  // of 200 wide), and 2 and -1 are clamped to 1 and 0.
  const std::tuple<float, float, bool> cases[] = {
      {0.01f, 0, false}, {0.05f, 0.15f, true}, {0.6f, 0.6f, true}, {2, 1, true}, {-1, 0, false}};
  for (const auto& [value, share, isSeen] : cases) {
    byWidth->SetCurValue(value);
    byAmount->SetCurValue(value);
    EXPECT_EQ(fill->SizeDelta(), (Vector2{share * 200, 20})) << value;
    EXPECT_EQ(image->fillAmount, share) << value;
    EXPECT_EQ(fill->IsActive(), isSeen) << value;
    EXPECT_EQ(image->gameObject->IsActive(), isSeen) << value;
  }
  // The share of 0.4 survives a change of range: CurValue is 0.4 * 0.5 = 0.2, then 0.4 * 4 = 1.6,
  // while the width stays 0.4 * 200 = 80.
  byWidth->SetCurValue(0.4f);
  byWidth->SetMaxRange(0.5f);
  EXPECT_FLOAT_EQ(byWidth->CurValue(), 0.2f);
  byWidth->SetMaxRange(4);
  EXPECT_EQ(byWidth->MaxRange(), 1);
  EXPECT_FLOAT_EQ(byWidth->CurValue(), 1.6f);
  EXPECT_EQ(fill->SizeDelta(), (Vector2{80, 20}));
}

TEST_F(ProgressTest, AWideBarHasALeastWidth) {
  auto* bar = GameObject::Create("Bar")->Add<QIVprogressBar>();
  bar->progressBarFill = fill;
  bar->minWidth = 20;
  bar->maxWidth = 200;
  bar->hidefillIfZero = true;
  // The width runs from minWidth to maxWidth: 20 + 0.5 * 180 = 110. At zero the fill keeps its 20
  // but is hidden.
  for (const auto& [value, width] : {std::pair(0.0f, 20.0f), {0.5f, 110.0f}, {3.0f, 200.0f}}) {
    bar->SetCurValue(value);
    EXPECT_EQ(fill->Size(), (Vector2{width, 30}));
    EXPECT_EQ(fill->IsActive(), value > 0);
  }
}

TEST_F(ProgressTest, TheCountdownSweepsEachSecondAndCallsOnce) {
  auto* text = GameObject::Create("Text")->Add<RichText>();
  auto* timer = GameObject::Create("Timer")->Add<CountdownTimer>();
  timer->timeText = text;
  timer->fillImage = GameObject::Create("Image")->Add<Image>();
  int done = 0;
  timer->StartTimer(3, [&] { done++; });
  Run(0.5);
  // With 2.5 seconds left the text shows 2, so seconds are rounded down.
  EXPECT_EQ(text->text, "2");
  EXPECT_NEAR(timer->fillImage->fillAmount, 0.5f, 0.02f);
  Time::SetScale(0);
  Run(5);
  EXPECT_EQ(text->text, "2");
  Time::SetScale(1);
  // The five seconds at scale 0 do not count: 0.5 + 2.4 = 2.9 of 3 seconds have passed, just short
  // of the callback.
  Run(2.4);
  EXPECT_EQ(text->text, "0");
  EXPECT_EQ(done, 0);
  Run(0.3);
  EXPECT_EQ(done, 1);
  EXPECT_FALSE(timer->gameObject->IsActive());
}

TEST_F(ProgressTest, TheCoinPanelStaysForAMomentAfterTheLastCoin) {
  auto* object = GameObject::Create("Coins");
  auto* panel = object->Add<CoinProgressionUI>();
  panel->planeTweener = object->Add<PlaneTweener>();
  panel->Show();
  Run(0.7);
  // The second Show starts the wait again. The panel is still there 1.6 seconds after the first
  // call and gone 1.2 seconds after the second.
  panel->Show();
  Run(0.9);
  EXPECT_TRUE(object->IsActive());
  Run(0.3);
  EXPECT_FALSE(object->IsActive());
}

TEST_F(ProgressTest, TestersSeeTheMemoryInUse) {
  auto* text = GameObject::Create("Memory")->Add<Text>();
  text->gameObject->Add<RamDisplay>();
  Run(0.6);
  int used = 0, held = 0;
  // The parse has to stop the test when it fails, because the initial zeros would pass the
  // comparison below.
  ASSERT_EQ(std::sscanf(text->text.c_str(), "%d/%d mb", &used, &held), 2) << text->text;
  EXPECT_LE(used, held);
}

}  // namespace
