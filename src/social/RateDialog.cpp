/*
 * Shows a popup that asks for a rating and judges by the time spent away whether the player gave
 * one. RateNow notes the time and opens the store; the pause that follows stores a visit, and the
 * return settles it through EndVisit. The visit lives in stored preferences, so
 * RateDialog::OnStarted can settle it after a restart. The coins are given once, however often the
 * popup comes back.
 */
#include "social/RateDialog.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "config/AppConfig.h"
#include "core/helpers/QivRandom.h"
#include "core/storage/QivPlayerPrefs.h"
#include "core/storage/StoredValue.h"
#include "engine/base/Random.h"
#include "engine/records/EnumNames.h"
#include "engine/world/Tween.h"
#include "popups/QivDialog.h"
#include "rewards/GiftManager.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"
#include "services/Services.h"
#include "services/rating/RatingPrompt.h"
#include "social/Communicator.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/panels/QivToast.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

COMPONENT(RateDialogUI, Component) {
  FIELDS(tweenObj, descriptionTxt, rewardedCoinsText, RateType);
  OPERATIONS(RateNow, LaterClicked);
}

COMPONENT(RateDialog, Component) {}

namespace {

// Some levels ask again whoever has rated; the coins come once.
constexpr StoredValue<bool> areRateCoinsGiven{"RateDialog.AreCoinsGiven", false};
// What a player who is in the store was offered, and since when. The phone may end the game meanwhile.
constexpr StoredValue<int> coinsOfVisit{"RateDialog.CoinsOfVisit", 0};
constexpr const char* startOfVisit = "RateDialog.StartOfVisit";

// A stored coin count above 0 is the sign that a visit is open; the start time alone doesn't show
// it.
void BeginVisit(int coins, DateTime start) {
  coinsOfVisit = coins;
  QivPlayerPrefs::SetDate(startOfVisit, start);
}

bool HasRated() {
  const double secondsAway = (DateTime::UtcNow() - QivPlayerPrefs::GetDate(startOfVisit)).TotalSeconds();
  QivLog::Dbg(std::to_string(secondsAway));
  return secondsAway > RateDialogUI::RATE_ME_DELAY;
}

// Who wasn't there long enough is asked again.
OwedGifts::Prize EndVisit() {
  // The amount is read before it is set to 0, and that reset closes the visit whatever the
  // outcome, so the same visit can't be settled twice.
  const int coins = coinsOfVisit;
  coinsOfVisit = 0;
  const bool hasRated = HasRated();
  Service<RatingPrompt>::Get()->SetRated(hasRated);
  // A player who already had the coins is still marked as having rated, but gets an empty prize.
  if (!hasRated || areRateCoinsGiven) return {};
  QivLog::Info("Awarding: " + std::to_string(coins));
  areRateCoinsGiven = true;
  return {MakeShared<GiftReward>(GiftType::GEMS, coins, ReasonLabel::RateGift)};
}

}  // namespace

void RateDialog::OnStarted() {
  if (content) content->gameObject->SetActive(false);
  // An amount still stored at the start means the game ended before ComeBack could settle the
  // visit.
  if (coinsOfVisit > 0) OwedGifts::Book(&EndVisit);
}

void RateDialog::Prompt() {
  // The upper bound is left out, so the popups are numbered 1 to 7.
  const Ref<GameObject> prefab = PopUpAssetLoader::GetRateUsPopUp(std::to_string(Random::Range(1, 8)));
  const Ref<GameObject> popup = MakePopup(prefab, gameObject);
  popup->SetName("RateUI");
  content = popup->Get<RateDialogUI>();
  popup->SetActive(true);
}

void RateDialogUI::OnEnabled() {
  DescriptionId = Communicator::GetRateDialogId();
  descriptionTxt->Set(TextStrings::Get(DescriptionId));
  offeredCoins = QivRandom::pickRandom(AppConfig::GoldGiftRate);
  rewardedCoinsText->Set(std::to_string(offeredCoins));
  // The parent of the coin text is switched, so whatever surrounds the number disappears with it
  // once the coins have been given.
  rewardedCoinsText->gameObject->Parent()->SetActive(!areRateCoinsGiven);
  QivFirebaseAnalytics::SetRateUIViewHit(EnumName(RateType));
}

void RateDialogUI::OnDisabled() { Tween::Cancel(gameObject); }

void RateDialogUI::RateNow() {
  SendRateEvent("RateNow", 1);
  // The time is taken before the store opens, because OnPaused compares against it and may be
  // called as soon as the game loses the screen.
  exitTime = DateTime::UtcNow();
  try {
    Service<RatingPrompt>::Get()->OpenStorePage();
  } catch (const std::exception&) {
    // A store page that can't be opened counts as a refusal, so such a tap reports both "RateNow"
    // and "LaterClicked".
    LaterClicked();
  }
}

void RateDialogUI::LaterClicked() {
  SendRateEvent("LaterClicked", 0);
  Service<RatingPrompt>::Get()->RemindLater();
  Hide();
}

void RateDialogUI::Hide() { tweenObj->CloseDestroy(); }

void RateDialogUI::SendRateEvent(const std::string& label, int value) const {
  const std::string type = EnumName(RateType);
  QivGoogleAnalytics::Instance()->SendEventHit("RateUI", type, label, value, EnumName(DescriptionId));
  QivFirebaseAnalytics::SetRateUIClickHit(type, value == 1 ? "Win" : "Lose");
}

void RateDialogUI::OnPaused(bool paused) {
  // Nothing has been offered yet, so a pause can't belong to a rating.
  if (offeredCoins == 0) return;
  if (!paused) {
    // Only a pause within 7 seconds of the tap opens a visit, and its time runs from the tap, not
    // from the pause. Tapped at 0 and paused at 2, a return at 12 counts as rated, since 12 > 10,
    // while one at 9 doesn't. A pause without a tap is far from the initial exitTime and is
    // ignored.
    if (coinsOfVisit > 0) ComeBack();
  } else if ((DateTime::UtcNow() - exitTime).TotalSeconds() < LEAVE_TIME) {
    QivLog::Dbg("game is paused by rate click button");
    BeginVisit(offeredCoins, exitTime);
  }
}

// The coins come even when the popup is gone by then.
void RateDialogUI::ComeBack() {
  // This answer only chooses what the player sees; EndVisit makes its own check before it hands
  // out a prize.
  const bool hasRated = HasRated();
  const auto coins = OwedGifts::Book(&EndVisit);
  if (!hasRated) {
    QivLog::Warn("Faking for coins");
    return QivToast::Instance()->Show(TextStrings::Get(Localization::ID_FAKE_REVIEW_TEXT), 8);
  }
  Hide();
  // Empty here means the coins were given for an earlier rating, so the popup closes without a
  // thank-you.
  if (coins.empty()) return;
  QivDialog::Instance()->Show(TextStrings::GetFmt(Localization::ID_ADDED_GOLD, coins[0]->quantity),
                              TextStrings::Get(Localization::ID_THANK_YOU), {TextStrings::Get(Localization::ID_OK)});
  // The callback holds its own copy of the coins and nothing of this popup, which Hide has already
  // told to close and destroy itself.
  Tween::Call(2, [coins] { GiftManager::Instance()->GiveGifts(coins); });
}
