// What a purchase gives, and who is told of it.
#include "analytics/GoalManager.h"
#include "analytics/LocalAnalytics.h"
#include "analytics/QivFireAnalyticsManager.h"
#include "analytics/QivGoogleAnalytics.h"
#include "backend/Qivas.h"
#include "characters/GameplayAnimReporter.h"
#include "config/AppConfig.h"
#include "config/AppVersionReader.h"
#include "core/QivLibSetting.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/SplitText.h"
#include "economy/ItemManager.h"
#include "economy/cashback/PiggyBankManager.h"
#include "economy/costumes/CostumePackManager.h"
#include "economy/costumes/CostumePackUI.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "economy/levelup/LevelUpPriceManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "economy/shop/SeasonalPackManager.h"
#include "engine/app/Platform.h"
#include "engine/base/Strings.h"
#include "events/island/CupidIslandManager.h"
#include "events/treasure/EndlessTreasureManager.h"
#include "monetization/offers/LevelFailedPurchasePack.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/PurchaseOffer.h"
#include "monetization/store/QivPurchaseEventArgs.h"
#include "monetization/store/TransactionHolder.h"
#include "passes/offers/AdventureSuppliesManager.h"
#include "passes/offers/RoyalPackManager.h"
#include "passes/offers/WelcomePackHandler.h"
#include "passes/offers/WelcomepackDataSO.h"
#include "passes/season/DuvessaPassHelper.h"
#include "passes/season/TP_Constants.h"
#include "passes/season/TundrelPassManager.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "passes/subscriptions/SubscriptionManager.h"
#include "play/GameSceneController.h"
#include "play/menus/ContinueUI.h"
#include "rewards/GiftManager.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"
#include "rewards/jackpot/PaidSpinWheelUI.h"
#include "text/TextStrings.h"
#include "ui/audio/BaseManager.h"
#include "ui/panels/QivToast.h"

namespace {

using Ids = BillingManager::Ids;

constexpr int fullLifeTier = 5;       // whoever spends that much gets all lives, too
constexpr int reportedPurchases = 5;  // the first ones have events of their own

void Toast(Localization::rowIds text, float seconds = QivToast::SHOW_TIME) {
  if (QivToast::HasInstance()) QivToast::Instance()->ShowQiv(TextStrings::Get(text), seconds);
}

void PlayCoins() { BaseManager::PlayClip(&BaseManager::SFXUI::coinPurchased, 0.25f); }

void GiveFullLife() {
  Toast(Localization::ID_FREE_FULL_LIFE);
  ItemManager::Instance()->FullLife();
}

// ---- What is on offer ----

PurchaseOffer Pack(ReasonLabel reason, std::initializer_list<std::pair<GiftType, int>> contents) {
  // Counts of zero or less are dropped and the order is kept: Gold 100, Bomb 0 and Colorful 2 give
  // two gifts, the gems first. A caller may therefore list types that a product doesn't hold.
  PurchaseOffer offer;
  for (const auto& [type, count] : contents) {
    if (count > 0) offer.gifts.push_back(MakeShared<GiftReward>(type, count, reason));
  }
  return offer;
}

// For products whose effect lies in their give function alone. Award then has no gifts to book.
PurchaseOffer NoGifts(const std::string&) { return {}; }

// Hearts and InfiniteLifeHours aren't read here, so a product that grants them needs another offer
// function, such as SeasonalOffer. GEMS must stay first, because GiveGems hands out just the first
// gift.
PurchaseOffer BundleOf(const Currency& contents) {
  return Pack(ReasonLabel::Purchased, {{GiftType::GEMS, contents.Gold},
                                       {GiftType::BOMB, contents.Bomb},
                                       {GiftType::COLORFUL, contents.Colorful},
                                       {GiftType::FIREBALL, contents.Fireball},
                                       {GiftType::SNAKE, contents.Snake}});
}

PurchaseOffer BundleOffer(const std::string& productId) {
  return BundleOf(*BillingManager::GetRewardNumber(productId, false));
}

// No sale counts for these.
PurchaseOffer ComboOffer(const std::string& productId) {
  return BundleOf(*BillingManager::GetRewardNumber(productId, true));
}

PurchaseOffer SeasonalOffer(const std::string& productId) {
  const auto contents = BillingManager::GetRewardNumber(productId, false);
  // INFINITE_LIFE is counted in minutes, so the hours are multiplied: 2 become 120.
  return Pack(ReasonLabel::Purchased, {{GiftType::LIFE, contents->Hearts},
                                       {GiftType::BOMB, contents->Bomb},
                                       {GiftType::COLORFUL, contents->Colorful},
                                       {GiftType::INFINITE_LIFE, contents->InfiniteLifeHours * 60}});
}

// The product's own id isn't looked up. The gems are as many as GOLD_M gives at that moment; the
// rest is fixed, with 180 minutes making three hours of lives.
PurchaseOffer StarterOffer(const std::string&) {
  const int gems = BillingManager::GetRewardNumber(Ids::GOLD_M, false)->Gold;
  return Pack(ReasonLabel::StarterPackBuy,
              {{GiftType::INFINITE_LIFE, 180}, {GiftType::BOMB, 3}, {GiftType::COLORFUL, 3}, {GiftType::GEMS, gems}});
}

PurchaseOffer CityOffer(const std::string& productId) {
  const auto contents = BillingManager::GetOrigRewardNumber(productId);
  return Pack(ReasonLabel::RoyalPackReward, {{GiftType::GEMS, contents->Gold},
                                             {GiftType::INFINITE_LIFE, contents->InfiniteLifeHours},  // minutes here
                                             {GiftType::BOMB, contents->Bomb},
                                             {GiftType::COLORFUL, contents->Colorful},
                                             {GiftType::FIREBALL, contents->Fireball},
                                             {GiftType::ARROW, contents->Snake}});
}

PurchaseOffer PiggyOffer(const std::string& productId) {
  const auto bank = GoldPiggyBankManager::Instance();
  PurchaseOffer offer = Pack(ReasonLabel::GoldPiggyBank, {{GiftType::GEMS, bank->Payout(productId)}});
  // Notes the state of the bank when the offer is made: number 3 with 120 coins gives "3 120".
  // BreakPiggyBank splits this at the space, so the order and the separator must stay.
  offer.subject = Format("{0} {1}", bank->BankNumber(), bank->CollectedCoin());
  return offer;
}

// The number of costumes decides which one comes next. Only a full bar promises one; else the bar may fill meanwhile.
PurchaseOffer WardrobeOffer(const std::string&) {
  const int owned = CostumePackManager::Instance()->GetPurchaseCount();
  // With a full bar the subject holds the count, and GiveCostumePack goes by it even if the count
  // has changed since. An empty subject can't be read as a number, and the count at delivery
  // decides.
  const bool isPromised = CostumePackUI::Progress(owned) == 1;
  return {.gifts = CostumePackManager::GetGifts(), .subject = isPromised ? std::to_string(owned) : ""};
}

PurchaseOffer SeasonPassOffer(const std::string&) { return {.gifts = TP_Constants::PaidRewards(0)}; }

// A mark in the offer's subject that GiveRoyaltyPass compares with. Offers are saved, so with
// another word here one that is still open would be delivered as if it had no bonus.
constexpr const char* renewalBonus = "bonus";

PurchaseOffer RoyaltyOffer(const std::string&) {
  return {.subject = RoyaltyPassManager::Instance()->BonusAvailable ? renewalBonus : ""};
}

PurchaseOffer SuppliesOffer(const std::string&) { return {.gifts = AdventureSuppliesManager::RewardsOfDay(0)}; }

PurchaseOffer ThreeInOneOffer(const std::string& productId) {
  return {.gifts = WelcomepackDataSO::Load()->GiftsOf(productId)};
}

// ---- What a delivery does ----

void GiveGems(const PurchaseOffer& offer) {
  // An empty offer ends here, before the sound and before the royalty pass hears of it. Award has
  // booked the transaction by then.
  if (offer.gifts.empty()) return QivLog::Error("No gold to award for : " + offer.productId);
  PlayCoins();
  GiftManager::Instance()->GiveGift(offer.gifts[0]);
  RoyaltyPassManager::Instance()->OnGemsPurchased();
}

void LevelUp(const PurchaseOffer&) {
  LevelUpMonitor::GiveHelp();
  LevelUpPriceManager::Instance()->LevelUpPurchased();
  PlayCoins();
  Toast(Localization::ID_LEVEL_UP, 1);
  // A late delivery can arrive outside a level, where there is no reporter.
  if (GameplayAnimReporter::HasInstance()) GameplayAnimReporter::Instance()->Normal();
}

void GiveBundleGiftReward(const PurchaseOffer& offer) { GiftManager::Instance()->GiveGifts(offer.gifts); }

void GiveBundle(const PurchaseOffer& offer) {
  GiveBundleGiftReward(offer);
  Toast(Localization::ID_ADDED_PACK);
}

void GiveSeasonalPack(const PurchaseOffer& offer) {
  SeasonalPackManager::SetPackPurchased(BillingManager::GetPack(offer.productId));
  // The cap is raised before GiveBundle sends the LIFE gift; in the other order the hearts could
  // meet the old cap.
  ItemManager::Instance()->IncrementCapOfLife(BillingManager::GetOrigRewardNumber(offer.productId)->Hearts, false);
  GiveBundle(offer);
}

void GiveStarterPack(const PurchaseOffer& offer) {
  GiveBundleGiftReward(offer);
  // Raised last, so that a listener finds the gifts already sent.
  BillingManager::ContinueOnPurchase->Raise();
}

// A payment that comes late leaves the next bank whole. What has come into the sold one since begins the next.
void BreakPiggyBank(const PurchaseOffer& offer) {
  if (PiggyBankManager::HasSold(offer)) return PiggyBankManager::Instance()->Deliver(offer);
  const auto bank = GoldPiggyBankManager::Instance();
  // Stands before the check of the bank's number, because the gems are owed even when the sold
  // bank is no longer the current one.
  for (const auto& gems : offer.gifts) bank->ShowPayout(gems);
  const auto sold = SplitText(offer.subject, " ", EmptyPieces::Keep);  // older saves tell only the bank's number
  if (sold.front() != std::to_string(bank->BankNumber())) return;
  // With the subject "3 120" and bank 3 now at 150 coins this is 30. A subject of just "3" gives
  // 0, and nothing is carried over. It must be worked out before OnPiggyPurchaseSuccess moves the
  // bank on.
  const int since = sold.size() > 1 ? bank->CollectedCoin() - ParseWhole(sold[1]).value_or(0) : 0;
  bank->OnPiggyPurchaseSuccess();
  if (since > 0) bank->AddCoins(since);
}

void GiveCostumePack(const PurchaseOffer& offer) {
  const auto wardrobe = CostumePackManager::Instance();
  wardrobe->AwardPack(offer.gifts, ParseWhole(offer.subject).value_or(wardrobe->GetPurchaseCount()));
}

void GiveLevelFailedPack(const PurchaseOffer& offer) {
  LevelFailedPurchasePack::MarkPurchased(offer.productId);
  GiveBundle(offer);
  // Comes with this pack whatever its tier, while Award fills the lives only from fullLifeTier on.
  GiveFullLife();
}

// Its shots are for the level that was nearly lost. Whoever has left that by now gets them in the next one.
void GiveComboPack2(const PurchaseOffer& offer) {
  GiveBundleGiftReward(offer);
  const auto menu = GameSceneController::HasInstance() ? GameSceneController::Instance()->ContinueUI : nullptr;
  // Just one way is taken: a menu that is still offering handles the purchase itself, else the
  // shots are kept with ItemManager. That also covers a delivery outside the game scene.
  if (menu && menu->IsOffering()) return menu->OnComboPack2Purchased();
  ItemManager::Instance()->AddPlusBubbles(AppConfig::COMBO_PACK_2_BALLS);
}

void GiveSeasonPass(const PurchaseOffer& offer) {
  TundrelPassManager::Instance()->OnPassPurchaseSuccess();
  DuvessaPassHelper::GivePurchaseGifts(offer.gifts);
}

void GiveWeeklyPass(const PurchaseOffer&) { Subscriptions::SubscriptionManager::Instance()->PlanPurchaseSuccess(); }

void GiveRoyaltyPass(const PurchaseOffer& offer) {
  RoyaltyPassManager::Instance()->PlanPurchaseSuccess(offer.subject == renewalBonus);
}

void GiveSupplies(const PurchaseOffer& offer) { AdventureSuppliesManager::Instance()->PurchaseSuccess(offer.gifts); }

void GiveCityPack(const PurchaseOffer& offer) {
  RoyalPackManager::Instance()->OnProductAwarded(offer.productId);
  GiftManager::Instance()->GiveGiftsInBurst(offer.gifts, Vector3());
  Toast(Localization::ID_ADDED_PACK);
}

// Ties a product to the function that tells its contents and the one that delivers them. A
// purchase may be given up after the offer was made, so offer should only read and change no
// record. Award books the gifts between the two calls, so give must not add them to OwedGifts
// again. Both pointers are called without a check and must be set.
struct AwardRow {
  std::string_view productId;
  // What it holds now. Asked when a purchase begins, and for a delivery that this device has not asked for.
  PurchaseOffer (*offer)(const std::string& productId);
  // Moves the feature's record on and sends off the offer's gifts, which are owed by then. It may run in any scene,
  // also on the title two seconds after a start, and must need no screen.
  void (*give)(const PurchaseOffer& offer);
};

// A product that is for sale needs a row here. Without one its offer is empty and Award can only
// log an error. The search takes the first match, so a second row with the same id would have no
// effect.
constexpr AwardRow awards[] = {
    // The shop
    {Ids::GOLD_S, BundleOffer, GiveGems},
    {Ids::GOLD_M, BundleOffer, GiveGems},
    {Ids::GOLD_L, BundleOffer, GiveGems},
    {Ids::GOLD_XL, BundleOffer, GiveGems},
    {Ids::GOLD_XXL, BundleOffer, GiveGems},
    {Ids::MINI_BUNDLE, BundleOffer, GiveBundle},
    {Ids::MEGA_BUNDLE, BundleOffer, GiveBundle},
    {Ids::PRO_BUNDLE, BundleOffer, GiveBundle},
    {Ids::WELCOME_PACK, SeasonalOffer, GiveSeasonalPack},
    {Ids::PREMIUM_PACK, SeasonalOffer, GiveSeasonalPack},
    {Ids::INDEPENDENCE_PACK, SeasonalOffer, GiveSeasonalPack},
    {Ids::CHRISTMAS_PACK, SeasonalOffer, GiveSeasonalPack},
    {Ids::STARTER_PACK, StarterOffer, GiveStarterPack},
    // Help in a level
    {Ids::LEVELUP_1, NoGifts, LevelUp},
    {Ids::LEVELUP_2, NoGifts, LevelUp},
    {Ids::LEVELUP_5, NoGifts, LevelUp},
    {Ids::LEVELUP_10, NoGifts, LevelUp},
    {Ids::LEVEL_FAILED_PACK, BundleOffer, GiveLevelFailedPack},
    {Ids::LEVEL_FAILED_PACK_2, BundleOffer, GiveLevelFailedPack},
    {Ids::COMBO_PACK_1, ComboOffer, GiveBundleGiftReward},
    {Ids::COMBO_PACK_2, ComboOffer, GiveComboPack2},
    // Piggy banks
    {Ids::PIGGY_BANK, PiggyOffer, BreakPiggyBank},
    {Ids::PIGGY_VAULT_A, PiggyOffer, BreakPiggyBank},
    {Ids::PIGGY_VAULT_B, PiggyOffer, BreakPiggyBank},
    // Passes and supplies
    {Ids::TUNDREL_PASS, SeasonPassOffer, GiveSeasonPass},
    {Ids::WEEKLY_PASS, NoGifts, GiveWeeklyPass},
    {Ids::ROYALTY_PASS, RoyaltyOffer, GiveRoyaltyPass},
    {Ids::ADVENTURE_SUPPLIES, SuppliesOffer, GiveSupplies},
    // City packs
    {Ids::ROYAL_PACK_A, CityOffer, GiveCityPack},
    {Ids::ROYAL_PACK_B, CityOffer, GiveCityPack},
    {Ids::ROYAL_PACK_C, CityOffer, GiveCityPack},
    {Ids::ROYAL_PACK_C2, CityOffer, GiveCityPack},
    {Ids::ROYAL_PACK_D, CityOffer, GiveCityPack},
    {Ids::ROYAL_PACK_D2, CityOffer, GiveCityPack},
    {Ids::ROYAL_PACK_E, CityOffer, GiveCityPack},
    {Ids::ROYAL_PACK_F, CityOffer, GiveCityPack},
    {Ids::ROYAL_PACK_G, CityOffer, GiveCityPack},
    {Ids::ROYAL_PACK_G2, CityOffer, GiveCityPack},
    // The paid wheel
    {Ids::MAGIC_SPIN_WHEEL, PaidSpinWheelUI::Offer, PaidSpinWheelUI::Deliver},
    // The wardrobe
    {Ids::ROYAL_WARDROBE, WardrobeOffer, GiveCostumePack},
    // The endless treasure
    {Ids::ENDLESS_TREASURE, EndlessTreasureManager::Offer, EndlessTreasureManager::Deliver},
    {Ids::ENDLESS_TREASURE_2, EndlessTreasureManager::Offer, EndlessTreasureManager::Deliver},
    {Ids::ENDLESS_TREASURE_3, EndlessTreasureManager::Offer, EndlessTreasureManager::Deliver},
    {Ids::ENDLESS_TREASURE_4, EndlessTreasureManager::Offer, EndlessTreasureManager::Deliver},
    {Ids::ENDLESS_TREASURE_5, EndlessTreasureManager::Offer, EndlessTreasureManager::Deliver},
    // The island
    {Ids::CUPID_ISLAND, NoGifts, CupidIslandManager::Deliver},
    // Three in one
    {Ids::THREE_IN_ONE_OFFER1, ThreeInOneOffer, WelcomePackHandler::Deliver},
    {Ids::THREE_IN_ONE_OFFER2, ThreeInOneOffer, WelcomePackHandler::Deliver},
    {Ids::THREE_IN_ONE_OFFER3, ThreeInOneOffer, WelcomePackHandler::Deliver},
    {Ids::THREE_IN_ONE_OFFER_COMBO, ThreeInOneOffer, WelcomePackHandler::Deliver},
};

const AwardRow* FindAward(const std::string& productId) {
  // On an array this gives a plain pointer into the constant table, which stays valid. Callers
  // must expect null for an id without a row.
  const auto* found = std::ranges::find(awards, productId, &AwardRow::productId);
  return found == std::end(awards) ? nullptr : found;
}

// Payers are known by the sum, so that the cheapest product counts, too.
void CountTier(const std::string& productId) {
  if (!LocalAnalytics::HasInstance()) return;
  const int tier = BillingManager::GetTier(productId);
  const auto data = LocalAnalytics::Instance()->LocalData();
  // Tier 0 still adds 1 here but nothing to IapRevenueWithoutSubscription; tier 5 adds 5 to both.
  // The weekly and the royalty pass count in this sum alone.
  const int64_t sum = data->TierValue += std::max(tier, 1);
  const bool isSubscription = productId == Ids::WEEKLY_PASS || productId == Ids::ROYALTY_PASS;
  if (!isSubscription) data->IapRevenueWithoutSubscription += tier;
  Log::Message(
      Format("<color=yellow>Quib LocalProductID: {0} , TierValue: {1} , GetTier: {2}</color>", productId, sum, tier));
}

}  // namespace

PurchaseOffer BillingManager::PresentOffer(const std::string& productId) {
  const AwardRow* award = FindAward(productId);
  PurchaseOffer offer = award ? award->offer(productId) : PurchaseOffer();
  // Filled in here because the offer functions leave it empty, while some give functions need it,
  // such as GiveSeasonalPack and GiveLevelFailedPack. An unknown product gets an offer with
  // nothing but its id.
  offer.productId = productId;
  return offer;
}

// Turns a paid purchase into goods. The order matters: refuse a repeat, settle what was sold, book
// and save it, and only then let the feature act and tell the listeners. A step that can fail
// belongs after SaveHistory.
void BillingManager::Award(const QivPurchaseEventArgs& purchase) {
  const std::string& transactionId = purchase.TransactionId;
  // Refuses a consumable whose transaction was awarded before. An empty id can't tell one purchase
  // from another and passes, and so do other product types, which stores may report again under
  // the same id.
  if (!transactionId.empty() && PastTransactions.AwardedTransactionContains(transactionId) &&
      purchase.PurchasedProductType == QivProductType::Consumable) {
    return QivLog::Error("Item already awarded: " + purchase.ToString());
  }
  const std::string& productId = purchase.LocalProductId;
  // What was noted when the purchase began wins over the present state, so a sale that ended or a
  // bank that filled up before the payment came doesn't change what the player gets.
  const std::optional<PurchaseOffer> shown = OpenOffers::Take(productId);
  const PurchaseOffer offer = shown ? *shown : PresentOffer(productId);
  // Booked before anybody hears of it: an error further down neither loses it nor lets the store deliver it anew.
  OwedGifts::Add(offer.gifts);
  CountTier(productId);
  PastTransactions.UpdateAwardedTransactions(transactionId);
  SaveHistory();
  Qivas::RecordChanged();

  // An unknown id has been booked and counted by now but brings no gifts. The code after this
  // branch still runs for it, and ProductAwarded is raised as well.
  if (const AwardRow* award = FindAward(productId)) {
    award->give(offer);
  } else {
    QivLog::Error("Unknown product id: " + purchase.ProductId);
  }
  // Comes on top of the product's own gifts and goes by the tier alone: 4 gives nothing more, 5
  // fills the lives.
  if (GetTier(productId) >= fullLifeTier) GiveFullLife();

  QivLog::Warn(gameObject->Name() + "Awarded: " + productId);
  ProductAwarded->Raise(productId);
  QivGoogleAnalytics::Instance()->SendEventHit("Purchase", productId, "Award");
}

void BillingManager::ReportPurchase(const QivPurchaseEventArgs& purchase) {
  // Purchases in beta builds and in the editor would otherwise count as revenue.
  if (AppVersionReader::IsBetaVersion() || Platform::IsEditor() || QivLibSetting::IsAmazonUndergroundRuntime()) return;
  const auto web = QivGoogleAnalytics::Instance();
  const std::string& productId = purchase.LocalProductId;
  // Counts the awarded transactions, so this has to run after Award has added the purchase. The
  // very first one then has number 1, which IapPaid is told below.
  const int number = PastTransactions.Awarded().Count();
  // The third purchase sends "Purchase_3" with its tier as the value. The sixth sends no such
  // event, but its transaction and item hits still go out.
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

// Fills the record in stages and returns as soon as a store has no more to add. In the editor that
// is after the ids and levels, on Amazon after the receipt. Only the last part reads the
// transaction's Product, which must be there by then.
QivPurchaseEventArgs BillingManager::GetQivPurchaseEventArgs(const Shared<TransactionHolder>& transaction) {
  QivPurchaseEventArgs purchase;
  purchase.CurrentLevel = QivGoogleAnalytics::GetCurrentOrMaxLevel();
  purchase.MaxLevel = QivGoogleAnalytics::GetMaxLevel();
  purchase.ProductId = transaction->ProductId;
  // Award recognizes a repeated delivery by this id.
  purchase.TransactionId = transaction->OrderId;
  purchase.LocalProductId = QivBillingExtensions::LocalProductId(transaction);
  purchase.Receipt.TransactionID = transaction->OrderId;
  if (Platform::IsEditor()) {
    purchase.Receipt.Store = "Editor";
    return purchase;
  }
  purchase.ProductName = purchase.LocalProductId;
  // Stands before the return for Amazon, so a purchase there on Android carries the json and the
  // signature, too.
  if (Platform::IsAndroid()) {
    purchase.Receipt.json = transaction->json;
    purchase.Receipt.signature = transaction->signature;
  }
  // Title, CurrencyCode and Amount keep their defaults on this way, and ReportPurchase passes them
  // on like that.
  if (QivLibSetting::IsAmazonRuntime()) {
    purchase.Receipt.Store = "Amazon";
    return purchase;
  }
  purchase.Receipt.Store = Platform::IsIos() ? "Apple" : "Google";
  const StoreProduct& product = *transaction->Product;
  // The title comes from the game's own settings, and a product that isn't listed there keeps the
  // default one. Currency and price are those the store has given.
  const InAppProduct* listed = QivBillingSettings::Instance()->GetProductBySKU(product.definition.id);
  if (listed) purchase.Title = listed->name;
  purchase.CurrencyCode = product.isoCurrencyCode;
  purchase.Amount = product.localizedPrice;
  return purchase;
}
