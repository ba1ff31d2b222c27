/*
 * Holds the start sequence as two tables of plain function pointers, each with a group number.
 * Building a table makes no manager; that happens when a caller walks the rows and calls `touch`.
 * `Loader` walks the core table first, straight through, and later the game table group by group
 * with a frame after each. So a manager's moment is decided by its table, then its group, then its
 * place among the rows of that group.
 */
#include "boot/Managers.h"

#include "analytics/GoalManager.h"
#include "analytics/LocalAnalytics.h"
#include "analytics/QivFireAnalyticsManager.h"
#include "analytics/QivFireInitializer.h"
#include "analytics/QivGoogleAnalytics.h"
#include "analytics/notifications/LocalNotificationTracker.h"
#include "analytics/notifications/QivLocalNotificationManager.h"
#include "backend/Qivas.h"
#include "backend/QivasAPI.h"
#include "characters/themes/BubbleThemeManager.h"
#include "clans/ClanManager.h"
#include "competition/race/MultiplayerRaceManager.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "config/AppVersionReader.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "config/LevelsConfigDownloader.h"
#include "config/UnlockManager.h"
#include "core/QivLibSetting.h"
#include "core/QivMainThreadDispatcher.h"
#include "core/QivUpdateManager.h"
#include "core/device/AdvertisingIdentifierController.h"
#include "core/device/GamePerformanceManager.h"
#include "core/device/QivIosRecorder.h"
#include "core/device/QivLowMemoryTrigger.h"
#include "core/device/StatusBarManager.h"
#include "core/helpers/QivTween.h"
#include "core/loading/QivAssetBundleManager.h"
#include "core/loading/QivSceneManager.h"
#include "core/net/DownloadImage.h"
#include "core/net/QivLocationReader.h"
#include "core/net/QivReachability.h"
#include "core/storage/QivSetting.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "economy/costumes/CostumePackManager.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "economy/levelup/LevelUpPriceManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/harvest/FlowerHarvestManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/thief/CatchTheThiefController.h"
#include "events/timed/LockedWaits.h"
#include "events/wager/WagerEventManager.h"
#include "events/workshop/SantaWorkshopManager.h"
#include "map/boxes/QivMapAchievementManager.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/crosspromo/AppInstallChecker.h"
#include "monetization/offers/SaleManager.h"
#include "monetization/store/AmazonBillingManager.h"
#include "monetization/store/BillingManager.h"
#include "passes/offers/AdventureSuppliesManager.h"
#include "passes/season/TundrelPassManager.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "passes/subscriptions/SubscriptionManager.h"
#include "play/gameplay/LevelResult.h"
#include "play/gameplay/QivSkillProfiler.h"
#include "rewards/PlayGiftManager.h"
#include "rewards/admin/AdminGiftChecker.h"
#include "rewards/challenge/ChallengeEventManager.h"
#include "rewards/quests/QivQuestManager.h"
#include "social/account/QivLoginReporter.h"
#include "social/gameservices/ScoreManager.h"
#include "social/gameservices/SocialLoginManager.h"
#include "social/network/FacebookManager.h"
#include "social/rewards/GiftSharingManager.h"
#include "social/rewards/QivSocialRewarder.h"
#include "text/TextStrings.h"
#include "ui/InMemoryMap.h"
#include "ui/screens/ViewPortRectManager.h"

namespace {

// Each manager gets its own instantiation, which fits a row because it takes no arguments and
// keeps no state. Asking for the name goes through `Instance()`, and that is what makes the
// manager. The argument is worked out before `Dbg` is entered, so the manager is made even at a
// log level that drops the line. Taking the call out together with the log line would leave the
// manager unmade at this point.
template <class T>
void Create() {
  QivLog::Dbg(T::Instance()->gameObject->Name());
}

// Whatever the log level is, the log says when the texts are there.
void LoadTexts() { Log::Message("Initializing Text Strings: " + TextStrings::Instance()->gameObject->Name()); }

// Wraps a static load that has no instance to name, so this row logs nothing of its own.
void LoadLevels() { GlobalData::LoadLevelData(); }

// The shop is asked for when the row is touched, not when the table is built. Elsewhere than on
// Amazon the row stays in the table and does nothing. It stands below `BillingManager` in the same
// group, so that one is made first.
void MakeAmazonBilling() {
  if (QivLibSetting::IsAmazon()) Create<AmazonBillingManager>();
}

}  // namespace

// clang-format off

const std::vector<ManagerRow>& CoreManagers() {
  // Built at the first call and shared by reference from then on. `Loader` goes through these rows
  // from top to bottom without a pause, so here the group does not sort anything: it only marks
  // the point at which the clouds appear. A new row that needs the screen's shape belongs in group
  // 1, below the rows of group 0; one put above them would bring the clouds forward.
  static const std::vector<ManagerRow> rows = {
      {0, Create<AdvertisingIdentifierController>},
      {0, Create<QivUpdateManager>},
      {0, Create<LocalAnalytics>},
      {0, Create<QivSetting>},
      {0, Create<QivTween>},
      {0, Create<QivEventManager>},
      {0, Create<QivSceneManager>},
      {0, Create<QivMainThreadDispatcher>},
      // Here the screen's shape is read and the clouds appear.
      {1, Create<StatusBarManager>},
      {1, Create<QivLowMemoryTrigger>},
      {1, Create<GamePerformanceManager>},
      {1, Create<QivAssetBundleManager>},
  };
  return rows;
}

const std::vector<ManagerRow>& GameManagers() {
  // `Loader` scans the whole table once for each group and touches the rows that match, so the
  // group wins over the place in the table. The rows are sorted by group, which makes reading
  // order and running order the same; a row of group 3 written among those of group 9 would still
  // run with group 3. The highest group is 14, which fits `managerGroups` = 15. A group 15 would
  // need that constant raised to 16, or its rows would be passed over.
  static const std::vector<ManagerRow> rows = {
      // The order counts: a manager's Init may rely on those above it.
      {0, Create<QivReachability>},
      {0, Create<Qivas>},
      {0, Create<LevelPlayerPrefs>},
      {1, LoadLevels},
      {2, LoadTexts},
      {3, Create<QivGoogleAnalytics>},
      {3, Create<PlayGiftManager>},
      {3, Create<QivUnbiasedTime>},
      {4, Create<LocalNotificationTracker>},
      {4, Create<QivLocalNotificationManager>},
      {5, Create<BillingManager>},
      {5, MakeAmazonBilling},
      {6, Create<QivasAPI>},
      {7, Create<ScoreManager>},
      {7, Create<SocialLoginManager>},
      {7, Create<InMemoryMap>},
      {8, Create<DownloadImage>},
      {8, Create<ItemManager>},
      {8, Create<UnlockManager>},
      {8, Create<BoostManager>},
      {9, Create<SaleManager>},
      {9, Create<BubbleThemeManager>},
      {9, Create<AdminGiftChecker>},
      {9, Create<QivSocialRewarder>},
      {9, Create<QivQuestManager>},
      {9, Create<ClanManager>},
      {10, Create<QivMapAchievementManager>},
      {10, Create<LevelUpMonitor>},
      {10, Create<QivIosRecorder>},
      {10, Create<GiftSharingManager>},
      {11, Create<AdvManager>},
      {11, Create<QivLoginReporter>},
      {11, Create<ViewPortRectManager>},
      {11, Create<QivFireAnalyticsManager>},
      {11, Create<QivFireInitializer>},
      {12, Create<GoalManager>},
      {12, Create<QivSkillProfiler>},
      {12, Create<QivasTournamentManager>},
      {13, Create<LiveEventManager>},
      {13, Create<LevelsConfigDownloader>},
      {13, Create<AppVersionReader>},
      {13, Create<LevelUpPriceManager>},
      {13, Create<QivLocationReader>},
      {13, Create<AppInstallChecker>},
      {14, Create<CatchTheThiefController>},
      {14, Create<CoinBonanzaManager>},
      {14, Create<MultiplayerRaceManager>},
      {14, Create<TundrelPassManager>},
      {14, Create<LoveTaleHandler>},
      {14, Create<GoldPiggyBankManager>},
      {14, Create<WagerEventManager>},
      {14, Create<FacebookManager>},
      {14, Create<CostumePackManager>},
      {14, Create<SantaWorkshopManager>},
      {14, Create<FlowerHarvestManager>},
      {14, Create<Subscriptions::SubscriptionManager>},
      {14, Create<RoyaltyPassManager>},
      {14, Create<AdventureSuppliesManager>},
      {14, Create<ChallengeEventManager>},
      {14, LockedWaits::Watch},
      {14, LevelResult::BookKept},
  };
  // The last two rows name functions directly instead of `Create`, as any function without
  // arguments and result will do.
  return rows;
}
