/*
 * Composes a support mail whose body has room for the player's words, then a readable header and a
 * JSON report on device, purchases and game state. The report is gathered afresh for each mail by
 * constructing MyDeviceData. SendMail encrypts it, while SendMailForTester leaves it as plain
 * JSON. A tap on the button also clears cached settings first, limited by a timer.
 */
#include "social/ContactUsButton.h"

#include "analytics/QivGoogleAnalytics.h"
#include "backend/DeviceRecords.h"
#include "backend/cloud/QivasUserData.h"
#include "config/AppVersionReader.h"
#include "core/device/QivIdentifiers.h"
#include "core/helpers/QivExtensions.h"
#include "core/storage/QivCrypter.h"
#include "core/time/QivEventManager.h"
#include "engine/app/Platform.h"
#include "engine/culture/Culture.h"
#include "monetization/store/BillingManager.h"
#include "social/Communicator.h"
#include "social/sharing/QivSocialShareUtility.h"

namespace {

constexpr const char* feedbackSubject = "Blossara Feedback ";
constexpr const char* deletionSubject = "Blossara Account Deletion ";
constexpr ptrdiff_t purchasesTold = 10;

}  // namespace

// A snapshot taken at construction: the member initializers read the analytics, and the
// constructor body then adds build, device, store and billing data. Describe gives the names under
// which the fields appear in the mail, so renaming one there changes the report.
struct ContactUsButton::MyDeviceData {
  int64_t tier = LocalAnalytics::Instance()->GetDollarsInAppPurchase();
  std::string buildTime, buildVersion, gaVersion;
  RegisterDeviceRequest device;
  Shared<LocalAnalytics::Data> data = LocalAnalytics::Instance()->LocalData();
  GameStoreData gameStore;
  std::optional<List<Shared<BillingTransaction>>> purchases;
  std::optional<std::string> billingStatus;

  MyDeviceData() {
    const PlatformProfile& build = Platform::Profile();
    buildTime = build.buildTime + " - " + build.buildNumber;
    buildVersion = build.appVersion + "-" + build.buildNumber;
    gaVersion = build.appVersion;
    device.Initialize();
    gameStore.Initialize();
    // Without a billing manager both optionals stay unset, which differs from an empty list: that
    // one means billing was there but held no transactions.
    if (!BillingManager::HasInstance()) return;
    const auto& all = BillingManager::Instance()->PastTransactions.Transactions;
    // Takes the last ten entries in their existing order. Of 14 transactions the range starts at
    // index 4; of 3 it takes all 3, because std::min keeps the start from moving before the
    // beginning.
    purchases.emplace(all.end() - std::min(std::ssize(all), purchasesTold), all.end());
    billingStatus = BillingManager::Instance()->LastConnectionStatus;
  }

  static void Describe(Members<MyDeviceData>& members) {
    members("tier", &MyDeviceData::tier);
    members("buildTime", &MyDeviceData::buildTime);
    members("buildVersion", &MyDeviceData::buildVersion);
    members("gaVersion", &MyDeviceData::gaVersion);
    members("device", &MyDeviceData::device);
    members("data", &MyDeviceData::data);
    members("gameStore", &MyDeviceData::gameStore);
    members("purchases", &MyDeviceData::purchases);
    members("billingStatus", &MyDeviceData::billingStatus);
  }
};

COMPONENT(ContactUsButton, QivButtonInteractable) {
  FIELDS(IsDeviceDeletion);
  OPERATIONS(SendMail);
}

void ContactUsButton::OnClick() {
  QivButtonInteractable::OnClick();
  SendMail();
}

// Stale settings are behind many a complaint, so they are fetched anew.
void ContactUsButton::SendMail() {
  const auto timers = QivEventManager::Instance();
  // The timer is restarted together with the clearing, so repeated taps within 180 seconds send
  // mails without fetching the settings again.
  if (timers->IsReady(CONTACT_US_CLEAR_CACHE_EVENT, true)) {
    timers->ResetRegisterEvent(CONTACT_US_CLEAR_CACHE_EVENT, CONTACT_US_CLEAR_CACHE_TIME);
    QivGoogleAnalytics::Instance()->DeleteCache(true);
  }
  // IsDeviceDeletion changes only the subject; the body is the same for both kinds of mail.
  QivSocialShareUtility::SendMail(IsDeviceDeletion ? deletionSubject : feedbackSubject, GetBodyNew(false),
                                  Communicator::SUPPORT_MAIL);
}

void ContactUsButton::SendMailForTester() {
  QivSocialShareUtility::SendMail(feedbackSubject, GetBodyNew(true), Communicator::SUPPORT_MAIL);
}

std::string ContactUsButton::GetBodyNew(bool isTester) {
  const std::string data = QivJsonConvert::SerializeObjectIgnoreNull(MyDeviceData(), QivJsonConvert::Indented);
  // half is 42 dashes and line is 84, so the rule in front of the header has 126.
  const std::string half(42, '-'), line = half + half;
  // The 25 line breaks come first, so the player can write above the report. The header stays
  // readable in both kinds of mail.
  return std::string(25, '\n') + line + half + GetHeader() + half + "\n" +
         (isTester ? data : QivCrypter::Encrypt(data, "")) + "\n" + line + "\n\n";
}

std::string ContactUsButton::GetHeader() {
  // The marks come before the dollars: a beta on iOS, a tester and a tier of 20 give "[Beta:
  // :Tester20]", followed by platform and language. With none of these the brackets stay empty, as
  // a tier of 0 isn't printed.
  std::string marks = Platform::IsIos() && AppVersionReader::IsBetaVersion() ? "Beta: " : "";
  if (ConfigDownloader::HasInstance() && ConfigDownloader::Instance()->config()->IsTester) marks += ":Tester";
  const int64_t tier = LocalAnalytics::Instance()->GetDollarsInAppPurchase();
  return Format("[{0}{1}] {2} : {3}", marks, tier > 0 ? std::to_string(tier) : "", QivIdentifiers::Platform(),
                Platform::SystemLanguage());
}
