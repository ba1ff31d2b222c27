/*
 * Here purchases run while a level is being played or has just been lost. The tests hold back or
 * defer the store's answer, move the game on in the meantime, and then check whether the level
 * pauses, goes on or stays lost. The moment at which the answer comes decides whether a combo
 * pack's shots serve this level or the next.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/ItemManager.h"
#include "monetization/store/BillingManager.h"
#include "play/menus/ContinueUI.h"
#include "services/store/LocalStore.h"

namespace {

using Ids = BillingManager::Ids;

class PurchaseInLevelTest : public testing::Test {
 protected:
  void Buy(const std::string& product) { BillingManager::Instance()->Purchase(product, "Test"); }

  PlayedLevel game{22, 7, {.prepare = [] { LevelPlayerPrefs::SetMaxUnlockedLevel(22); }}};
  GameplayController& level = game.Controller();
  const Shared<LocalStore> store = Service<Store>::As<LocalStore>();
};

// A pause soon after the purchase began is put down to the store and leaves the game running. Once
// five seconds have passed, the same pause and return do set gamePaused.
TEST_F(PurchaseInLevelTest, TheStoreOverTheGameDoesNotOpenTheSettings) {
  store->HoldRequests();
  Buy(Ids::GOLD_S);
  game.Pause();
  game.Resume();
  game.Run(0.5);
  EXPECT_FALSE(level.gamePaused);
  game.Run(5);  // the purchase counts as given up
  game.Pause();
  game.Resume();
  game.Run(0.5);
  EXPECT_TRUE(level.gamePaused);
}

TEST_F(PurchaseInLevelTest, TheComboPackLetsALostLevelGoOn) {
  ContinueUI::ContinueShownCountRoyalty = 1;  // the pass had its turn
  game.Lose();
  store->HoldRequests();
  game.Tap("Combo Pack/Content");
  game.Run(15);
  EXPECT_TRUE(game.CanTap("ContinueUI[Off]/Panel/Buy")) << "it waits for the store";
  store->HoldRequests(false);
  // Answers the request made while the store was holding, which is what lets the lost level go on.
  store->Complete("Purchase");
  game.RunUntil([&] { return game.CanShoot(); });
  game.Run(3);  // the shots fly in one by one
  // Two of the nine shots are in the launcher and not in the counter, so the counter stands at 7.
  EXPECT_EQ(level.remainBubbleShoot + 2, 9);
  // Bought during play, a combo pack leaves this level's shots as they are.
  Buy(Ids::COMBO_PACK_2);
  game.Run(3);
  EXPECT_EQ(level.remainBubbleShoot + 2, 9);
}

TEST_F(PurchaseInLevelTest, AComboPackThatComesAfterTheLossServesTheNextLevel) {
  store->settings.payment = LocalStore::Payment::Deferred;
  game.Lose();
  Buy(Ids::COMBO_PACK_2);
  game.Run(0.5);
  game.Tap("ContinueUI[Off]/Panel/Close");
  game.RunUntil([&] { return game.CanTap("Perks/Close"); });
  game.Run(0.5);
  game.Tap("Perks/Close");
  // The payment is made at once after the tap, with no time run in between, so it arrives before
  // the lose menu is up. The level stays lost with no shots, and the nine are kept in
  // PLUS_BUBBLES.
  store->PayDeferred();  // while the offer closes
  game.RunUntil([&] { return game.CanTap("LoseMenu[Off]/Panel/Retry"); });
  EXPECT_TRUE(level.gameEnded);
  EXPECT_EQ(level.RealRemaingBubble(), 0);
  EXPECT_EQ(*ItemManager::PLUS_BUBBLES, 9);
}

}  // namespace
