/*
 * Shows a product with its price, sends it to BillingManager when the player presses the price,
 * and suggests products to advertise. BuyItem first makes sure that billing is connected, then
 * opens a pack dialog or an item dialog depending on the theme in the products table, and buys
 * from the handler that runs on closing. Titles, descriptions, icons and bonuses are looked up in
 * the same table, while contents and prices come from BillingManager. Game time stopped for a
 * dialog starts again when it closes.
 */
#include "monetization/store/BuyDialog.h"

#include "analytics/LocalAnalytics.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "core/time/TimeScalor.h"
#include "economy/BoostType.h"
#include "economy/shop/SeasonalPackManager.h"
#include "monetization/offers/QivPackDialogUI.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/PurchaseOffer.h"
#include "monetization/store/QivBuyDialogUI.h"
#include "popups/PopupCanvas.h"
#include "popups/QivDialog.h"
#include "text/TextStrings.h"
#include "ui/lookups/SpriteLoader.h"

using Ids = BillingManager::Ids;
using Texts = Localization;

namespace {

using Gems = SpriteLoader::GemSprites;
using Packs = SpriteLoader::PackSprites;

// Marks a row without a text of its own. For such a product the caller should pass title and
// message in the Offer, since the lookups below log an error and return an empty text.
constexpr Texts::rowIds none = Texts::HEADER_CODE;

// Texts and pictures by product. The icons are pointers to members, so the table can be constant
// although the sprites are reached through SpriteLoader at run time. A theme other than NONE sends
// the product to ShowPack, the others go to ShowItem.
constexpr struct Product {
  std::string_view sku;
  Texts::rowIds title, description;
  Ref<Sprite> Gems::*icon = nullptr;
  Ref<Sprite> Packs::*packIcon = nullptr;
  PackType theme = PackType::NONE;  // offered in a dialog of its own
} products[] = {
    {Ids::GOLD_S, Texts::ID_GOLD, Texts::ID_GET_GOLD, &Gems::goldSmall},
    {Ids::GOLD_M, Texts::ID_GOLD, Texts::ID_GET_GOLD, &Gems::goldMedium},
    {Ids::GOLD_L, Texts::ID_GOLD, Texts::ID_GET_GOLD, &Gems::goldLarge},
    {Ids::GOLD_XL, Texts::ID_GOLD, Texts::ID_GET_GOLD, &Gems::goldExtraLarge},
    {Ids::GOLD_XXL, Texts::ID_GOLD, Texts::ID_GET_GOLD, &Gems::goldExtraExtraLarge},
    {Ids::LEVELUP_1, Texts::ID_LEVEL_UP, Texts::ID_LEVEL_UP_DESCRIPTION},
    {Ids::LEVELUP_2, Texts::ID_LEVEL_UP, Texts::ID_LEVEL_UP_DESCRIPTION},
    {Ids::LEVELUP_5, Texts::ID_LEVEL_UP, Texts::ID_LEVEL_UP_DESCRIPTION},
    {Ids::LEVELUP_10, Texts::ID_LEVEL_UP, Texts::ID_LEVEL_UP_DESCRIPTION},
    {Ids::WELCOME_PACK, Texts::ID_WELCOME_PACK, Texts::ID_WELCOME_PACK_DESC, nullptr, &Packs::welcome,
     PackType::WELCOME},
    {Ids::PREMIUM_PACK, Texts::ID_PREMIUM_PACK, Texts::ID_PREMIUM_PACK_DESC, nullptr, &Packs::premium,
     PackType::PREMIUM},
    {Ids::INDEPENDENCE_PACK, Texts::ID_INDEPENDENCE_PACK, Texts::ID_INDEPENDENCE_PACK_DESC, nullptr, nullptr,
     PackType::INDEPENDENCE},
    {Ids::CHRISTMAS_PACK, Texts::ID_CHRISTMAS_PACK, Texts::ID_CHRISTMAS_PACK_DESC, nullptr, &Packs::christmas,
     PackType::CHRISTMAS},
    {Ids::MINI_BUNDLE, none, none, &Gems::miniBundleChest},
    {Ids::MEGA_BUNDLE, none, none, &Gems::megaBundleChest},
    {Ids::PRO_BUNDLE, none, none, &Gems::proBundleChest},
};

// Null for a product without a row, which callers must check before they use the result.
const Product* Find(std::string_view sku) {
  const auto* found = std::ranges::find(products, sku, &Product::sku);
  return found == std::end(products) ? nullptr : found;
}

Ref<AnsweringDialog> ShowPack(const std::string& sku, const std::string& price, QivPivot pivot) {
  // Filled in by the callback and returned straight after, so the callback has to run before
  // ShowPackDialogUI returns. ShowItem depends on the same order.
  Ref<AnsweringDialog> opened;
  QivDialog::Instance()->ShowPackDialogUI([&](const Ref<QivPackDialogUI>& dialog) {
    const auto contents = BillingManager::GetRewardNumber(sku, false);
    QivDialog::Instance()->ShowPackDialog(BuyDialog::GetTheme(sku), *contents, price, pivot);
    opened = dialog;
  });
  return opened;
}

Ref<AnsweringDialog> ShowItem(const std::string& sku, const std::string& price, const BuyDialog::Offer& offer) {
  Ref<AnsweringDialog> opened;
  QivDialog::Instance()->ShowBuyDialogUI([&](const Ref<QivBuyDialogUI>& dialog) {
    // Texts from the offer come first; the table is asked only for those left empty, so its errors
    // aren't logged for products that bring their own.
    const std::string title = offer.title.empty() ? BuyDialog::GetItemTitle(sku) : offer.title;
    const std::string message = offer.message.empty() ? BuyDialog::GetItemDescription(sku) : offer.message;
    // A GOLD_M holding 6000 gems against a base of 5000 shows "+1000". With no bonus the text is
    // empty and the flag false.
    const int bonus = BuyDialog::GetBonusCoin(sku);
    QivDialog::Instance()->ShowBuyDialog(BuyDialog::GetItemIcon(sku), title, message, price,
                                         bonus > 0 ? "+" + std::to_string(bonus) : "", bonus > 0, offer.pivot);
    opened = dialog;
  });
  return opened;
}

}  // namespace

// True means that the player was shown something else and the caller must not go on selling. False
// means that billing is connected and nothing was opened.
bool BuyDialog::ShowEnableBilling(bool stopTime) {
  if (BillingManager::IsBillingConnected()) return false;
  // Comes before time is stopped, because this popup gets no handler here that would start it
  // again.
  if (PopupCanvas::Instance()->ShowEnableInternet()) return true;
  if (stopTime) TimeScalor::Instance()->StopTime();
  const auto dialog =
      QivDialog::Instance()->Show(TextStrings::Get(Texts::ID_ENABLE_IAP), TextStrings::Get(Texts::ID_ENABLE_BILLING));
  dialog->SubscribeClosed([stopTime](const std::string&) {
    if (stopTime) TimeScalor::Instance()->StartTime();
    // Closing the message, however it is done, starts a new attempt to connect.
    BillingManager::Instance()->ForceInit();
  });
  return true;
}

Ref<AnsweringDialog> BuyDialog::BuyItem(const std::string& itemSku, const Offer& offer) {
  // Callers must expect null: in this case no buy dialog exists and onLoaded isn't called.
  if (ShowEnableBilling(offer.stopTime)) return nullptr;
  const std::string price = BillingManager::GetPrice(itemSku);
  if (offer.stopTime) TimeScalor::Instance()->StopTime();
  const Product* product = Find(itemSku);
  // Taken when the dialog opens and handed to Purchase, so the player gets what was shown even if
  // a sale ends while the dialog is open.
  const PurchaseOffer shown = BillingManager::PresentOffer(itemSku);
  const bool isPack = product && product->theme != PackType::NONE;
  const auto dialog = isPack ? ShowPack(itemSku, price, offer.pivot) : ShowItem(itemSku, price, offer);
  // The handler outlives this call, so it keeps copies of the SKU, price and offer as well as the
  // two fields it needs from the references passed in.
  dialog->SubscribeClosed([=, stopTime = offer.stopTime, source = offer.source](const std::string& pressed) {
    // The dialog answers with the text of the pressed button, and the price is the text of the buy
    // button. The check for empty text matters when no price is known: an empty answer would equal
    // the empty price and start a purchase.
    if (!pressed.empty() && pressed == price)
      BillingManager::Instance()->Purchase(itemSku, "BuyDialog." + source, shown);
    if (stopTime) TimeScalor::Instance()->StartTime();
  });
  offer.onLoaded(dialog);
  return dialog;
}

std::string BuyDialog::GetItemTitle(const std::string& sku) {
  const Product* product = Find(sku);
  if (product && product->title != none) return TextStrings::Get(product->title);
  QivLog::Error(sku + " has no title in Buydialog.GetItemTitle");
  return {};
}

std::string BuyDialog::GetItemDescription(const std::string& sku) {
  const Product* product = Find(sku);
  if (!product || product->description == none) {
    QivLog::Error(sku + " has no description in Buydialog.GetItemDescription");
    return {};
  }
  // The gem text has a place for a number and gets the base gems, 2000 for GOLD_S. What comes on
  // top is shown apart as the bonus.
  if (product->description != Texts::ID_GET_GOLD) return TextStrings::Get(product->description);
  return TextStrings::GetFmt(Texts::ID_GET_GOLD, BillingManager::GetBaseGems(sku));
}

Ref<Sprite> BuyDialog::GetItemIcon(const std::string& sku) {
  const Ref<SpriteLoader> sprites = SpriteLoader::Instance();
  const Product* product = Find(sku);
  if (product && product->icon) return sprites->inAppItems.*product->icon;
  if (product && product->packIcon) return sprites->packSprites.*product->packIcon;
  // Level-up products share one icon and are recognised by their title, so their rows need no
  // sprite.
  if (product && product->title == Texts::ID_LEVEL_UP) return sprites->GetLevelUpIcon();
  QivLog::Error(sku + " has no Icon in Buydialog.GetItemIcon");
  return nullptr;
}

PackType BuyDialog::GetTheme(const std::string& sku) {
  const Product* product = Find(sku);
  // Falls back to WELCOME, so the result can't tell whether a product is a pack. BuyItem reads the
  // theme from the row for that.
  return product && product->theme != PackType::NONE ? product->theme : PackType::WELCOME;
}

int BuyDialog::GetBonusCoin(const std::string& sku) {
  const Product* product = Find(sku);
  // The shared title marks the gem packs; other products have no base to compare with. A running
  // sale counts towards the bonus.
  if (!product || product->title != Texts::ID_GOLD) return 0;
  return BillingManager::GetRewardNumber(sku, false)->Gold - BillingManager::GetBaseGems(sku);
}

// --- what to advertise

std::string BuyDialog::GetProbableGoldSku() {
  const int64_t spent = LocalAnalytics::Instance()->GetDollarsInAppPurchase();
  if (spent < 6) return Ids::GOLD_M;
  // From 6 to 19 dollars the choice is between GOLD_L and GOLD_XL, from 20 on between GOLD_XXL and
  // GOLD_XL.
  return QivRandom::pickRandom<std::string>(spent > 19 ? Ids::GOLD_XXL : Ids::GOLD_L, Ids::GOLD_XL);
}

std::string BuyDialog::GetProbableLevelUpSku() {
  const int64_t spent = LocalAnalytics::Instance()->GetDollarsInAppPurchase();
  if (spent < 6) return Ids::LEVELUP_1;
  // Players who spent 6 to 25 dollars see LEVELUP_2, from 26 on LEVELUP_5. LEVELUP_10 isn't
  // suggested here.
  return spent > 25 ? Ids::LEVELUP_5 : Ids::LEVELUP_2;
}

std::string BuyDialog::GetProbableProductSku() {
  // The list works as a lottery in which a product's weight is the number of its entries. These
  // three are in it from the start, so it is never empty when the index is drawn.
  List<std::string> skus{Ids::GOLD_XXL, Ids::GOLD_XL, Ids::GOLD_L};
  const auto unlocked = UnlockManager::Instance();
  const bool usesBoosts = unlocked->IsUnlocked(BoostType::Bomb) && unlocked->IsUnlocked(BoostType::Magic);
  if (usesBoosts) {
    const bool isWelcomed = SeasonalPackManager::IsPackPurchased(PackType::WELCOME);
    // With both boosts unlocked one pack joins with 5 entries, making 8 in all: WELCOME_PACK until
    // it is bought, PREMIUM_PACK afterwards.
    QivExtensions::AddN(skus, isWelcomed ? Ids::PREMIUM_PACK : Ids::WELCOME_PACK, 5);
    const bool wantsChristmas =
        SeasonalPackManager::IsChristmas() && !SeasonalPackManager::IsPackPurchased(PackType::CHRISTMAS);
    // Ten more entries make 18, so in season the Christmas pack holds 10 of 18 until it is bought,
    // the other pack 5 and the gem packs 3 together.
    if (wantsChristmas) QivExtensions::AddN(skus, Ids::CHRISTMAS_PACK, 10);
  }
  return skus[static_cast<size_t>(QivRandom::getRandomIndex(skus))];
}
