/*
 * Gives the game its current settings. config() prefers the last record that
 * QivasAPIUserDeviceManager received and otherwise builds a default, which it keeps.
 * ConfigDownloaded stores nothing itself; it only tells the listeners that config() has something
 * new.
 */
#include "config/ConfigDownloader.h"

#include "backend/Qivas.h"
#include "backend/QivasAPIUserDeviceManager.h"
#include "core/device/QivIdentifiers.h"
#include "core/storage/QivJsonConvert.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/app/Platform.h"
#include "engine/culture/Culture.h"
#include "monetization/crosspromo/PromoApp.h"
#include "rewards/AdminGift.h"
#include "services/Services.h"
#include "services/web/WebServers.h"
#include "social/network/FacebookManager.h"

void QivasGoals::Describe(Members<QivasGoals>& members) {
  members("GameId", &QivasGoals::GameId);
  members("LevelGoals", &QivasGoals::LevelGoals);
}

void ConfigDownloader::Config::Setting::Describe(Members<Setting>& members) {
  members("MinGap", &Setting::MinGap);
  // Worked out from MinGap by a method, not held in a field: 90 / 5 gives 18.
  members.Computed("MinGapAdLocation", &Setting::MinGapAdLocation);
  members("Adjust", &Setting::Adjust);
  members("NewLevelsTime", &Setting::NewLevelsTime);
  members("GoogleDevUrl", &Setting::GoogleDevUrl);
  members("AdLevelQuest", &Setting::AdLevelQuest);
  members("AdLevelSpinWheel", &Setting::AdLevelSpinWheel);
  members("AdLevelLocalGift", &Setting::AdLevelLocalGift);
  members("AdLevelMap", &Setting::AdLevelMap);
  members("AdLevelMenu", &Setting::AdLevelMenu);
  members("ENABLE_IPGEO", &Setting::ENABLE_IPGEO);
}

std::string ConfigDownloader::Config::Setting::ToText() const {
  return Format(
      "[Setting: MinGap={0}, MinGapAdLocation={1}, Adjust={2}, NewLevelsTime={3}, GoogleDevUrl={4}, AdLevelQuest={5}, "
      "AdLevelSpinWheel={6}, AdLevelLocalGift={7}, AdLevelMap={8}, AdLevelMenu={9}]",
      MinGap, MinGapAdLocation(), Adjust, NewLevelsTime, GoogleDevUrl, AdLevelQuest, AdLevelSpinWheel, AdLevelLocalGift,
      AdLevelMap, AdLevelMenu);
}

// setting is created here so that a new Config can be read at once. The date is provisional for
// the built-in record, where InitializeDefaultConfig replaces it.
ConfigDownloader::Config::Config()
    : DateCreated(DateTime::Now()),
      setting(MakeShared<Setting>()),
      PromoAppDir(Service<WebServers>::Get()->DataSite() + "/corvanta/crosspromo/"),
      adPrecisionMap{{"us", 20}, {"default", 1}} {}

void ConfigDownloader::Config::Describe(Members<Config>& members) {
  members("DateCreated", &Config::DateCreated);
  members("setting", &Config::setting);
  members("PromoAppDir", &Config::PromoAppDir);
  members("toPromote", &Config::toPromote);
  members("toAward", &Config::toAward);
  members("whiteList", &Config::whiteList);
  members("qivasGoals", &Config::qivasGoals);
  members("IsTester", &Config::IsTester);
  members("IsAppsflyerTrackingEnabled", &Config::IsAppsflyerTrackingEnabled);
  members("LevelMapFix", &Config::LevelMapFix);
  members("adPrecisionMap", &Config::adPrecisionMap);
}

bool ConfigDownloader::Config::IsUserWhiteListed() const {
  // A player may lack some of these ids; without the test for empty text, a blank entry in the
  // list would match everybody who does.
  const auto isListed = [this](const std::string& id) { return !id.empty() && whiteList.Contains(id); };
  return isListed(QivIdentifiers::Instance()->QivAdvertiserId()) || isListed(Qivas::UserId()) ||
         isListed(QivIdentifiers::DeviceId()) ||
         (FacebookManager::HasInstance() && isListed(FacebookManager::Instance()->UserId()));
}

// Sets the date alone; the other defaults come from the constructor and the member initializers.
void ConfigDownloader::Config::InitializeDefaultConfig() { DateCreated = QivUnbiasedTime::UtcNow(); }

std::string ConfigDownloader::Config::ToText() const {
  return QivJsonConvert::SerializeObjectIgnoreNull(*this, QivJsonConvert::Indented);
}

// Looks up the received record at each call instead of keeping it, so a caller that holds on to
// the result misses later ones.
Shared<ConfigDownloader::Config> ConfigDownloader::config() {
  if (QivasAPIUserDeviceManager::HasInstance()) {
    if (const auto received = QivasAPIUserDeviceManager::Instance()->lastFetchConfig) return received;
  }
  // Built at the first need and then shared, so a change made to it reaches later callers too.
  if (!defaultConfig) {
    defaultConfig = MakeShared<Config>();
    defaultConfig->InitializeDefaultConfig();
  }
  return defaultConfig;
}

// lastFetchConfig must already hold the record, since listeners read it through config() and the
// argument isn't kept. Null raises no event.
void ConfigDownloader::ConfigDownloaded(const Shared<Config>& newConfig) {
  if (!newConfig) return;
  if (newConfig->IsTester) QivLog::Warn("I am a tester");
  ConfigUpdated->Raise();
}

bool ConfigDownloader::IsTester() {
  if (Platform::IsEditor()) return true;
  // Before there is an instance the answer is false, and Instance() isn't called.
  return HasInstance() && Instance()->config()->IsTester;
}
