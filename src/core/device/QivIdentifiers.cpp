/*
 * Builds the text that identifies this device, reads system version numbers out of the platform's
 * description and keeps the player's locale. Initialize starts it all: its task waits until the
 * question for notifications is dealt with, then asks the phone for the advertising identifier,
 * while the locale is set at once and again when the country becomes known. OrigAdvertiserId links
 * the parts: the phone's answer or the end of the task fills it, and GetIdentifier prefers it over
 * its other sources. The identity text can therefore change within a run, once that answer is in.
 */
#include "core/device/QivIdentifiers.h"

#include "core/QivLibSetting.h"
#include "core/helpers/QivStringLib.h"
#include "core/net/QivLocationReader.h"
#include "engine/app/Platform.h"
#include "engine/base/Random.h"
#include "engine/culture/DateTime.h"
#include "engine/storage/Preferences.h"
#include "services/Services.h"
#include "services/phone/Phone.h"

namespace {

constexpr double patienceForId = 10;  // seconds

// The numbers of an iOS version: 16 and 4 in "iPhone OS 16.4.1", zeros where there are none.
std::pair<int, int> IosVersion() {
  std::string_view text = Platform::Profile().operatingSystem;
  for (const std::string_view prefix : {"iPhone OS ", "iOS "}) {
    if (text.starts_with(prefix)) text.remove_prefix(prefix.size());
  }
  const size_t point = text.find('.');
  if (point == std::string_view::npos) return {QivStringLib::GetNumber(text), 0};
  // "16.4.1" leaves "4.1" here, and the next line cuts that to 4. For "16.4" the second find gives
  // npos, and substr then takes all that is left.
  const std::string_view rest = text.substr(point + 1);
  return {QivStringLib::GetNumber(text.substr(0, point)), QivStringLib::GetNumber(rest.substr(0, rest.find('.')))};
}

// "Android OS 13 / API-33 (TQ3A)" gives 33: the number runs from behind the mark to the next
// blank. Without the mark the level is 0.
int AndroidApiLevel() {
  constexpr std::string_view mark = "API-";
  const std::string_view text = Platform::Profile().operatingSystem;
  const size_t at = text.find(mark);
  if (at == std::string_view::npos || at == 0) return 0;
  const std::string_view level = text.substr(at + mark.size());
  return QivStringLib::GetNumber(level.substr(0, level.find(' ')));
}

}  // namespace

std::string QivLocale::ToString() const {
  return "[QivLocale: CountryCode=" + CountryCode + ", CountryName=" + CountryName + ", LanguageCode=" + LanguageCode +
         ", LangageName=" + LangageName + "]";
}

// The first source that has something wins. Each prefix is six letters and a colon, so the source
// can be told from the first seven characters.
std::string QivIdentifiers::GetIdentifier() const {
  if (HasValidAdvId()) return "Advert:" + OrigAdvertiserId;
  if (::Platform::IsAndroid() && !AndroidId.empty()) return "Androi:" + AndroidId;
  if (::Platform::IsIos() && !IosVendorId().empty()) return "Vendor:" + IosVendorId();
  if (!DeviceId().empty()) return "Device:" + DeviceId();
  // The random identifier is stored before it is read back, so later calls and later runs get the
  // same one as long as the preferences last.
  if (!Preferences::Has(PP_IDENTIFIER_KEY)) Preferences::SetText(PP_IDENTIFIER_KEY, "Random:" + Random::Guid());
  return Preferences::GetText(PP_IDENTIFIER_KEY);
}

// The leading colons are needed: inside this class, plain Platform means its own static method.
std::string QivIdentifiers::DeviceId() { return ::Platform::DeviceId(); }

std::string QivIdentifiers::Platform() {
  if (QivLibSetting::IsAmazonUndergroundRuntime()) return "AmazonUnderground";
  return QivLibSetting::IsAmazonRuntime() ? "Amazon" : ::Platform::Name();
}

bool QivIdentifiers::IsNotificationPermissionShown() { return Preferences::GetBool(IS_NOTIFICATION_PERMISSION_SHOWN); }
void QivIdentifiers::SetNotificationPermissionShown(bool shown) {
  Preferences::SetBool(IS_NOTIFICATION_PERMISSION_SHOWN, shown);
}

int QivIdentifiers::GetOsVersion() {
  if (::Platform::IsAndroid()) return AndroidApiLevel();
  return ::Platform::IsIos() ? IosVersion().first : 0;
}

float QivIdentifiers::GetIosVersion() {
  const auto [major, minor] = IosVersion();
  return std::stof(std::to_string(major) + "." + std::to_string(minor));
}

void QivIdentifiers::Initialize() {
  // The flag is set in the same step that tests it, so a second call starts no second task.
  if (std::exchange(isInited, true)) return;
  Log::Message("initialize QivIdentifiers");
  StartTask(RequestAdvertisingId());
  QivLocationReader::OnCountryUpdate->AddOnce({this, &QivIdentifiers::SetLocale});
  // UserLocale is filled right away, with US if no country is known yet, so nobody has to wait for
  // the location.
  SetLocale();
  AndroidId = Service<Phone>::Get()->AndroidId();
}

// Players are asked one thing at a time: first the question for notifications, then whatever the identifier brings up.
Task<> QivIdentifiers::RequestAdvertisingId() {
  while (!IsNotificationPermissionShown() && !isPermissionLate) co_await Seconds(1);
  co_await Seconds(2);
  Log::Message(DateTime::Now().ToText("hh:mm:ss") + " - QivIdentifiers InitializeContinue called");
  Log::Message("QivIdentifiers InitializeContinue - getting att");
  // The answer can come after this object is gone, so the callback holds a Ref and tests it before
  // use.
  const bool isSupported =
      Service<Phone>::Get()->RequestAdvertisingId([self = Ref(this)](const Phone::AdvertisingId& answer) {
        if (self) self->HandleAdvertisingIdentifierCallback(answer.id, answer.isTrackingEnabled, answer.error);
      });
  // The backend waits for an answer, so one that stays out counts as none. A late one still counts. While the player
  // reads a question of the phone's, game time stands still.
  if (isSupported) co_await Seconds(patienceForId);
  // An answer that has come in meanwhile is kept. On a device without support there was no wait,
  // and the zeros are set at once; either way HasAdvId turns true.
  if (!HasAdvId()) OrigAdvertiserId = DUMMY_ADV_ID;
}

void QivIdentifiers::HandleAdvertisingIdentifierCallback(const std::string& advertisingId, bool trackingEnabled,
                                                         const std::string& errorMsg) {
  // An error leaves IsTrackingEnabled as it was and counts as an answer without an identifier.
  if (errorMsg.empty()) {
    OrigAdvertiserId = advertisingId;
    IsTrackingEnabled = trackingEnabled;
  } else {
    QivLog::Warn("Cannot retrieve advertiser id: " + errorMsg);
    OrigAdvertiserId = DUMMY_ADV_ID;
  }
}

void QivIdentifiers::LoadAdvertisingId() {
  Service<Phone>::Get()->RequestAdvertisingId([self = Ref(this)](const Phone::AdvertisingId& answer) {
    if (self) self->GoogleAdvId = answer.id;
  });
}

void QivIdentifiers::SetLocale() {
  std::string country = "US";
  if (QivLocationReader::HasInstance()) {
    const std::string seen = QivLocationReader::Instance()->CountryCodeISO2();
    if (QivStringLib::IsISO3CountryValid(seen)) country = seen;
  }
  // Each update makes a new object, so whoever still holds the former locale sees no change in it.
  // It must be in place before the event is raised, as listeners may read UserLocale.
  UserLocale = MakeShared<QivLocale>();
  UserLocale->CountryCode = QivStringLib::ConvertToISO3Country(country);
  UserLocale->LanguageCode = "EN";
  OnLocaleUpdate->Raise();
}
