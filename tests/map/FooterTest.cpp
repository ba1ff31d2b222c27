/*
 * Drives the tabs at the bottom of the map and checks which page they lead to, what they announce
 * and how they sound. The fixture opens a map and then hangs listeners on the three static page
 * events, which append to one string in the order they fire. Tests act through taps or direct page
 * calls, let time run, and compare that string with what they expect. Reading it empties it, so
 * each comparison covers only what happened since the last one.
 */
#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "engine/records/EnumNames.h"
#include "engine/text/Text.h"
#include "map/footer/PaginationTabController.h"
#include "popups/QuitGame.h"
#include "rewards/GiftUI.h"
#include "rewards/ReasonLabel.h"
#include "text/TextStrings.h"
#include "ui/audio/BaseManager.h"
#include "ui/panels/FrostOverlay.h"
#include "ui/scrolling/TouchScroller.h"

namespace {

class FooterTest : public testing::Test {
 protected:
  // The map is opened and settled before the listeners are added, so the record starts empty and
  // holds nothing of the arrival itself.
  FooterTest() {
    game.OpenMap(8);
    game.Run(1);
    const auto listen = [this](const char* event) {
      return [this, event](TABS tab) { heard += std::string(event) + EnumName(tab) + " "; };
    };
    PaginationTabController::onPageCloseBegin->Add(listen("leave "));
    PaginationTabController::onPageChangeBegin->Add(listen("open "));
    PaginationTabController::onPageChange->Add(listen("at "));
  }
  std::string Heard() { return std::exchange(heard, {}); }
  static PaginationTabController& Footer() { return *PaginationTabController::Instance(); }

  PlayedMap game;
  std::string heard;
};

TEST_F(FooterTest, LeadsToTheShopAndBack) {
  EXPECT_TRUE(Footer().IsMapOpen());
  // The tab of the page that is already open must not announce anything.
  game.Tap("Tabs/World");
  EXPECT_EQ(Heard(), "");
  game.Tap("Tabs/Shop");
  EXPECT_EQ(Heard(), "leave MAP open SHOP ");
  game.Run(0.3);
  EXPECT_EQ(Heard(), "at SHOP ");
  // Only 0.3 seconds have passed since the page arrived at the shop, and a tap in that time is
  // dropped rather than queued: nothing is heard now, and the shop is still open a second later.
  game.Tap("Tabs/World");  // too soon
  EXPECT_EQ(Heard(), "");
  game.Run(1);
  EXPECT_FALSE(game.Find("Strip/World")->IsActive());
  game.PressBack();
  game.Run(1);
  EXPECT_EQ(Heard(), "leave SHOP open MAP at MAP ");
  EXPECT_FALSE(game.Find("Strip/Shop")->IsActive());
}

TEST_F(FooterTest, TabsAndButtonsClickOnce) {
  // Counts the audio sources that are playing the button clip right after the tap. Two would mean
  // that two handlers answered the same tap.
  const auto clicks = [&](const std::string& button) {
    game.Tap(button);
    const auto sounds = BaseManager::Instance();
    return std::ranges::count_if(sounds->audioSources, [&](const auto& source) {
      return source->IsPlaying() && source->clip == sounds->sfxUI.button;
    });
  };
  for (const std::string tab : {"Shop", "Gifts", "Tournament", "Clan", "Pass", "Games", "World"}) {
    EXPECT_EQ(clicks("Tabs/" + tab), 1) << tab;
    game.Run(1.5);
    // Some tabs may bring up a popup, which would cover the next tab, so it is closed before going
    // on.
    if (!FrostOverlay::IsAnyPopupOpen()) continue;
    game.PressBack();
    game.Run(1);
  }
  QuitGame::AskToQuit();
  game.Run(1);
  EXPECT_EQ(clicks("QivExitDialogUI[Off]/Panel/Close"), 1);  // it taps "No"
  game.Run(1);
  game.Tap("Guides/Play");
  game.Run(2);
  EXPECT_EQ(clicks("Play Dialog/Popup/Panel/Play"), 1);
}

TEST_F(FooterTest, StaysWhereItIsWhileSomethingElseGoesOn) {
  // Given as both callbacks of a page change that is to be refused, so either one being called
  // fails the test.
  const auto mayNotRun = [] { ADD_FAILURE(); };
  Footer().TapAllowed = false;
  Footer().GoToPage(TABS::SHOP, mayNotRun, mayNotRun);
  // Allowed again before the gift is given, so that the second refusal can come only from the gift
  // under way.
  Footer().TapAllowed = true;
  const auto gems = MakeShared<GiftReward>(GiftType::GEMS, 10, ReasonLabel::Testing);
  GiftUI::Instance()->GiveGift(gems);
  Footer().GoToPage(TABS::SHOP, mayNotRun, mayNotRun);
  game.RunUntil([] { return GiftUI::Instance()->IsNotAwardingGift(); });
  EXPECT_EQ(Heard(), "");
  // The same page opens now, which shows that the two states above were what held it back.
  Footer().GoToPageIndex(TABS::SHOP);
  game.Run(1);
  EXPECT_TRUE(Footer().IsStoreOpen());
}

TEST_F(FooterTest, AMissingPartOfItLocksNothing) {
  // Without its label the tab must still finish the change of page; the way back then has to leave
  // touch scrolling enabled.
  game.Find("Tabs/Shop/Label")->DestroyNow();
  game.Tap("Tabs/Shop");
  game.Run(1);
  EXPECT_TRUE(Footer().IsStoreOpen());
  game.Tap("Tabs/World");
  game.Run(1);
  EXPECT_TRUE(*TouchScroller::Enabled);
}

TEST_F(FooterTest, ShowsThePlayersLevelInEveryLanguage) {
  EXPECT_EQ(game.Get<RichText>("Tabs/World/Label")->text, "Level 8");
  // The label is read right after the language changes, with no game time in between, so it has to
  // be rewritten at once.
  TextStrings::Instance()->Initialize("ES");
  EXPECT_EQ(game.Get<RichText>("Tabs/World/Label")->text, "Nivel 8");
}

}  // namespace
