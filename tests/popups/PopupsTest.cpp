/*
 * Plays the popups as a user would, from the menu, and checks how they stack, answer and close. A
 * test taps objects by path or presses back, lets game time pass so that a popup can open or
 * close, and then reads the object tree, the stored settings, the recorded links or the log.
 * Popups are reached through shared singletons, so one dialog or flag carries over from step to
 * step inside a test, and the order of the steps matters. Answers arrive through callbacks that
 * write into locals of the test.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "characters/themes/BubbleThemeManager.h"
#include "config/AppVersionReader.h"
#include "config/ConfigDownloader.h"
#include "config/LevelPlayerPrefs.h"
#include "core/net/QivReachability.h"
#include "core/storage/QivSetting.h"
#include "economy/ItemManager.h"
#include "engine/animation/SkeletonView.h"
#include "engine/app/Platform.h"
#include "engine/picture/Camera.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Time.h"
#include "map/QivLoading.h"
#include "monetization/offers/QivPackDialogUI.h"
#include "monetization/store/Currency.h"
#include "monetization/store/QivBuyDialogUI.h"
#include "popups/InternetWarningPopup.h"
#include "popups/PopupCanvas.h"
#include "popups/QivExitDialogUI.h"
#include "popups/UpdateUI.h"
#include "services/Services.h"
#include "services/links/LocalLinks.h"
#include "services/web/LocalWebServers.h"
#include "text/TextStrings.h"
#include "ui/panels/FrostOverlay.h"
#include "ui/panels/QivToast.h"

namespace {

// gtest builds a new fixture for each test, so each one starts with its own Driver and no popup
// left open by the test before.
class PopupsTest : public testing::Test {
 protected:
  void SetUp() override { WaitForMenu(); }
  // Also needed after game.Restart(), because SetUp runs once per test. The extra second lets the
  // menu settle after its button has become tappable.
  void WaitForMenu() {
    game.RunUntil([&] { return game.CanTap("Menu/Settings"); });
    game.Run(1);
  }
  // Runs 0.6 seconds after the tap so that what it opens or closes has finished moving. Tests that
  // must look or tap sooner call game.Tap directly.
  void Tap(const std::string& path) {
    game.Tap(path);
    game.Run(0.6);
  }
  void Back() {
    game.PressBack();
    game.Run(0.7);
  }
  // A path that finds nothing counts as closed, so a popup that is destroyed on closing and one
  // that is only switched off are treated alike.
  bool IsOpen(const std::string& path) {
    const auto popup = game.Find(path);
    return popup && popup->IsActiveInTree();
  }
  // Gives 0 while the overlay's object is inactive, whatever alpha its CanvasGroup still holds.
  static float Veil() {
    const auto veil = FrostOverlay::Instance();
    return veil->gameObject->IsActiveInTree() ? veil->gameObject->Get<CanvasGroup>()->alpha : 0;
  }
  // Takes the last recorded call, so a link must have been opened before this is asked.
  static std::string LastLink() {
    return Service<Links>::As<LocalLinks>()->Calls("OpenUrl").back().arguments[0].AsText();
  }
  // Goes through Instance() on each call, so that after a restart the settings are those of the
  // new run and not a reference kept from the old one.
  static const QivSetting::UserSetting& Setting() { return *QivSetting::Instance()->userSetting; }

  Driver game;
};

TEST_F(PopupsTest, SettingsAreSwitchedWhileTimeStandsStill) {
  // Anything that moves by scaled time now stands still, so the popup must open, switch and close
  // by unscaled time for the checks below to hold.
  Time::SetScale(0);
  Tap("Menu/Settings");
  ASSERT_TRUE(IsOpen("Setting/Panel"));
  EXPECT_EQ(Veil(), 1);
  Tap("Music/Toggle");
  EXPECT_FALSE(Setting().musicOn);
  EXPECT_TRUE(Setting().soundOn);
  // Sound goes off while music comes back on, so the two flags end up opposite to the first check.
  // A toggle that touched both settings would be noticed.
  Tap("Sound/Toggle");
  Tap("Music/Toggle");
  EXPECT_TRUE(Setting().musicOn);
  EXPECT_FALSE(Setting().soundOn);
  Back();
  EXPECT_FALSE(IsOpen("Setting/Panel"));
  EXPECT_EQ(Veil(), 0);

  // Sound was left off. Reading it as off after the restart shows that the choice was stored and
  // not just held in memory.
  game.Restart();
  WaitForMenu();
  Tap("Menu/Settings");
  EXPECT_FALSE(Setting().soundOn);
  Tap("Sound/Toggle");
  EXPECT_TRUE(Setting().soundOn);
  // The settings are still open here. A change of scene has to take the popup and its veil away,
  // with no tap to close them.
  QivLoading::Instance()->LoadScene(2);
  game.Run(3);
  EXPECT_FALSE(IsOpen("Setting/Panel"));
  EXPECT_EQ(Veil(), 0);
}

TEST_F(PopupsTest, TheGameEndsOnlyWhenThePlayerSaysYes) {
  // Buttons are found by path and not by their text, so the same steps work in each language. Each
  // pass ends with the question closed, so that the next Back() opens it again.
  for (const char* language : {"DE", "AR", "JA"}) {
    TextStrings::Instance()->Initialize(language);
    Back();
    ASSERT_TRUE(IsOpen("QivExitDialogUI[Off]"));
    Tap("Buttons/Second");
    EXPECT_FALSE(IsOpen("QivExitDialogUI[Off]"));
    EXPECT_FALSE(App::WantsToQuit());
  }
  Tap("Menu/Settings");
  Tap("Panel/Exit");
  // Measured while the question lies over the settings. Closing the question must leave the veil
  // as it is, because the settings still need it.
  const float lower = Veil();
  Back();  // closes the question, not the settings behind it
  EXPECT_FALSE(IsOpen("QivExitDialogUI[Off]"));
  EXPECT_TRUE(IsOpen("Setting/Panel"));
  EXPECT_EQ(Veil(), lower);
  EXPECT_FALSE(App::WantsToQuit());
  Tap("Panel/Exit");
  // The fixture's Tap would add 0.6 seconds. Without them the wish to quit must be there as soon
  // as the tap has been handled.
  game.Tap("Buttons/First");
  EXPECT_TRUE(App::WantsToQuit());
}

TEST_F(PopupsTest, SomebodySaysGoodbyeAlsoWhenTheCharacterIsLeftToChance) {
  // Random names no character of its own, so the dialog has to settle on one before it has a
  // skeleton to show.
  BubbleThemeManager::Instance()->SetTheme(CharacterTheme::Random);
  Back();
  EXPECT_TRUE(game.Get<QivExitDialogUI>("QivExitDialogUI[Off]")->skeletonGraphic->data);
}

TEST_F(PopupsTest, ADialogGivesOneAnswer) {
  List<std::string> answers;
  const auto listen = [&](const std::string& label) { answers.push_back(label); };
  // The middle label is empty and gets no button. The count below is therefore 1 + 2: one child
  // that is there anyway and one for each label with text.
  const auto dialog = QivDialog::Instance()->Show("Take it?", "Gift", {"Take", "", "Leave"});
  dialog->Closed.Add(listen);
  game.Run(0.6);
  EXPECT_EQ(game.Find("QivDialogUI/Panel/Buttons")->ChildCount(), 1 + 2);
  // Both answers come with no time between them, while the dialog is still closing. The first one
  // wins and the second is dropped.
  dialog->ButtonClicked("Take");
  dialog->ButtonClicked("Leave");
  EXPECT_EQ(answers, List<std::string>{"Take"});
  game.Run(0.6);
  // The reference turns false once the dialog is destroyed, which has happened by the end of the
  // 0.6 seconds.
  EXPECT_FALSE(dialog);

  // Without a close button the back key neither closes it nor reaches what lies below.
  QivDialog::Instance()->Show("Please wait", "", {}, false);
  game.Run(0.6);
  Back();
  EXPECT_TRUE(IsOpen("QivDialogUI/Panel"));
  EXPECT_FALSE(IsOpen("QivExitDialogUI[Off]"));
}

TEST_F(PopupsTest, ADialogThatPointsAtSomethingClosesOnlyByATapThere) {
  const auto dialog = QivDialog::Instance()->Show("Have a look", "Settings", {});
  game.Run(0.6);
  // The pointer stays hidden until ShowOverlayButton gives it a target.
  EXPECT_FALSE(IsOpen("Pointer/Spot"));
  int taps = 0;
  const Ref<GameObject> target = game.Find("Menu/Settings");
  dialog->ShowOverlayButton(target, [&] { taps++; });
  game.Run(0.6);
  EXPECT_TRUE(IsOpen("Pointer/Spot/Hand"));
  EXPECT_NEAR(game.Find("Pointer/Spot")->Position().x, target->Position().x, 0.01f);
  // A tap beside the spot must neither call the callback nor close the dialog, or the tap on the
  // spot further down would find nothing.
  game.Tap(Vector2{360, 200});
  game.Run(0.6);
  EXPECT_EQ(taps, 0);
  Tap("Pointer/Spot");
  EXPECT_EQ(taps, 1);
  EXPECT_FALSE(dialog);
}

TEST_F(PopupsTest, ADoubleTapBuysOnce) {
  List<std::string> answers;
  // The dialog is handed to the callback, which fills it in and then subscribes. The price is also
  // the label of the answer, so the list shows which request was answered. The callback reads
  // price by reference, so it has to run before ask returns, within the 0.6 seconds.
  const auto ask = [&](const std::string& price) {
    QivDialog::Instance()->ShowBuyDialogUI([&](const Ref<QivBuyDialogUI>& dialog) {
      QivDialog::Instance()->ShowBuyDialog(nullptr, "Gems", "A handful", price);
      dialog->SubscribeClosed([&](const std::string& label) { answers.push_back(label); });
    });
    game.Run(0.6);
  };
  ask("$0.99");
  ask("$1.99");  // the same dialog, for somebody else
  game.Tap("Panel/Buy");
  // After the first tap the buttons may or may not still react. Each is tapped again only if it
  // can be, and in both cases no second answer may follow.
  if (game.CanTap("Panel/Buy")) game.Tap("Panel/Buy");
  if (game.CanTap("Panel/Close")) game.Tap("Panel/Close");
  game.Run(0.6);
  // Had the listener of the first request stayed subscribed, "$1.99" would be in the list twice.
  EXPECT_EQ(answers, List<std::string>{"$1.99"});
  ask("$2.99");
  // The back key answers with an empty label, which a listener can tell from a purchase, whose
  // answer is the price.
  Back();
  EXPECT_EQ(answers, (List<std::string>{"$1.99", ""}));
}

TEST_F(PopupsTest, ThePackIsLookedAtBeforeItCloses) {
  Time::SetScale(0);  // as the shop has it while it asks
  // The amounts are chosen for their labels: 12000 is shortened to "12K", and 2 hours read "2hrs".
  const Currency content{.Bomb = 3, .Colorful = 12000, .Hearts = 5, .InfiniteLifeHours = 2};
  QivDialog::Instance()->ShowPackDialogUI(
      [&](const Ref<QivPackDialogUI>&) { QivDialog::Instance()->ShowPackDialog(PackType::WELCOME, content, "$4.99"); });
  game.Run(1);
  EXPECT_EQ(game.Get<RichText>("Rainbows/Count")->text, "12K");
  EXPECT_EQ(game.Get<RichText>("InfiniteLife/Count")->text, "2hrs");
  // Closing is held back at first. After 1 second there is no close button and the back key does
  // nothing either; after 1 + 0.7 + 2 = 3.7 seconds the button works.
  EXPECT_FALSE(game.CanTap("Panel/Close"));
  Back();
  EXPECT_TRUE(IsOpen("QivPackDialogUI[Off]"));
  game.Run(2);
  Tap("Panel/Close");
  EXPECT_FALSE(IsOpen("QivPackDialogUI[Off]"));
}

TEST_F(PopupsTest, TheExitDialogCountsDownAndAnswersByItself) {
  std::string answer;
  QivDialog::Instance()->ShowExitDialogUI([&](const Ref<QivExitDialogUI>& dialog) {
    QivDialog::Instance()->ShowExitDialog({.text = "Leaving",
                                           .button1Text = "Yes",
                                           .button2Text = "No",
                                           .autoClose = true,
                                           .duration = 8,
                                           .pressedButtonText = "Yes"});
    dialog->SubscribeClosed([&](const std::string& label) { answer = label; });
  });
  const auto text = [&] { return game.Get<RichText>("QivExitDialogUI[Off]/Panel/Text")->text; };
  // Two frames are enough for the text to be set and too few to take a second off the count.
  game.Step(2);
  EXPECT_EQ(text(), "Leaving   8");
  // About half a second of the 8 is left and the text still says 1, so the remaining time is
  // rounded up. No answer has been given yet.
  game.Run(7.5);
  EXPECT_EQ(text(), "Leaving   1");
  EXPECT_EQ(answer, "");
  // 7.5 + 0.6 = 8.1 seconds are past the duration, so the dialog answers with pressedButtonText as
  // if that button had been tapped.
  game.Run(0.6);
  EXPECT_EQ(answer, "Yes");
}

TEST_F(PopupsTest, WhoLeavesALevelSeesWhatThatCosts) {
  const auto isShown = [&](const std::string& name) { return IsOpen("Panel/AtStake/" + name); };
  // No time is run after asking, so what is at stake must be right as soon as the dialog is filled
  // in. Asking again while it is open must refresh it.
  const auto ask = [] {
    QivDialog::Instance()->ShowExitDialogUI(
        [](const Ref<QivExitDialogUI>&) { QivDialog::Instance()->ShowExitDialog({.text = "Leave?"}); });
  };
  ask();
  // The divider belongs between two stakes, so it shows only while both the heart and the pin do.
  EXPECT_TRUE(isShown("Heart") && isShown("Divider") && isShown("GoldPin"));
  ItemManager::Instance()->SetInfinite(10);
  ask();
  EXPECT_TRUE(!isShown("Heart") && !isShown("Divider") && isShown("GoldPin"));
  LevelPlayerPrefs::CheckAndSetFirstPinData();
  ask();
  // The heart is back although nothing here has ended the infinite life. With the pin gone as
  // well, none of the three would show without it.
  EXPECT_TRUE(isShown("Heart") && !isShown("Divider") && !isShown("GoldPin"));
}

TEST_F(PopupsTest, LivesAreOfferedByTheHost) {
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::LIFE_SHOP);
  game.Run(0.6);
  EXPECT_TRUE(IsOpen("BuyLifeUI"));
  Back();
  EXPECT_FALSE(IsOpen("BuyLifeUI"));
  // For a type that the host can't show, it writes the type's name to the log.
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::HOW_TO_PLAY);
  EXPECT_NE(game.ReadLog().find("Invalid popup:HOW_TO_PLAY"), std::string::npos);
}

TEST_F(PopupsTest, WithoutTheNetworkThePlayerIsToldOnce) {
  const auto host = PopupCanvas::Instance();
  EXPECT_FALSE(host->ShowEnableInternet());
  QivReachability::Instance()->pingStatus = QivReachability::InternetStatus::Offline;
  // The result says whether the player is offline, not whether a popup was opened. Both calls give
  // true, yet only one warning exists afterwards.
  EXPECT_TRUE(host->ShowEnableInternet());
  EXPECT_TRUE(host->ShowEnableInternet());
  game.Run(0.6);
  EXPECT_EQ(host->noInternetParent->GetAllBelow<InternetWarningPopup>().Count(), 1);

  // A page that needs the network keeps it, without a close button.
  host->InternetWarningPopup->DisableClose();
  host->InternetWarningPopup->SetParent(host->settingParent);
  EXPECT_FALSE(game.CanTap("Panel/Close"));
  // The warning is not destroyed but moved back under its own parent, so that the host can use it
  // again.
  host->HideNoInternetPopup(true);
  game.Run(0.4);
  EXPECT_EQ(Veil(), 0);
  EXPECT_EQ(host->InternetWarningPopup->gameObject->Parent(), host->noInternetParent.Get());
  EXPECT_FALSE(host->ShowEnableInternet()) << "the warning has asked whether the network is back";
  // The check made by the warning has changed the status, so it must be set to offline again.
  QivReachability::Instance()->pingStatus = QivReachability::InternetStatus::Offline;
  EXPECT_TRUE(host->ShowEnableInternet());
  game.Run(0.6);
  Tap("Panel/Okay");
  // Unlike hiding it through the host, tapping Okay leaves the host without a warning.
  EXPECT_FALSE(host->InternetWarningPopup);
}

TEST_F(PopupsTest, WhoWaitsForTheNetworkIsOnlineSecondsAfterIt) {
  LocalServer& sites = Service<WebServers>::As<LocalWebServers>()->server;
  // The servers still answer, but each answer is an error. That must not count as being online.
  sites.PutBetween([](const auto&, const auto&) { return LocalReply{.status = 500}; });
  QivReachability::Instance()->pingStatus = QivReachability::InternetStatus::Offline;
  EXPECT_TRUE(PopupCanvas::Instance()->ShowEnableInternet());
  game.Run(60);
  EXPECT_TRUE(QivReachability::Instance()->IsOffline());
  sites.PutBetween({});
  // The status must be checked again within 6 seconds even after a minute of failures, so the
  // pause between tries may not grow much with time.
  game.Run(6);
  EXPECT_TRUE(QivReachability::Instance()->IsReachable());
}

TEST_F(PopupsTest, AnUpdateIsAskedForOnceInTwoDaysUnlessItIsNeeded) {
  // Counts how often the caller was allowed to go on. It rises at once when nothing is shown, and
  // otherwise when the notice closes.
  int goneOn = 0;
  const auto show = [&] {
    UpdateUI::Instance()->Show([&] { goneOn++; });
    game.Run(0.6);
  };
  const auto versions = AppVersionReader::Instance();
  versions->UpdateAvailable = versions->ForceUpdateRequired = false;
  show();
  EXPECT_EQ(goneOn, 1);
  versions->UpdateAvailable = true;
  show();
  EXPECT_EQ(goneOn, 1);
  Back();
  EXPECT_EQ(goneOn, 2);
  // The player has just turned this update down, so nothing is shown and the caller goes on at
  // once: 2 becomes 3.
  show();
  EXPECT_EQ(goneOn, 3);
  // A required update is shown although the player was asked a moment ago, and the back key does
  // not close it, so the count stays at 3.
  versions->ForceUpdateRequired = true;
  show();
  Back();
  EXPECT_TRUE(IsOpen("UpdateUIContent"));
  EXPECT_EQ(goneOn, 3);
  Back();               // it has asked whether to leave
  Tap("Panel/Update");  // this device has no store's app
  EXPECT_EQ(LastLink(), "https://play.store.example/store/apps/details?id=com.qivas.blossara");
  // The notice is still open from the tap before, so the store has to be chosen at each tap and
  // not when the notice opens.
  Platform::Profile().kind = PlatformKind::Ios;
  Tap("Panel/Update");
  EXPECT_EQ(LastLink(), "https://apps.store.example/app/id1020304050");
  // UpdateAvailable is still true. Dropping the requirement alone closes the notice without a tap
  // and lets the caller go on, from 3 to 4.
  versions->ForceUpdateRequired = false;  // the makers have taken it back
  game.Run(0.6);
  EXPECT_FALSE(IsOpen("UpdateUIContent"));
  EXPECT_EQ(goneOn, 4);
}

TEST_F(PopupsTest, TheQuestionWhetherToLeaveOffersTheMakersOtherGames) {
  Back();
  // With no settings to read from, the button must still have an address to open.
  ConfigDownloader::Instance()->config()->setting = nullptr;  // a server may send that
  Tap("Farewell/More Games");
  EXPECT_EQ(LastLink(), "https://blossara.example/games");
  // Now the device claims to open market links, and the same button prefers them to the web page.
  // The dialog stays open after a link, so it can be tapped again.
  Service<Links>::As<LocalLinks>()->schemes.insert("market");
  Tap("Farewell/More Games");
  EXPECT_EQ(LastLink(), "market://search?q=pub:Qivas");
  Back();
  EXPECT_FALSE(IsOpen("QivExitDialogUI[Off]"));
}

TEST_F(PopupsTest, ColoursAreChosenInACarousel) {
  // A missing filter and one that is switched off both count as unfiltered.
  const auto isFiltered = [] {
    const auto filter = Camera::Main()->gameObject->Get<ColorFilter>();
    return filter && filter->IsEnabled();
  };
  Tap("Menu/Settings");
  Tap("Buttons/Colors");
  EXPECT_FALSE(IsOpen("Setting/Panel"));
  EXPECT_FALSE(isFiltered());
  // Going back from mode 0 wraps round to the last one, 8. Further down, Next leads from 8 to 0
  // again, which is the mode without a filter.
  Tap("Choice/Previous");
  EXPECT_EQ(Setting().colorBlindMode, 8);
  EXPECT_TRUE(isFiltered());
  Tap("Panel/Close");

  game.Restart();
  WaitForMenu();
  // Checked before the settings are opened, so the stored mode must be applied when the game
  // starts.
  EXPECT_TRUE(isFiltered());
  Tap("Menu/Settings");
  Tap("Buttons/Colors");
  Tap("Choice/Next");
  EXPECT_EQ(Setting().colorBlindMode, 0);
  EXPECT_FALSE(isFiltered());

  // Only 0.1 seconds pass here instead of the usual 0.6, so the next tap comes in the middle of
  // the slide.
  game.Tap("Choice/Next");
  game.Run(0.1);
  Tap("Choice/Previous");  // before the other one has come
  // The mode on view is the one anchored at zero. An interrupted slide may leave neither two modes
  // there nor none.
  const auto isShown = [](const GameObject* mode) { return mode->AnchoredPosition() == Vector2(); };
  EXPECT_EQ(std::ranges::count_if(game.Find("Choice/View")->Children(), isShown), 1);
}

}  // namespace
