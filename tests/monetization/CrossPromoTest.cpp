/*
 * Checks how the game advertises other apps: which ones are offered, where they appear and where
 * they lead. AppInstallChecker compares the list with the apps on the device and draws one
 * candidate, which stays until a picture of it was viewed; the map's icon, the popup and the win
 * menu then show that candidate. The local phone and links services stand for the device, so a
 * test decides what is installed and reads back the links that were opened. The list has to be
 * loaded and fully checked before a candidate is used.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "Player.h"
#include "config/ConfigDownloader.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/QivLibSetting.h"
#include "engine/app/Platform.h"
#include "engine/base/Random.h"
#include "engine/net/Reachability.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/footer/PaginationTabController.h"
#include "monetization/crosspromo/AppInstallChecker.h"
#include "monetization/crosspromo/AppPromoAdButton.h"
#include "popups/InternetWarningPopup.h"
#include "popups/PopupCanvas.h"
#include "services/analytics/LocalWebAnalytics.h"
#include "services/links/LocalLinks.h"
#include "services/phone/LocalPhone.h"

namespace {

class CrossPromoTest : public testing::Test {
 protected:
  static Ref<AppInstallChecker> Checker() { return AppInstallChecker::Instance(); }
  static Shared<LocalLinks> Device() { return Service<Links>::As<LocalLinks>(); }
  // Needs at least one opened link, as back() on an empty list is undefined.
  static std::string LastLink() { return Device()->Calls("OpenUrl").back().arguments[0].AsText(); }

  void WaitForList() {
    game.WaitForTitle();
    // A filled list is not enough, because the candidates are complete only after each app was
    // looked up on the device.
    game.RunUntil([] { return !AppInstallChecker::toPromote().empty() && Checker()->AllChecked; });
  }
  std::string Candidates() {
    WaitForList();
    std::string names;
    for (const auto& app : Checker()->canPromote) names += app->name + " ";
    return names;
  }
  // As somebody who lacks only this one.
  void OpenMapForLilyhop(int level) {
    game.WaitForTitle();
    // Has to happen before the list is awaited, so that the check finds only Lilyhop missing.
    Service<Phone>::As<LocalPhone>()->packages = {"com.qivas.buzzlewick", "com.qivas.crumbelina"};
    WaitForList();
    game.OpenMap(level);
    game.CloseGreetings();
  }
  // Null as long as no picture has arrived, which the tests use as a plain yes or no.
  Ref<Sprite> Picture() const { return game.Get<Image>("Popup/Panel/Picture")->overrideSprite; }
  std::string Title() const { return game.Get<RichText>("CrossPromo/CrossPromoUI/Popup/Panel/Title")->text; }
  static int Views(const std::string& picture) {
    // Views are counted under the full address, so the folder has to be put in front.
    return Checker()->GetViewCount(ConfigDownloader::Instance()->config()->PromoAppDir + picture);
  }

  // This and platform must stay declared above game: members are built in that order, and game's
  // prepare step reads both. It reads them again at a restart, so a test changes them first and
  // restarts then.
  std::set<std::string> installed;
  PlatformKind platform = PlatformKind::Android;
  Player game{{.prepare = [this] {
    Service<Phone>::As<LocalPhone>()->packages = installed;
    Platform::Profile().kind = platform;
  }}};
};

TEST_F(CrossPromoTest, NeitherTheGameItselfNorWhatIsInstalledIsOffered) {
  EXPECT_EQ(Candidates(), "Lilyhop Buzzlewick Crumbelina ");
  EXPECT_TRUE(Checker()->canPromote[0]->ToString().starts_with(R"({"name":"Lilyhop","description":)"));
  // A repeated update of the config must not list the apps twice.
  ConfigDownloader::ConfigUpdated->Raise();
  EXPECT_EQ(Candidates(), "Lilyhop Buzzlewick Crumbelina ");
  installed = {"com.qivas.buzzlewick"};
  game.Restart();
  EXPECT_EQ(Candidates(), "Lilyhop Crumbelina ");

  // An iPhone is asked for schemes, and an app without one holds up no other.
  AppInstallChecker::toPromote()[0]->iosUrl.clear();
  installed = {"crumbelina://"};
  platform = PlatformKind::Ios;
  game.Restart();
  // Lilyhop has lost its scheme and cannot be looked up, so it drops out. Crumbelina's scheme is
  // answered, which counts as installed.
  EXPECT_EQ(Candidates(), "Buzzlewick ");
}

TEST_F(CrossPromoTest, AnAppIsDrawnByWeightAndStaysUntilItWasSeen) {
  WaitForList();
  const std::pair<double, std::string> draws[] = {{0.405, "Lilyhop"}, {0.415, "Buzzlewick"}, {0.715, "Crumbelina"}};
  for (const auto& [chance, name] : draws) {
    // Releases the app drawn before, otherwise the next call would return it again without a draw.
    Checker()->Viewed("some picture");
    // Two values are queued but only the first may be used. A second draw would take the 0.5,
    // which lies outside Lilyhop's share. Random::Value then removes it, so that it does not leak
    // into the next round.
    Random::Next({chance, 0.5});
    EXPECT_EQ(Checker()->GetAppToPromote()->name, name);
    EXPECT_EQ(Checker()->GetAppToPromote()->name, name);
    Random::Value();
  }
  for (const auto& [chance, caption] :
       {std::pair{0.7, "Name"}, {0.75, "New Game"}, {0.8, "Free Game"}, {0.95, "New Game"}}) {
    Random::Next({chance});
    EXPECT_EQ(AppPromoAdButton::GetRandomName("Name"), caption);
  }
}

TEST_F(CrossPromoTest, TheMapsIconLeadsToTheStoreAndPicturesTakeTurnsAcrossRestarts) {
  OpenMapForLilyhop(12);
  game.TapWhenShown("Right/Other Game");
  game.RunUntil([&] { return Picture() && game.CanTap("Panel/Get"); });
  EXPECT_EQ(Title(), "Lilyhop");
  game.TapWhenShown("Panel/Get");
  EXPECT_EQ(LastLink(),
            "https://play.store.example/store/apps/details?id=com.qivas.lilyhop&referrer=utm_source%3DQivas"
            "%26utm_medium%3Dinappcross%26utm_campaign%3Dcom.qivas.blossara");
  // The reference turns false once the texture is destroyed, which shows below that closing the
  // popup frees the picture.
  const Ref<Texture> shown = Picture()->texture;
  EXPECT_TRUE(game.BackOut());
  EXPECT_FALSE(shown);
  std::string labels;
  for (const ServiceCall& hit : Service<WebAnalytics>::As<LocalWebAnalytics>()->Calls("Send")) {
    // Hits without an action, or about something else, are passed over.
    const Json* action = hit.arguments[1].Find("action");
    if (action && action->AsText() == "lilyhop") labels += hit.arguments[1].Find("label")->AsText() + " ";
  }
  EXPECT_EQ(labels, "Icon-lilyhop-frog.svg Interstitial-lilyhop-day.svg Interstitial-lilyhop-day.svg ");

  // The restart sets the packages from installed again. Without this line the other two apps would
  // be offered as well.
  installed = Service<Phone>::As<LocalPhone>()->packages;
  game.KillAndRestart();
  game.GoToMap();
  game.CloseGreetings();
  game.TapWhenShown("Right/Other Game");
  game.RunUntil([&] { return static_cast<bool>(Picture()); });
  // The view of the first run has survived the kill, so the picture not seen yet takes its turn
  // and both stand at 1.
  EXPECT_EQ(Views("portrait/lilyhop-day.svg"), 1);
  EXPECT_EQ(Views("portrait/lilyhop-night.svg"), 1);
}

TEST_F(CrossPromoTest, BeginnersSeeOnlyTheMakerUntilTheyReachLevelTwelve) {
  OpenMapForLilyhop(11);
  EXPECT_FALSE(game.Find("Right/Other Game")->IsActive());
  game.TapWhenShown("Guides/Settings");
  game.Run(1);
  EXPECT_FALSE(game.CanTap("Buttons/Other Game"));
  EXPECT_TRUE(game.BackOut());
  game.TapWhenShown("Tabs/Games");
  game.TapWhenShown("Panel/Get");
  // The games tab is open to beginners too, but it shows the maker and links to the maker's page
  // instead of a store.
  EXPECT_EQ(Title(), "Qivas");
  EXPECT_EQ(LastLink(), "https://blossara.example/games");
  game.PressBack();
  game.Run(1);
  EXPECT_TRUE(game.IsMapFree());

  // Winning level 11 unlocks level 12, and the icon and the button in the settings appear.
  game.ComeBackFrom(11);
  EXPECT_TRUE(game.Find("Right/Other Game")->IsActive());
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::SETTING);
  EXPECT_TRUE(game.Find("Buttons/Other Game")->IsActive());
}

TEST_F(CrossPromoTest, FromLevelFortyOneTheSettingsOpenTheStoreAtOnce) {
  OpenMapForLilyhop(40);
  game.TapWhenShown("Guides/Settings");
  game.TapWhenShown("Buttons/Other Game");
  game.TapWhenShown("CrossPromoUI/Popup/Panel/Close");
  // Up to level 40 the button opens the popup first, and closing that opens no link.
  EXPECT_TRUE(Device()->Calls("OpenUrl").empty());

  LevelPlayerPrefs::SetMaxUnlockedLevel(41);
  QivLibSetting::setAndroidPlatform(QivLibSetting::AndroidPlatform::AMAZON);
  const std::pair<std::set<std::string>, std::string> devices[] = {
      {{"amzn", "https"}, "amzn://apps/android?p=com.qivas.lilyhop"},
      {{"https"}, "https://amazon.store.example/gp/mas/dl/android?p=com.qivas.lilyhop"}};
  // A device that knows the amzn scheme gets the link into the store's app, any other the web
  // page.
  for (const auto& [schemes, link] : devices) {
    Device()->schemes = schemes;
    game.TapWhenShown("Buttons/Other Game");
    EXPECT_EQ(LastLink(), link);
  }

  // Clears the links opened above, so that the empty list proves that nothing opens without a
  // network.
  Device()->ForgetCalls();
  Reachability::Set(NetworkKind::None);
  game.TapWhenShown("Buttons/Other Game");
  EXPECT_TRUE(Device()->Calls("OpenUrl").empty());
  EXPECT_TRUE(PopupCanvas::Instance()->InternetWarningPopup->gameObject->IsActive());
}

TEST_F(CrossPromoTest, AWonLevelShowsAnAppFromLevelSixteenOn) {
  OpenMapForLilyhop(14);
  for (const int reached : {15, 16}) {
    LevelPlayerPrefs::SetMaxUnlockedLevel(reached);
    // Level 4 is played both times, so the two rounds differ only in the level reached.
    GlobalData::Level = 4;
    MapGameSceneTransitioner::Instance()->GoToGameFromMapScene();
    game.WaitForCurtain();
    game.Run(6);
    PlayedLevel::ReachGoal();
    game.PlayUntil([&] { return game.Find("WinMenu") && game.Find("WinMenu")->IsActiveInTree(); }, 120);
    game.Run(4);
    ASSERT_EQ(game.CanTap("Holder/Other Game"), reached == 16);
    // Stays on the win menu, which the steps below go on using.
    if (reached == 16) break;
    game.Tap("WinMenu/Panel/Next");
    game.WaitForCurtain();
  }
  game.Tap("Holder/Other Game");
  game.RunUntil([&] { return game.CanTap("Panel/Get"); });
  game.PressBack();
  game.Run(1);
  EXPECT_TRUE(game.CanTap("WinMenu/Panel/Next"));
}

TEST_F(CrossPromoTest, AnArrivalShowsAnAppNowAndThen) {
  game.LetGreet("other games");
  OpenMapForLilyhop(12);
  // Queued right before the call, so that it decides whether the popup comes: 0.19 shows it, 0.21
  // does not.
  Random::Next({0.19});
  ShowAdPopup::Instance()->ShowPopup();
  game.RunUntil([&] { return game.CanTap("Panel/Get") && Picture(); });
  game.ComeBackFrom(5);
  EXPECT_FALSE(game.Find("Panel/Get"));  // it goes with any change of scene
  Random::Next({0.21});
  ShowAdPopup::Instance()->ShowPopup();
  EXPECT_FALSE(game.Find("Panel/Get"));
}

TEST_F(CrossPromoTest, APictureThatFailsOrComesTooLateIsNeitherShownNorCounted) {
  OpenMapForLilyhop(12);
  const auto app = Checker()->GetAppToPromote();
  const std::string folder = ConfigDownloader::Instance()->config()->PromoAppDir;
  app->interstitialUrls = {folder + "portrait/none.svg"};
  CrossPromoUI::ShowNextApp();
  game.Run(1);
  EXPECT_FALSE(Picture());
  app->interstitialUrls = {folder + "portrait/buzzlewick-hive.svg"};
  CrossPromoUI::ShowNextApp();
  // Closed before the picture had a step to arrive. When it comes, it must neither be put into the
  // popup nor count as a view.
  CrossPromoUI::Instance()->Close();
  game.Run(1);
  EXPECT_FALSE(Picture());
  EXPECT_EQ(Views("portrait/none.svg") + Views("portrait/buzzlewick-hive.svg"), 0);
}

TEST_F(CrossPromoTest, AnAppWithoutAnIconDoesNotWearThatOfTheOneBefore) {
  OpenMapForLilyhop(12);
  const auto button = game.Get<AppPromoAdButton>("Right/Other Game");
  const Sprite* plain = game.Get<Image>("Games/App")->sprite.Get();
  // Makes sure that the button wears an app's icon now, or the last expectation would prove
  // nothing.
  EXPECT_NE(button->img->ShownSprite(), plain);
  Checker()->canPromote = {MakeShared<PromoApp>()};
  // Drops the app drawn before, so that the button has to take the new one, which has no icon.
  Checker()->Viewed("some picture");
  button->ShowCrossPromoBtn(true);
  EXPECT_EQ(button->img->ShownSprite(), plain);
}

TEST_F(CrossPromoTest, WhatTheServerListsChangesNeitherALinkNorAPath) {
  OpenMapForLilyhop(12);
  const auto app = Checker()->GetAppToPromote();
  // Characters with a meaning in a link have to be encoded: "a&id=b#" becomes "a%26id%3Db%23" and
  // remains a single id.
  app->package = app->amazonPackage = "a&id=b#";
  app->name = "<size=400>Big";
  const std::string picture = App::Options().contentFolder + "/bundles/crosspromo/maker.svg";
  const std::string folder = ConfigDownloader::Instance()->config()->PromoAppDir;
  // Each address points to a picture outside the promo folder: directly, through "..", and through
  // "..", written as %2e%2e. None of them may be shown.
  for (const std::string& url : {"file://" + picture, folder + "../../../../bundles/crosspromo/maker.svg",
                                 folder + "%2e%2e/%2e%2e/%2e%2e/%2e%2e/bundles/crosspromo/maker.svg"}) {
    app->interstitialUrls = {url};
    CrossPromoUI::ShowNextApp();
    game.Run(1);
    EXPECT_FALSE(Picture()) << url;
  }
  // The name is drawn as plain text, so the size tag in it has no effect.
  EXPECT_FALSE(game.Get<RichText>("CrossPromoUI/Popup/Panel/Title")->markup);
  game.TapWhenShown("Panel/Get");
  EXPECT_TRUE(LastLink().starts_with("https://play.store.example/store/apps/details?id=a%26id%3Db%23&referrer="));
  QivLibSetting::setAndroidPlatform(QivLibSetting::AndroidPlatform::AMAZON);
  game.TapWhenShown("Panel/Get");
  EXPECT_EQ(LastLink(), "https://amazon.store.example/gp/mas/dl/android?p=a%26id%3Db%23");
}

TEST_F(CrossPromoTest, TheLockedMessageNamesTheLevelAndLeadsToThePlayDialog) {
  OpenMapForLilyhop(8);
  const auto showMessage = [&] {
    PaginationTabController::Instance()->GoToPage(TABS::CROSSPROMO);
    game.Run(1);
    game.Get<CrossPromoMessagePopup>("Games/Coming Soon")->Show();
    game.Run(1);
  };
  showMessage();
  EXPECT_EQ(game.Get<RichText>("Notice/Text")->text, "Unlocks at Level 12");
  // Leaving the tab also closes the message, which would otherwise keep the map from being free.
  PaginationTabController::Instance()->GoToPage(TABS::MAP);
  game.Run(1);
  EXPECT_FALSE(game.Find("Games/Coming Soon")->IsActive());
  EXPECT_TRUE(game.IsMapFree());
  showMessage();
  game.Tap("Notice/Play");
  game.Run(1);
  EXPECT_TRUE(game.CanTap("Play Dialog/Popup/Panel/Play"));
}

}  // namespace
