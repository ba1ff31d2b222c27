/*
 * Owns the player's settings record and its trip to and from the preferences. Init creates a
 * record with defaults, which ReadSetting replaces if a text is stored; Save writes the current
 * one back as JSON. The name and country getters may fill an empty member, and that value is then
 * stored with the next save.
 */
#include "core/storage/QivSetting.h"

#include "core/device/QivIdentifiers.h"
#include "core/helpers/QivStringLib.h"
#include "core/helpers/RandomNameUtil.h"
#include "core/net/QivLocationReader.h"
#include "core/storage/QivJsonConvert.h"
#include "engine/base/Random.h"
#include "engine/culture/Culture.h"

// Range leaves out its upper bound, so this draws 0 to 4. A stored AvtaarId takes the place of the
// draw when the record is read.
QivSetting::UserSetting::UserSetting() : AvtaarId(Random::Range(0, 5)) {}

// These texts are the keys in the stored JSON. If one changes, values that players saved under the
// old key are no longer found.
void QivSetting::UserSetting::Describe(Members<UserSetting>& members) {
  members("animationOn", &UserSetting::animationOn);
  members("musicOn", &UserSetting::musicOn);
  members("soundOn", &UserSetting::soundOn);
  members("notificationOn", &UserSetting::notificationOn);
  members("lifeNotificationOn", &UserSetting::lifeNotificationOn);
  members("spinNotificationOn", &UserSetting::spinNotificationOn);
  members("bonusLevelNotificationOn", &UserSetting::bonusLevelNotificationOn);
  members("animalOn", &UserSetting::animalOn);
  members("recordingOn", &UserSetting::recordingOn);
  members("rewardedPreRoll", &UserSetting::rewardedPreRoll);
  members("rewardedPreRoll_preLevelBoost", &UserSetting::rewardedPreRoll_preLevelBoost);
  members("rewardedPreRoll_davaduzavBoost", &UserSetting::rewardedPreRoll_davaduzavBoost);
  members("rewardedPreRoll_ingameBooost", &UserSetting::rewardedPreRoll_ingameBooost);
  members("rewardedPreRoll_lantern", &UserSetting::rewardedPreRoll_lantern);
  members("rewardedVideo", &UserSetting::rewardedVideo);
  members("colorBlindMode", &UserSetting::colorBlindMode);
  members("tapToShoot", &UserSetting::tapToShoot);
  members("AvtaarId", &UserSetting::AvtaarId);
  members("AnimatedAvtaarId", &UserSetting::AnimatedAvtaarId);
  members("AvtaarName", &UserSetting::AvtaarName);
  members("AvtaarCountry", &UserSetting::AvtaarCountry);
}

// The drawn name is put into the record, so later calls return the same one.
std::string QivSetting::UserSetting::GetAvtaarName() {
  if (AvtaarName.empty()) AvtaarName = RandomNameUtil::GetRandomName();
  return AvtaarName;
}

void QivSetting::UserSetting::SetAvtaarName(const std::string& name) {
  if (!name.empty()) AvtaarName = name;
  // Raised for an empty argument too, and carries the name that was kept.
  OnAvtaarNameUpdate->Raise(AvtaarName);
}

std::string QivSetting::UserSetting::GetAvtaarCountry() {
  if (!AvtaarCountry.empty()) return AvtaarCountry;
  // This fallback is not stored, so a later call can still find the real country.
  if (!QivIdentifiers::HasInstance() || !QivIdentifiers::Instance()->UserLocale) return "USA";
  // The location reader's code just decides whether the answer is kept; the country itself comes
  // from the device's locale in both cases.
  const bool isLocated = QivStringLib::IsISO3CountryValid(QivLocationReader::Instance()->CountryCodeISO2());
  const std::string country = QivIdentifiers::Instance()->UserLocale->CountryCode;
  if (isLocated) AvtaarCountry = country;  // or it is a guess
  return country;
}

void QivSetting::UserSetting::SetAvtaarCountry(const std::string& country) {
  if (!country.empty()) AvtaarCountry = country;
  OnFlagUpdate->Raise(country);
}

std::string QivSetting::UserSetting::ToString() const {
  return Format(
      "[UserSetting: animationOn={0}, musicOn={1}, soundOn={2}, notificationOn={3}, lifeNotificationOn={4}, "
      "spinNotificationOn={5}, animalOn={6}, recordingOn={7}, rewardedPreRoll={8}, colorBlindMode={9}, "
      "tapToShoot={10}]",
      animationOn, musicOn, soundOn, notificationOn, lifeNotificationOn, spinNotificationOn, animalOn, recordingOn,
      rewardedPreRoll, colorBlindMode, tapToShoot);
}

// Asks for the instance first, so callers can use this before the singleton exists.
bool QivSetting::HasUserSetting() { return HasInstance() && Instance()->userSetting; }

void QivSetting::Init() {
  QivSingleton::Init();
  // Needed before the read, because ReadSetting returns early when nothing is stored and would
  // leave no record.
  userSetting = MakeShared<UserSetting>();
  ReadSetting();
}

void QivSetting::Save() {
  QivSingleton::Save();
  SaveSetting();
}

void QivSetting::ReadSetting() {
  const std::string stored = Preferences::GetText(PP_KEY);
  if (stored.empty()) return;
  // An unreadable text gives the fresh record passed as default. A text that is read without error
  // can still yield null, which the next check catches.
  userSetting = QivJsonConvert::Deserialize<Shared<UserSetting>>(stored, MakeShared<UserSetting>());
  if (!userSetting) {
    QivLog::Error("User Setting is null");
    userSetting = MakeShared<UserSetting>();
  }
  QivLog::Dbg("ReadSetting Setting = " + userSetting->ToString());
}

void QivSetting::SaveSetting() const {
  // The pointer is null until Init has run, and being public it can be cleared from outside.
  if (!userSetting) return;
  Preferences::SetText(PP_KEY, QivJsonConvert::Serialize(userSetting));
  QivLog::Dbg("Saving Setting = " + userSetting->ToString());
}
