/*
 * Checks two widgets for recording on iOS while there is no recorder: the switch hides itself but
 * still passes the choice on, and the share button falls back to its plain look.
 */
#include <gtest/gtest.h>

#include "core/storage/QivSetting.h"
#include "engine/app/App.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Toggle.h"
#include "social/sharing/IosRecorderWidgets.h"

namespace {

TEST(RecordingTest, TheSwitchHidesAndKeepsTheChoice) {
  App::Start({.handDriven = true});
  QivSetting::Instance()->userSetting->recordingOn = true;
  GameObject* object = GameObject::Create("Recording");
  const Ref<Toggle> widget = object->Add<Toggle>();
  const Ref<IosRecordingToggle> toggle = object->Add<IosRecordingToggle>();
  // Adding the component was enough to hide the object and to bring the stored choice, true, into
  // the widget.
  EXPECT_FALSE(object->IsActive());
  EXPECT_TRUE(widget->IsOn());
  toggle->SetToggle(false);
  EXPECT_FALSE(QivSetting::Instance()->userSetting->recordingOn);
  App::Quit();
}

TEST(RecordingTest, WithoutOneTheButtonSharesAPicture) {
  App::Start({.handDriven = true});
  GameObject* object = GameObject::Create("Share");
  // The object sleeps until its image and gift icon are set, so the share button finds both when
  // it wakes.
  object->SetActive(false);
  object->Add<Button>();
  const Ref<Image> sign = object->Add<Image>();
  const Ref<Image> gift = GameObject::Create("Gift", object)->Add<Image>();
  // One pixel of four bytes. A sprite has to be there first, or its absence below would prove
  // nothing.
  sign->overrideSprite = Sprite::Whole(new Texture(1, 1, std::vector<uint8_t>(4)));
  object->Add<IosRecorderShareButton>()->giftIcon = gift;
  object->SetActive(true);
  EXPECT_FALSE(sign->overrideSprite);
  EXPECT_FALSE(gift->gameObject->IsActive());
  App::Quit();
}

}  // namespace
