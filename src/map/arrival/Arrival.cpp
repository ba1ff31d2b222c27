#include "analytics/LocalAnalytics.h"
#include "analytics/notifications/NotificationRewards.h"
#include "analytics/notifications/QivFirePushNotification.h"
#include "competition/race/MultiplayerRaceManager.h"
#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "core/loading/QivAssetBundleManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/costumes/CostumePackManager.h"
#include "economy/costumes/ProfileHandler.h"
#include "economy/piggy/GoldPiggyBankButton.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "events/bonanza/BonanzaHooks.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/wager/WagerEventManager.h"
#include "map/QivLoading.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/buildings/BuildingManager.h"
#include "map/buildings/BuildingScreens.h"
#include "map/footer/PaginationTabController.h"
#include "map/themes/ThemeUI.h"
#include "map/world/LevelSelectController.h"
#include "monetization/ads/AdvLocationManager.h"
#include "popups/UpdateUI.h"
#include "rewards/GiftUI.h"
#include "rewards/admin/AdminGiftChecker.h"
#include "rewards/calendar/DailyLoginReward.h"
#include "rewards/challenge/ChallengeEventManager.h"
#include "rewards/popups/GenericRewardPopup.h"
#include "rewards/veteran/VeteranHandler.h"
#include "services/Services.h"
#include "services/rating/RatingPrompt.h"
#include "ui/panels/FrostOverlay.h"
#include "ui/popups/MakePopup.h"
#include "ui/scrolling/TouchScroller.h"

// The steps of an arrival, each after the one before is over.

namespace {

engine::Waiting PopupClosed() {
  return Until([] { return !ShowAdPopup::IsPopUpOpen; });
}

engine::Waiting GiftsArrived() {
  return Until([gifts = GiftUI::Instance()] { return !gifts->IsAnythingFlying(); });
}

// Nothing opens while the player watches the coins of a lesson being counted.
Task<> CoinsCounted() {
  co_await Seconds(1);  // until they set off
  co_await GiftsArrived();
  co_await Seconds(1);
}

bool IsBuilding() { return BuildingManager::HasInstance() && BuildingManager::Instance()->IsBuilding(); }

// A quick player has opened something by now, or builds. A popup would lie on that or behind it, and a lesson would
// point at a button that is covered.
engine::Waiting MapUncovered() {
  return Until([] {
    return !FrostOverlay::IsAnyPopupOpen() && !IsBuilding() && TouchScroller::Enabled &&
           QivLoading::Instance()->IsSnowFlakeHidden();
  });
}

// The player comes back from a wager, or has yet to hear how it ended.
bool IsWagerDue() {
  if (WagerEventManager::IsPopupDue) return true;
  const auto& wager = WagerEventManager::Instance()->EventData;
  if (!wager || wager->EndPopupShown) return false;
  return !wager->IsLive() || (WagerEventManager::Instance()->OnCoolDown() && !wager->CoolDownPopupShown);
}

}  // namespace

bool ShowAdPopup::IsAtRest() const {
  return popupShowed && !IsPopUpOpen && !FrostOverlay::IsAnyPopupOpen() && QivLoading::Instance()->IsSnowFlakeHidden();
}

void ShowAdPopup::Refresh() {
  DailyLoginReward::NoteVisit();
  if (!LoveTaleHandler::IsLoveTaleEventInProgress()) AddShopInLayout();
  popupShowed = isUnlockGateOrAchievement = advertisementShown = false;
  ThemeUI::NoticeNewSkin();
  AdvGapMulti = 1;
  if (LocalAnalytics::Instance()->GetAppSessionCount() > 15) AdvGapMulti *= 0.85f;
  if (Service<RatingPrompt>::Get()->DaysOfUse() > 5) AdvGapMulti *= 0.85f;
  if (!LoveTaleHandler::IsLoveTaleEventInProgress()) MultiplayerRaceManager::Instance()->CheckForNewRace();
  StartTask(ShowPopupCoroutine());
}

Task<> ShowAdPopup::ShowPopupCoroutine() {
  PaginationTabController::Instance()->TapAllowed = false;
  co_await WaitForMap();
  co_await GiveWhatIsOwed();
  co_await MapUncovered();
  co_await BonanzaHooks::PayCoins();
  co_await TeachPiggyBank();
  co_await TeachBuilding();
  co_await TeachCostumes();
  co_await AnnounceSkin();
  LoveTaleHandler::Instance()->InitializeLoveTales();
  co_await MapUncovered();
  co_await ShowRace();
  co_await ShowWager();
  if (WagerEventManager::IsWagerLevel) co_return;  // the player has begun the next one
  co_await ShowVeteranGift();
  co_await ShowPushReward();
  co_await MapUncovered();
  PaginationTabController::Instance()->TapAllowed = true;
  // Seen before the wait, which may take twelve seconds: nothing is offered right after the start of the game.
  const bool hasJustStarted = LocalAnalytics::Instance()->GetSessionPlayTimeInSeconds() <= FIRST_POPUP_DELAY;
  co_await Until(&QivUnbiasedTime::HasCaughtUp);
  co_await MapUncovered();
  co_await AskForUpdate();
  const bool hasNews = ShowLevelSpecificPopups() || AdminGiftChecker::Instance()->AwardGiftIfAny();
  if (!hasNews && !hasJustStarted) ShowOfferNowAndThen();
  popupShowed = true;
}

// Every tenth level gets a moment more.
Task<> ShowAdPopup::WaitForMap() {
  const bool isTenth = (UnlockManager::MaxLevelUnlocked() - 1) % 10 == 0;
  co_await Seconds(isTenth && !LoveTaleHandler::IsLoveTaleEventInProgress() ? 1 : 0);
  co_await Until([] { return QivLoading::Instance()->IsSnowFlakeHidden(); });
  co_await Seconds(0.1);
}

Task<> ShowAdPopup::GiveWhatIsOwed() {
  advertisementShown = AdvLocationManager::Instance()->ShowAd(AdLocation::MAP_FORCE, 0);
  // Who is quick has begun to build by now, and the builders bring their reward themselves.
  co_await Until([] { return !IsBuilding(); });
  co_await GiftsArrived();  // those of a purchase that the store has just delivered
  GiftUI::Instance()->AwardPendingGifts();
  co_await GiftsArrived();
}

// The love tale's map has no piggy bank.
Task<> ShowAdPopup::TeachPiggyBank() {
  if (!goldPiggyBankButton || LoveTaleHandler::IsLoveTaleEventInProgress()) co_return;
  if (GoldPiggyBankManager::Instance()->TutorialAvailable()) goldPiggyBankButton->ShowPiggyTutorial();
  if (!goldPiggyBankButton->IsTutorialAvailable) co_return;
  co_await Until([button = goldPiggyBankButton] { return !button->IsTutorialAvailable; });
  co_await CoinsCounted();
}

// The next level's dialog waits until the building stands and has paid.
Task<> ShowAdPopup::TeachBuilding() {
  if (LoveTaleHandler::IsLoveTaleEventInProgress() || !BuildingManager::HasInstance()) co_return;
  const auto buildings = BuildingManager::Instance();
  if (!buildings->TutorialAvailable()) co_return;
  const bool wantsPlayDialog = MapFlow::NeedShowPlayDialog;
  co_await MapUncovered();
  if (buildings && buildings->TutorialAvailable()) buildTaskButton->ShowBuildTutorial();
  co_await Until([buildings] { return !buildings || (!buildings->TutorialAvailable() && !buildings->IsBuilding()); });
  co_await CoinsCounted();
  if (wantsPlayDialog) MapFlow::NeedShowPlayDialog = true;
}

// The love tale's map has no profile button.
Task<> ShowAdPopup::TeachCostumes() {
  if (LoveTaleHandler::IsLoveTaleEventInProgress() || !CostumePackManager::Instance()->IsTutorialAvailable()) co_return;
  co_await MapUncovered();
  if (!CostumePackManager::Instance()->IsTutorialAvailable()) co_return;  // he has found the wardrobe by himself
  costumeButton->ShowCostumeTutorial();
  IsPopUpOpen = true;
  co_await PopupClosed();
}

// Every world that is won brings one.
Task<> ShowAdPopup::AnnounceSkin() {
  ThemeUI::NoticeNewSkin();  // a level may have opened since the arrival began
  if (LoveTaleHandler::IsLoveTaleEventInProgress() || ThemeUI::SkinToAnnounce() < 0) co_return;
  co_await MapUncovered();
  IsPopUpOpen = true;
  ThemeUI::Instance()->Show(true, ThemeUI::SkinToAnnounce());
  co_await PopupClosed();
}

// The love tale's map has boxes and popups of its own.
Task<> ShowAdPopup::ShowRace() {
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) co_return;
  const auto race = MultiplayerRaceManager::Instance();
  if (race->IsRaceEnded()) {
    IsPopUpOpen = true;
    ShowMultiPlayerRaceCompletedUI();
    co_await PopupClosed();
  }
  if (race->IsNewRacePopUpPending()) {
    IsPopUpOpen = true;
    ShowMultiPlayerRaceUI();
    co_await PopupClosed();
  }
}

Task<> ShowAdPopup::ShowWager() {
  if (LoveTaleHandler::IsLoveTaleEventInProgress() || !IsWagerDue()) co_return;
  MapFlow::NeedShowPlayDialog = false;
  IsPopUpOpen = true;
  WagerEventManager::Instance()->ShowEventPopUp();
  co_await PopupClosed();
}

Task<> ShowAdPopup::ShowVeteranGift() {
  const auto veteran = VeteranReward::VeteranHandler::Instance();
  if (!veteran->CheckVeteranAvailability()) co_return;
  IsPopUpOpen = true;
  veteran->Show();
  co_await PopupClosed();
}

// What a push message has promised stays stored until the player takes it. A boost leads into a level of the world map,
// so it waits for that.
Task<> ShowAdPopup::ShowPushReward() {
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) co_return;
  const int level = QivFireConfig::PUSH_NOTIFICATION_LEVEL();
  QivLog::Info("Push notification level: " + std::to_string(level));
  const std::string stored = Preferences::GetText(QivFirePushNotification::NotificationInGameReward);
  if (stored.empty() || UnlockManager::MaxLevelUnlocked() <= level) co_return;
  const auto pushed = QivJsonConvert::DeserializeObject<RewardPopupData>(stored);
  if (!pushed.IsWorthKeeping()) {
    QivFirePushNotification::Instance()->ClearReward();
    co_return;
  }
  if (pushed.isChallengeTask) {
    // One that was entered first pays or is told to be lost.
    const auto current = ChallengeEventManager::Instance()->ChallengePopUpData;
    if (!current || !current->Entered) ChallengeEventManager::Instance()->SetData();
    co_await GiftsArrived();
    co_return;
  }
  IsPopUpOpen = true;
  const auto popup = OpenPopup<GenericRewardPopup>(
      QivAssetBundleManager::Instance()->GetNonRegularPopup("GenericRewardPopup"), UIParent);
  popup->Init(
      RewardsSwapToGems::Check(stored), [stored] { QivFirePushNotification::TakeShown(stored); },
      [] { IsPopUpOpen = false; });
  popup->Show();
  co_await PopupClosed();
  co_await Until([] { return QivLoading::Instance()->IsSnowFlakeHidden(); });  // a won boost leads into a level
  co_await GiftsArrived();
}

Task<> ShowAdPopup::AskForUpdate() {
  IsPopUpOpen = true;
  UpdateUI::Instance()->Show([] { IsPopUpOpen = false; });
  co_await PopupClosed();
}

// Not to players who have only begun.
void ShowAdPopup::ShowOfferNowAndThen() {
  if (UnlockManager::MaxLevelUnlocked() <= 7) return;
  if (CheckDeltaTime(anyPopupKey, MIN_POPUP_GAP)) ShowPopup();
}
