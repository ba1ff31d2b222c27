/*
 * Sells or earns one spin of the jackpot wheel and plays it out. The result is drawn before the
 * wheel turns: Draw fixes the section and the gifts, and Spin merely stops the wheel there.
 * Purchases arrive through Deliver and videos through CountVideo; both give the gifts directly if
 * the screen can't spin. After a spin, callbacks lead from OnWheelFinished to OnGiftAward to
 * LeaveSoon, so that the prize, the bonus and the return to the free wheel follow one another. The
 * flag isSpun allows one spin per opening.
 */
#include "rewards/jackpot/PaidSpinWheelUI.h"

#include "core/helpers/QivExtensions.h"
#include "core/time/QivEventManager.h"
#include "devtools/EnhancedDebugTool.h"
#include "devtools/QivTesterTool.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/ui/Button.h"
#include "engine/world/Tween.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/world/MapSpriteLoader.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "monetization/videos/VideoOffer.h"
#include "rewards/GiftManager.h"
#include "rewards/OwedGifts.h"
#include "rewards/PlayGiftManager.h"
#include "rewards/ReasonLabel.h"
#include "rewards/wheel/LuckyWheel.h"
#include "text/TextStrings.h"
#include "ui/buttons/QivButtonBase.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/panels/QivToast.h"
#include "ui/texts/QivText.h"

COMPONENT(PaidWheelRewardSection, SpinWheelSection) {}

void PaidWheelRewardSection::SetSprite(const GiftReward& reward, int section) {
  SpinWheelSection::SetSprite(reward, section);
  // Set both ways, because a section is filled again by Show and Spin and may have held another
  // kind of gift before.
  quantity->gameObject->SetActive(reward.type != GiftType::JACKPOT);
}

Ref<Sprite> PaidWheelRewardSection::PictureOf(const GiftReward& reward) const {
  using enum GiftType;
  const auto& icons = MapSpriteLoader::Instance()->wheelRewardIcons;
  const Dictionary<GiftType, Ref<Sprite>> pictures{{BOMB, icons.Bomb},
                                                   {COLORFUL, icons.ColorBomb},
                                                   {FIREBALL, icons.FireBall},
                                                   {SNAKE, icons.Freeze},
                                                   {ARROW, icons.Arrow},
                                                   {SPLASH, icons.Splash},
                                                   {THUNDER_BUBBLE, icons.ThunderBubble},
                                                   {JACKPOT, icons.Jackpot}};
  // Types outside the table, such as GEMS, get the base class's picture.
  return pictures.Contains(reward.type) ? pictures[reward.type] : SpinWheelSection::PictureOf(reward);
}

COMPONENT(PaidSpinWheelUI, QivUpdater) {
  FIELDS(LuckyWheel, CloseButton, nextPaidSpinObj, priceTxt, nextFreeSpinText, SpawnPoint, SpinUITween, purchaseBtn,
         watchAdButton, watchAdTxt, winFireWorkes, winConfetti, spinWheelSections, BonusBanner);
  OPERATIONS(PurchaseSpinWheel, ShowAd, Close);
  members.Operation("ShowTransition", &PaidSpinWheelUI::ShowFreeSpinWheel);
}

namespace {

// Counted from zero, so the jackpot is the eighth part and the list of parts must hold at least
// eight.
constexpr int jackpotSection = 7;
constexpr const char* spinProduct = BillingManager::Ids::MAGIC_SPIN_WHEEL;

bool IsVideoMode() { return PlayGiftManager::Instance()->CanShowAdBasedPremiumSpin(); }

Shared<GiftReward> PaidGift(GiftType type, int quantity) {
  return MakeShared<GiftReward>(type, quantity, ReasonLabel::SpinWheel_Paid);
}

// Compares types only and takes the first match: with gems in parts 0 and 2, a gems prize ends on
// part 0, whatever its quantity. A type that no part has is logged and also ends on part 0.
int GetSection(const List<Shared<GiftReward>>& parts, const GiftReward& prize) {
  const auto found = std::ranges::find(parts, prize.type, [](const auto& part) { return part->type; });
  if (found != parts.end()) return static_cast<int>(found - parts.begin());
  QivLog::Error("PaidSpinWheelUI.GetSection : Invalid GiftReward: " + prize.ToText());
  return 0;
}

}  // namespace

// ---- The prize ----

// The very first spin wins the jackpot.
PurchaseOffer PaidSpinWheelUI::Draw(bool isForVideos) {
  using enum GiftType;
  // BUY_INDEX_KEY stays true until MarkSpun clears it, so a draw that is never delivered doesn't
  // use up the first jackpot.
  const auto parts = GiftManager::Instance()->GetPaidSpinWheelParts(isForVideos);
  int section =
      BUY_INDEX_KEY ? jackpotSection : GetSection(parts, *GiftManager::Instance()->GetPaidSpinWheelGift(isForVideos));
  if (QivTesterTool::IsTester() && EnhancedDebugTool::SpinwheelTestIndex >= 0) {
    // A tester's index of 12 becomes 7, and a negative one leaves the draw as it was.
    section = std::min(*EnhancedDebugTool::SpinwheelTestIndex, jackpotSection);
  }
  // The section travels as text, for instance "3", and Spin turns it back into a number.
  PurchaseOffer spin{.gifts = {parts[static_cast<size_t>(section)]}, .subject = std::to_string(section)};
  if (section == jackpotSection) {
    // The jackpot part's own gift is replaced by these five.
    spin.gifts = {PaidGift(GEMS, 1000), PaidGift(BOMB, 5), PaidGift(COLORFUL, 5), PaidGift(FIREBALL, 5),
                  PaidGift(SNAKE, 5)};
  }
  // The bonus must come last, because Spin takes it from the back. A bought jackpot therefore
  // holds six gifts, with gems in it twice.
  if (!isForVideos) spin.gifts.push_back(PaidGift(GEMS, 2000));
  return spin;
}

void PaidSpinWheelUI::MarkSpun() {
  // Called once a spin is paid for or earned, before the wheel turns, so leaving during the spin
  // doesn't bring the first jackpot back.
  BUY_INDEX_KEY = false;
  PlayGiftManager::Instance()->SetPremiumSpinwheelAvailable(false);
}

void PaidSpinWheelUI::Deliver(const PurchaseOffer& bought) {
  MarkSpun();
  const auto screen = Scenes::FindFirst<PaidSpinWheelUI>();
  // The wheel may be absent, closed or already spun when the purchase arrives. Then the whole
  // list, bonus included, is given without a spin.
  if (screen && screen->CanSpin()) return screen->Spin(bought, true);
  GiftManager::Instance()->GiveGifts(bought.gifts);
}

// ---- The screen ----

void PaidSpinWheelUI::OnEnabled() {
  QivUpdater::OnEnabled();
  // A failed purchase makes the button usable again after PurchaseSpinWheel has disabled it.
  BillingManager::OnPurchasedFailed->AddOnce(this, &PaidSpinWheelUI::EnableButton);
  // Both buttons start hidden; EnableButton shows the one that fits the mode when the wheel has
  // opened.
  purchaseBtn->gameObject->SetActive(false);
  watchAdButton->gameObject->SetActive(false);
}

void PaidSpinWheelUI::OnDisabled() {
  QivUpdater::OnDisabled();
  BillingManager::OnPurchasedFailed->Remove(this, &PaidSpinWheelUI::EnableButton);
}

void PaidSpinWheelUI::Show() {
  // Must be reset before the opening ends, or EnableButton would return early and show no button.
  isSpun = false;
  nextPaidSpinObj->gameObject->SetActive(false);
  BonusBanner->SetActive(!IsVideoMode());
  priceTxt->Set(BillingManager::IsBillingConnected() ? BillingManager::GetPrice(spinProduct)
                                                     : TextStrings::Get(Localization::ID_BUY));
  GetPaidSpinWheelGift(IsVideoMode());
  if (IsVideoMode()) AdvManager::Instance()->HasRewardedVideo();  // loads one meanwhile
  SpinUITween->Show({this, &PaidSpinWheelUI::EnableButton});
}

void PaidSpinWheelUI::GetPaidSpinWheelGift(bool isForVideos) {
  const auto parts = GiftManager::Instance()->GetPaidSpinWheelParts(isForVideos);
  // Part i goes to section i, so the screen needs at least as many sections as there are parts.
  for (size_t i = 0; i < parts.size(); i++) spinWheelSections[i]->SetSprite(*parts[i], static_cast<int>(i));
}

Ref<Button> PaidSpinWheelUI::GetButton() const { return IsVideoMode() ? watchAdButton : purchaseBtn; }

void PaidSpinWheelUI::EnableButton() {
  // A late callback must not bring a button back once the wheel has been spun.
  if (isSpun) return;
  GetButton()->gameObject->SetActive(true);
  purchaseBtn->interactable = true;
  UpdateAdCountUI();
}

void PaidSpinWheelUI::UpdateAdCountUI() {
  const auto timers = QivEventManager::Instance();
  // After two videos the text reads "2/3" when the next may start, and shows the time left while
  // the cooldown runs.
  watchAdButton->interactable = timers->IsReady(SPIN_WHEEL_AD_COOLDOWN, true);
  watchAdTxt->Set(watchAdButton->interactable
                      ? std::to_string(PlayGiftManager::AdWheelAdsWatched) + "/" +
                            std::to_string(totalNumberOfAdsToWatch)
                      : QivExtensions::ToQivString(timers->GetTimeRemaining(SPIN_WHEEL_AD_COOLDOWN)));
}

void PaidSpinWheelUI::QivUpdate() {
  UpdateAdCountUI();
  const auto timers = QivEventManager::Instance();
  // The countdown is written only while the timer is still running.
  if (timers->IsReady(PlayGiftManager::SPIN_TIMER, true)) return;
  nextFreeSpinText->Set(Format(TextStrings::Get(Localization::ID_WHEEL_MAGIC_SPIN),
                               QivExtensions::ToQivString(timers->GetTimeRemaining(PlayGiftManager::SPIN_TIMER))));
}

void PaidSpinWheelUI::Close() {
  // The flag is lowered here but not in ShowFreeSpinWheel, where another wheel takes this one's
  // place.
  SpinUITween->Close([] { ShowAdPopup::IsPopUpOpen = false; });
}

void PaidSpinWheelUI::ShowFreeSpinWheel() {
  // Undoes the lock that Spin put on the button, ready for the next opening.
  CloseButton->SetInteractable(true);
  ShowAdPopup::Instance()->ShowSpinWheel();  // first, so that the backdrop stays dark
  SpinUITween->Close();
}

// ---- A spin ----

void PaidSpinWheelUI::PurchaseSpinWheel() {
  if (BuyDialog::ShowEnableBilling(false) || !BillingManager::IsBillingConnected()) return;
  // Prevents a second purchase while this one is pending.
  purchaseBtn->interactable = false;
  BillingManager::Instance()->Purchase(spinProduct, "Magic Spin Wheel Purchase");
}

void PaidSpinWheelUI::ShowAd() {
  if (!VideoOffer::CanStart()) return;
  // Shared by both callbacks, which run after this method has returned: the first writes the drawn
  // spin into it, the second reads it.
  const auto spin = MakeShared<PurchaseOffer>();
  const auto show = [self = Ref(this), spin](const OwedGifts::Prize& won) {
    // An empty prize means that more videos are needed, so only the counter is refreshed. The
    // screen may be gone by now, hence the tests of self; an earned prize is then given without
    // the wheel.
    if (won.empty()) return self ? self->UpdateAdCountUI() : void();
    if (self && self->CanSpin()) return self->Spin(*spin, false);
    GiftManager::Instance()->GiveGifts(won);
  };
  AdvManager::Instance()->ShowRewardedVideo(
      AdPlacement("MapRewardScreen", "SpinWheel"), [spin] { return CountVideo(*spin); }, show,
      [] { QivToast::Instance()->Show(TextStrings::Get(Localization::ID_NO_ADS2)); });
}

OwedGifts::Prize PaidSpinWheelUI::CountVideo(PurchaseOffer& spin) {
  PlayGiftManager::AdWheelAdsWatched = PlayGiftManager::AdWheelAdsWatched + 1;
  // The first video makes the count 1 and the second makes it 2; each starts the cooldown and
  // earns nothing yet. The third makes it 3, which fails this test, so the count returns to 0 and
  // a spin is drawn.
  if (PlayGiftManager::AdWheelAdsWatched < totalNumberOfAdsToWatch) {
    QivEventManager::Instance()->ResetRegisterEvent(SPIN_WHEEL_AD_COOLDOWN, 30);
    return {};
  }
  PlayGiftManager::AdWheelAdsWatched = 0;
  // Draw comes before MarkSpun, which clears the flag that decides whether this is the first spin.
  spin = Draw(true);
  MarkSpun();
  return spin.gifts;
}

bool PaidSpinWheelUI::CanSpin() const { return gameObject->IsActiveInTree() && SpinUITween->IsShow() && !isSpun; }

void PaidSpinWheelUI::Spin(const PurchaseOffer& spin, bool isBought) {
  isSpun = true;
  prize = spin.gifts;
  // A bought list of one bomb gift and 2000 gems is split into the bomb as prize and the gems as
  // bonus. A video's list has no bonus and stays whole.
  bonus = isBought ? prize.back() : nullptr;
  if (isBought) prize.pop_back();
  const int section = std::stoi(spin.subject);
  // The lives may have filled up since the wheel was opened.
  GetPaidSpinWheelGift(!isBought);
  // The parts have just been fetched again and may differ from those drawn, so the winning section
  // shows the gift that will really be given. The jackpot keeps its own picture, since its prize
  // is several gifts.
  if (section != jackpotSection) spinWheelSections[static_cast<size_t>(section)]->SetSprite(*prize[0], section);
  purchaseBtn->gameObject->SetActive(false);
  watchAdButton->gameObject->SetActive(false);
  // Stays locked until ShowFreeSpinWheel, so the button can't interrupt the spin or the gifts.
  CloseButton->SetInteractable(false);
  LuckyWheel->Initialize(section, {}, {}, {this, &PaidSpinWheelUI::OnWheelFinished});
  LuckyWheel->SpinWithOutTap();
}

void PaidSpinWheelUI::OnWheelFinished(int section) {
  winFireWorkes->Play();
  winConfetti->Play();
  const Action<> then(this, &PaidSpinWheelUI::OnGiftAward);
  // The jackpot's gifts are given together; any other prize is a single gift that starts from
  // SpawnPoint.
  if (section == jackpotSection) return GiftManager::Instance()->GiveGifts(prize, then, true);
  GiftManager::Instance()->GiveGift(prize[0], SpawnPoint->Position(), then, {}, true);
}

void PaidSpinWheelUI::OnGiftAward() {
  BonusBanner->SetActive(false);
  // Brings the countdown text up to date before nextPaidSpinObj appears.
  QivUpdate();
  if (!QivEventManager::Instance()->IsReady(PlayGiftManager::SPIN_TIMER, true)) nextPaidSpinObj->Show();
  // A spin earned with videos has no bonus and goes straight on to leaving.
  if (!bonus) return LeaveSoon();
  GiftManager::Instance()->GiveGift(bonus, {}, {this, &PaidSpinWheelUI::LeaveSoon}, {}, true);
}

void PaidSpinWheelUI::LeaveSoon() { Tween::Call(2, {this, &PaidSpinWheelUI::ShowFreeSpinWheel}, gameObject); }
