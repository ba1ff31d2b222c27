/*
 * Plays through what a player sees of friends: the leaderboard on the map and beside the play
 * dialog, faces on the levels, the friend to beat during a level, the own photo, and links from
 * invitations. The fixture stores a list of friends on the device, logs in and opens the map, and
 * Rows then reads the visible board as one line of text. Calls to the social network are recorded
 * by its local stand, so that pokes, invitations and logins can be counted.
 */
#include "../account/Connected.h"
#include "core/time/QivEventManager.h"
#include "engine/text/Arabic.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"
#include "map/MapFlow.h"
#include "map/levels/SelectLevel.h"
#include "map/world/LevelSelectController.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "popups/PopupCanvas.h"
#include "social/friends/FbFriend.h"
#include "social/friends/QivasFriendsMap.h"
#include "social/friends/QivasLBCanvas.h"
#include "social/friends/QivasLinkFriendsManager.h"
#include "social/friends/QivasSocialMapManager.h"
#include "social/gameservices/SocialLoginManager.h"
#include "social/network/FacebookManager.h"
#include "social/network/SPFacebook.h"
#include "ui/texts/QivText.h"
#include "ui/texts/TruncateName.h"

namespace {

// Ada is logged in. The backend tells nothing of friends, so her device is given what it knows of them.
class FriendsTest : public testing::Test {
 protected:
  void LogIn(int level) {
    game.WaitForAccount();
    // Has to be stored before the login, which reads it. Ben and Cleo have two entries under one
    // user id, so a board that went by SocialId would list them twice. The entry with an e-mail
    // address is there for the check of the log.
    Preferences::SetText("SocialIdMapKey", R"({
      "Google.7": {"SocialId": "Google.7", "UserId": "ben", "Name": "Gamer"},
      "Facebook.1002": {"SocialId": "Facebook.1002", "UserId": "ben", "Name": "Ben Thistle"},
      "Facebook.1003": {"SocialId": "Facebook.1003", "UserId": "cleo", "Name": "Cleo"},
      "Google.8": {"SocialId": "Google.8", "UserId": "cleo", "Name": "Gamer", "Email": "cleo@mail.example"},
      "Facebook.1001": {"SocialId": "Facebook.1001", "UserId": "user-1", "Name": "Ada"}})");
    game.Use("Facebook");
    log = game.ReadLog();
    game.OpenMap(level);
    game.Run(1);
  }
  static void MayInvite(int count) {
    for (int i = 0; i < count; i++) {
      const auto user = MakeShared<FbUser>();
      // Id and name are the same text, and the first five letters are Guest for all of them, so
      // Rows reads the same whichever guests the board picks.
      user->Id = user->Name = "Guest" + std::to_string(i);
      SPFacebook::Instance()->QivInvitableFriends.Set(user->Id, user);
    }
  }
  static auto Network() { return Service<SocialNetwork>::As<LocalSocialNetwork>(); }
  static std::string Rows() {
    std::string rows;
    for (const auto& row : QivasLBCanvas::Instance()->spawnedFriends) {
      // Rows that are switched off stay in the list, so a closed board has to come out as an empty
      // string by this test.
      if (!row->gameObject->IsActiveInTree()) continue;
      rows += (row->crown->gameObject->IsActive() ? "*" : "") + row->nameText->Get().substr(0, 5) + ":" +
              row->scoreText->Get() + " ";
    }
    return rows;
  }

  Connected game;
  std::string log;
};

TEST_F(FriendsTest, TheStarsOpenTheBoardByLevelsWhereATapPokesOrInvites) {
  LogIn(9);
  EXPECT_NE(log.find("rejecting map: [QivasSocialMap: SocialId=Google.8"), std::string::npos);
  // The rejected entry is named in the log, but its address must not be.
  EXPECT_EQ(log.find("cleo@mail.example"), std::string::npos);
  MayInvite(14);
  PopupCanvas::Instance()->isShowFBLeaderboard = true;
  game.TapWhenShown("Theme/Stars");
  game.Run(2);
  // Of the 14 guests three get a row, with a greeting where friends have their level.
  EXPECT_EQ(Rows(), "*Ada:9 Ben:1 Cleo:1 Guest:Hello Guest:Hello Guest:Hello ");
  const auto& rows = QivasLBCanvas::Instance()->spawnedFriends;
  game.Tap(*rows[1]->gameObject);
  game.Run(1);
  game.Tap(*rows[3]->gameObject);
  game.Run(1);
  ASSERT_EQ(Network()->Calls("PostToFeed").size(), 1u);
  // Ben is poked under his Facebook id without the prefix, although he has a Google entry as well.
  EXPECT_EQ(Network()->Calls("PostToFeed")[0].arguments[0], Json("1002"));
  ASSERT_EQ(Network()->Calls("AppRequest").size(), 1u);
  // Which guest stands in the row is left open, so the name is taken from the row itself.
  EXPECT_NE(Network()->Calls("AppRequest")[0].ToText().find(rows[3]->user.Name), std::string::npos);

  game.PressBack();
  game.Run(1);
  EXPECT_EQ(Rows(), "");
}

TEST_F(FriendsTest, BesideThePlayDialogItGoesByTheScoreOfThatLevel) {
  LogIn(9);
  LevelPlayerPrefs::SetScore(8, 12345);
  for (const auto& button : Scenes::FindAll<SelectLevel>()) {
    if (button->ID == 8) game.Tap(*button->gameObject);
  }
  // Waits for the level and the dialog's board together, as the board is to show the scores of
  // level 8 and not those of the map.
  game.RunUntil([] { return MapFlow::QueuedLevel == 8 && Scenes::FindAll<ShowQivasLeaderboard>().size() == 1; });
  PopupCanvas::Instance()->isShowFBLeaderboard = true;  // most forms of the dialog leave it out
  game.Run(2);
  // Friends without a score for this level keep their rows with an empty number.
  EXPECT_EQ(Rows(), "*Ada:12,345 Ben: Cleo: ");
  game.PressBack();
  game.Run(1);
  EXPECT_EQ(Rows(), "");
}

TEST_F(FriendsTest, TheBoardLeavesTheCrownsInReachAndGivesWayToTheirHelp) {
  LogIn(62);
  game.CloseGreetings();
  game.TapWhenShown("Guides/Play");
  game.RunUntil([] { return Scenes::FindAll<ShowQivasLeaderboard>().size() == 1; });
  PopupCanvas::Instance()->isShowFBLeaderboard = true;
  game.Run(2);
  // Without a board on screen here, the empty one at the end would prove nothing.
  ASSERT_NE(Rows(), "");
  game.Tap("Panel/Crown Rush");
  game.Run(1);
  EXPECT_EQ(Rows(), "");
}

TEST_F(FriendsTest, FriendsStandAtTheirLevelsOnce) {
  LogIn(9);
  // Lets a second pass before it looks, then joins the names of the faces below the button of that
  // level.
  const auto facesAt = [&](int level) {
    game.Run(1);
    std::string names;
    for (const auto& button : Scenes::FindAll<SelectLevel>()) {
      if (button->ID != level) continue;
      for (const auto& face : button->gameObject->GetAllBelow<QivasLBFriendUI>()) names += face->user.Name + ",";
    }
    return names;
  };
  EXPECT_EQ(facesAt(9), "");
  // Grouping twice must replace the faces. If it added them, both names would appear twice.
  for (int i = 0; i < 2; i++) QivasFriendsMap::Instance()->Regroup([](const auto&) { return 9; });
  EXPECT_EQ(facesAt(9), "Ben Thistle,Cleo,");
  // Ben moves to 8 and Cleo gets a level beyond the last one, so she stands nowhere and one entry
  // remains in the map.
  QivasFriendsMap::Instance()->Regroup([](const std::string& id) { return id == "ben" ? 8 : MapFlow::MAXLEVEL + 1; });
  EXPECT_EQ(facesAt(9), "");
  EXPECT_EQ(facesAt(8), "Ben Thistle,");
  EXPECT_EQ(QivasFriendsMap::Instance()->friendMap.Count(), 1);
}

TEST_F(FriendsTest, TheFriendToBeatMovesOnWithTheScoreAndAtLastATapOnlyPauses) {
  LogIn(9);
  game.PlayUntil(&Player::IsLevelRunning, 60);
  const auto button = game.Get<FbFriend>("Left/Friend");
  const auto people = Qivas::Instance()->SocialMapManager;
  QivasLBCanvas::Instance()->LevelScoreList = {{*people->UserIdMap["cleo"], 9000}, {*people->UserIdMap["ben"], 5000}};
  // Switching the button off and on makes it start over with the list set above.
  button->SetEnabled(false);
  button->SetEnabled(true);
  // The target is the lowest score not yet passed. At 5000 Ben is only equalled and stays, at 5001
  // Cleo's 9000 follows, and at 9001 nobody is left. Back at 0, Ben is the one to beat again,
  // which the tap below relies on.
  for (const auto& [score, target] :
       {std::pair{3000, "5000"}, {5000, "5000"}, {5001, "9000"}, {9001, ""}, {0, "5000"}}) {
    GameplayController::Instance()->currentScore = score;
    game.Run(1.2);
    EXPECT_EQ(button->score->Get(), target) << score;
  }
  game.PlayUntil([&] { return game.CanTap("Left/Friend/Face"); }, 20);
  game.Tap("Left/Friend/Face");
  EXPECT_EQ(Network()->Calls("PostToFeed").size(), 1u);

  // With everybody beaten, the tap pauses the level. The face is out of reach until the back key
  // lets the game go on.
  GameplayController::Instance()->currentScore = 9001;
  game.Run(1);
  game.Tap("Left/Friend/Face");
  game.Run(1);
  EXPECT_FALSE(game.CanTap("Left/Friend/Face"));
  game.PressBack();
  game.Run(1);
  EXPECT_TRUE(game.CanTap("Left/Friend/Face"));
  EXPECT_TRUE(Player::IsLevelRunning());
}

TEST_F(FriendsTest, ThePinOnTheMapShowsThePlayersPhotoWhileTheyAreLoggedIn) {
  game.OpenMap(9);
  const Ref<Image> image = game.Get<Image>("Pin/Photo/Picture");
  EXPECT_FALSE(image->overrideSprite);
  SocialLoginManager::Instance()->SignInToPlayGames();
  // The photo comes some time after the sign-in, so the test waits for it instead of checking at
  // once. The same holds for its removal.
  game.RunUntil([&] { return static_cast<bool>(image->overrideSprite); });
  SocialLoginManager::Instance()->SignOutFromPlayGames();
  game.RunUntil([&] { return !image->overrideSprite; });
}

TEST_F(FriendsTest, TheOwnPhotoOnTheBoardAsksForALoginThatHasEnded) {
  LogIn(9);
  game.TapWhenShown("Theme/Stars");
  game.Run(2);
  EXPECT_EQ(game.Get<QivText>("Board/Me/Level")->Get(), "9");
  // The fixture has logged in already, so what counts is the difference to this number.
  const size_t logins = Network()->Calls("LogIn").size();
  game.TapWhenShown("Board/Me/Picture");
  EXPECT_EQ(Network()->Calls("LogIn").size(), logins);
  FacebookManager::Instance()->Logout();
  game.TapWhenShown("Board/Me/Picture");
  EXPECT_EQ(Network()->Calls("LogIn").size(), logins + 1);
}

TEST_F(FriendsTest, ARowShowsAnArabicNameFromTheRightAndABadgeWithANumberOrAPicture) {
  LogIn(9);
  game.TapWhenShown("Theme/Stars");
  game.Run(2);
  const Ref<QivasLBFriendUI> row = QivasLBCanvas::Instance()->spawnedFriends[1];
  const Ref<RichText> name = row->nameText->gameObject->Get<RichText>();
  row->Initialize({"7", "ليلى", ""});
  EXPECT_TRUE(name->rightToLeft);
  EXPECT_EQ(name->text, JoinArabic("ليلى"));
  // The same row is filled again with a Latin name, and the direction of the name before it must
  // not stick.
  row->Initialize({"8", "Lily", ""});
  EXPECT_FALSE(name->rightToLeft);

  // Any picture would do. The crown is at hand and can be told from the others.
  const Ref<Sprite> crown = row->crown->sprite;
  row->frame->SetImageSprite(crown);
  EXPECT_EQ(row->photo->sprite, crown);
  row->star->gameObject->SetActive(true);
  row->star->Set(crown, "12", false);
  EXPECT_TRUE(row->star->myLevelText->gameObject->IsActive());
  // Clears the badge, so that the picture of the first call cannot be mistaken for one set by the
  // second.
  row->star->Reset();
  row->star->Set(crown, "", true);
  EXPECT_NE(row->star->img->sprite, crown);
  EXPECT_EQ(row->star->messageImg->sprite, crown);
  EXPECT_FALSE(row->star->myLevelText->gameObject->IsActive());
}

TEST_F(FriendsTest, AnInvitedPlayerIsWelcomedOnceAndTheLinkReachesTheFriend) {
  game.Use("Facebook");
  Preferences::SetText("linkFriendData", R"({"ReferralLinkFriend": {"FriendId": "ben", "FriendName": "Ben"}})");
  const int coins = ItemManager::Gems;
  // The map and the manager have to be there before OnDataLoaded is raised, as the manager could
  // not hear it otherwise.
  const auto loadData = [&] {
    game.GoToMap();
    QivasLinkFriendsManager::Instance()->Initialize();
    Qivas::OnDataLoaded->Raise();
    game.Run(5);
  };
  loadData();
  EXPECT_EQ(*ItemManager::Gems, coins + 10);
  ASSERT_EQ(QivasLinkFriendsManager::Instance()->GetLocalLinkFriends().Count(), 1);
  QivasLBCanvas::Instance()->Initialize(0);
  // Ben is on the board beside the player herself.
  EXPECT_EQ(QivasLBCanvas::Instance()->LevelScoreList.Count(), 2);
  // Asks the backend in Ben's name, to see that the link exists on his side too and carries her
  // name.
  const Json seen = LocalBackend::Answer("LinkFriendsAPI/get", "ben", Json::Parse(R"({"UserId": "ben"})"));
  EXPECT_NE(seen.ToText().find("Ada Rosewood"), std::string::npos);

  game.KillAndRestart();
  game.WaitForAccount();
  // The same loading runs a second time, and the 10 gems must not be paid again.
  loadData();
  EXPECT_EQ(*ItemManager::Gems, coins + 10);
}

TEST_F(FriendsTest, LinksAreFetchedEverySixHoursButNonsenseDoesNotCount) {
  game.WaitForAccount();
  // Returns the number of requests since the start and not those of this call, so an unchanged
  // number means that nothing was fetched.
  const auto fetches = [&](double hoursLater) {
    game.MoveDate(TimeSpan::FromHours(hoursLater));
    QivasLinkFriendsManager::Instance()->Initialize();
    game.Run(8);
    return Connected::Requests("/LinkFriendsAPI/get");
  };
  Connected::Backend().AnswerNext("/LinkFriendsAPI/get", {.body = "<html>"});
  EXPECT_EQ(fetches(0), 1);
  // No time has passed, but the answer before was no JSON, so it is fetched again. The good answer
  // then holds, and the third call leaves the count at 2.
  EXPECT_EQ(fetches(0), 2);
  EXPECT_EQ(fetches(0), 2);
  // Ends the waiting time early: one hour later, far short of six, the third request goes out.
  QivEventManager::Instance()->NowEvent(QivasLinkFriendsManager::EVENT_FETCH_FRIENDS);
  EXPECT_EQ(fetches(1), 3);
}

}  // namespace
