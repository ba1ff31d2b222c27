/*
 * Plays one player's month on two devices and then checks the books. Both devices sign in while
 * the services are prompt; after that come fourteen sessions with random deeds on slow ones, and a
 * few visits that only collect. Purchases are counted by the award event and rewards by the tool's
 * own taking, and in the end both counts are compared with what the two devices hold. A difference
 * is returned along with the story that led to it.
 */
#include "TwoPhones.h"

#include "analytics/LocalAnalytics.h"
#include "backend/Qivas.h"
#include "backend/cloud/QivasScoreLoader.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/costumes/CostumePackManager.h"
#include "engine/world/Task.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/ProductIds.h"
#include "passes/season/TundrelPassManager.h"

namespace {

constexpr double someMinutes = 240;  // for a level or two

Ref<TundrelPassManager> Season() { return TundrelPassManager::Instance(); }

// The flag is shared so that the task can still write to it after AskFirst has returned.
Task<> Ask(double patience, std::shared_ptr<bool> isAnswered) {
  co_await Qivas::Instance()->ScoreLoader->AskOtherPhones(patience);
  *isAnswered = true;
}

// As the screens do that sell or give something.
void AskFirst(Player& game, double patience) {
  const auto isAnswered = std::make_shared<bool>();
  StartFreeTask(Ask(patience, isAnswered));
  game.RunUntil([&] { return *isAnswered; }, 2 * patience);
}

}  // namespace

// The game comes last among these members, since the hook it is given uses the services and
// isSlow, which must exist by then.
TwoPhones::TwoPhones(Driver::Setup setup, unsigned seed)
    : services(seed), chance(seed), game(Slow(std::move(setup), *this)) {}

Driver::Setup TwoPhones::Slow(Driver::Setup setup, TwoPhones& self) {
  // The earlier hook is copied into the new one before being replaced, so that its preparations
  // still run, and run first.
  setup.prepare = [&self, first = setup.prepare] {
    if (first) first();
    if (self.isSlow) self.services.Begin();
  };
  return setup;
}

std::string TwoPhones::LiveThroughMonth() {
  game.SetDate(DateTime(2024, 1, 3, 10, 0, 0, DateKind::Utc));
  for (const int phone : {0, 1}) {
    game.SwitchDevice(phone);
    SignIn();
  }
  isSlow = true;
  for (int session = 0; session < 14; session++) {
    TakeUp(Below(2), 0.5 + Below(40));
    for (int deed = 0; deed < 2; deed++) {
      // 3 and 4 both fall to the default, so rewards are taken in two of five cases on average.
      switch (Below(5)) {
        case 0:
          if (!Season()->IsPassPurchased()) Buy(ProductIds::TUNDREL_PASS);
          break;
        case 1:
          Buy(ProductIds::ROYAL_WARDROBE);
          break;
        case 2:
          Win(1 + Below(15));
          break;
        default:
          TakeRewards();
      }
    }
    game.Run(someMinutes);
  }
  // The devices alternate twice, so that each is taken up again after the other has collected.
  for (const int phone : {0, 1, 0, 1}) {
    TakeUp(phone, 5);
    TakeRewards();
    game.Run(someMinutes);
  }
  for (const int phone : {0, 1}) {
    TakeUp(phone, 5);
    const std::string place = phone == 0 ? " on the phone" : " on the tablet";
    const bool hasPass = Season()->IsPassPurchased();
    // The flag counts as 0 or 1, so a pass paid twice shows as "1 in place of 2".
    Compare("season passes" + place, hasPass, bought[ProductIds::TUNDREL_PASS]);
    Compare("costumes" + place, CostumePackManager::Instance()->GetPurchaseCount(), bought[ProductIds::ROYAL_WARDROBE]);
    Compare("ads for who has paid" + place, !LocalAnalytics::Instance()->IsPaidUser(), bought.empty());
    // The current tier is left out. Below it a free reward must have been taken exactly once on
    // both devices together, a paid one once with the pass and not at all without, and tier 0
    // isn't checked for a paid one.
    for (int tier = 0; tier < Season()->CurrentTier(); tier++) {
      Compare("free rewards of tier " + std::to_string(tier) + place, taken[{tier, false}], 1);
      if (tier > 0) Compare("paid rewards of tier " + std::to_string(tier) + place, taken[{tier, true}], hasPass);
    }
  }
  return faults.empty() ? "" : faults + story + "\n";
}

void TwoPhones::SignIn() {
  game.WaitForTitle();
  game.RunUntil(&Qivas::IsConnected);
  Win(90);
  game.TapWhenShown("Menu/Buttons/Connect");
  game.Run(0.6);
  game.Tap("Screen/Panel/Facebook");
  game.Run(5);
}

void TwoPhones::TakeUp(int phone, double hoursLater) {
  game.MoveDate(TimeSpan::FromHours(hoursLater));
  game.SwitchDevice(phone);
  // The count is right only if the switch has left no handler from an earlier visit; two would
  // count one award twice.
  BillingManager::ProductAwarded->Add([this](const std::string& product) { bought[product]++; });
  story += phone == 0 ? "| phone: " : "| tablet: ";
  game.Run(someMinutes);
  if (!Season()->IsSeasonOpen()) Season()->StartEvent();
}

void TwoPhones::Win(int levels) {
  story += std::to_string(levels) + " levels, ";
  for (int i = 0; i < levels; i++) {
    const int level = LevelPlayerPrefs::GetMaxUnlockedLevel();
    // Levels aren't played here: score, unlock and pins are written directly, and the raised
    // unlock makes the next round take the next level.
    LevelPlayerPrefs::SetScore(level, 900);
    LevelPlayerPrefs::SetUnlock(level + 1);
    Season()->AddGoldPin(level, true);
  }
  Qivas::Instance()->SaveScoreNow();
}

void TwoPhones::Buy(const std::string& product) {
  AskFirst(game, QivasScoreLoader::PATIENCE_TO_SELL);
  // The caller's check came before the other devices were asked. The answer may have brought a
  // pass bought there.
  if (product == ProductIds::TUNDREL_PASS && Season()->IsPassPurchased()) return;
  story += product + ", ";
  BillingManager::Instance()->Purchase(product, "two phones");
  game.Run(90);
}

void TwoPhones::TakeRewards() {
  AskFirst(game, QivasScoreLoader::PATIENCE_TO_GIVE);
  // With a pass, a tier's free reward alone doesn't open the next tier; its paid one in the second
  // round does. The third round can then take the free reward of the tier just opened.
  for (bool isPaid : {false, true, false, true}) {
    // The current tier is read anew each time, so a tier unlocked inside the loop is still visited
    // in the same round.
    for (int tier = 0; tier <= Season()->CurrentTier(); tier++) {
      if (!Season()->CanCollect(tier, isPaid)) continue;
      story += (isPaid ? "paid " : "free ") + std::to_string(tier) + ", ";
      taken[{tier, isPaid}]++;
      isPaid ? Season()->CollectPaidReward(tier) : Season()->CollectFreeReward(tier);
      const bool isAllTaken = !Season()->IsPassPurchased() || Season()->IsPaidRewardCollectedForTier(tier);
      if (tier == Season()->CurrentTier() && isAllTaken) Season()->UnlockNewTier();
      game.Run(2);
    }
  }
}

void TwoPhones::Compare(const std::string& what, int64_t is, int64_t should) {
  if (is != should) faults += what + ": " + std::to_string(is) + " in place of " + std::to_string(should) + "\n";
}
