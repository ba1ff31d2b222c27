/*
 * Fills one place on the map with one of three faces: the sale itself or one of two replacements.
 * Enabling the button makes the choice, and each frame then checks whether a shown sale is still
 * active and chooses again once it isn't. shownSale carries the choice between these calls; while
 * it is empty, the frame check does nothing.
 */
#include "economy/shop/SaleAdButton.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "engine/ui/Button.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "popups/PopupCanvas.h"
#include "text/TextStrings.h"
#include "ui/texts/QivText.h"

COMPONENT(SaleAdButton, CancelAutoPlayButton) { FIELDS(saleText, content, backupButton, whatsNextBackupButton); }

void SaleAdButton::OnEnabled() {
  CancelAutoPlayButton::OnEnabled();
  RoyaltyPassManager::OnPurchased->AddOnce(this, &SaleAdButton::OnRoyaltyPurchase);
  if (UnlockManager::MaxLevelUnlocked() >= UnlockManager::SaleButtonUnlockLevel) return Set();
  Show(whatsNextBackupButton);
}

void SaleAdButton::OnDisabled() {
  CancelAutoPlayButton::OnDisabled();
  RoyaltyPassManager::OnPurchased->Remove(this, &SaleAdButton::OnRoyaltyPurchase);
}

// The pass brings a sale of its own in place of all others.
void SaleAdButton::OnRoyaltyPurchase() { gameObject->SetActive(false); }

void SaleAdButton::Set() {
  shownSale = DailySale::GetLargestSale(DailySale::Type::IN_APP_BONUS);
  // A sale has to be time based and also win the weighted draw. If it fails either, it is dropped
  // and a replacement comes up.
  if (shownSale && (!QivRandom::getRandomWeightageBool(SALE_WEIGHTAGE) || !shownSale->IsTimeBasedSale())) {
    shownSale = nullptr;
  }
  if (!shownSale) {
    Show(QivRandom::pickRandom(backupButton, whatsNextBackupButton));
    // What comes next floats on the map of a tournament's player, and would leave a gap here.
    if (!whatsNextBackupButton->IsActive()) Show(backupButton);
    return;
  }
  Show(content);
  const std::string percent = std::to_string(static_cast<int>(shownSale->sale)) + "%";
  saleText->Set(TextStrings::Get(Localization::ID_SALE) + " " + percent);
}

void SaleAdButton::Show(const Ref<GameObject>& face) {
  for (const auto& each : {content, backupButton, whatsNextBackupButton}) each->SetActive(each == face);
  // OnClick opens the diamond shop, so the button is enabled with the sale's face alone.
  button->SetEnabled(face == content);
}

void SaleAdButton::OnFrame() {
  // The ended sale makes way for another draw, which may bring up a different sale or a
  // replacement.
  if (shownSale && !shownSale->IsActive()) Set();
}

void SaleAdButton::OnClick() {
  CancelAutoPlayButton::OnClick();
  QivGoogleAnalytics::Instance()->SendEventHit("Button", "MapButtonClicked", "MapSale");
  QivFirebaseAnalytics::SendButtonHit("Sale", "MapButton");
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP, "SaleButton");
}
