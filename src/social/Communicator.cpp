/*
 * Puts together the store addresses, sharing texts and notification texts that the game uses
 * outside its own screens. Store addresses depend on the platform and on whether this is the
 * Amazon build. Numbered texts are loaded into shared static lists on first use, and CheckLanguage
 * empties those lists when the language has changed. Functions that use the lists must therefore
 * call CheckLanguage before Load.
 */
#include "social/Communicator.h"

#include "backend/QivasAPISetting.h"
#include "core/QivLibSetting.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "engine/app/Platform.h"
#include "services/Services.h"
#include "services/web/WebServers.h"
#include "social/network/FacebookManager.h"
#include "text/TextStrings.h"

namespace {

using Row = Localization::rowIds;

constexpr const char* SHARE_IMAGE_PATH = "/corvanta/crosspromo/share/";  // on the data site

// Ties a boss type, as it arrives in text form, to the rows of its notification title and message.
struct BossTexts {
  std::string_view type;
  Row title, message;
};
constexpr BossTexts bossTexts[] = {
    {"BIG_BOSS", Row::ID_NOTIFICATION_TITLE_BOSS_YETI, Row::ID_NOTIFICATION_YETI_MSG},
    {"MINION_BOSS", Row::ID_NOTIFICATION_MINION, Row::ID_NOTIFICATION_MINION_MSG},
    {"MINI_BOSS", Row::ID_NOTIFICATION_TITLE_BOSS_WACKY, Row::ID_NOTIFICATION_MINI_MSG},
};

// The member pointer selects the column, so one search serves both title and message: "MINI_BOSS"
// with &BossTexts::title gives ID_NOTIFICATION_TITLE_BOSS_WACKY. An unknown type falls through to
// an empty string.
std::string BossText(const std::string& type, Row BossTexts::*row) {
  for (const BossTexts& texts : bossTexts) {
    if (texts.type == type) return TextStrings::Get(texts.*row);
  }
  return {};
}

// The texts ID_..._1 to ID_..._count, with {0} filled in.
void Load(List<std::string>& texts, const std::string& rows, int count, const std::string& value = {}) {
  // A filled list is left alone, so value counts only on the first call in a language; a player
  // name that arrives later isn't filled in until the list has been cleared.
  if (!texts.empty()) return;
  for (int i = 1; i <= count; i++) {
    // The row name is built from its number: "ID_SHARE_TEXT_" with i = 3 looks up
    // "ID_SHARE_TEXT_3".
    texts.push_back(Format(TextStrings::Get(rows + std::to_string(i)), value));
  }
}

}  // namespace

std::string Communicator::PACKAGE() { return QivasAPISetting::Instance()->packageName; }

std::string Communicator::STORE_PAGE() {
  // iOS is settled first, because its page goes by the numeric app id and the other two stores go
  // by the package name.
  if (Platform::IsIos()) return ApplePage("itms-apps", IOS_APP_ID);
  return (QivLibSetting::IsAmazon() ? "amzn://apps/android?p=" : "market://details?id=") + PACKAGE();
}

std::string Communicator::STORE_WEB_PAGE() {
  if (Platform::IsIos()) return ApplePage("https", IOS_APP_ID);
  return (QivLibSetting::IsAmazon() ? std::string(AMAZON_STORE_SITE) + "/gp/mas/dl/android?p="
                                    : std::string(GOOGLE_STORE_SITE) + "/store/apps/details?id=") +
         PACKAGE();
}

std::string Communicator::GetMyPromoPicPath() {
  return Service<WebServers>::Get()->DataSite() + SHARE_IMAGE_PATH + QivRandom::pickRandom(myShareImagesName);
}

std::string Communicator::GetSharingTextWithoutLink() {
  CheckLanguage();
  Load(sharingText, "ID_SHARE_TEXT_", 15, GAME_NAME);
  return QivRandom::pickRandom(*sharingText);
}

std::string Communicator::GetSharingText() { return GetSharingTextWithoutLink() + " " + ZUNO_LINK; }

// Returns the row and not its text, so that RateDialogUI can show the text and also name the row
// in its reports. Row 1 isn't among the choices.
Localization::rowIds Communicator::GetRateDialogId() {
  return QivRandom::pickRandom(std::array{Row::ID_RATE_TEXT_2, Row::ID_RATE_TEXT_3, Row::ID_RATE_TEXT_4,
                                          Row::ID_RATE_TEXT_5, Row::ID_RATE_TEXT_6, Row::ID_RATE_TEXT_7});
}

std::string Communicator::GetBossNotificationTitle(const std::string& bossType) {
  return BossText(bossType, &BossTexts::title);
}
std::string Communicator::GetBossNotificationMsg(const std::string& bossType) {
  return BossText(bossType, &BossTexts::message);
}
std::string Communicator::GetPiggyBankTitle() { return TextStrings::Get(Row::ID_NOTIFICATION_TITLE_PIGGY); }
std::string Communicator::GetPiggyBankMessage() { return TextStrings::Get(Row::ID_NOTIFICATION_MSG_PIGGY); }
std::string Communicator::GetTundrelPassTitle() { return TextStrings::Get(Row::ID_NOTIFICATION_TITLE_TUNDREL_PASS); }
std::string Communicator::GetTundrelPassMessage() { return TextStrings::Get(Row::ID_NOTIFICATION_MSG_TUNDREL_PASS); }
std::string Communicator::GetFreeGiftTitle() { return TextStrings::Get(Row::ID_NOTIFICATION_TITLE_FREE_GIFT); }
std::string Communicator::GetFreeGiftMessage() { return TextStrings::Get(Row::ID_NOTIFICATION_MSG_FREE_GIFT); }

const List<std::string>& Communicator::GetMissYouNotificationTitle() {
  CheckLanguage();
  // Without a FacebookManager the name is empty, and the texts are filled in with nothing in its
  // place.
  Load(missYouText, "ID_MISS_YOU_NOTIFY_TITLE_", 9,
       FacebookManager::HasInstance() ? FacebookManager::Instance()->GetMyFirstName() : "");
  return missYouText;
}

const List<std::string>& Communicator::GetMissYouNotificationMessage() {
  CheckLanguage();
  Load(missYouMessage, "ID_MISS_YOU_NOTIFY_MESSAGE_", 9);
  // This reorders the shared list itself, so a reference from an earlier call sees the new order
  // too, and sees the list emptied after a change of language. Copy the list if it has to stay as
  // it is.
  QivExtensions::Shuffle(*missYouMessage);
  return missYouMessage;
}

// Texts of another language are made anew.
void Communicator::CheckLanguage() {
  // All three lists are dropped together, since one remembered code stands for them all; clearing
  // just one would leave the others in the old language.
  const std::string language = TextStrings::Instance()->LanguageCode();
  if (language == *lastLanguage) return;
  missYouText->clear();
  missYouMessage->clear();
  sharingText->clear();
  lastLanguage = language;
}
