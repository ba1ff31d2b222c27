/*
 * Shows a running sale as a percent badge, a line of text and a bare time. SetSale drives the
 * badge: it hides it without a sale, else it tweens the number from the last percent to the new
 * one. The footer and the time text ask SaleManager anew on each update and keep no sale of their
 * own.
 */
#include "monetization/offers/SaleItem.h"

#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivStringLib.h"
#include "engine/culture/Culture.h"
#include "engine/world/Tween.h"
#include "monetization/offers/SaleManager.h"
#include "monetization/store/BillingManager.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "text/TextStrings.h"

COMPONENT(SaleItem, Component) { FIELDS(text); }
COMPONENT(SaleFooter, QivUpdater) {}
COMPONENT(SaleRemainingTimeText, QivText) {}

bool SaleItem::CheckVisibility(int percent) {
  return percent > 0 && SaleManager::HasInstance() && SaleManager::IsIAPSaleOn();
}

void SaleItem::SetSale(int percent) {
  if (!CheckVisibility(percent)) return gameObject->SetActive(false);
  if (!text) text = gameObject->GetBelow<QivText>(Search::InactiveToo);
  // A badge that was out of sight counts up from 0, not from the percent it had last.
  if (!gameObject->IsActiveInTree()) {
    oldValue = 0;
    SetTextVal(0);
    gameObject->SetActive(true);
  }
  RefreshCounter(std::exchange(oldValue, percent), percent);
}

void SaleItem::SetTextVal(float value) { text->Set(QivStringLib::getNumberString(static_cast<int>(value)) + "%"); }

void SaleItem::RefreshCounter(int start, int end) {
  // Otherwise the older tween would go on writing into the same text beside the new one.
  if (tweenId) Tween::Cancel(*tweenId);
  tweenId = Tween::Value(
                static_cast<float>(start), static_cast<float>(end), GetTime(start, end),
                [this](float value) { SetTextVal(value); }, gameObject)
                .RealTime();
}

// One second for 25 percent, but half a second at most: 0 to 5 takes 0.2, while 0 to 20 would take
// 0.8 and is cut to 0.5. A falling number gives 0.
float SaleItem::GetTime(int start, int end) { return std::clamp(static_cast<float>(end - start) / 25, 0.0f, 0.5f); }

// --- the footer

void SaleFooter::OnCreated() { saleFooterText = gameObject->GetBelow<QivText>(Search::InactiveToo); }

void SaleFooter::QivUpdate() {
  saleFooterText->Set(BillingManager::IsBillingConnected() ? GetInAppSaleMessage(SaleManager::GetIAPSaleInfo())
                                                           : TextStrings::Get(Localization::ID_ENABLE_IAP));
}

std::string SaleFooter::GetInAppSaleMessage(const DailySale::Sale& sale) {
  // Royal players get the plain line even while a sale runs.
  if (!sale || !sale->IsActive() || RoyaltyPassManager::IsRoyal()) return TextStrings::Get(Localization::ID_BUY_BIG);
  return Format("+{0}% {1} {2}", sale->sale, TextStrings::Get(Localization::ID_SALE_FOOTER),
                QivExtensions::ToQivString(sale->TimeRemaining()));
}

// When a sale ends, a smaller one may go on.
void SaleRemainingTimeText::OnFrame() {
  const DailySale::Sale sale = SaleManager::GetIAPSaleInfo();
  Set(sale ? QivExtensions::ToQivString(sale->TimeRemaining()) : "");
}
