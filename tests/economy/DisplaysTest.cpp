/*
 * Checks that the counters for gems and lives, and the switches for notifications, follow the
 * state behind them. Each display is built on an inactive object, given its fields and then
 * activated, because it takes its first look at the balance when it starts. From then on the tests
 * change only the wallet or click the button, and the display has to keep up by itself.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "core/storage/QivSetting.h"
#include "economy/ItemManager.h"
#include "economy/displays/GemCounter.h"
#include "economy/displays/LifeCounter.h"
#include "economy/displays/NotificationToggles.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "ui/objects/PrefabSpawner.h"

namespace {

class DisplaysTest : public testing::Test {
 protected:
  // An inactive object with a text, so that fields can be set first.
  static GameObject* MakeLabel() {
    GameObject* label = GameObject::Create("Label");
    label->SetActive(false);
    label->Add<RichText>();
    return label;
  }

  Driver game{{.content = "tests/engine/data"}};
};

TEST_F(DisplaysTest, GemsRunToTheNewBalance) {
  ItemManager::Instance()->AddGems(100, ReasonLabel::Testing);
  GameObject* label = MakeLabel();
  const auto counter = label->Add<GemCounter>();
  label->SetActive(true);
  const RichText& shown = *label->Get<RichText>();
  EXPECT_EQ(shown.text, "100");
  ItemManager::Instance()->AddGems(300, ReasonLabel::Testing);
  game.Run(1.5);
  // The way from 100 to 400 takes about 3 seconds, so after 1.5 it is near 250. The tolerance of
  // 10 allows for the length of a frame.
  EXPECT_NEAR(counter->origValue, 250, 10);
  game.Run(1.6);
  EXPECT_EQ(shown.text, "400");

  // The sum of 2000000400 still fits an int, whose largest value is 2147483647, but there is
  // little room above it. Counting must neither overflow nor lose the last digits.
  ItemManager::Instance()->AddGems(2000000000, ReasonLabel::Testing);
  game.Run(3.1);
  EXPECT_EQ(shown.text, "2000000400");
  ItemManager::Instance()->TrySpendGems(2000000000, ReasonLabel::LifeBuy);
  // A balance that falls is shown much sooner than one that grows: 0.6 seconds are enough here.
  game.Run(0.6);
  EXPECT_EQ(shown.text, "400");
}

TEST_F(DisplaysTest, HeartsFlyForGainedLives) {
  // A full set is 5 lives, so 1 is left. The gains of 1 and 2 then lead to 4.
  ItemManager::Instance()->SpendLife(4);
  GameObject* label = MakeLabel();
  label->Add<QivText>();
  const auto counter = label->Add<LifeCounter>();
  counter->showTotal = true;
  counter->spawner = label->Add<PrefabSpawner>();
  label->SetActive(true);
  EXPECT_EQ(label->Get<RichText>()->text, "1/5");
  const int gains[][2] = {{1, 3}, {2, 4}};  // lives, seconds
  for (const auto& [lives, seconds] : gains) {
    ItemManager::Instance()->AddLife(lives, false, false);
    // The hearts live longer when more of them fly: 3 seconds for one life and 4 for two.
    EXPECT_EQ(counter->spawner->maxLife, static_cast<float>(seconds));
  }
  EXPECT_EQ(label->Get<RichText>()->text, "4/5");
  ItemManager::Instance()->SetInfinite(5);
  // While lives are endless there is no number to show, so the text is emptied.
  EXPECT_EQ(label->Get<RichText>()->text, "");
}

TEST_F(DisplaysTest, NotificationsAreSwitchedEachForItself) {
  // The same settings object is kept through both clicks, so the toggle has to change it in place.
  const auto settings = QivSetting::Instance()->userSetting;
  GameObject* object = GameObject::Create("Toggle");
  object->SetActive(false);
  object->Add<Button>();
  const auto toggle = object->Add<SpinWheelNotificationToggleButton>();
  object->SetActive(true);
  toggle->FireClick();
  EXPECT_FALSE(settings->spinNotificationOn);
  EXPECT_TRUE(settings->lifeNotificationOn);
  toggle->FireClick();
  EXPECT_TRUE(settings->spinNotificationOn);
}

}  // namespace
