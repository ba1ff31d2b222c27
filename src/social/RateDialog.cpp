#include "social/RateDialog.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "config/AppConfig.h"
#include "core/helpers/QivRandom.h"
#include "core/storage/StoredValue.h"
#include "engine/base/Random.h"
#include "engine/records/EnumNames.h"
#include "engine/world/Tween.h"
#include "rewards/GiftManager.h"
#include "rewards/OwedGifts.h"
#include "services/Services.h"
#include "services/rating/RatingPrompt.h"
#include "social/Communicator.h"
#include "text/TextStrings.h"
#include "ui/dialogs/QivDialog.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/panels/QivToast.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

COMPONENT(RateDialogUI, Component) {
  members("tweenObj", &RateDialogUI::tweenObj);
  members("descriptionTxt", &RateDialogUI::descriptionTxt);
  members("rewardedCoinsText", &RateDialogUI::rewardedCoinsText);
  members("RateType", &RateDialogUI::RateType);
  members.Operation("RateNow", &RateDialogUI::RateNow);
  members.Operation("LaterClicked", &RateDialogUI::LaterClicked);
}

COMPONENT(RateDialog, Component) {}

namespace {

// Some levels ask again whoever has rated; the coins come once.
constexpr StoredValue<bool> areRateCoinsGiven{"RateDialog.AreCoinsGiven", false};

}  // namespace

void RateDialog::OnStarted() {
  if (content) content->gameObject->SetActive(false);
}

void RateDialog::Prompt() {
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
  rewardedCoinsText->gameObject->Parent()->SetActive(!areRateCoinsGiven);
  QivFirebaseAnalytics::SetRateUIViewHit(EnumName(RateType));
}

void RateDialogUI::OnDisabled() { Tween::Cancel(gameObject); }

void RateDialogUI::RateNow() {
  SendRateEvent("RateNow", 1);
  exitTime = DateTime::UtcNow();
  try {
    Service<RatingPrompt>::Get()->OpenStorePage();
  } catch (const std::exception&) {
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
  if (offeredCoins == 0) return;
  const double away = (DateTime::UtcNow() - exitTime).TotalSeconds();
  if (paused) {
    addCoinsOnAppResume = away < LEAVE_TIME;
    if (addCoinsOnAppResume) QivLog::Dbg("game is paused by rate click button");
  } else if (std::exchange(addCoinsOnAppResume, false)) {
    ComeBack(away);
  }
}

void RateDialogUI::ComeBack(double secondsAway) {
  QivLog::Dbg(std::to_string(secondsAway));
  const bool hasRated = secondsAway > RATE_ME_DELAY;
  Service<RatingPrompt>::Get()->SetRated(hasRated);
  if (hasRated) {
    if (!areRateCoinsGiven) AwardCoins();
    Hide();
  } else {
    QivLog::Warn("Faking for coins");
    QivToast::Instance()->Show(TextStrings::Get(Localization::ID_FAKE_REVIEW_TEXT), 8);
  }
}

// The coins come even when the popup is gone by then.
void RateDialogUI::AwardCoins() const {
  QivLog::Info("Awarding: " + std::to_string(offeredCoins));
  const auto coins = MakeShared<GiftReward>(GiftType::GEMS, offeredCoins, ReasonLabel::RateGift);
  areRateCoinsGiven = true;
  OwedGifts::Add({coins});
  QivDialog::Instance()->Show(TextStrings::GetFmt(Localization::ID_ADDED_GOLD, offeredCoins),
                              TextStrings::Get(Localization::ID_THANK_YOU), {TextStrings::Get(Localization::ID_OK)});
  Tween::Call(2, [coins] { GiftManager::Instance()->GiveGift(coins); });
}
