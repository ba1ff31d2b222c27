#pragma once

#include "core/QivUpdateManager.h"
#include "core/storage/StoredValue.h"
#include "monetization/store/PurchaseOffer.h"
#include "rewards/OwedGifts.h"
#include "rewards/wheel/SpinWheelSection.h"

class Button;
class LuckyWheel;
class ParticleSystem;
class PlaneTweener;
class QivButtonInteractable;
class TweenMe;

// A part of the jackpot wheel; the jackpot itself shows no count.
class PaidWheelRewardSection : public SpinWheelSection {
 public:
  static void Describe(Members<PaidWheelRewardSection>& members);
  void SetSprite(const GiftReward& reward, int section);

 private:
  Ref<Sprite> PictureOf(const GiftReward& reward) const override;
};

// The jackpot wheel, offered after the free spin: one spin for money, or for three videos. A spin is an offer whose
// subject is the part on which it ends and whose gifts are the prize, followed by the bonus of a bought one.
class PaidSpinWheelUI : public QivUpdater {
 public:
  static void Describe(Members<PaidSpinWheelUI>& members);

  static constexpr StoredValue<bool> BUY_INDEX_KEY{"PaidSpinWheelUI.FirstTime", true};
  static constexpr const char* SPIN_WHEEL_AD_COOLDOWN = "SpinWheelAdCoolDown";
  static constexpr int totalNumberOfAdsToWatch = 3;

  Ref<::LuckyWheel> LuckyWheel;
  Ref<QivButtonInteractable> CloseButton;
  Ref<TweenMe> nextPaidSpinObj;
  Ref<QivText> priceTxt, nextFreeSpinText, watchAdTxt;
  Ref<GameObject> SpawnPoint, BonusBanner;
  Ref<PlaneTweener> SpinUITween;
  Ref<Button> purchaseBtn, watchAdButton;
  Ref<ParticleSystem> winFireWorkes, winConfetti;
  List<Ref<PaidWheelRewardSection>> spinWheelSections;

  // The store's two steps. What is delivered while the wheel doesn't show is given without a spin.
  static PurchaseOffer Offer(const std::string&) { return Draw(false); }
  static void Deliver(const PurchaseOffer& bought);

  void Show();
  void PurchaseSpinWheel();
  void ShowAd();
  void Close();
  void ShowFreeSpinWheel();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void QivUpdate() override;

  static PurchaseOffer Draw(bool isForVideos);
  static void MarkSpun();
  // Each earns something, the last one a spin.
  static OwedGifts::Prize CountVideo(PurchaseOffer& spin);
  void GetPaidSpinWheelGift(bool isForVideos);
  Ref<Button> GetButton() const;
  void EnableButton();
  void UpdateAdCountUI();
  bool CanSpin() const;
  void Spin(const PurchaseOffer& spin, bool isBought);
  void OnWheelFinished(int section);
  void OnGiftAward();
  void LeaveSoon();

  List<Shared<GiftReward>> prize;
  Shared<GiftReward> bonus;
  bool isSpun = false;  // since it was opened
};
