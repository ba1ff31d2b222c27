/*
 * Describes, as cases for INTERRUPT, how a player comes by a prize: from the wheel, a gift, a
 * level or the store. A case is cut in two: its open step brings the game to the moment before the
 * prize, and its play step makes the taps or calls that earn it and runs the game until it has
 * come. Gain spells out the change in the player's items, while record reads further state as
 * text. The steps share the game's singletons, so play relies on what open has set there.
 */
#include <gtest/gtest.h>

#include "Interruptions.h"
#include "PlayedLevel.h"
#include "analytics/notifications/QivFirePushNotification.h"
#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/time/QivEventManager.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/culture/Culture.h"
#include "engine/storage/Preferences.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "monetization/offers/LevelFailedPurchasePack.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/PurchaseOffer.h"
#include "monetization/store/QivBillingSettings.h"
#include "play/gameplay/LevelResult.h"
#include "rewards/GiftUI.h"
#include "rewards/OwedGifts.h"
#include "rewards/PlayGiftManager.h"
#include "rewards/ReasonLabel.h"
#include "rewards/localgift/LocalGiftUI.h"
#include "services/Services.h"
#include "services/store/LocalStore.h"

namespace {

using Ids = BillingManager::Ids;

void WaitFor(Player& game, const std::string& button) {
  game.RunUntil([&] { return game.CanTap(button); });
  game.Run(0.6);
}

// Both waits are needed, in this order. The list of owed gifts is also empty before a prize has
// been given, so waiting for that alone could end at once; something has to be seen flying first.
void WatchGifts(Player& game) {
  game.RunUntil([] { return GiftUI::Instance()->IsAnythingFlying(); });
  game.RunUntil([] { return OwedGifts::All().empty(); });
}

// ---- The wheel ----

void LetWheelCome(Player&) {
  QivEventManager::Instance()->NowEvent(PlayGiftManager::SPIN_TIMER);
  ItemManager::Instance()->AddGems(1000, ReasonLabel::Testing);
}

void OpenWheel(Player& game) {
  game.CloseGreetings();
  LetWheelCome(game);
  game.ComeBackFrom(5);
  WaitFor(game, "SpinWheelUI/Board/Spin");
  PlayGiftManager::Instance()->SetPremiumSpinwheelAvailable(false);  // or the jackpot wheel follows
}

void Spin(Player& game) {
  game.Tap("Board/Spin");
  WatchGifts(game);
}

INTERRUPT(Wheel, {.name = "FreeSpin", .level = 20, .open = OpenWheel, .play = Spin},
          {.name = "BoughtSpin",
           .level = 20,
           .open =
               [](Player& game) {
                 // The free spin is used up while opening, because the board offers Buy after it.
                 // That leaves nothing but the paid spin to the play step.
                 OpenWheel(game);
                 Spin(game);
                 WaitFor(game, "Board/Buy");
               },
           .play =
               [](Player& game) {
                 game.Tap("Board/Buy");
                 WatchGifts(game);
               },
           // The prize may be just the coins that the spin has cost.
           .record = [] { return std::to_string(PlayGiftManager::buyIndex); },
           .killsOnly = true});

// ---- Gifts ----

void OpenFreeGift(Player& game) {
  game.CloseGreetings();
  game.Tap("Tabs/Gifts");
  game.TapWhenShown("Gifts/Free Gift");
  WaitFor(game, "Boxes/Right/Tap");
  // Overwrites what the boxes hold, so that the tap on the right one brings a known prize: an
  // amount of 3, which the gain of FreeGift counts as "extra shots +3". This has to follow the
  // wait, since the LocalGiftUI must be in the scene to be found.
  for (const auto& box : Scenes::FindFirst<LocalGiftUI>()->Rewards())
    *box = GiftReward(GiftType::PLUS_THREE_BUBBLES, 3);
}

INTERRUPT(Gift,
          {.name = "FreeGift",
           .open = OpenFreeGift,
           .play =
               [](Player& game) {
                 game.Tap("Boxes/Right/Tap");
                 WatchGifts(game);
               },
           .gain = "extra shots +3",
           .record = [] { return PlayGiftManager::Instance()->IsAvailable() ? "ready" : "taken"; }},
          {.name = "Chest",
           .level = 35,
           .prepare = [](Player&) { QivFirePushNotification::Instance()->HandleReward("Chest: 50 GEMS, 2 BOMB"); },
           .open = [](Player& game) { WaitFor(game, "GenericRewardPopup/Panel/Claim/Button"); },
           .play =
               [](Player& game) {
                 game.Tap("GenericRewardPopup/Panel/Claim/Button");
                 WatchGifts(game);
               },
           .gain = "Bomb +2, coins +50",
           .record = [] { return Preferences::GetText(QivFirePushNotification::NotificationInGameReward); }});

// ---- Levels ----

void BeginLevel(Player& game) {
  game.CloseGreetings();
  // The life is spent by hand before the level is entered. Won ends by expecting full lives, which
  // tells something about the win because one was missing until then.
  ItemManager::Instance()->SpendLife(1);
  GlobalData::Level = LevelPlayerPrefs::GetMaxUnlockedLevel();
  MapGameSceneTransitioner::Instance()->GoToGameFromMapScene();
  game.PlayUntil([] { return Player::IsLevelRunning() && GameplayController::Instance()->canPause; }, 30);
  game.RunUntil(BillingManager::IsBillingConnected);
  GameplayController::Instance()->remainBubbleShoot = 2;
}

void WaitForBoost(Player& game) {
  // Gives the tap a moment to take effect. Asked at once, the game might still be touchable from
  // before the boost, and the wait would end too early.
  game.Run(0.1);
  game.RunUntil([] { return GameplayController::Instance()->IsGameTouchable(); });
  game.Run(0.5);
}

INTERRUPT(Level,
          {.name = "Won",
           .level = 17,
           .open =
               [](Player& game) {
                 BeginLevel(game);
                 LiveEventManager::Instance()->SetTestEvents(LiveEvent::KeyRush);
                 LiveEventManager::Instance()->KeysCollectedInCurrentLevel = 2;
                 CoinBonanzaManager::Instance()->coinCollectedInLastLevel = 30;
                 game.Run(1);  // the next start tells the time to the second
               },
           .play =
               [](Player& game) {
                 GameplayController::Instance()->SkipAnimations = true;  // the score of a player in a hurry
                 PlayedLevel::ReachGoal();
                 WaitFor(game, "WinMenu/Panel/Next");
                 EXPECT_TRUE(ItemManager::Instance()->IsLifeFull());
               },
           .record =
               [] {
                 // A result that is still kept reads as "won", and one that is not as "booked", so
                 // the text tells how far the win has been processed.
                 return Format("{0}, {1} keys", LevelResult::IsKept() ? "won" : "booked",
                               LiveEventManager::Instance()->GetKeysCollected());
               }},
          {.name = "BoostShot",
           .level = 17,
           .open =
               [](Player& game) {
                 BeginLevel(game);
                 BoostManager::Instance()->AddBoost(BoostType::Magic, 1, false, ReasonLabel::Testing, false, 0);
                 BoostManager::Instance()->AddBoost(BoostType::Bomb, 1, false, ReasonLabel::Testing, false, 0);
               },
           .play =
               [](Player& game) {
                 game.Tap("Bar/Magic");  // and is never shot
                 WaitForBoost(game);
                 // Choosing the bomb replaces the magic that is loaded. The gain names Bomb -1
                 // alone, so the magic that was chosen first must not be used up.
                 game.Tap("Bar/Bomb");
                 WaitForBoost(game);
                 game.Tap(PlayedLevel::OnScreen({0, 2}));
                 game.Run(0.5);
               },
           .gain = "Bomb -1"},
          {.name = "HelpBought",
           .level = 17,
           .open = BeginLevel,
           .play =
               [](Player& game) {
                 BillingManager::Instance()->Purchase(Ids::LEVELUP_2, "Test");
                 game.RunUntil([] { return *MapFlow::UsingLevelUp; });
               },
           .gain = "level-up help +1",
           .killsOnly = true});

// ---- Products ----

// The store takes the money at once and delivers a moment later. No products means all that it sells.
Flow Buying(const std::string& name, const List<std::string>& products, const std::string& gain) {
  const auto prepare = [](Player&) {
    for (const char* pack : {Ids::COMBO_PACK_1, Ids::COMBO_PACK_2}) {
      AppConfig::RememberComboPackBoost(pack, BoostType::Magic);
    }
    GoldPiggyBankManager::Instance()->CreateNewPiggyBank(3000, 4000, false);
  };
  const auto open = [](Player& game) {
    game.RunUntil(BillingManager::IsBillingConnected);
    game.CloseGreetings();
  };
  // The list is copied into the step, because the flow is returned and runs after this call has
  // ended, when a reference would dangle.
  const auto play = [products](Player& game) {
    const auto store = Service<Store>::As<LocalStore>();
    // Has to be set before the loop, so that the purchases stay open together until PayDeferred
    // and the game can change in between.
    store->settings.payment = LocalStore::Payment::Deferred;
    for (const InAppProduct& product : QivBillingSettings::Instance()->inAppProducts) {
      if (!products.empty() && !products.Contains(product.productId)) continue;
      // Closing its welcome collects the day's coins, so it has a flow of its own.
      if (product.productId == "WeeklyPass") continue;
      BillingManager::Instance()->IsProcessing = false;
      BillingManager::Instance()->Purchase(product.productId, "Test");
    }
    // The pack was bought while Magic was remembered for it, so Magic is what must arrive, as in
    // the "Magic +3" of PiggyBankAndComboPack. A delivery that asked for the choice of the moment
    // would hand out the Bomb.
    AppConfig::RememberComboPackBoost(Ids::COMBO_PACK_1, BoostType::Bomb);  // the player looks at another meanwhile
    game.Run(0.2);
    store->PayDeferred();
    // The offers are settled first and the flying gifts awaited second. The other way round,
    // nothing might be flying yet because nothing had been delivered.
    game.RunUntil([] { return OpenOffers::Count() == 0; });
    game.RunUntil([] { return !GiftUI::Instance()->IsAnythingFlying(); });
  };
  const auto record = [] {
    return Format("{0} awarded, help pack {1}", BillingManager::Instance()->PastTransactions.Awarded().Count(),
                  static_cast<bool>(LevelFailedPurchasePack::Level_failed_pack_purchased));
  };
  return {.name = name, .level = 14, .prepare = prepare, .open = open, .play = play, .gain = gain, .record = record};
}

// In the second case the bank holds the 3000 coins that prepare put into it. Breaking it gives
// "piggy bank -3000" and 3000 of the 3500 coins; the other 500 come on top with the purchases.
INTERRUPT(Purchase, Buying("AllProducts", {}, ""),
          Buying("PiggyBankAndComboPack", {Ids::PIGGY_BANK, Ids::COMBO_PACK_1},
                 "Magic +3, coins +3500, piggy bank -3000"));

}  // namespace
