#include "boot/Managers.h"

#include "analytics/GoalManager.h"
#include "analytics/LocalAnalytics.h"
#include "analytics/QivFireAnalyticsManager.h"
#include "analytics/QivFireInitializer.h"
#include "analytics/QivGoogleAnalytics.h"
#include "analytics/notifications/LocalNotificationTracker.h"
#include "analytics/notifications/QivLocalNotificationManager.h"
#include "backend/QivasAPI.h"
#include "characters/themes/BubbleThemeManager.h"
#include "config/AppVersionReader.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "config/LevelsConfigDownloader.h"
#include "config/UnlockManager.h"
#include "core/QivEscape.h"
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
#include "economy/levelup/LevelUpMonitor.h"
#include "economy/levelup/LevelUpPriceManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/wager/WagerEventManager.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/offers/SaleManager.h"
#include "monetization/store/AmazonBillingManager.h"
#include "monetization/store/BillingManager.h"
#include "play/gameplay/QivSkillProfiler.h"
#include "rewards/PlayGiftManager.h"
#include "text/TextStrings.h"
#include "ui/InMemoryMap.h"
#include "ui/screens/ViewPortRectManager.h"

namespace {

template <class T>
void Touch() {
  QivLog::Dbg(T::Instance()->gameObject->Name());
}

// Whatever the log level is, the log says when the texts are there.
void LoadTexts() { Log::Message("Initializing Text Strings: " + TextStrings::Instance()->gameObject->Name()); }

// Makes the owner of the level table.
void LoadLevels() {
  GlobalData::LoadLevelData();
  Touch<LevelsConfigDownloader>();
}

void MakeAmazonBilling() {
  if (QivLibSetting::IsAmazon()) Touch<AmazonBillingManager>();
}

}  // namespace

// One row a line.
// clang-format off

const std::vector<ManagerRow>& CoreManagers() {
  static const std::vector<ManagerRow> rows = {
      {0, Touch<AdvertisingIdentifierController>},
      {0, Touch<QivUpdateManager>},
      {0, Touch<LocalAnalytics>},
      {0, Touch<QivSetting>},
      {0, Touch<QivTween>},
      {0, Touch<QivEventManager>},
      {0, Touch<QivSceneManager>},
      {0, Touch<QivMainThreadDispatcher>},
      // Here the screen's shape is read and the clouds appear.
      {1, Touch<StatusBarManager>},
      {1, Touch<QivLowMemoryTrigger>},
      {1, Touch<GamePerformanceManager>},
      {1, Touch<QivAssetBundleManager>},
  };
  return rows;
}

const std::vector<ManagerRow>& GameManagers() {
  static const std::vector<ManagerRow> rows = {
      // Of the same group in this order.
      {0, Touch<QivReachability>},
      {0, Touch<LevelPlayerPrefs>},
      {1, LoadLevels},
      {2, LoadTexts},
      {3, Touch<QivGoogleAnalytics>},
      {3, Touch<PlayGiftManager>},
      {3, Touch<QivUnbiasedTime>},
      {4, Touch<LocalNotificationTracker>},
      {4, Touch<QivLocalNotificationManager>},
      {5, Touch<BillingManager>},
      {5, MakeAmazonBilling},
      {6, Touch<QivasAPI>},
      {7, Touch<InMemoryMap>},
      {8, Touch<DownloadImage>},
      {8, Touch<ItemManager>},
      {8, Touch<UnlockManager>},
      {8, Touch<BoostManager>},
      {9, Touch<SaleManager>},
      {9, Touch<BubbleThemeManager>},
      {10, Touch<LevelUpMonitor>},
      {10, Touch<QivIosRecorder>},
      {11, Touch<AdvManager>},
      {11, Touch<ViewPortRectManager>},
      {11, Touch<QivFireAnalyticsManager>},
      {11, Touch<QivFireInitializer>},
      {12, Touch<GoalManager>},
      {12, Touch<QivSkillProfiler>},
      {13, Touch<LiveEventManager>},
      {13, Touch<LevelsConfigDownloader>},
      {13, Touch<AppVersionReader>},
      {13, Touch<LevelUpPriceManager>},
      {13, Touch<QivLocationReader>},
      {14, Touch<LoveTaleHandler>},
      {14, Touch<GoldPiggyBankManager>},
      {14, Touch<WagerEventManager>},
  };
  return rows;
}
