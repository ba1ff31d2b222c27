/*
 * Swings a marker over the zones of a meter and multiplies the level's coins by the zone where the
 * player stops it. ShowOnWinMenu takes the counts, slides the panel in and calls the subclass's
 * Initilize, whose tween moves the marker and calls OnSwing at each step. OnSwing asks the
 * subclass for the zone and refreshes colours, multiplier and totals, so ClaimReward finds them
 * ready. After the video the coins fly, and HideUI reports the multiplier and destroys the meter.
 */
#include "rewards/meter/WinScreenMeters.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/culture/Culture.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "engine/world/Tween.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "monetization/ads/AdPlacement.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/videos/VideoOffer.h"
#include "play/gameplay/GameplayController.h"
#include "rewards/GiftReward.h"
#include "text/TextStrings.h"
#include "ui/texts/QivText.h"

namespace {

// The first zone where no mark fits.
template <class Marks, class Fits>
size_t FirstZone(const Marks& marks, Fits fits) {
  // The first fit wins, so the marks must stand in the order in which the zones follow each other.
  // Beyond the last mark the answer is zone 0, which keeps the index within the lists.
  const auto mark = std::ranges::find_if(marks, fits);
  return mark == marks.end() ? 0 : static_cast<size_t>(mark - marks.begin());
}

}  // namespace

COMPONENT(WinScreenMeterCommon, Component) {
  FIELDS(rectTransform, indicator, shownYPosition, rewardsMultiplier, texts, claimButton, piggyCoinCount,
         coinBonanzacoinCount, claimText, piggyBankCoins, coinBonanzaCoins, piggyImg, piggyVaultImg,
         PiggyCoinsInitialPositionReference, PiggyCoinsPositionReference, CoinBonanzaInitialPositionReference,
         bonanzaCoinPositionReference, meterType);
  OPERATIONS(ClaimReward);
}

void WinScreenMeterCommon::ShowOnWinMenu(bool showPiggy, bool showCoinBonanza, const Action<float>& onDone) {
  const auto bank = GoldPiggyBankManager::Instance();
  piggyCoinsCount = showPiggy ? bank->GetCoinsAdded() : 0;
  coinBonanzaCoinsCount = showCoinBonanza ? CoinBonanzaManager::Instance()->coinCollectedInLastLevel : 0;
  piggyBankCoins->SetActive(showPiggy);
  coinBonanzaCoins->SetActive(showCoinBonanza);
  piggyImg->SetActive(!bank->IsVaultActive());
  piggyVaultImg->SetActive(bank->IsVaultActive());
  AdWatched = onDone;
  QivFirebaseAnalytics::SetWinLvlRewardedViewHit(meterType);
  // Read before the slide begins, since HideUI sends the panel back to this height.
  initialYPosition = rectTransform->AnchoredPosition().y;
  Tween::MoveAnchored(rectTransform.Get(), {0, shownYPosition}, slideTime).Ease(Easing::OutBack);
  // The subclass sets up its marker first; OnSwing then fills in colours and totals without
  // waiting for a step of the tween. Both rely on the counts set above.
  Initilize();
  OnSwing();
}

void WinScreenMeterCommon::OnSwing() {
  TextHighligther();
  MultiplierCalulation();
}

void WinScreenMeterCommon::TextHighligther() {
  const size_t current = RewardIndexBasedOnPosition();
  for (size_t zone = 0; zone < texts.size(); zone++) {
    texts[zone]->color = zone == current ? Color::Black() : Color::White();
  }
}

void WinScreenMeterCommon::MultiplierCalulation() {
  multiplier = GetMultiplier();
  claimText->Set(Format("{0} x{1}", TextStrings::Get(Localization::ID_CLAIM), multiplier));
  // The cast drops the fraction: 7 coins at 1.5 make 10.5 and count as 10.
  piggyCoins = static_cast<int>(multiplier * static_cast<float>(piggyCoinsCount));
  bonanzaCoins = static_cast<int>(multiplier * static_cast<float>(coinBonanzaCoinsCount));
  piggyCoinCount->Set(std::to_string(piggyCoins));
  coinBonanzacoinCount->Set(std::to_string(bonanzaCoins));
}

// Without a video the marker swings on, and the player may try again.
void WinScreenMeterCommon::ClaimReward() {
  if (NextBtn && !NextBtn->interactable) return;  // the chest's video has yet to pay
  if (!VideoOffer::CanStart()) return;
  QivFirebaseAnalytics::SetWinLvlRewardedClickHit(meterType);
  claimButton->interactable = false;
  claimText->Set(TextStrings::Get(Localization::ID_GEN_CLAIMED));
  // The steps of the tween are what call OnSwing, so stopping it freezes the multiplier and both
  // totals at what the player saw.
  Tween::Cancel(tween);
  DisableNextButton();
  // The bank has what the level earned already; the bonanza pays on the map.
  const auto claim = [more = piggyCoins - piggyCoinsCount, bonanza = bonanzaCoins - coinBonanzaCoinsCount] {
    // With 10 coins from the level at x3 the total is 30, and 20 are added here. Both differences
    // were copied when the player tapped, so paying doesn't read the meter's fields.
    if (more > 0) GoldPiggyBankManager::Instance()->AddCoins(more);
    return CoinBonanzaManager::RaiseWonCoins(bonanza);
  };
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement(LOCATION), claim,
                                            {this, &WinScreenMeterCommon::ClaimRewardCallMethod},
                                            {this, &WinScreenMeterCommon::OnVideoFailed});
}

void WinScreenMeterCommon::ClaimRewardCallMethod(const OwedGifts::Prize&) {
  const auto level = GameplayController::Instance();
  // Both flights get the same callback. HideUI acts on the first call and ignores the second.
  const Action<> hide{this, &WinScreenMeterCommon::HideUI};
  if (piggyCoins > 0) {
    level->FlyMeterCoins(piggyCoins, PiggyCoinsInitialPositionReference, PiggyCoinsPositionReference, hide);
  }
  if (bonanzaCoins > 0) {
    level->FlyMeterCoins(bonanzaCoins, CoinBonanzaInitialPositionReference, bonanzaCoinPositionReference, hide);
  }
}

void WinScreenMeterCommon::OnVideoFailed() {
  // Nothing was multiplied, so the win screen must hear 1 and not the value of the zone where the
  // marker stopped.
  multiplier = 1;
  HideUI();
}

void WinScreenMeterCommon::HideUI() {
  // The exchange returns the old value: false the first time, true from then on. So AdWatched runs
  // once and a single slide ends in Destroy.
  if (std::exchange(isHiding, true)) return;
  // Called before the slide, so that the win screen can move its own panel during the same time.
  AdWatched(multiplier);
  Tween::MoveAnchored(rectTransform.Get(), {0, initialYPosition}, slideTime).Ease(Easing::InBack).OnComplete([this] {
    // The next button stays locked until the panel has slid out, and must be released before the
    // meter is destroyed.
    EnableNextButton();
    gameObject->Destroy();
  });
}

void WinScreenMeterCommon::DisableNextButton() {
  // The button is handed over from outside and may be unset; the meter then works without locking
  // anything.
  if (NextBtn) NextBtn->interactable = false;
}

void WinScreenMeterCommon::EnableNextButton() {
  if (NextBtn) NextBtn->interactable = true;
}

COMPONENT(WinScreenStraightCurveMeter, WinScreenMeterCommon) { FIELDS(angleMarks, minValue, maxValue); }

void WinScreenStraightCurveMeter::Initilize() {
  // The zone is worked out from this angle, so it must be set before ShowOnWinMenu calls OnSwing.
  lastAngle = minValue;
  const auto turn = [this](float angle) {
    lastAngle = angle;
    indicator->SetLocalEuler({0, 0, angle});
    OnSwing();
  };
  tween = Tween::Value(minValue, maxValue, 0.65f, turn, gameObject).PingPong(-1);
}

size_t WinScreenStraightCurveMeter::RewardIndexBasedOnPosition() const {
  // The marks fall. With those of the half circle an angle of 30 is above 22 but not 70, which
  // gives zone 1 and, by the default multipliers, x2.
  return FirstZone(angleMarks, [this](float mark) { return mark <= lastAngle; });
}

COMPONENT(WinScreenHalfCircleMeter, WinScreenStraightCurveMeter) {}

WinScreenHalfCircleMeter::WinScreenHalfCircleMeter() {
  angleMarks = {70, 22, -22, -70, -100};
  minValue = 100;
  maxValue = -100;
}

COMPONENT(WinScreenStraightMeter, WinScreenMeterCommon) { FIELDS(minPosition, positionMarks); }

void WinScreenStraightMeter::Initilize() {
  const auto slide = [this](float to) {
    // Only the coordinate of the swing changes; the other keeps its place from the template.
    Vector2 place = indicator->AnchoredPosition();
    place.*axis = to;
    indicator->SetAnchoredPosition(place);
    OnSwing();
  };
  // The swing runs between the marker's place in the template and minPosition, so that place
  // decides the other turning point.
  tween = Tween::Value(indicator->AnchoredPosition().*axis, minPosition, 0.4f, slide, gameObject).PingPong(-1);
}

size_t WinScreenStraightMeter::RewardIndexBasedOnPosition() const {
  const float place = indicator->AnchoredPosition().*axis;
  // The marks rise. With the default ones a place of 0 lies above -30 and below 20, which gives
  // zone 2 and x3.
  return FirstZone(positionMarks, [place](int mark) { return static_cast<float>(mark) >= place; });
}

COMPONENT(WinScreenStraightMeter2, WinScreenStraightMeter) {}

WinScreenStraightMeter2::WinScreenStraightMeter2() {
  // The base class reads and moves the marker through this member pointer, so changing it turns
  // the whole meter sideways.
  axis = &Vector2::x;
  minPosition = -260;
  positionMarks = {-108, -30, 32, 115, 260};
}
