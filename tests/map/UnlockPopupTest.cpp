/*
 * Checks the popup that presents what a coming or reached level unlocks, and the button that
 * announces the next one. The highest level is saved first and the button is then told to update,
 * after which a tap opens the popup for the level it found. Title and text are compared with the
 * game's own localized strings, so the checks do not depend on a language. Opening and closing
 * take time, so the game runs on before the popup is read.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "config/LevelPlayerPrefs.h"
#include "core/helpers/Extensions.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "map/arrival/UnlockUI.h"
#include "map/hud/WhatsNextButton.h"
#include "popups/PopupCanvas.h"
#include "text/TextStrings.h"

namespace {

class UnlockPopupTest : public testing::Test {
 protected:
  void SetUp() override {
    game.RunUntil([&] { return game.CanTap("Menu/Settings"); });
  }
  std::string Title() { return game.Get<RichText>("UnlockUI/Panel/Title")->text; }
  std::string Text() { return game.Get<RichText>("UnlockUI/Panel/Text")->text; }
  bool IsOpen() {
    const auto popup = game.Find("UnlockUI/Panel");
    // The popup may not exist yet, so a failed search counts as closed, as does one that is hidden
    // by a parent.
    return popup && popup->IsActiveInTree();
  }
  Driver game;
};

TEST_F(UnlockPopupTest, TheButtonKnowsWhatComesNext) {
  GameObject* next = GameObject::Create("Next", game.Find("Menu").Get());
  // Kept inactive until the icon and the floating flag are set, so the component does not start
  // half filled in.
  next->SetActive(false);
  next->SetSize({90, 90});
  next->Add<Image>();
  next->Add<Button>();
  auto* button = next->Add<WhatsNextButton>();
  button->icon = next->Get<Image>();
  button->isFloatingButton = false;
  next->SetActive(true);

  const std::string boss = TextStrings::Get(Localization::ID_MEET_BOSS);
  // Gives the highest level reached, the next level that brings something new, and the title shown
  // for it. With 119 reached the very next level counts, and after 75060 nothing follows, which
  // the button marks with -1.
  const struct {
    int highest, level;
    std::string title;
  } cases[] = {{7, 10, Extensions::GetName(BoostType::Magic)},
               {10, 15, Extensions::GetName(EnemyTheme::Minion_First)},
               {100, 105, boss},
               {119, 120, boss},
               {75060, -1, ""}};
  for (const auto& [highest, level, title] : cases) {
    SCOPED_TRACE(highest);
    LevelPlayerPrefs::SetMaxUnlockedLevel(highest);
    button->UpdateWhatsNext();
    EXPECT_EQ(button->unlockedLevel, level);
    // The last case has no unlock popup. It leaves the loop here, and the tap below must bring the
    // general dialog instead.
    if (level < 0) break;
    game.Tap("Menu/Next");
    game.Run(0.6);
    EXPECT_EQ(Title(), title);
    EXPECT_EQ(Text(), TextStrings::GetFmt(Localization::ID_MEET_AT_LEVEL, level));
    game.PressBack();
    game.Run(0.7);
    EXPECT_FALSE(IsOpen());
  }
  game.Tap("Menu/Next");
  game.Run(1);
  EXPECT_FALSE(IsOpen());
  EXPECT_EQ(game.Get<RichText>("QivDialogUI/Panel/Text")->text,
            TextStrings::Get(Localization::ID_ALL_LEVELS_COMPLETED));
}

TEST_F(UnlockPopupTest, WhatIsNewIsPresentedForTenSeconds) {
  LevelPlayerPrefs::SetMaxUnlockedLevel(10);
  PopupCanvas::Instance()->ShowUnlockUI(
      [](const Ref<UnlockUI>& popup) { popup->UnlockBoost(BoostType::Magic, QivPivot::None, true); });
  // Stays open at 9.5 seconds and is gone at 10.5 without being closed by hand.
  game.Run(9.5);
  EXPECT_TRUE(IsOpen());
  EXPECT_EQ(Text(), Extensions::GetDescription(BoostType::Magic));
  game.Run(1);
  EXPECT_FALSE(IsOpen());
  PopupCanvas::Instance()->ShowUnlockUI(
      [](const Ref<UnlockUI>& popup) { popup->UnlockAnimal(Animals::Bg_Creature_1, false); });
  game.Run(0.6);
  EXPECT_EQ(Text(), Extensions::GetName(Animals::Bg_Creature_1));
}

}  // namespace
