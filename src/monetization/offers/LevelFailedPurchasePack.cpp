/*
 * Offers one of two packs on the panel for a lost level and restarts the level once the pack has
 * been awarded. Init chooses the pack, dresses the panel and, if something can be sold, shows
 * price and contents. A purchase comes back through two events: its success adjusts the level's
 * display, and the award starts the delayed restart. The flag isRestarting, together with the
 * billing manager's own, blocks further purchases and closing in the meantime.
 */
#include "monetization/offers/LevelFailedPurchasePack.h"

#include "analytics/QivGoogleAnalytics.h"
#include "config/GlobalData.h"
#include "core/helpers/QivRandom.h"
#include "engine/culture/Culture.h"
#include "engine/ui/Image.h"
#include "events/wager/WagerEventManager.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "monetization/store/QivBillingSettings.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "text/TextStrings.h"
#include "ui/panels/TweenMe.h"
#include "ui/texts/QivText.h"

COMPONENT(LevelFailedPurchasePack, Component) {
  FIELDS(powerUps, retryHelpButton, restartBtn, levelObj, priceText, coinsTxt, colorbombTxt, fireballTxt, freezeTxt,
         levelTxt, bannerBg, pack1Bg, pack2Bg);
}

using Ids = BillingManager::Ids;

namespace {

constexpr float secondsToSeeGifts = 3;

bool IsPack(const std::string& productId) {
  return productId == Ids::LEVEL_FAILED_PACK || productId == Ids::LEVEL_FAILED_PACK_2;
}

}  // namespace

void LevelFailedPurchasePack::OnEnabled() {
  BillingManager::OnPurchasedSuccess->AddOnce(this, &LevelFailedPurchasePack::ChangeHudPosition);
  BillingManager::ProductAwarded->AddOnce(this, &LevelFailedPurchasePack::ResartAfterPurchase);
  // Clears the flag left by an earlier restart, which would otherwise keep the buttons blocked.
  isRestarting = false;
  Init();
}

void LevelFailedPurchasePack::Init() {
  // Comes first because both the banner in SetUI and the offer in ShowHelp depend on packId.
  packId = ChoosePack();
  SetUI();
  const bool isOffered = BillingManager::IsBillingConnected() && !WagerEventManager::IsWagerLevel;
  powerUps->SetActive(isOffered);
  retryHelpButton->SetActive(isOffered);
  if (isOffered) ShowHelp();
}

void LevelFailedPurchasePack::OnDisabled() {
  BillingManager::OnPurchasedSuccess->Remove(this, &LevelFailedPurchasePack::ChangeHudPosition);
}

void LevelFailedPurchasePack::OnDestroyed() {
  // This handler outlasts disabling, unlike the one removed in OnDisabled, so ResartAfterPurchase
  // has to check for itself whether the panel is running.
  BillingManager::ProductAwarded->Remove(this, &LevelFailedPurchasePack::ResartAfterPurchase);
}

std::string LevelFailedPurchasePack::ChoosePack() {
  const bool hasFirst = Level_failed_pack_purchased, hasSecond = Level_failed_pack_2_purchased;
  if (hasFirst && hasSecond) return QivRandom::pickRandom(Ids::LEVEL_FAILED_PACK, Ids::LEVEL_FAILED_PACK_2);
  // With neither bought this gives the first pack, with the first bought the second, and with just
  // the second bought the first again. Owners of both get a random one.
  return hasFirst ? Ids::LEVEL_FAILED_PACK_2 : Ids::LEVEL_FAILED_PACK;
}

void LevelFailedPurchasePack::SetUI() {
  const bool isWager = WagerEventManager::IsWagerLevel;
  restartBtn->SetActive(!isWager);
  // The number has at least two digits: level 7 reads "07" and level 123 stays "123".
  levelTxt->Set(isWager ? TextStrings::Get(Localization::ID_WAGER) : Format("{0:00}", GlobalData::GetCurrentLevel()));
  bannerBg->sprite = packId == Ids::LEVEL_FAILED_PACK_2 ? pack2Bg : pack1Bg;
}

void LevelFailedPurchasePack::ShowHelp() {
  QivGoogleAnalytics::Instance()->SendEventHit(packId, "Pack showed", "", -1);
  priceText->Set(BillingManager::GetPrice(packId));
  // Kept in the field because RestartWithHelp passes the same offer on to the purchase, so the
  // player buys the gifts that were shown.
  offer = BillingManager::PresentOffer(packId);
  const auto show = [this](const Ref<QivText>& text, GiftType type) {
    const auto gift = std::ranges::find(offer.gifts, type, [](const auto& each) { return each->type; });
    // A kind of gift that the offer lacks reads "x0".
    text->Set("x" + std::to_string(gift == offer.gifts.end() ? 0 : (*gift)->quantity));
  };
  show(coinsTxt, GiftType::GEMS);
  show(colorbombTxt, GiftType::COLORFUL);
  show(fireballTxt, GiftType::FIREBALL);
  show(freezeTxt, GiftType::SNAKE);
}

// --- buying

bool LevelFailedPurchasePack::IsPurchaseInProgress() const {
  return isRestarting || BillingManager::Instance()->IsProcessing;
}

void LevelFailedPurchasePack::RestartWithHelp() {
  // Ignores a second tap while a purchase or restart is under way, and stops if the player has to
  // enable billing first.
  if (IsPurchaseInProgress() || BuyDialog::ShowEnableBilling(false)) return;
  BillingManager::Instance()->Purchase(packId, packId + "_Purchased", offer);
}

void LevelFailedPurchasePack::ChangeHudPosition(const std::string& sku) {
  // This event carries the store's SKU, whereas the award carries the product id, so it is
  // translated before the comparison.
  if (!IsPack(QivBillingSettings::Instance()->GetProductIdBySKU(sku))) return;
  GameplayController::Instance()->OnLevelFailClickedOnRetryAndHelpButton();
}

// Expects one of the two pack ids: whatever is not the first pack sets the second flag. These
// stored flags steer ChoosePack at the next lost level.
void LevelFailedPurchasePack::MarkPurchased(const std::string& productId) {
  (productId == Ids::LEVEL_FAILED_PACK ? Level_failed_pack_purchased : Level_failed_pack_2_purchased) = true;
}

// A payment may also arrive when the player has long left the lost level.
void LevelFailedPurchasePack::ResartAfterPurchase(const std::string& productId) {
  if (!IsPack(productId) || !IsRunning()) return;
  // Set before the wait begins, so that the panel can neither be closed nor used for another
  // purchase during those seconds.
  isRestarting = true;
  StartTask(Restart());
}

Task<> LevelFailedPurchasePack::Restart() {
  co_await Seconds(secondsToSeeGifts);
  // The restart is handed over as the closing callback, so it begins after the panel has closed.
  ClosePopUp([] { GameSceneController::Instance()->RestartGameUsingLife(); });
}

void LevelFailedPurchasePack::ClosePopUp(const Action<>& onClosed) { levelObj->Get<TweenMe>()->Close(onClosed); }

void LevelFailedPurchasePack::OnCloseBtnClick() {
  // Closing is ignored during a purchase, since the award would still want to restart the level
  // from this panel.
  if (!IsPurchaseInProgress()) GameSceneController::Instance()->CloseWinMenu();
}
