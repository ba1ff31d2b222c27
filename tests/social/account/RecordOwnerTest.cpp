/*
 * Checks that season tier, pins, paid pass and crown count follow the person who signs in, on two
 * simulated phones. Reach writes such a state into the running game and Records turns it into one
 * line of text, so a sign-in is judged by comparing two strings. Connected stands for phone,
 * logins and backend at once. Calling Use with a person signs that person in, and calling it
 * without one while somebody is signed in signs them out, so the order of these calls is the story
 * of a test.
 */
#include "Connected.h"
#include "config/AppConfig.h"
#include "core/storage/QivPlayerPrefs.h"
#include "passes/season/TundrelPassManager.h"
#include "social/account/RecordOwner.h"
#include "social/network/FacebookManager.h"

namespace {

Ref<TundrelPassManager> Season() { return TundrelPassManager::Instance(); }

// What of a player's records shows that it is his.
std::string Records() {
  return "tier " + std::to_string(Season()->CurrentTier()) + ", pins " +
         std::to_string(Season()->GetFirstPinsCollectedForCurrentTier()) +
         (Season()->IsPassPurchased() ? ", paid" : "") + ", crown " +
         std::to_string(QivPlayerPrefs::GetInt(AppConfig::PP_KEY_GOLD_COLLECTED, 0));
}

// Raises a tier but does not lower it, and isPaid false leaves a pass that is already paid as it
// is. The pins are set after the tiers are unlocked, so the given number stands whatever the
// unlocking did to the count.
void Reach(int level, int tier, int pins, bool isPaid, int crown) {
  Connected::HasWon({{level, 900}});
  Season()->CheckMonth();
  while (Season()->CurrentTier() < tier) Season()->UnlockNewTier();
  Season()->playerProgress->TotaFirstPinsCollected = pins;
  if (isPaid) Season()->OnPassPurchaseSuccess();
  Season()->Save();
  QivPlayerPrefs::SetInt(AppConfig::PP_KEY_GOLD_COLLECTED, crown);
}

class RecordOwnerTest : public testing::Test {
 protected:
  RecordOwnerTest() {
    game.SetDate(DateTime(2024, 3, 10, 10, 0, 0, DateKind::Utc));
    game.WaitForAccount();
  }

  // Ben on his phone, then Ada on hers, where she signs out again.
  void PlayOnTwoPhones() {
    // Both play before they sign in, so the login is what ties the progress on the phone to the
    // account.
    Reach(130, 9, 3, false, 1);
    game.Use("Google", Connected::Ben);
    game.SwitchDevice(1);
    game.WaitForAccount();
    Reach(70, 5, 7, true, 3);
    game.Use("Google", Connected::Ada);
    game.Use("Google");
  }

  Connected game;
};

TEST_F(RecordOwnerTest, WhoLendsHisPhoneFindsHisRecordsAgain) {
  PlayOnTwoPhones();
  EXPECT_EQ(Records(), "tier 5, pins 7, paid, crown 3");

  // Nothing of hers is taken for his before his own record has come, also after another start.
  for (int i = 0; i < 2; i++) Connected::Backend().AnswerNext("/ScoreAPI/get", {.status = 503});
  game.Use("Google", Connected::Ben);
  EXPECT_TRUE(RecordOwner::AwaitsChange());
  // Counted after the sign-in, so that only a save made while his record is awaited could raise
  // it.
  const int saved = Connected::Requests("/ScoreAPI/save");
  // A win in this state must not be sent, or progress on top of Ada's level 70 would land in Ben's
  // account.
  Connected::HasWon({{71, 900}});
  Qivas::Instance()->SaveScoreNow();
  game.Run(1);
  EXPECT_EQ(Connected::Requests("/ScoreAPI/save"), saved);
  game.KillAndRestart();
  game.WaitForAccount();
  game.Run(5);
  EXPECT_FALSE(RecordOwner::AwaitsChange());
  EXPECT_EQ(Records(), "tier 9, pins 0, paid, crown 1");  // what was paid on this phone stays paid on it
  // A change made after his return has to travel with him too: the last line expects these 4 pins.
  Season()->playerProgress->TotaFirstPinsCollected = 4;
  Season()->Save();

  game.Use("Google");
  game.Use("Google", Connected::Ada);
  EXPECT_EQ(Records(), "tier 5, pins 7, paid, crown 3");
  game.Use("Google");
  game.Use("Google", Connected::Ben);
  EXPECT_EQ(Records(), "tier 9, pins 4, paid, crown 1");
}

TEST_F(RecordOwnerTest, OnlySomebodyElseAfterALogoutFindsAnotherRecord) {
  game.Use("Facebook", Connected::Ben);  // his other login has an account of its own
  game.SwitchDevice(1);
  game.WaitForAccount();
  Reach(70, 5, 7, true, 3);
  const std::string hers = Records();
  std::string changes;
  RecordOwner::Changed->Add([&](const RecordOwner::Change& change) {
    changes += change.former + ">" + change.owner + (change.isNewAccount ? " new " : " ");
  });
  game.Use("Google", Connected::Ada);
  EXPECT_EQ(Records(), hers);
  // Ben logs in to Facebook while Ada is still signed in, so no logout lies between them and her
  // account has to stay.
  Service<SocialNetwork>::As<LocalSocialNetwork>()->person = Connected::Ben;
  FacebookManager::Instance()->Login();
  game.Run(5);
  EXPECT_EQ(Qivas::UserId(), "user-1");
  EXPECT_EQ(Records(), hers);
  EXPECT_EQ(changes, "");
}

TEST_F(RecordOwnerTest, ANewAccountDoesNotBringTheCrownsAgain) {
  Reach(70, 5, 7, false, 3);
  game.Use("Google", Connected::Ada);
  game.Use("Google");
  game.Use("Google", Connected::Ben);
  // The season starts at nothing for the newcomer, but the 3 crowns stay, or they could be
  // collected again with a fresh account.
  EXPECT_EQ(Records(), "tier 0, pins 0, crown 3");
}

// The version before kept only the owner of the scores.
TEST_F(RecordOwnerTest, WhoHasSignedOutBeforeAnUpdateFindsHisRecordsAgain) {
  PlayOnTwoPhones();
  // With these two keys gone, the restarted game has to tell from the rest of its data whose
  // records it holds.
  for (const char* unknown : {"RecordOwner.Owner", "RecordOwner.HasSignedOut"}) Preferences::Delete(unknown);
  game.Restart();
  game.Use("Google", Connected::Ben);
  EXPECT_EQ(Records(), "tier 9, pins 0, paid, crown 1");
  game.Use("Google");
  game.Use("Google", Connected::Ada);
  EXPECT_EQ(Records(), "tier 5, pins 7, paid, crown 3");
}

}  // namespace
