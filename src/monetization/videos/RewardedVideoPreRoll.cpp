/*
 * Announces a rewarded video with a page that promises a boost or coins, and starts the video when
 * its button is clicked. Callers run Prepare to fill their reference, then Show, which picks the
 * page and keeps their callback. VideoAdButtonClick runs that callback, stores the tick in the
 * setting for this kind and closes the page.
 */
#include "monetization/videos/RewardedVideoPreRoll.h"

#include "core/QivLog.h"
#include "core/storage/QivSetting.h"
#include "economy/BoostManager.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

COMPONENT(RewardedVideoPreRoll, Component) {
  FIELDS(tick, headerTxt, boostDescriptionText, coinContent, boostContent, giftBoxes, lanternInfoIcon, normalInfoIcon);
  OPERATIONS(DontShowPreRoll, VideoAdButtonClick);
}

void RewardedVideoPreRoll::Prepare(Ref<RewardedVideoPreRoll>& preRoll, const Ref<GameObject>& parent) {
  OpenPopup(preRoll, PopUpAssetLoader::GetPopUp(RewardedVideoPreRollContent), parent);
}

void RewardedVideoPreRoll::OnCreated() {
  // Show relies on this panel, so it is looked up before the popup is hidden.
  content = gameObject->Get<PlaneTweener>();
  gameObject->SetActive(false);
}

// A booster is only promised when there is one that the player could get now.
void RewardedVideoPreRoll::Show(const Action<>& watch, RewardedVideoGiftType kind) {
  List<BoostType> boosts{BoostType::Bomb,  BoostType::Bomb,     BoostType::Magic,
                         BoostType::Magic, BoostType::Fireball, BoostType::Snake};
  // Only None or not None matters here, so the doubled entries have no bearing on the page, and
  // the drawn boost isn't kept.
  const bool hasBoost = BoostManager::Instance()->GetRandomBoost(boosts) != BoostType::None;
  giftType = kind;
  if (kind != RewardedVideoGiftType::Coin && hasBoost) {
    ShowBoostPage();
  } else {
    ShowCoinPage();
  }
  gameObject->SetActive(true);
  onWatchVideo = watch;
  content->Show();
}

void RewardedVideoPreRoll::ShowBoostPage() {
  const bool isPreLevel = giftType == RewardedVideoGiftType::PreLevel_Boost;
  // Davaduzav_Boost and Lantern both get box 2, so giftBoxes needs at least three entries.
  const size_t box = isPreLevel ? 0 : giftType == RewardedVideoGiftType::Ingame_Boost ? 1 : 2;
  headerTxt->Set(TextStrings::Get(Localization::ID_SURPRISE_BOOST));
  // An earlier showing may have been of another kind, so every box goes off before one goes on.
  for (const auto& giftBox : giftBoxes) giftBox->SetActive(false);
  giftBoxes[box]->SetActive(true);
  boostDescriptionText->Set(TextStrings::Get(isPreLevel ? Localization::ID_SURPRISE_BOOST_DESCRIPTION
                                                        : Localization::ID_SURPRISE_BOOST_DESCRIPTION_INGAME));
  coinContent->SetActive(false);
  boostContent->SetActive(true);
}

void RewardedVideoPreRoll::ShowCoinPage() {
  coinContent->SetActive(true);
  boostContent->SetActive(false);
  headerTxt->Set(TextStrings::Get(Localization::ID_REWARD_VIDEO));
}

void RewardedVideoPreRoll::VideoAdButtonClick() {
  using Setting = QivSetting::UserSetting;
  struct Choice {
    bool Setting::*flag;
    const char* trace;
  };
  // In the order of the kinds.
  static constexpr Choice choices[] = {{&Setting::rewardedPreRoll, "Coin reward"},
                                       {&Setting::rewardedPreRoll_preLevelBoost, "Pre level boost reward"},
                                       {&Setting::rewardedPreRoll_davaduzavBoost, "In-game boost reward"},
                                       {&Setting::rewardedPreRoll_ingameBooost, "In-game boost reward"},
                                       {&Setting::rewardedPreRoll_ingameBooost, "Lantern reward"}};
  // Until Show has handed over a callback, a click does nothing and saves nothing.
  if (!onWatchVideo) return;
  onWatchVideo();
  // The value of the kind is the index: Lantern is 4 and takes the fifth entry, which shares its
  // flag with Ingame_Boost. A new kind needs an entry at its own place, or this reads past the
  // end.
  const Choice& choice = choices[static_cast<size_t>(giftType)];
  QivLog::Dbg(choice.trace);
  (*QivSetting::Instance()->userSetting).*choice.flag = tick;
  // Closing comes last, so the page is still up while the callback runs.
  content->Close();
}
