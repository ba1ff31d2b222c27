/*
 * Picks languages in the menu's list and checks labels, selection and writing direction. The
 * fixture starts each game on a device set to German, so a test knows the language it begins with.
 * Tests wait for the menu before they open the list, and again after a restart.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "engine/app/Platform.h"
#include "engine/text/Text.h"
#include "ui/panels/QivToast.h"
#include "ui/texts/QivText.h"

namespace {

class LanguageTest : public testing::Test {
 protected:
  void WaitForMenu() {
    game.RunUntil([&] { return game.CanTap("Menu/Language"); });
  }
  void OpenList() {
    game.Tap("Menu/Language");
    game.RunUntil([&] { return game.CanTap("Content/EN"); });
    // The button can be reached before the list has settled, so half a second is added.
    game.Run(0.5);
  }
  bool IsListOpen() { return game.Find("LanguageUIContent")->IsActiveInTree(); }
  std::string Label() { return game.Get<RichText>("Menu/Language/Label")->text; }
  // The codes of the buttons that look selected.
  std::string Selected() {
    std::string codes;
    for (const GameObject* button : game.Find("List/Content")->Children()) {
      // Every selected code is added with a space after it, so a second selected button would show
      // as "DE FR " and fail the comparison.
      if (button->IsActive() && button->Find("Selected")->IsActive()) codes += button->Name() + " ";
    }
    return codes;
  }

  // The language is set in the prepare step because the game chooses its own while it starts.
  Driver game{{.prepare = [] { Platform::Profile().systemLanguage = "German"; }}};
};

TEST_F(LanguageTest, ThePlayerPicksALanguageAndKeepsIt) {
  WaitForMenu();
  EXPECT_NE(game.ReadLog().find("Initializing Text Strings: TextStrings"), std::string::npos);
  EXPECT_EQ(Label(), "Deutsch");
  OpenList();
  EXPECT_EQ(Selected(), "DE ");
  EXPECT_EQ(game.Find("List/Content")->ChildCount(), 1 + 22);
  EXPECT_EQ(game.Get<RichText>("Panel/Title")->text, "Sprache");
  EXPECT_TRUE(game.Get<RichText>("Content/AR/Normal/Label")->rightToLeft);

  game.Tap("Content/FR");
  // The label changes at once, while the list gets another half second to close.
  EXPECT_EQ(Label(), "Français");
  game.Run(0.5);
  EXPECT_FALSE(IsListOpen());
  OpenList();
  EXPECT_EQ(Selected(), "FR ");

  game.PressBack();
  game.Run(0.5);
  EXPECT_FALSE(IsListOpen());
  game.Restart();
  WaitForMenu();
  // The device is still German, so French can only come from the saved choice.
  EXPECT_EQ(Label(), "Français");
}

TEST_F(LanguageTest, InArabicAnEnglishToastRunsFromTheLeft) {
  WaitForMenu();
  OpenList();
  game.Tap("Content/AR");
  const auto toast = QivToast::Instance();
  for (const auto& [message, isArabic] :
       {std::pair("Complete Previous Levels to Unlock it", false), {"5 أيام", true}}) {
    toast->Show(message, 1);
    game.RunUntil([&] { return toast->IsVisible(); });
    EXPECT_EQ(toast->textUI->GetRTL(), isArabic) << message;
    // The toast is a single shared object, so the first message must be gone before the next is
    // shown and measured.
    game.RunUntil([&] { return !toast->IsVisible(); });
  }
}

TEST_F(LanguageTest, InArabicOtherNamesStayFromLeftToRight) {
  WaitForMenu();
  OpenList();
  game.Tap("Content/AR");
  game.Run(0.5);
  OpenList();
  EXPECT_EQ(Selected(), "AR ");
  EXPECT_EQ(game.Get<RichText>("Content/EN/Normal/Label")->text, "English");
  // The direction belongs to each label: a Latin name keeps its own although the game is now in
  // Arabic.
  EXPECT_FALSE(game.Get<RichText>("Content/EN/Normal/Label")->rightToLeft);
  game.Tap("Panel/Close");
  game.Run(0.5);
  EXPECT_FALSE(IsListOpen());
}

}  // namespace
