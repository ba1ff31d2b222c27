/*
 * Collects what is known about the device and its player, and decides what of it has to go to the
 * backend. One table of text fields drives the naming, the check for news and the removal of what
 * the backend already has, so the three can't disagree about a field. Initialize fills a record,
 * HasNewDataToUpload compares it with an older one, and RemoveDuplicates thins it out. The
 * remaining methods name the fields of the user and purchase records.
 */
#include "backend/DeviceRecords.h"

#include "analytics/notifications/QivFirePushNotification.h"
#include "backend/Qivas.h"
#include "backend/QivasAPI.h"
#include "backend/QivasLogin.h"
#include "core/device/QivIdentifiers.h"
#include "core/net/QivLocationReader.h"
#include "engine/app/Platform.h"
#include "engine/culture/Culture.h"
#include "engine/picture/Screen.h"
#include "social/gameservices/SocialLoginManager.h"
#include "social/network/SPFacebook.h"

namespace {

// Always stays in the request even when unchanged, WhenChanged is cleared if the older record has
// the same value, and Never does not count as news.
enum class Sent { Always, WhenChanged, Never };  // the backend writes the last kind

// A text field without a row here is neither named in the JSON nor compared nor cleared. The order
// of the rows is the order in which Describe names the fields.
constexpr struct {
  const char* key;
  OptionalText RegisterDeviceRequest::*value;
  Sent sent;
} texts[] = {
    {"AdvId", &RegisterDeviceRequest::AdvId, Sent::Always},
    {"GameId", &RegisterDeviceRequest::GameId, Sent::Always},
    {"OrigAdvId", &RegisterDeviceRequest::OrigAdvId, Sent::WhenChanged},
    {"AppVersion", &RegisterDeviceRequest::AppVersion, Sent::WhenChanged},
    {"DeviceId", &RegisterDeviceRequest::DeviceId, Sent::WhenChanged},
    {"Platform", &RegisterDeviceRequest::Platform, Sent::WhenChanged},
    {"SysDetails", &RegisterDeviceRequest::SysDetails, Sent::WhenChanged},
    {"SysLang", &RegisterDeviceRequest::SysLang, Sent::WhenChanged},
    {"Resolution", &RegisterDeviceRequest::Resolution, Sent::WhenChanged},
    {"Language", &RegisterDeviceRequest::Language, Sent::WhenChanged},
    {"Country", &RegisterDeviceRequest::Country, Sent::WhenChanged},
    {"CountryName", &RegisterDeviceRequest::CountryName, Sent::WhenChanged},
    {"RegionName", &RegisterDeviceRequest::RegionName, Sent::WhenChanged},
    {"FirebasePushToken", &RegisterDeviceRequest::FirebasePushToken, Sent::WhenChanged},
    {"AndroidId", &RegisterDeviceRequest::AndroidId, Sent::WhenChanged},
    {"GoogId", &RegisterDeviceRequest::GoogId, Sent::WhenChanged},
    {"GoogName", &RegisterDeviceRequest::GoogName, Sent::WhenChanged},
    {"GoogEmail", &RegisterDeviceRequest::GoogEmail, Sent::WhenChanged},
    {"GoogAccounts", &RegisterDeviceRequest::GoogAccounts, Sent::WhenChanged},
    {"GCId", &RegisterDeviceRequest::GCId, Sent::WhenChanged},
    {"GCName", &RegisterDeviceRequest::GCName, Sent::WhenChanged},
    {"GCAlias", &RegisterDeviceRequest::GCAlias, Sent::WhenChanged},
    {"IosDeviceId", &RegisterDeviceRequest::IosDeviceId, Sent::WhenChanged},
    {"FbId", &RegisterDeviceRequest::FbId, Sent::WhenChanged},
    {"FbName", &RegisterDeviceRequest::FbName, Sent::WhenChanged},
    {"FbEmail", &RegisterDeviceRequest::FbEmail, Sent::WhenChanged},
    {"FbAgeRange", &RegisterDeviceRequest::FbAgeRange, Sent::WhenChanged},
    {"QivasUserId", &RegisterDeviceRequest::QivasUserId, Sent::WhenChanged},
    {"FireAuthId", &RegisterDeviceRequest::FireAuthId, Sent::WhenChanged},
    {"CBCampSource", &RegisterDeviceRequest::CBCampSource, Sent::Never},
    {"CBCampName", &RegisterDeviceRequest::CBCampName, Sent::Never},
    {"CBFromAppName", &RegisterDeviceRequest::CBFromAppName, Sent::Never},
    {"GAClientId", &RegisterDeviceRequest::GAClientId, Sent::Always},
    {"GAUserId", &RegisterDeviceRequest::GAUserId, Sent::Always},
    {"GACampSource", &RegisterDeviceRequest::GACampSource, Sent::Always},
    {"GACampName", &RegisterDeviceRequest::GACampName, Sent::Always},
    {"GAFromAppName", &RegisterDeviceRequest::GAFromAppName, Sent::Always},
};

}  // namespace

void RegisterDeviceRequest::Describe(Members<RegisterDeviceRequest>& members) {
  for (const auto& text : texts) {
    // Tier has no row in the table, so it is slipped in just before AndroidId. Without an
    // AndroidId row it would not be described at all.
    if (text.value == &RegisterDeviceRequest::AndroidId) members("Tier", &RegisterDeviceRequest::Tier);
    members(text.key, text.value);
  }
}

// Sets only what it can find out: a field whose source is missing, such as FbId without a Facebook
// login, keeps the value it had. Some fields, among them RegionName and those starting with GA or
// CB, are not touched here.
void RegisterDeviceRequest::Initialize() {
  const auto identifiers = QivIdentifiers::Instance();
  const auto location = QivLocationReader::Instance();
  // Inside this class plain Platform means the field, so the global one needs the leading colons.
  const PlatformProfile& device = ::Platform::Profile();
  AdvId = identifiers->QivAdvertiserId();
  GameId = QivasAPI::Instance()->QivasGameId;
  OrigAdvId = identifiers->OrigAdvertiserId;
  // The "0" keeps the version from being empty, since an empty text would count as absent and be
  // left out.
  AppVersion = device.appVersion.empty() ? "0" : device.appVersion;
  DeviceId = QivIdentifiers::DeviceId();
  Platform = QivIdentifiers::Platform();
  SysDetails =
      Format("Model={0}, Name={1},Type={2}, OS={3}, Processor={4}, Ram={5}MB", device.deviceModel, device.deviceName,
             device.deviceType, device.operatingSystem, device.processors, device.memoryMegabytes);
  SysLang = ::Platform::SystemLanguage();
  // Only the size is measured, the 60Hz is fixed text: a screen of 1080 by 1920 gives "1080 x 1920
  // @ 60Hz".
  Resolution = Format("{0} x {1} @ 60Hz", Screen::Width(), Screen::Height());
  if (const auto locale = identifiers->UserLocale) {
    Language = locale->LanguageCode;
    Country = locale->CountryCode;
  }
  // Must come after the locale, because the location wins where it is known: a locale with US and
  // a location of DE give DE. With an empty location the locale's country stays.
  if (!location->CountryCodeISO2().empty()) Country = location->CountryCodeISO2();
  CountryName = location->CountryName();
  if (::Platform::IsAndroid()) AndroidId = identifiers->AndroidId;
  // The token may still be empty here; it then counts as absent and is no reason to upload.
  if (QivFirePushNotification::HasInstance()) FirebasePushToken = QivFirePushNotification::Instance()->PushToken;
  if (SocialLoginManager::HasInstance()) {
    const auto logins = SocialLoginManager::Instance();
    // At most one of the two pairs is filled, so on Android the GC fields keep what they had, and
    // on iOS the Goog fields do.
    if (::Platform::IsAndroid()) {
      GoogId = logins->PlayGamesPlayerId();
      GoogName = logins->PlayGamesPlayerName();
    } else if (::Platform::IsIos()) {
      GCId = logins->GameCenterPlayerId();
      GCName = logins->GameCenterPlayerName();
    }
  }
  if (const auto user = SPFacebook::LoggedInUser()) {
    FbId = user->Id;
    FbName = user->Name;
    FbEmail = user->Email;
    FbAgeRange = user->AgeRange;
  }
  if (Qivas::HasInstance()) QivasUserId = QivasLogin::Instance()->CognitoId();
  FireAuthId = Qivas::FireAuthId();
}

// Without an older record everything is new. Otherwise one filled field that differs is enough,
// including those of kind Always: Country going from "DE" to "US" counts. Going from "DE" to ""
// does not, so a value that has disappeared causes no upload by itself.
bool RegisterDeviceRequest::HasNewDataToUpload(const Shared<RegisterDeviceRequest>& old) const {
  return !old || std::any_of(std::begin(texts), std::end(texts), [&](const auto& text) {
    const std::string& now = this->*text.value;
    return text.sent != Sent::Never && !now.empty() && now != (*old).*text.value;
  });
}

// Clears in this record what the older one already says, and cleared texts are then left out of
// the request. AdvId and GameId stay even when equal, being of kind Always. The record is no
// longer complete afterwards: used as the older one in a later comparison, its cleared Country
// would make an unchanged "DE" look new.
void RegisterDeviceRequest::RemoveDuplicates(const Shared<RegisterDeviceRequest>& existing) {
  if (!existing) return;
  for (const auto& text : texts) {
    // The parentheses are needed, as the call to clear would otherwise bind before the member
    // pointer.
    if (text.sent == Sent::WhenChanged && this->*text.value == (*existing).*text.value) (this->*text.value).clear();
  }
}

void PurchaseSummary::Describe(Members<PurchaseSummary>& members) {
  members("TierValue", &PurchaseSummary::TierValue);
  members("BestTime", &PurchaseSummary::BestTime);
  members("BestDay", &PurchaseSummary::BestDay);
}

void GetUserRequest::Describe(Members<GetUserRequest>& members) {
  members("AdvId", &GetUserRequest::AdvId);
  members("GameId", &GetUserRequest::GameId);
  members("OpGetDevice", &GetUserRequest::OpGetDevice);
  members("OpGetPurchase", &GetUserRequest::OpGetPurchase);
  members("ToSaveDevice", &GetUserRequest::ToSaveDevice);
  members("OpGetGameConfig", &GetUserRequest::OpGetGameConfig);
  members("ConfigColName", &GetUserRequest::ConfigColName);
}

void RegisterDeviceResponse::Describe(Members<RegisterDeviceResponse>& members) {
  // Brings in Status and ErrorMessage. Without them a failed answer would keep the defaults, 0 and
  // empty, and IsSuccess would take it for a success.
  members.Inherit<ResponseStatus>();
  members("Data", &RegisterDeviceResponse::Data);
}

void GetUserResponse::Describe(Members<GetUserResponse>& members) {
  // The base's fields tell whether the request as a whole succeeded; the four parts below are
  // named separately.
  members.Inherit<ResponseStatus>();
  members("MyDevice", &GetUserResponse::MyDevice);
  members("MyPurchase", &GetUserResponse::MyPurchase);
  members("GameConfig", &GetUserResponse::GameConfig);
  members("viewerData", &GetUserResponse::viewerData);
}
