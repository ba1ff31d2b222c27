/*
 * Holds the shared behaviour of the subscription popups: the buy button's label, the daily gift's
 * button and the page of terms. The offer and gift classes are bases, whose subclasses call
 * SetUpButton or RefreshButton whenever the state may have changed. Both methods work the label
 * and the button's state out afresh from the store, the config and the plan, so they can be called
 * repeatedly.
 */
#include "passes/subscriptions/PlanPopups.h"

#include "config/QivFireConfig.h"
#include "engine/culture/Culture.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "events/timed/Countdown.h"
#include "monetization/store/BillingManager.h"
#include "passes/subscriptions/SubscriptionPlan.h"
#include "services/Services.h"
#include "services/links/Links.h"
#include "text/LaterTexts.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/panels/QivToast.h"
#include "ui/texts/QivText.h"

void PlanBuyPopup::Describe(Members<PlanBuyPopup>& members) {
  members.Inherit<Component>();
  FIELDS(tweener, buyButton, buyText);
  OPERATIONS(OnPurchaseFailed);
}

// The first case that holds decides the label. A payment under way therefore keeps its text even
// if the store connection drops, and the price is asked for only when the store is connected and
// no trial is on offer.
void PlanBuyPopup::SetUpButton(const std::string& productId, const std::string& trialText) {
  const bool isUnderWay = BillingManager::IsPaymentUnderWay(productId);
  if (isUnderWay) {
    buyText->Set(TextStrings::Get(LaterTexts::ID_PAYMENT_UNDER_WAY));
  } else if (!BillingManager::IsBillingConnected()) {
    buyText->Set(TextStrings::Get(Localization::ID_BUY));
  } else if (!SubscriptionPlan::IsfreeTrialUsed() && QivFireConfig::ENABLE_SUBSCRIPTION_FREE_TRIAL()) {
    buyText->Set(trialText);
  } else {
    buyText->Set(BillingManager::GetPriceForSubscription(productId));
  }
  SetInteractButtons(true);
  buyButton->gameObject->Get<CanvasGroup>()->interactable = !isUnderWay;  // the button's own pause ends by itself
}

void PlanBuyPopup::SetInteractButtons(bool on) { buyButton->interactable = on; }

void PlanBuyPopup::OnPurchaseFailed() {
  QivToast::Instance()->Show("Failed to subscribe ", 2.5f);
  // Without this a failed attempt could leave the button disabled, and the player couldn't try
  // again.
  SetInteractButtons(true);
}

void PlanGiftPopup::Describe(Members<PlanGiftPopup>& members) {
  members.Inherit<QivUpdater>();
  FIELDS(tweener, collectButton, greenText, greyText, greyMaterial);
}

void PlanGiftPopup::EnableCollectButton(bool on) {
  collectButton->interactable = on;
  collectButton->gameObject->Get<Image>()->material = on ? nullptr : greyMaterial;
  greenText->gameObject->SetActive(on);
  greyText->gameObject->SetActive(!on);
}

// The label follows what is due, the button follows what is ready. A gift that is due but not
// ready thus reads as collectable on a grey button that can't be pressed.
bool PlanGiftPopup::RefreshButton(const SubscriptionPlan& plan) {
  const bool isReady = plan.IsFreeRewardReady();
  const bool isDue = plan.IsFreeRewardDue();  // the store may be away
  const TimeSpan left = plan.GetDailyRemainingTime();
  std::string label = TextStrings::Get(isDue ? Localization::ID_COLLECT : Localization::ID_COLLECTED);
  // A wait that has run below zero isn't counted down; the label then stays at the collected text.
  if (!isDue && left >= TimeSpan()) label = Countdown::Text(left);
  // Both texts get the label because EnableCollectButton shows just one of them, and which one may
  // change at the next call.
  for (const auto& text : {greenText, greyText}) text->Set(label);
  EnableCollectButton(isReady);
  return isReady;
}

COMPONENT(SubscriptionPassTOS, Component) {
  FIELDS(tweener, termsText);
  OPERATIONS(OpenLink, Close);
}

void SubscriptionPassTOS::Show() {
  SetContext();
  tweener->Show();
}

void SubscriptionPassTOS::SetContext() {
  const auto link = [](const std::string& address, Localization::rowIds label) {
    return "<color=#000BFF><u><link=" + address + ">" + TextStrings::Get(label) + "</link></u></color>";
  };
  termsText->gameObject->Get<RichText>()->align = TextStrings::IsRTL() ? TextAlign::Right : TextAlign::Left;
  // The text's placeholders are filled in this order, so a translation has to count its three
  // links the same way.
  termsText->Set(
      Format(TextStrings::Get(Localization::ID_VIP_PASS_TOS_ALL),
             link("https://support.google.com/googleplay/answer/7018481", Localization::ID_VIP_PASS_GOOGLE_HELP),
             link("https://support.apple.com/HT202039", Localization::ID_VIP_PASS_IOS_HELP),
             link("https://www.amazon.com/gp/help/customer/display.html", Localization::ID_VIP_PASS_AMAZON_HELP)));
}

void SubscriptionPassTOS::OpenLink(const std::string& address) { Service<Links>::Get()->OpenUrl(address); }

void SubscriptionPassTOS::Close() { tweener->CloseDestroy(); }
