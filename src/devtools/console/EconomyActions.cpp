/*
 * Builds the console entries for coins, boosts, lives, costumes, purchases, sales and reward
 * tests. The text of a key's field reaches its handler as a ConsoleInput, and a handler that needs
 * a number either falls back to a default or does nothing when there is none. Other handlers flip
 * test flags, which the state functions read back for the keys.
 */
#include "analytics/LocalAnalytics.h"
#include "backend/QivasAPIUserDeviceManager.h"
#include "characters/themes/BubbleThemeManager.h"
#include "config/AppConfig.h"
#include "devtools/EnhancedDebugTool.h"
#include "devtools/console/ConsoleAction.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "economy/costumes/CostumePackManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/offers/SaleManager.h"
#include "rewards/GiftManager.h"
#include "rewards/PlayGiftManager.h"
#include "rewards/ReasonLabel.h"
#include "rewards/admin/AdminGiftChecker.h"

namespace {

// A field without a number counts as zero coins. A negative number is passed on as it stands.
void AddCoins(ConsoleInput& count) { GiftManager::Instance()->AddGems(count.NumberOrZero(), ReasonLabel::Testing); }

void AddBoost(ConsoleInput& input) {
  // The order is tied to the four AddBoost entries below: argument 0 is Bomb, 1 Magic, 2 Fireball
  // and 3 Snake. Moving an item here would make a key give a boost other than the one in its
  // caption.
  constexpr BoostType boosts[] = {BoostType::Bomb, BoostType::Magic, BoostType::Fireball, BoostType::Snake};
  // A missing number becomes -1, which the range test below turns away together with 4 and above.
  const int index = input.Number().value_or(-1);
  if (!BoostManager::HasInstance() || index < 0 || index >= std::ssize(boosts)) return;
  BoostManager::Instance()->AddBoost(boosts[index], 1000, false, ReasonLabel::Testing, false, 0);
}

// Turning the test on also fills the lives at once. Turning it off leaves them as they are.
void FlipInfiniteLives(ConsoleInput&) {
  AppConfig::TEST_INFINITE_LIVES = !AppConfig::TEST_INFINITE_LIVES;
  if (AppConfig::TEST_INFINITE_LIVES) ItemManager::Instance()->FullLife();
}

// Says what the next tap does.
std::string InfiniteLivesState() { return AppConfig::TEST_INFINITE_LIVES ? "OFF" : "ON"; }

// The setter is called only when the field holds a number, so an unreadable field does not
// overwrite the value with zero.
template <class Manager, void (Manager::*set)(int)>
void WithNumber(ConsoleInput& input) {
  if (const auto number = input.Number()) ((*Manager::Instance()).*set)(*number);
}

void UnlockCostumes(ConsoleInput&) {
  if (!CostumePackManager::HasInstance() || !CostumePackManager::Instance()->IsUnlocked()) return;
  CostumePackManager::Instance()->UnlockAllCostume();
}

// Purchases are known from two places, the summary last fetched and the local record, and both are
// dealt with. The summary may be null; the local record is cleared either way.
void ForgetPurchases(ConsoleInput&) {
  if (const auto summary = QivasAPIUserDeviceManager::Instance()->lastFetchPurchases) summary->TierValue = 0;
  LocalAnalytics::Instance()->ClearLocalInAppPurchase();
}

// Both revenue figures are written along with the flag: 2 when it goes up, 0 when it comes down.
// Whatever the record held before is replaced and does not come back with a second tap.
void FlipPaidUser(ConsoleInput&) {
  EnhancedDebugTool::IsPaidUser = !EnhancedDebugTool::IsPaidUser;
  const auto record = LocalAnalytics::Instance()->LocalData();
  record->IapRevenue = record->IapRevenueWithoutSubscription = EnhancedDebugTool::IsPaidUser ? 2 : 0;
}

// Tells whether the last tap on the sale key found a SaleManager, and serves as the state on that
// key.
Static<bool> hasTestSale;

void StartTestSale(ConsoleInput&) {
  hasTestSale = SaleManager::HasInstance();
  if (hasTestSale) SaleManager::Instance()->ActivateTestSale();
}

void SetWheelSection(ConsoleInput& input) {
  constexpr int lastSection = 7;
  const auto section = input.Number();
  // An empty optional compares as less than any number, so a missing number passes this test and
  // is stopped by the next one. For example, 9 puts -1 into the field and leaves the index alone,
  // 5 is stored, and -1 is stored too, since only the upper end is checked.
  if (section > lastSection) {
    input.text = "-1";
  } else if (section) {
    EnhancedDebugTool::SpinwheelTestIndex = *section;
  }
}

}  // namespace

// Where an entry has an argument but no state, nullptr fills the fourth place so that the argument
// lands in the fifth. The four boost keys share one name and are told apart by their argument.
std::vector<ConsoleAction> EconomyActions() {
  return {
      {"AddCoin", "Add coins", AddCoins, nullptr, "1000"},
      {"AddCoinsPiggyBank", "+500 into the piggy bank",
       [](ConsoleInput&) { GoldPiggyBankManager::Instance()->AddCoins(500); }},
      {"OnWagerIncreaseEarning", "Coins a level", WithNumber<ItemManager, &ItemManager::SetEarningByLevel>, nullptr,
       "0"},
      {.name = "AddBoost", .caption = "+1000 Bomb", .effect = AddBoost, .argument = "0"},
      {.name = "AddBoost", .caption = "+1000 Magic", .effect = AddBoost, .argument = "1"},
      {.name = "AddBoost", .caption = "+1000 Fireball", .effect = AddBoost, .argument = "2"},
      {.name = "AddBoost", .caption = "+1000 Snake", .effect = AddBoost, .argument = "3"},
      {"OnInfinitelifeClicked", "Infinite life:", FlipInfiniteLives, InfiniteLivesState},
      {"OnClickDecreaseLife", "-1 life", [](ConsoleInput&) { ItemManager::Instance()->SpendLife(1); }},
      {"UnlockAllCostume", "All costumes", UnlockCostumes},
      {"OnClickCostumeGrind", "Costume levels", WithNumber<BubbleThemeManager, &BubbleThemeManager::TesterAddGrind>,
       nullptr, "1"},
      {"ResetIAP", "Forget purchases", ForgetPurchases},
      {"SetPaidUser", "Paid User : ", FlipPaidUser, ShowFlag<EnhancedDebugTool::IsPaidUser>},
      {"OnClickTestDailySale", "Test Daily Sale: ", StartTestSale, ShowFlag<hasTestSale>},
      {"OnClickAdWatchCount", "Ads shown", WithNumber<AdvManager, &AdvManager::TesterSetAdShownCounter>, nullptr, "0"},
      {"OnClickedChurnReward", "Gift for who leaves", IfThere<AdminGiftChecker, &AdminGiftChecker::AwardFirebaseGift>},
      {"OnClickUnlockGiftBox", "Free gift ready", IfThere<PlayGiftManager, &PlayGiftManager::MarkReady>},
      {"OnClickSetSpinwheelIndex", "Wheels stop at", SetWheelSection, nullptr, "-1"},
      ConsoleSwitch<EnhancedDebugTool::ShopCoinPackOrderABTest>("UpdateShopCoinIAP", "ChangeOrder-"),
      ConsoleSwitch<EnhancedDebugTool::TestRewardMultiplier>("OnRMClicked", "Reward Multiplayer:"),
  };
}
