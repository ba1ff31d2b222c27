/*
 * Fills in and sells packs that combine gems with one kind of boost. Both dialogs share ComboPack,
 * which remembers the boost for the product, draws price, amounts and icon, and starts the
 * purchase. While enabled, both also listen for the billing service to finish loading and then
 * redraw, which replaces the general label with the real price. The continue offer additionally
 * decides whether it appears at all and draws its own boost.
 */
#include "monetization/offers/ComboPacks.h"

#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "core/helpers/Extensions.h"
#include "economy/BoostManager.h"
#include "engine/ui/Image.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "monetization/store/QivBillingSettings.h"
#include "play/menus/ContinueUI.h"
#include "text/TextStrings.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/texts/QivText.h"

namespace {

// A template because each component has its own Members type, while the fields listed are those of
// the shared base.
template <class T>
void ListPack(Members<T>& members) {
  members("productId", &ComboPack::productId);
  members("boosterIcon", &ComboPack::boosterIcon);
  members("priceText", &ComboPack::priceText);
  members("coinCount", &ComboPack::coinCount);
  members("boosterCount", &ComboPack::boosterCount);
}

}  // namespace

COMPONENT(BoostDialogComboPack, QivButtonInteractable) { ListPack(members); }

COMPONENT(ContinueDialogComboPack, Component) {
  ListPack(members);
  FIELDS(description, continueUI);
  OPERATIONS(OnClick);
}

namespace {

std::string SetBoosterCount(const Currency& contents, BoostType boost) {
  switch (boost) {
    case BoostType::Bomb:
      return std::to_string(contents.Bomb);
    // The Magic boost is counted under Colorful in the contents. A boost without a case here gives
    // an empty text, not "0".
    case BoostType::Magic:
      return std::to_string(contents.Colorful);
    case BoostType::Fireball:
      return std::to_string(contents.Fireball);
    case BoostType::Snake:
      return std::to_string(contents.Snake);
    default:
      return {};
  }
}

}  // namespace

std::string ComboPack::SetIapPrice() const {
  // The price stays empty while billing is not connected or has no price for the product, and the
  // button then reads as a plain "buy" label.
  const std::string price = BillingManager::IsBillingConnected() ? BillingManager::GetPrice(productId) : "";
  return price.empty() ? TextStrings::Get(Localization::ID_BUY) : price;
}

void ComboPack::SetComboPack(BoostType boost) const {
  // Stored on every redraw under this product, so the remembered boost agrees with the icon and
  // count drawn below.
  AppConfig::RememberComboPackBoost(productId, boost);
  const auto contents = BillingManager::GetOrigRewardNumber(productId);
  priceText->Set(SetIapPrice());
  coinCount->Set(std::to_string(contents->Gold));
  boosterIcon->sprite = SpriteLoader::Instance()->GetBoostIconSprite(boost);
  boosterCount->Set(SetBoosterCount(*contents, boost));
}

void ComboPack::Buy(const std::string& source) const {
  QivLog::Info("Buying item: " + productId + "SKU " + QivBillingExtensions::Sku(productId));
  // A true result means that the player was asked to enable billing, so no purchase is started.
  if (!BuyDialog::ShowEnableBilling(false)) BillingManager::Instance()->Purchase(productId, source);
}

// --- in the boost dialog

void BoostDialogComboPack::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  // Enabling just subscribes; the pack is drawn when Refresh is called or when billing has loaded.
  BillingManager::BillingLoaded->AddOnce(this, &BoostDialogComboPack::BillingInited);
}

void BoostDialogComboPack::OnDisabled() {
  QivButtonInteractable::OnDisabled();
  BillingManager::BillingLoaded->Remove(this, &BoostDialogComboPack::BillingInited);
}

void BoostDialogComboPack::OnClick() {
  QivButtonInteractable::OnClick();
  Buy("Boost ui combo pack");
}

// --- in the continue offer

void ContinueDialogComboPack::OnEnabled() {
  BillingManager::BillingLoaded->AddOnce(this, &ContinueDialogComboPack::BillingInited);
  constexpr int lastLevelWithout = 3;
  // Level 3 is still without the offer, level 4 is the first that can have it. continueUI is
  // required because OnClick uses it unchecked.
  const bool isOffered =
      GlobalData::GetCurrentLevel() > lastLevelWithout && Extensions::IsUnlockAndActive(BoostType::Bomb) && continueUI;
  // A boost drawn earlier is kept, so reopening the offer does not change what it promises. The
  // field is static and thus shared by all instances. If the draw yields None, the pack is hidden.
  const BoostType boost = boostType == BoostType::None ? GenerateRandomBooster() : *boostType;
  if (!isOffered || boost == BoostType::None) return gameObject->SetActive(false);
  SetBoosterType(boost);
}

void ContinueDialogComboPack::OnDisabled() {
  BillingManager::BillingLoaded->Remove(this, &ContinueDialogComboPack::BillingInited);
}

BoostType ContinueDialogComboPack::GenerateRandomBooster() {
  List<BoostType> boosts = {BoostType::Bomb, BoostType::Magic, BoostType::Fireball, BoostType::Snake};
  return BoostManager::Instance()->GetRandomBoost(boosts);
}

void ContinueDialogComboPack::SetBoosterType(BoostType type) {
  // Has to be set before Refresh, which reads it to draw the pack.
  boostType = type;
  Refresh();
}

void ContinueDialogComboPack::Refresh() {
  description->Set(TextStrings::GetFmt(Localization::ID_EXTRA_MOVES, AppConfig::COMBO_PACK_2_BALLS));
  SetComboPack(boostType);
}

void ContinueDialogComboPack::OnClick() {
  Buy("Continue ui combo pack");
  continueUI->WaitForStore();
}
