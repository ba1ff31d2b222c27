/*
 * Runs the wheel's screen from opening to prize. Check hands out a due spin and then either arms
 * the wheel or offers a spin for coins. The outcome is fixed before the wheel turns: EnableSpin
 * draws the section, OnWheelStarted spends the spin and records the prize as owed, and
 * OnWheelFinished gives it. OpenPaidSpinWheel then goes on to the jackpot wheel or to another
 * Check. isWheelSpinning keeps a turning wheel from being armed again and a second spin from being
 * bought.
 */
#include "rewards/wheel/SpinWheelUI.h"

#include "analytics/LocalAnalytics.h"
#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "core/time/QivEventManager.h"
#include "devtools/EnhancedDebugTool.h"
#include "devtools/QivTesterTool.h"
#include "economy/ItemManager.h"
#include "engine/records/EnumNames.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Tween.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/footer/PaginationTabController.h"
#include "passes/season/TundrelPassManager.h"
#include "popups/PopupCanvas.h"
#include "rewards/GiftManager.h"
#include "rewards/GiftUI.h"
#include "rewards/OwedGifts.h"
#include "rewards/PlayGiftManager.h"
#include "rewards/ReasonLabel.h"
#include "rewards/jackpot/PaidSpinWheelUI.h"
#include "rewards/wheel/LuckyWheel.h"
#include "rewards/wheel/SpinWheelSection.h"
#include "text/TextStrings.h"
#include "ui/buttons/QivButtonBase.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(SpinWheelUI, QivUpdater) {
  FIELDS(wheel, buySpinButton, buySpinPrice, nextFreeSpinText, spinWheelNotification, close, activateButton, spawnPoint,
         spinUITween, coinUIObj, tundrelPassObj, popupCG, spinWheelSections);
  OPERATIONS(BuySpinClicked, PurchaseTundrelPass, CloseSpinWheel);
}

namespace {

using enum GiftType;

struct JackpotBoost {
  GiftType gift;
  int quantity;
};

// What the wheel holds for players of a band of levels.
struct Band {
  // The index is the section's number. A type stands only once in each band, so GetSection finds
  // exactly one part for it.
  std::array<GiftType, LuckyWheel::MAX_PRIZES> parts;
  std::array<JackpotBoost, 3> jackpot;
  Shared<GiftReward> (GiftManager::*draw)(bool jackpot, bool coins, bool life, bool infiniteLife);
};

// By GiftLevel.
const Band bands[] = {
    {{GEMS, JACKPOT, FIREBALL, BOMB, ARROW, SPLASH, LIFE, COLORFUL},
     {{{BOMB, 1}, {COLORFUL, 1}, {FIREBALL, 1}}},
     &GiftManager::GetSmallerLevelGift},
    {{GEMS, JACKPOT, FIREBALL, BOMB, ARROW, SPLASH, LIFE, THUNDER_BUBBLE},
     {{{BOMB, 1}, {COLORFUL, 2}, {SPLASH, 1}}},
     &GiftManager::GetMediumLevelGift},
    {{GEMS, JACKPOT, THUNDER_BUBBLE, BOMB, ARROW, SNAKE, LIFE, COLORFUL},
     {{{BOMB, 2}, {COLORFUL, 1}, {SNAKE, 1}}},
     &GiftManager::GetHigherLevelGift},
};

// A first wheel gift has its own table; after that, players who have bought something and those
// who haven't draw from different ones.
int DrawGems() {
  const auto draw = [](const auto& table) { return QivRandom::pickRandom(table) * AppConfig::coinMultipyer; };
  if (GiftUI::IsFirstGift(ReasonLabel::SpinWheelGift)) return draw(AppConfig::FirstGoldGift::GoldGiftSpinWheel);
  if (LocalAnalytics::Instance()->hasPurchased()) return draw(AppConfig::GoldGiftSpinWheel);
  return draw(AppConfig::GoldGiftSpinWheel_FreeUser);
}

int AmountOf(GiftType type, int count) {
  switch (type) {
    case INFINITE_LIFE:
      return 120;
    case LIFE:
      // Fills up the missing lives: with a cap of 5 and 3 left it gives 2, and with all 5 still 1.
      return std::max(1, ItemManager::CapOfLife() - ItemManager::Lifes);
    case GEMS:
      return DrawGems();
    default:
      return count;
  }
}

}  // namespace

// ---- The screen ----

void SpinWheelUI::OnCreated() {
  const int level = UnlockManager::MaxLevelUnlocked();
  // Level 100 is still Smaller, 101 to 350 are Medium, and 351 begins High.
  myGiftLevel = level <= 100 ? GiftLevel::Smaller : level <= 350 ? GiftLevel::Medium : GiftLevel::High;
  // Before Check, which arms the wheel by searching the types set here.
  FillSections();
  Check();
}

void SpinWheelUI::OnEnabled() {
  QivUpdater::OnEnabled();
  popupCG->interactable = true;
}

void SpinWheelUI::PurchaseTundrelPass() {
  if (isWheelSpinning) return;
  // With false, the popup flag is left as it is, since the next popup follows at once.
  ForceCloseSpinWheel(false);
  TundrelPassManager::Instance()->ShowTundrelPassPurchasePopUp();
}

void SpinWheelUI::Show() {
  TundrelPassManager::OnPassPurchased->AddOnce(this, &SpinWheelUI::OnPassPurchased);
  tundrelPassObj->SetActive(TundrelPassManager::CanOfferPass());
  spinUITween->Show([self = Ref<SpinWheelUI>(this)] {
    if (self && ItemManager::Spins < 1) self->ShowCoins();
  });
}

void SpinWheelUI::FillSections() {
  const Band& band = bands[static_cast<size_t>(myGiftLevel)];
  for (int i = 0; i < LuckyWheel::MAX_PRIZES; i++) {
    const auto part = static_cast<size_t>(i);
    // Making the rewards also fills quantityCache, so a prize won later has the amount shown here.
    spinWheelSections[part]->SetSprite(*newGiftReward(band.parts[part], 1), i);
  }
}

void SpinWheelUI::QivUpdate() {
  PlayGiftManager::Instance()->GiveDueSpin(false);  // unless the button behind has done so
  // A spin that arrives while the screen waits arms the wheel; once CanSpin is set, no new section
  // is drawn at each update.
  if (ItemManager::Spins > 0 && !isWheelSpinning && !wheel->CanSpin) Check();
  ShowCountdown();
}

void SpinWheelUI::ShowCountdown() {
  const bool isWaiting = ItemManager::Spins < 1 && !isWheelSpinning;
  nextFreeSpinText->gameObject->Parent()->SetActive(isWaiting);
  if (spinWheelNotification) spinWheelNotification->SetActive(isWaiting);
  if (!isWaiting) return;
  const TimeSpan left = QivEventManager::Instance()->GetTimeRemaining(PlayGiftManager::SPIN_TIMER);
  const std::string time = ItemManager::Instance()->CanRewardSpinWheel() ? QivExtensions::ToQivString(left) : "...";
  nextFreeSpinText->Set(Format(TextStrings::Get(Localization::ID_WHEEL_FREE_SPIN), time));
}

void SpinWheelUI::ShowCoins() {
  if (!coinUIObj->IsShow()) coinUIObj->Show();
}

void SpinWheelUI::ForceCloseSpinWheel(bool defaultValue) {
  // Only the first call closes; later ones return at once.
  if (std::exchange(isClosing, true)) return;
  TundrelPassManager::OnPassPurchased->Remove(this, &SpinWheelUI::OnPassPurchased);
  popupCG->interactable = false;
  wheel->ForceButtonStatus(false);
  coinUIObj->CloseDisable();
  spinUITween->CloseDestroy([defaultValue] {
    const auto footer = PaginationTabController::Instance();
    if (defaultValue && footer && footer->IsMapOpen()) ShowAdPopup::SetIsPopUpOpen(false);
  });
}

// ---- Spins ----

void SpinWheelUI::Check() {
  PlayGiftManager::Instance()->GiveDueSpin(true);
  // BuySpinClicked compares this with the price at the time of the click.
  shownPrice = GetSpinPrice();
  const std::string price = std::to_string(shownPrice);
  Preferences::SetText(PRICE_KEY, price);
  if (ItemManager::Spins > 0) {
    buySpinButton->CloseDisable();
    Tween::Call(1.5f, {coinUIObj, &TweenMe::CloseDisable}, gameObject);
    EnableSpin();
  } else {
    buySpinPrice->Set(price);
    buySpinButton->Show();
    ShowCoins();
  }
  ShowCountdown();
}

void SpinWheelUI::EnableSpin() {
  if (ItemManager::Spins < 1 || isWheelSpinning) return;
  // Only the type of the drawn gift counts; the amount comes from quantityCache.
  expectedSection = GetSection(GetExpectedPrize()->type);
  wheel->Initialize(expectedSection, {this, &SpinWheelUI::OnTapDownOnWheel}, {this, &SpinWheelUI::OnWheelStarted},
                    {this, &SpinWheelUI::OnWheelFinished});
}

// Each bought spin costs more, up to the last price.
int SpinWheelUI::GetSpinPrice() {
  const int last = QivExtensions::Count(AppConfig::SPIN_WHEEL_COST) - 1;
  PlayGiftManager::buyIndex = std::clamp<int>(PlayGiftManager::buyIndex, 0, last);
  const int cost = AppConfig::SPIN_WHEEL_COST[static_cast<size_t>(PlayGiftManager::buyIndex)];
  const float price = AppConfig::ConfigAdjustFactor() * static_cast<float>(cost);
  // Cut to a whole number before the multiplier: 12.5 with a multiplier of 2 gives 24, not 25. A
  // price that isn't finite becomes 0, as its conversion to int would be undefined.
  return std::isfinite(price) ? static_cast<int>(price) * AppConfig::coinMultipyer : 0;
}

void SpinWheelUI::BuySpinClicked() {
  if (ItemManager::Spins > 0 || isWheelSpinning) return;  // a free one has just come
  if (shownPrice != GetSpinPrice()) return Check();       // the player has yet to see it
  if (!ItemManager::Instance()->TrySpendGems(GetSpinPrice(), ReasonLabel::SpinWheelBuy)) {
    ForceCloseSpinWheel(false);
    return PopupCanvas::Instance()->ShowPopup(PopupCanvas::PopupType::DIAMOND_SHOP, "SpinWheel", QivPivot::None);
  }
  PlayGiftManager::Instance()->AddPurchasedSpin();
  // Arms the wheel with the bought spin; SpinWithOutTap relies on the target and callbacks set by
  // this.
  Check();
  wheel->SpinWithOutTap();
  // SpinWithOutTap skips TapDown and with it the start callback, so the close button is locked
  // here.
  OnTapDownOnWheel();
}

void SpinWheelUI::OnTapDownOnWheel() {
  isWheelSpinning = true;
  close->SetInteractable(false);
}

void SpinWheelUI::OnWheelStarted() {
  isWheelSpinning = true;
  activateButton->interactable = false;
  ItemManager::Instance()->SpendSpin(1);
  // Follows from the section drawn beforehand, so the prize is known while the wheel still turns.
  const GiftType won = GetPrize(expectedSection);
  prize = won == JACKPOT ? Jackpot() : List<Shared<GiftReward>>{newGiftReward(won, 1)};
  OwedGifts::Add(prize);
}

// ---- Prizes ----

Shared<GiftReward> SpinWheelUI::GetExpectedPrize() const {
  const auto draw = bands[static_cast<size_t>(myGiftLevel)].draw;
  // Infinite life is left out of the draw, as no part of the wheel carries it.
  return (*GiftManager::Instance().*draw)(true, true, true, false);
}

int SpinWheelUI::GetSection(GiftType type) const {
  // A test index of 0 or more fixes the section for testers; a negative one leaves the draw alone.
  if (QivTesterTool::IsTester() && EnhancedDebugTool::SpinwheelTestIndex >= 0)
    return EnhancedDebugTool::SpinwheelTestIndex;
  for (const auto& section : spinWheelSections) {
    if (section->_giftType == type) return section->_section;
  }
  QivLog::Error("SpinWheelUI.GetSection : Invalid GiftType: " + EnumName(type));
  // Section 0 holds coins in each band, which is also what GetPrize falls back to.
  return 0;
}

GiftType SpinWheelUI::GetPrize(int number) const {
  for (const auto& section : spinWheelSections) {
    if (section->_section == number) return section->_giftType;
  }
  QivLog::Error("SpinWheelUI.GetPrize : Invalid section: " + std::to_string(number));
  return GEMS;
}

int SpinWheelUI::GetMyQuantity(GiftType type, int count) {
  const int amount = AmountOf(type, count) * (TundrelPassManager::HasPerks() ? 2 : 1);
  // The first amount for a type stays: coins are drawn at random, and a new draw could differ from
  // what the wheel shows.
  return quantityCache.Contains(type) ? quantityCache[type] : quantityCache.Set(type, amount);
}

Shared<GiftReward> SpinWheelUI::newGiftReward(GiftType type, int count) {
  return MakeShared<GiftReward>(type, GetMyQuantity(type, count), ReasonLabel::SpinWheelGift);
}

List<Shared<GiftReward>> SpinWheelUI::Jackpot() {
  List<Shared<GiftReward>> gifts{newGiftReward(ItemManager::Instance()->IsLifeFull() ? INFINITE_LIFE : LIFE, 1)};
  for (const auto& [gift, quantity] : bands[static_cast<size_t>(myGiftLevel)].jackpot) {
    // A boost the player hasn't unlocked is left out; the life gift is there in any case.
    if (!UnlockManager::Instance()->IsUnlocked(QivExtensions::ToBoostType(gift))) continue;
    gifts.push_back(newGiftReward(gift, quantity));
  }
  return gifts;
}

void SpinWheelUI::OnWheelFinished(int section) {
  const GiftType won = GetPrize(section);
  QivLog::Warn("OnWheelFinished.Reward: " + EnumName(won));
  const Action<> then(this, &SpinWheelUI::OpenPaidSpinWheel);
  // The section reported only chooses the way of giving; the gifts themselves were fixed in
  // OnWheelStarted.
  if (won == JACKPOT) return GiftManager::Instance()->GiveGifts(prize, then);
  GiftManager::Instance()->GiveGift(prize[0], spawnPoint->Position(), then);
}

void SpinWheelUI::ShowPaidWheel() {
  PlayGiftManager::PremiumSpinWheelShowntoUser = PlayGiftManager::PremiumSpinWheelShowntoUser + 1;
  Preferences::SetText(PRICE_KEY, std::to_string(GetSpinPrice()));
  ShowAdPopup::Instance()->GetPremiumSpinWheel()->Show();  // first, so that the backdrop stays dark
  ForceCloseSpinWheel(false);
}

void SpinWheelUI::OpenPaidSpinWheel() {
  // Cleared first, since EnableSpin, called by Check, does nothing while it is set.
  isWheelSpinning = false;
  if (isClosing) return;
  if (PlayGiftManager::Instance()->IsPremiumSpinwheelAvailable()) return ShowPaidWheel();
  Check();
  close->SetInteractable(false);
  activateButton->interactable = true;
  const auto letGo = [this] {
    // The player may have started the next spin within this second, and then the button stays
    // locked.
    if (!isWheelSpinning) close->SetInteractable(true);
  };
  Tween::Call(1, letGo, gameObject);
}
