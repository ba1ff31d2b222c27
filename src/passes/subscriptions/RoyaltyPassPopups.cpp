/*
 * Drives the royalty pass's windows: the offer, the daily chest, the notice of a lapse and the
 * feedback form. They keep only what the screen needs and leave purchases and perks to
 * RoyaltyPassManager. On the lapse notice, claiming leads on to the pass's own popup and closing
 * leads to the manager's feedback count. The chest follows a fixed order: the claim is booked, the
 * opening animation plays, its end hands out the gifts, and when they are awarded the window
 * closes.
 */
#include "passes/subscriptions/RoyaltyPassPopups.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "config/QivFireConfig.h"
#include "economy/costumes/CostumePackManager.h"
#include "engine/animation/SkeletonView.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "engine/world/Tween.h"
#include "monetization/store/BillingManager.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "rewards/GiftManager.h"
#include "rewards/OwedGifts.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

namespace {

constexpr const char* chestIdle = "RewardChest-Idle";
constexpr const char* chestOpen = "RewardChest-Open";
constexpr const char* chestClaimed = "RewardChest-Claimed";

void ReportRoyaltyButton(const std::string& button) { QivFirebaseAnalytics::SendButtonHit("RoyaltyPass", button); }

void ShakeAt(GameObject* object, Vector2 place) {
  // A shake may still be running from the last tap. Cancelling it and returning to the given place
  // first keeps repeated shakes from drifting away from the resting position.
  Tween::Cancel(object);
  object->SetAnchoredPosition(place);
  Tween::MoveAnchored(object, place + Vector2{15, 0}, 0.02f).PingPong(4).Ease(Easing::InOutSine).OnComplete([=] {
    object->SetAnchoredPosition(place);
  });
}

}  // namespace

// --- the offer

COMPONENT(RoyaltyPassUI, PlanBuyPopup) { OPERATIONS(OnBuyButtonClicked, BtnClose, ShowTOS); }

void RoyaltyPassUI::OnEnabled() {
  RoyaltyPassManager::OnPurchased->AddOnce(this, &RoyaltyPassUI::OnPurchaseSuccess);
  // A deferred payment changes what the button has to say, so the label is worked out again while
  // the offer is open.
  BillingManager::PaymentDeferred->AddOnce(this, &RoyaltyPassUI::Setup);
}

void RoyaltyPassUI::OnDisabled() {
  RoyaltyPassManager::OnPurchased->Remove(this, &RoyaltyPassUI::OnPurchaseSuccess);
  BillingManager::PaymentDeferred->Remove(this, &RoyaltyPassUI::Setup);
  // The promise of a bonus belongs to one showing of the offer; left set, it would carry over to
  // the next. The instance is checked first because the window may be disabled when the manager is
  // already gone.
  if (RoyaltyPassManager::HasInstance()) RoyaltyPassManager::Instance()->BonusAvailable = false;
}

void RoyaltyPassUI::Show() {
  Setup();
  tweener->Show();
  RoyaltyPassManager::MainUIShownCount = RoyaltyPassManager::MainUIShownCount + 1;
}

void RoyaltyPassUI::Setup() {
  const bool isEnglish = TextStrings::Instance()->IsEnglish();
  SetUpButton(ProductIds::ROYALTY_PASS,
              isEnglish ? QivFireConfig::ROYALTYPASS_TRAIL_TEXT() : TextStrings::Get(Localization::ID_TRY_PASS));
}

void RoyaltyPassUI::OnBuyButtonClicked() { RoyaltyPassManager::Buy("Buy Attempted", "Buy Button"); }

void RoyaltyPassUI::BtnClose() {
  ReportRoyaltyButton("Buy popup close");
  Close(false);
}

void RoyaltyPassUI::Close(bool afterPurchase) {
  // The count is stored and goes up at each Show, so only the very first offer, closed without a
  // purchase, is reported as a rejected trial.
  if (RoyaltyPassManager::MainUIShownCount == 1 && !afterPurchase)
    QivFirebaseAnalytics::SendRoyaltyPassEvent("Trial rejected");
  tweener->CloseDisable();
}

void RoyaltyPassUI::ShowTOS() { RoyaltyPassManager::Instance()->ShowTOS(); }

// --- the chest

COMPONENT(RoyaltyPassInfoPopupUI, PlanGiftPopup) {
  FIELDS(chestReady, chestNotReady, chest, giftPoint, blocker);
  OPERATIONS(CollectRewards, ShowTOS);
}

void RoyaltyPassInfoPopupUI::OnCreated() { chest->Completed.AddOnce({this, &RoyaltyPassInfoPopupUI::OnChestMoved}); }

void RoyaltyPassInfoPopupUI::Show() {
  SetClaiming(false);
  // Sets button and chest before the window appears, so it doesn't open with the state of its last
  // showing.
  QivUpdate();
  tweener->Show();
}

void RoyaltyPassInfoPopupUI::SetClaiming(bool on) {
  claimingRewards = on;
  blocker->SetActive(on);
}

void RoyaltyPassInfoPopupUI::QivUpdate() {
  // While a claim runs, the gift already counts as collected. Going on here would replace the
  // opening animation with the claimed pose, and OnChestMoved would then not hand out the gifts.
  if (claimingRewards) return;
  const bool isReady = RefreshButton(*RoyaltyPassManager::Instance());
  chestReady->SetActive(isReady);
  chestNotReady->SetActive(!isReady);
  // This runs at every update, so the pose is played only when it differs from the current one;
  // otherwise it would start over each time.
  if (const char* pose = isReady ? chestIdle : chestClaimed; chest->Current() != pose) chest->Play(pose, isReady);
}

void RoyaltyPassInfoPopupUI::CollectRewards() {
  const auto pass = RoyaltyPassManager::Instance();
  // The gift may have stopped being ready since the last refresh; the tap then only closes the
  // window.
  if (!pass->IsFreeRewardReady()) return tweener->Close();
  gifts = pass->GetRewards();
  // The gifts are noted as owed and the day's gift is marked as collected before the animation
  // starts, so neither step depends on the animation reaching its end.
  OwedGifts::Add(gifts);
  pass->FreeRewardsCollected();
  // The costume is booked only if it is due, and the result is kept for OnAwarded, because the
  // stored flag is cleared on the next line.
  IsFirstReward = RoyaltyPassManager::IsCostumeDue && CostumePackManager::Instance()->BookRoyaltyPassGift();
  RoyaltyPassManager::IsCostumeDue = false;
  QivFirebaseAnalytics::SendRoyaltyPassEvent(pass->IsInFreeTrail() == 1 ? "Trial daily rewards collected"
                                                                        : "VIP daily rewards collected");
  SetClaiming(true);
  EnableCollectButton(false);
  chest->Play(chestOpen, false);
}

void RoyaltyPassInfoPopupUI::OnChestMoved(const std::string& animation) {
  // The idle and claimed poses report here as well, but only the end of the opening may give the
  // gifts. The exchange empties the list, so the same gifts can't be given twice.
  if (animation != chestOpen) return;
  GiftManager::Instance()->GiveGiftsInBurst(std::exchange(gifts, {}), giftPoint->Position(),
                                            {this, &RoyaltyPassInfoPopupUI::OnAwarded});
}

void RoyaltyPassInfoPopupUI::OnAwarded() {
  SetClaiming(false);
  tweener->Close();
  // The costume is shown last, after the chest has closed. The flag is reset with it, as the
  // window can be shown again for a later chest.
  if (std::exchange(IsFirstReward, false)) CostumePackManager::Instance()->ShowRoyaltyPassGift();
}

void RoyaltyPassInfoPopupUI::ShowTOS() { RoyaltyPassManager::Instance()->ShowTOS(); }

// --- the lapse

COMPONENT(RoyaltyPassRenewalPopup, Component) {
  FIELDS(tweener, description, buttonText, bonusPicture, expiredPicture);
  OPERATIONS(claim, ClickClose);
}

void RoyaltyPassRenewalPopup::Show() {
  using Texts = Localization;
  // The bonus goes by odd subscription counts: after the first subscription the renewal has one,
  // after the second it doesn't, after the third it does again.
  const bool hasBonus = RoyaltyPassManager::CanClaimBonus();
  description->Set(hasBonus ? TextStrings::Get(Texts::ID_ROYALTYPASS_RENEWAL_BONUS)
                            : TextStrings::GetFmt(Texts::ID_VIP_PASS_EXPIRED, TextStrings::Get(Texts::ID_ROYALTYPASS)));
  buttonText->Set(TextStrings::Get(hasBonus ? Texts::ID_CLAIM : Texts::ID_VIP_PASS_RENEW));
  bonusPicture->SetActive(hasBonus);
  expiredPicture->SetActive(!hasBonus);
  tweener->Show();
}

void RoyaltyPassRenewalPopup::claim() {
  // The window takes a moment to close, and a second tap, or one on the other button, must not
  // count as another answer.
  if (std::exchange(isAnswered, true)) return;
  tweener->CloseDestroy();
  const auto pass = RoyaltyPassManager::Instance();
  // Set before the popup is opened, so that the promise is already in place when the offer
  // appears.
  pass->BonusAvailable = RoyaltyPassManager::CanClaimBonus();
  pass->ShowSpecificPopupForBtn();
  ReportRoyaltyButton("Renewal claim");
}

void RoyaltyPassRenewalPopup::ClickClose() {
  if (std::exchange(isAnswered, true)) return;
  tweener->CloseDestroy();
  RoyaltyPassManager::Instance()->ShowfeedbackPopup();
  ReportRoyaltyButton("Renewal close");
}

COMPONENT(RoyaltyPassFeedbackPopup, Component) {
  FIELDS(tweener, manualPanel, toggles, errorText, inputField);
  OPERATIONS(Submit, OnSelectManual, SubmitManualFeedback, CloseManualPopup, ClosePopUp);
}

void RoyaltyPassFeedbackPopup::OnCreated() {
  inputField->characterLimit = 90;
  // The resting places are read once, before anything has been shaken; ShakeAt brings the objects
  // back to them.
  errorPlace = errorText->AnchoredPosition();
  inputPlace = inputField->gameObject->Parent()->AnchoredPosition();
}

void RoyaltyPassFeedbackPopup::OnEnabled() {
  manualPanel->gameObject->SetActive(false);
  errorText->Parent()->SetActive(false);
  for (const auto& toggle : toggles) toggle->SetIsOn(false);
}

void RoyaltyPassFeedbackPopup::Submit() {
  // The answer lists the positions of the chosen toggles: the first and third give "0,2". Changing
  // the order of the toggles therefore changes what the reports mean.
  std::string chosen;
  for (size_t i = 0; i < toggles.size(); i++) {
    if (toggles[i]->IsOn()) chosen += (chosen.empty() ? "" : ",") + std::to_string(i);
  }
  if (chosen.empty()) return ShowError();
  QivFirebaseAnalytics::SendRoyaltyPassFeedback(chosen);
  ReportRoyaltyButton("Feedback Submit");
  ClosePopUp();
}

void RoyaltyPassFeedbackPopup::OnSelectManual(bool on) {
  // Switching the toggle off arrives here too, for instance from CloseManualPopup, and must not
  // open the panel again.
  if (!on) return;
  manualPanel->Show();
  inputField->SetText("");
}

void RoyaltyPassFeedbackPopup::SubmitManualFeedback() {
  if (inputField->Text().empty()) return ShakeInput();
  // Only the written text is sent; toggles that were chosen besides it are not reported.
  QivFirebaseAnalytics::SendRoyaltyPassFeedback(inputField->Text());
  manualPanel->CloseDisable();
  ClosePopUp();
}

void RoyaltyPassFeedbackPopup::CloseManualPopup() {
  manualPanel->CloseDisable();
  // Without this, a text that was given up would still count as choice 3 in Submit. The list needs
  // at least four toggles.
  toggles[3]->SetIsOn(false);
}

void RoyaltyPassFeedbackPopup::ShowError() {
  errorText->Parent()->SetActive(true);
  ShakeError();
}

void RoyaltyPassFeedbackPopup::ShakeError() { ShakeAt(errorText.Get(), errorPlace); }
void RoyaltyPassFeedbackPopup::ShakeInput() { ShakeAt(inputField->gameObject->Parent(), inputPlace); }
void RoyaltyPassFeedbackPopup::ClosePopUp() { tweener->CloseDestroy(); }
