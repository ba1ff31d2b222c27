/*
 * Walks from the title menu through the settings to the help list, reads its rows and goes back,
 * with level 9 as the newest unlocked one.
 */
#include "play/lessons/HelpScreenUI.h"

#include <gtest/gtest.h>

#include "Driver.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "engine/world/Scenes.h"
#include "ui/texts/QivText.h"

TEST(HelpScreenTest, TheSettingsLeadToAListOfAllPieces) {
  Driver game;
  game.RunUntil([] { return Constants::Levels::IsMenu() && !Scenes::FindObject("Loader"); });
  LevelPlayerPrefs::SetMaxUnlockedLevel(9);
  game.Run(2);
  game.Tap("Settings");
  game.Run(1);
  game.Tap("Buttons/Help");
  game.Run(1);

  std::string texts;
  // Texts are joined in row order, one per line, so a single search also proves that Bomb follows
  // directly after its heading.
  for (const auto& row : HelpScreenUI::Instance()->content->manager->spawnedItems) {
    for (const auto& text : row->gameObject->GetAllBelow<QivText>()) texts += text->Get() + "\n";
  }
  EXPECT_NE(texts.find("Powerups\nBomb\n"), std::string::npos) << texts;  // reached in level 7
  EXPECT_NE(texts.find("Unlocks at Level: 10\n"), std::string::npos) << texts;
  EXPECT_NE(texts.find("Rock Bubble\n"), std::string::npos) << texts;

  game.PressBack();
  game.Run(1);
  EXPECT_FALSE(HelpScreenUI::Instance()->content);
  EXPECT_TRUE(game.CanTap("Setting/Panel/Close"));
}
