// What a purchase gives, and who is told of it.
#include "analytics/GoalManager.h"
#include "analytics/LocalAnalytics.h"
#include "analytics/QivFireAnalyticsManager.h"
#include "analytics/QivGoogleAnalytics.h"
#include "characters/GameplayAnimReporter.h"
#include "config/AppVersionReader.h"
#include "core/QivLibSetting.h"
#include "core/helpers/QivExtensions.h"
#include "economy/ItemManager.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "economy/levelup/LevelUpPriceManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "economy/shop/SeasonalPackManager.h"
#include "engine/app/Platform.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/QivPurchaseEventArgs.h"
#include "monetization/store/TransactionHolder.h"
#include "play/GameSceneController.h"
#include "play/menus/ContinueUI.h"
#include "rewards/GiftManager.h"
#include "text/TextStrings.h"
#include "ui/audio/BaseManager.h"
#include "ui/panels/QivToast.h"

namespace {

using Ids = BillingManager::Ids;
using Gifts = List<GiftManager::Gift>;

constexpr int fullLifeTier = 5;       // whoever spends that much gets all lives, too
constexpr int reportedPurchases = 5;  // the first ones have events of their own

void Toast(Localization::rowIds text, float seconds = QivToast::SHOW_TIME) {
  if (QivToast::HasInstance()) QivToast::Instance()->ShowQiv(TextStrings::Get(text), seconds);
}

void PlayCoins() {
  if (!BaseManager::HasInstance()) return;
  const auto sounds = BaseManager::Instance();
  sounds->CreatePlayAudioObject(sounds->sfxUI.coinPurchased, 0.25f);
}

void GiveFullLife() {
  Toast(Localization::ID_FREE_FULL_LIFE);
  ItemManager::Instance()->FullLife();
}

Gifts Pack(ReasonLabel reason, std::initializer_list<std::pair<GiftType, int>> contents) {
  Gifts gifts;
  for (const auto& [type, count] : contents) {
    if (count > 0) gifts.push_back(MakeShared<GiftReward>(type, count, reason));
  }
  return gifts;
}

void GiveGems(const std::string& productId, const Currency& contents) {
  if (contents.Gold < 1) return QivLog::Error("No gold to award for : " + productId);
  PlayCoins();
  GiftManager::Instance()->AddGems(contents.Gold, ReasonLabel::Purchased);
}

void LevelUp(const std::string&, const Currency&) {
  LevelUpMonitor::GiveHelp();
  LevelUpPriceManager::Instance()->LevelUpPurchased();
  PlayCoins();
  Toast(Localization::ID_LEVEL_UP, 1);
  if (GameplayAnimReporter::HasInstance()) GameplayAnimReporter::Instance()->Normal();
}

void GiveSeasonalPack(const std::string& productId, const Currency& contents) {
  SeasonalPackManager::SetPackPurchased(BillingManager::GetPack(productId));
  GiftManager::Instance()->GiveGifts(
      Pack(ReasonLabel::Purchased, {{GiftType::LIFE, contents.Hearts},
                                    {GiftType::BOMB, contents.Bomb},
                                    {GiftType::COLORFUL, contents.Colorful},
                                    {GiftType::INFINITE_LIFE, contents.InfiniteLifeHours * 60}}));
  ItemManager::Instance()->IncrementCapOfLife(contents.Hearts, false);
  Toast(Localization::ID_ADDED_PACK);
}

void GiveStarterPack(const std::string&, const Currency&) {
  const int gems = BillingManager::GetRewardNumber(Ids::GOLD_M, false)->Gold;
  GiftManager::Instance()->GiveGifts(
      Pack(ReasonLabel::StarterPackBuy,
           {{GiftType::INFINITE_LIFE, 180}, {GiftType::BOMB, 3}, {GiftType::COLORFUL, 3}, {GiftType::GEMS, gems}}));
  BillingManager::ContinueOnPurchase->Raise();
}

void BreakPiggyBank(const std::string&, const Currency&) {
  GoldPiggyBankManager::Instance()->OnPiggyPurchaseSuccess(true);
}

void GiveBundleGiftReward(const Currency& contents) {
  GiftManager::Instance()->GiveGifts(Pack(ReasonLabel::Purchased, {{GiftType::GEMS, contents.Gold},
                                                                   {GiftType::BOMB, contents.Bomb},
                                                                   {GiftType::COLORFUL, contents.Colorful},
                                                                   {GiftType::FIREBALL, contents.Fireball},
                                                                   {GiftType::SNAKE, contents.Snake}}));
}

void GiveBundle(const std::string&, const Currency& contents) {
  GiveBundleGiftReward(contents);
  Toast(Localization::ID_ADDED_PACK);
}

void GiveLevelFailedPack(const std::string& productId, const Currency& contents) {
  GiveBundle(productId, contents);
  GiveFullLife();
}

void GiveComboPack1(const std::string& productId, const Currency&) {
  GiveBundleGiftReward(*BillingManager::GetRewardNumber(productId, true));
}

void GiveComboPack2(const std::string& productId, const Currency&) {
  GiveBundleGiftReward(*BillingManager::GetRewardNumber(productId, true));
  if (!GameSceneController::HasInstance()) return;
  // Whoever pays much later has left the lost level.
  const auto offer = GameSceneController::Instance()->ContinueUI;
  if (offer && offer->gameObject->IsActiveInTree()) offer->OnComboPack2Purchased();
}

void GiveCityPack(const std::string& productId, const Currency& contents) {
  GiftManager::Instance()->GiveGiftsInBurst(
      Pack(ReasonLabel::RoyalPackReward, {{GiftType::GEMS, BillingManager::GetOrigRewardNumber(productId)->Gold},
                                          {GiftType::INFINITE_LIFE, contents.InfiniteLifeHours},  // minutes here
                                          {GiftType::BOMB, contents.Bomb},
                                          {GiftType::COLORFUL, contents.Colorful},
                                          {GiftType::FIREBALL, contents.Fireball},
                                          {GiftType::ARROW, contents.Snake}}),
      Vector3());
  Toast(Localization::ID_ADDED_PACK);
}

void BreakPiggy(const std::string&, const Currency&) { GoldPiggyBankManager::Instance()->OnPiggyPurchaseSuccess(true); }

// Its feature waits for ProductAwarded.
void LeaveToFeature(const std::string&, const Currency&) {}

constexpr struct {
  std::string_view productId;
  void (*give)(const std::string& productId, const Currency& contents);
} awards[] = {
    {Ids::GOLD_S, GiveGems},
    {Ids::GOLD_M, GiveGems},
    {Ids::GOLD_L, GiveGems},
    {Ids::GOLD_XL, GiveGems},
    {Ids::GOLD_XXL, GiveGems},
    {Ids::LEVELUP_1, LevelUp},
    {Ids::LEVELUP_2, LevelUp},
    {Ids::LEVELUP_5, LevelUp},
    {Ids::LEVELUP_10, LevelUp},
    {Ids::WELCOME_PACK, GiveSeasonalPack},
    {Ids::PREMIUM_PACK, GiveSeasonalPack},
    {Ids::INDEPENDENCE_PACK, GiveSeasonalPack},
    {Ids::CHRISTMAS_PACK, GiveSeasonalPack},
    {Ids::STARTER_PACK, GiveStarterPack},
    {Ids::PIGGY_BANK, BreakPiggyBank},
    {Ids::PIGGY_VAULT_A, BreakPiggyBank},
    {Ids::PIGGY_VAULT_B, BreakPiggyBank},
    {Ids::LEVEL_FAILED_PACK, GiveLevelFailedPack},
    {Ids::LEVEL_FAILED_PACK_2, GiveLevelFailedPack},
    {Ids::MINI_BUNDLE, GiveBundle},
    {Ids::MEGA_BUNDLE, GiveBundle},
    {Ids::PRO_BUNDLE, GiveBundle},
    {Ids::COMBO_PACK_1, GiveComboPack1},
    {Ids::COMBO_PACK_2, GiveComboPack2},
    {Ids::ROYAL_PACK_A, GiveCityPack},
    {Ids::ROYAL_PACK_B, GiveCityPack},
    {Ids::ROYAL_PACK_C, GiveCityPack},
    {Ids::ROYAL_PACK_C2, GiveCityPack},
    {Ids::ROYAL_PACK_D, GiveCityPack},
    {Ids::ROYAL_PACK_D2, GiveCityPack},
    {Ids::ROYAL_PACK_E, GiveCityPack},
    {Ids::ROYAL_PACK_F, GiveCityPack},
    {Ids::ROYAL_PACK_G, GiveCityPack},
    {Ids::ROYAL_PACK_G2, GiveCityPack},
    {Ids::PIGGY_BANK, BreakPiggy},
    {Ids::PIGGY_VAULT_A, BreakPiggy},
    {Ids::PIGGY_VAULT_B, BreakPiggy},
    {Ids::MAGIC_SPIN_WHEEL, LeaveToFeature},
    {Ids::ROYAL_WARDROBE, LeaveToFeature},
    {Ids::CUPID_ISLAND, LeaveToFeature},
    {Ids::THREE_IN_ONE_OFFER1, LeaveToFeature},
    {Ids::THREE_IN_ONE_OFFER2, LeaveToFeature},
    {Ids::THREE_IN_ONE_OFFER3, LeaveToFeature},
    {Ids::THREE_IN_ONE_OFFER_COMBO, LeaveToFeature},
};

void CountTier(const std::string& productId) {
  if (!LocalAnalytics::HasInstance()) return;
  const int tier = BillingManager::GetTier(productId);
  const int64_t sum = LocalAnalytics::Instance()->LocalData()->TierValue += tier;
  Log::Message(
      Format("<color=yellow>Quib LocalProductID: {0} , TierValue: {1} , GetTier: {2}</color>", productId, sum, tier));
}

}  // namespace

void BillingManager::Award(const QivPurchaseEventArgs& purchase) {
  const std::string& transactionId = purchase.TransactionId;
  if (!transactionId.empty() && PastTransactions.AwardedTransactionContains(transactionId) &&
      purchase.PurchasedProductType == QivProductType::Consumable) {
    return QivLog::Error("Item already awarded: " + purchase.ToString());
  }
  const std::string& productId = purchase.LocalProductId;
  CountTier(productId);
  const auto* award = std::ranges::find(awards, productId, [](const auto& row) { return row.productId; });
  if (award == std::end(awards)) {
    QivLog::Error("Unknown product id: " + purchase.ProductId);
  } else {
    award->give(productId, *GetRewardNumber(productId, false));
  }
  if (GetTier(productId) >= fullLifeTier) GiveFullLife();

  QivLog::Warn(gameObject->Name() + "Awarded: " + productId);
  ProductAwarded->Raise(productId);
  QivGoogleAnalytics::Instance()->SendEventHit("Purchase", productId, "Award");
  PastTransactions.UpdateAwardedTransactions(transactionId);
}

void BillingManager::ReportPurchase(const QivPurchaseEventArgs& purchase) {
  if (AppVersionReader::IsBetaVersion() || Platform::IsEditor() || QivLibSetting::IsAmazonUndergroundRuntime()) return;
  const auto web = QivGoogleAnalytics::Instance();
  const std::string& productId = purchase.LocalProductId;
  const int number = PastTransactions.Awarded().Count();
  if (number <= reportedPurchases) {
    const std::string level = "Level_" + QivExtensions::ToLevelString(QivGoogleAnalytics::GetCurrentOrMaxLevel());
    web->SendEventHit("Purchase_" + std::to_string(number), productId, level, GetTier(productId));
  }
  const auto revenue = static_cast<float>(purchase.Amount);
  const std::string affiliation = QivLibSetting::IsAmazonRuntime() ? "Amazon" : Platform::Name();
  web->SendTransactionHit(purchase.TransactionId, affiliation, purchase.CurrencyCode, revenue, 0, 0);
  web->SendItemHit(purchase.TransactionId, purchase.Title, productId, revenue, 1, purchaseSource,
                   purchase.CurrencyCode);
  QivFireAnalyticsManager::Instance()->SendUniqueGoal("PAID_USER");
  // What the player has paid is known by the tiers alone.
  GoalManager::Instance()->IapPaid(purchase.TransactionId, productId, purchase.Title, purchaseSource, 0,
                                   GetTier(productId), number == 1);
}

QivPurchaseEventArgs BillingManager::GetQivPurchaseEventArgs(const Shared<TransactionHolder>& transaction) {
  QivPurchaseEventArgs purchase;
  purchase.CurrentLevel = QivGoogleAnalytics::GetCurrentOrMaxLevel();
  purchase.MaxLevel = QivGoogleAnalytics::GetMaxLevel();
  purchase.ProductId = transaction->ProductId;
  purchase.TransactionId = transaction->OrderId;
  purchase.LocalProductId = QivBillingExtensions::LocalProductId(transaction);
  purchase.Receipt.TransactionID = transaction->OrderId;
  if (Platform::IsEditor()) {
    purchase.Receipt.Store = "Editor";
    return purchase;
  }
  purchase.ProductName = purchase.LocalProductId;
  if (Platform::IsAndroid()) {
    purchase.Receipt.json = transaction->json;
    purchase.Receipt.signature = transaction->signature;
  }
  if (QivLibSetting::IsAmazonRuntime()) {
    purchase.Receipt.Store = "Amazon";
    return purchase;
  }
  purchase.Receipt.Store = Platform::IsIos() ? "Apple" : "Google";
  const StoreProduct& product = *transaction->Product;
  const InAppProduct* listed = QivBillingSettings::Instance()->GetProductBySKU(product.definition.id);
  if (listed) purchase.Title = listed->name;
  purchase.CurrencyCode = product.isoCurrencyCode;
  purchase.Amount = product.localizedPrice;
  return purchase;
}
