/*
 * Follows what leaves the game: shared lines and pictures, mails, invitations and the button for
 * adding friends. A local share sheet records what was handed to it, mails are read from a mailbox
 * file, and the local social network keeps its calls. The tests count these records, so a share
 * too many fails as well as a missing one.
 */
#include "../account/Connected.h"
#include "engine/picture/Picture.h"
#include "engine/ui/Image.h"
#include "map/arrival/UnlockUI.h"
#include "popups/PopupCanvas.h"
#include "services/links/LocalShareSheet.h"
#include "social/Communicator.h"
#include "social/network/SPFacebook.h"
#include "social/sharing/AddFbFriendButton.h"
#include "social/sharing/FbAppRequestManager.h"
#include "social/sharing/PhotoUI.h"
#include "social/sharing/QivSocialShareUtility.h"

namespace {

auto Sheet() { return Service<ShareSheet>::As<LocalShareSheet>(); }

TEST(SharingTest, TheUnlockPopupSharesALineWithTheLink) {
  Connected game;
  game.WaitForAccount();
  PopupCanvas::Instance()->ShowUnlockUI(
      [](Ref<UnlockUI> popup) { popup->UnlockBoost(BoostType::Bomb, QivPivot::Middle, false); });
  game.Run(1);
  game.Tap("Panel/Share");
  game.Run(1);
  ASSERT_EQ(Sheet()->shared.Count(), 1);
  EXPECT_TRUE(Sheet()->shared[0].message.ends_with(Communicator::ZUNO_LINK));
  // The line goes to three places: the sheet, the clipboard and the mailbox file.
  EXPECT_EQ(Sheet()->clipboard, Sheet()->shared[0].message);
  EXPECT_NE(Files::Read(Mailbox::Path()).find(Sheet()->clipboard), std::string::npos);
  EXPECT_TRUE(game.CanTap("Menu/Buttons/Connect"));
}

TEST(SharingTest, APhotoFlashesUpBeforeTheOneShareAndLeavesNothingBehind) {
  Connected game;
  game.WaitForAccount();
  Ref<PhotoUI> photo;
  PopupCanvas::Instance()->ShowPhotoUI([&](Ref<PhotoUI> made) { photo = made; });
  // After 2 seconds the picture has been shared. After 0.8 it has not, so the count stays at the 1
  // of the first round. The texture has to be gone in both cases.
  for (const double shown : {2.0, 0.8}) {  // the second is closed in the flash
    photo->Capture();
    photo->Show(true, false);
    game.Run(shown);
    EXPECT_TRUE(photo->myImageToShow->texture);
    game.PressBack();
    game.Run(2);
    EXPECT_EQ(Sheet()->shared.Count(), 1);
    EXPECT_FALSE(photo->myImageToShow->texture);
    EXPECT_TRUE(game.CanTap("Menu/Buttons/Connect"));
  }
}

TEST(SharingTest, OnlyOffAndroidThePictureAndFacebookCount) {
  Connected game;
  game.WaitForAccount();
  // Two by two pixels with four bytes each make the 16 bytes.
  const Ref<Texture> picture = new Texture(2, 2, std::vector<uint8_t>(16, 255));
  // The three calls end differently. On Android the words go to the sheet without a file, on iOS
  // the flag leads to Facebook, and without the flag the picture goes to the sheet.
  QivSocialShareUtility::ShareMedia("Caption", "Words", picture, true);
  Platform::Profile().kind = PlatformKind::Ios;
  QivSocialShareUtility::ShareMedia("Caption", "Words", picture, true);
  QivSocialShareUtility::ShareMedia("Caption", "Words", picture, false);
  Platform::Profile().kind = PlatformKind::Android;
  picture->DestroyNow();

  EXPECT_EQ(Service<SocialNetwork>::As<LocalSocialNetwork>()->Calls("ShareLink").size(), 1u);
  ASSERT_EQ(Sheet()->shared.Count(), 2);
  EXPECT_EQ(Sheet()->shared[0].file, "");
  EXPECT_EQ(Sheet()->shared[1].subject, "Caption");
  // The letters PNG follow the first byte in the signature of such a file.
  EXPECT_EQ(Files::Read(Sheet()->shared[1].file).substr(1, 3), "PNG");
}

TEST(SharingTest, AndroidsOtherWaysKeepTheirArgumentsApart) {
  Connected game;
  game.WaitForAccount();
  QivSocialSharingAndroid::PostInstagramImage("Caption", "UE5H");
  QivSocialSharingAndroid::SendTextMessage("Words", "0123");
  QivSocialSharingAndroid::SendMail("Subject", "Words", "ben@mail.example", "Caption");
  // The mail goes to the mailbox and not to the sheet, which therefore has two entries.
  ASSERT_EQ(Sheet()->shared.Count(), 2);
  EXPECT_EQ(Sheet()->shared[0].filters + " " + Sheet()->shared[0].picture, "com.instagram.android UE5H");
  EXPECT_EQ(Sheet()->shared[1].recipient, "0123");
  EXPECT_NE(Files::Read(Mailbox::Path()).find("To: ben@mail.example\nSubject: Subject\n"), std::string::npos);
}

TEST(SharingTest, AMailToSupportFetchesTheSettingsAnewAtMostEveryThreeMinutes) {
  Connected game;
  game.WaitForAccount();
  game.TapWhenShown("Menu/Settings");
  // The seconds add up. The first tap fetches, the one at 60 does not, and the one at 181 is past
  // the 180 seconds. This needs a ReadLog that returns what is new since the last call, or the
  // second round would find the line of the first.
  for (const auto& [secondsLater, fetches] : {std::pair{0, true}, {60, false}, {121, true}}) {
    game.MoveDate(TimeSpan::FromSeconds(secondsLater));
    game.TapWhenShown("Panel/Buttons/Contact");
    EXPECT_EQ(game.ReadLog().find("Delete Cache configs") != std::string::npos, fetches) << secondsLater;
  }
}

TEST(SharingTest, AnInvitationCountsOnlyWhenAllWereInvited) {
  Connected game;
  game.Use("Facebook");
  for (int i = 0; i < 73; i++) SPFacebook::Instance()->QivInvitableFriends.Set(std::to_string(i), MakeShared<FbUser>());
  const auto requests = FbAppRequestManager::Instance();
  const auto invites = [&] {
    // Empty until the callback has come, which keeps a refusal apart from an answer still on its
    // way.
    std::optional<bool> result;
    requests->InviteAll([&](bool success) { result = success; });
    game.RunUntil([&] { return result.has_value(); });
    return *result;
  };
  LevelPlayerPrefs::SetMaxUnlockedLevel(22);
  // Level 22 is one short of the level from which inviting works.
  EXPECT_FALSE(invites());
  LevelPlayerPrefs::SetMaxUnlockedLevel(23);
  const List<std::string> first = requests->ToFbArray(false);
  // At most 50 of the 73 go into one request, in their order, so the last is number 49. The call
  // after it must give others.
  ASSERT_EQ(first.Count(), 50);
  EXPECT_EQ(first[49], "49");
  EXPECT_NE(requests->ToFbArray(false), first);

  // The network reports 49 people, fewer than were asked, so the invitation fails and does not
  // start the 48 hours.
  Service<SocialNetwork>::As<LocalSocialNetwork>()->nextEndings = {{"request", List<std::string>(49)}};
  EXPECT_FALSE(invites());
  EXPECT_TRUE(requests->LastInvitedHoursGap(48));
  EXPECT_TRUE(invites());

  game.Restart();
  game.WaitForAccount();
  game.Run(3);
  game.MoveDate(TimeSpan::FromHours(47));
  // The time of the invitation has outlived the restart: 47 hours are too few, and one more is
  // enough.
  EXPECT_FALSE(FbAppRequestManager::Instance()->LastInvitedHoursGap(48));
  game.MoveDate(TimeSpan::FromHours(1));
  EXPECT_TRUE(FbAppRequestManager::Instance()->LastInvitedHoursGap(48));
}

TEST(SharingTest, TheButtonToAddFriendsNeedsALogin) {
  Connected game;
  game.Use("Facebook");
  game.OpenMap(9);
  const Ref<GameObject> button = game.Find("Right/Add Friend");
  EXPECT_FALSE(button->IsActive());
  // The map has left the button hidden, so the test shows it by hand in order to tap it.
  button->SetActive(true);
  game.TapWhenShown("Right/Add Friend");
  EXPECT_EQ(Sheet()->shared.Count(), 1);
  SPFacebook::Instance()->Logout();
  // Called by hand, since it is this check that hides the button once nobody is logged in.
  button->Get<AddFbFriendButton>()->Check();
  EXPECT_FALSE(button->IsActive());
}

}  // namespace
