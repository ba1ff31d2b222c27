#include <gtest/gtest.h>

#include "Interruptions.h"
#include "PlayedLevel.h"
#include "analytics/notifications/QivFirePushNotification.h"
#include "config/AppConfig.h"
#include "core/time/QivEventManager.h"
#include "economy/BoostType.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/storage/Preferences.h"
#include "monetization/offers/LevelFailedPurchasePack.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/PurchaseOffer.h"
#include "monetization/store/QivBillingSettings.h"
#include "rewards/GiftUI.h"
#include "rewards/OwedGifts.h"
#include "rewards/PlayGiftManager.h"
#include "rewards/localgift/LocalGiftUI.h"
#include "services/Services.h"
#include "services/store/LocalStore.h"

namespace {

using Ids = BillingManager::Ids;

void WaitFor(Player& game, const std::string& button) {
  game.RunUntil([&] { return game.CanTap(button); });
  game.Run(0.6);
}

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
                 OpenWheel(game);
                 Spin(game);
                 WaitFor(game, "Board/Buy");
               },
           .play =
               [](Player& game) {
                 game.Tap("Board/Buy");
                 WatchGifts(game);
               },
           .killsOnly = true});

// ---- Gifts ----

void OpenFreeGift(Player& game) {
  game.CloseGreetings();
  game.Tap("Tabs/Gifts");
  game.TapWhenShown("Gifts/Free Gift");
  WaitFor(game, "Boxes/Right/Tap");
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

// ---- Products ----

// The store takes the money at once and delivers a moment later.
Flow Buying(const std::string& productId, const std::string& gain, bool killsOnly = true) {
  const auto open = [](Player& game) {
    game.RunUntil(BillingManager::IsBillingConnected);
    game.CloseGreetings();
  };
  const auto play = [productId](Player& game) {
    const auto store = Service<Store>::As<LocalStore>();
    store->settings.payment = LocalStore::Payment::Deferred;
    BillingManager::Instance()->Purchase(productId, "Test");
    game.Step(3);
    AppConfig::RememberComboPackBoost(productId, BoostType::Bomb);  // the player looks at another pack meanwhile
    game.Run(0.2);
    store->PayDeferred();
    game.RunUntil([] { return OpenOffers::Count() == 0 && OwedGifts::All().empty(); });
  };
  const auto prepare = [productId](Player&) {
    AppConfig::RememberComboPackBoost(productId, BoostType::Magic);
    GoldPiggyBankManager::Instance()->CreateNewPiggyBank(3000, 4000, false);
  };
  const auto record = [] {
    return Format("{0} awarded, help pack {1}", BillingManager::Instance()->PastTransactions.Awarded().Count(),
                  static_cast<bool>(LevelFailedPurchasePack::Level_failed_pack_purchased));
  };
  return {productId, 14, prepare, open, play, gain, record, killsOnly};
}

INTERRUPT(Purchase, Buying(Ids::GOLD_XXL, "coins +56000", false),
          Buying(Ids::PIGGY_BANK, "coins +3000, piggy bank -3000"), Buying(Ids::COMBO_PACK_1, "Magic +3, coins +500"),
          Buying(Ids::LEVEL_FAILED_PACK, "Fireball +1, Magic +1, Snake +1, coins +1000"));

}  // namespace
