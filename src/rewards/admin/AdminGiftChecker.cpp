/*
 * Finds a gift meant for this player, offers it in a dialog and books it once it is taken. Check,
 * which runs at the start, on configuration updates and after a gift is taken, refreshes
 * MyGiftAvailable and raises Checked. AwardGiftIfAny shows one dialog at most and puts a personal
 * gift ahead of the churn gift. The rewards are given in the callback of the closed dialog, which
 * records the gift before it calls Check again, so that the next one can have its turn.
 */
#include "rewards/admin/AdminGiftChecker.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "backend/Qivas.h"
#include "backend/QivasLogin.h"
#include "config/AppConfig.h"
#include "config/ConfigDownloader.h"
#include "config/QivFireConfig.h"
#include "config/QivFireConfigManager.h"
#include "core/device/QivIdentifiers.h"
#include "core/helpers/QivRandom.h"
#include "core/storage/QivJsonConvert.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/text/Arabic.h"
#include "engine/text/Text.h"
#include "popups/QivDialog.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"
#include "social/gameservices/ScoreManager.h"
#include "social/gameservices/SocialLoginManager.h"
#include "text/TextStrings.h"
#include "ui/InMemoryMap.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/texts/QivText.h"

namespace {

// The operators write in a language of their own choice, which need not run the way of the player's.
void ShowAsWritten(const Ref<QivText>& label, const std::string& written) {
  // The direction is settled before the text is set, and it comes from the text itself.
  label->allowRTL = false;
  label->SetForcedRTL(Directed(written).rightToLeft);
  label->Set(written);
}

// A long letter comes in smaller print, or its buttons would leave the screen.
void KeepOnScreen(RichText& letter) {
  // The print shrinks one step at a time until the letter is at most 660 high. Size 1 ends the
  // loop even when the text is still too tall.
  constexpr float tallest = 660;
  while (letter.PreferredHeight() > tallest && letter.fontSize > 1) letter.fontSize--;
}

Ref<QivDialogUI> ShowGiftDialog(const AdminGift& gift, const std::string& button, bool canClose) {
  return QivDialog::Instance()->Show({.title = gift.Title,
                                      .text = gift.Message,
                                      .showCloseButton = canClose,
                                      .buttonsText = {button},
                                      .icon = SpriteLoader::Instance()->others.adminGift});
}

}  // namespace

void AdminGiftChecker::Init() {
  ConfigDownloader::ConfigUpdated->AddOnce(this, &AdminGiftChecker::Check);
  QivFireConfigManager::ConfigUpdated->AddOnce(this, &AdminGiftChecker::Check);
  // On a first run giftUsed is still empty, and storing it gives ReadList a list to read.
  if (Preferences::GetText(PP_GIFT_ID_USED).empty()) SaveList();
  ReadList();
  Check();
}

void AdminGiftChecker::SaveList() const { QivJsonConvert::SerializeObscuredPrefs(PP_GIFT_ID_USED, giftUsed); }
void AdminGiftChecker::ReadList() {
  giftUsed = QivJsonConvert::DeserializeObscuredPrefs<List<std::string>>(PP_GIFT_ID_USED);
}

void AdminGiftChecker::Check() {
  const bool isPersonal = FindMine() != nullptr;
  if (isPersonal) QivLog::Warn("I have a personal gift from admin");
  // While a personal gift waits, the churn gift is not even asked about.
  MyGiftAvailable = isPersonal || IsFirebaseChurnGiftAvailable();
  Checked->Raise();
}

// One without a message can't be shown, and must not hold up those behind it.
Shared<AdminGift> AdminGiftChecker::FindMine() const {
  // The first match in the order of the configuration wins. Once it is used or expired it drops
  // out, and the next one gets its turn. Ownership is tested before validity, so the warnings
  // logged from here concern the player's own gifts.
  for (const auto& gift : ConfigDownloader::Instance()->config()->toAward) {
    if (gift && !gift->Message.empty() && IsItMine(*gift) && IsValidGift(*gift)) return gift;
  }
  return nullptr;
}

// One matching id is enough. Each id of the gift is tested for being empty first, or a field left
// blank would match a player whose own id is blank too.
bool AdminGiftChecker::IsItMine(const AdminGift& gift) {
  if (!gift.DeviceId.empty() && gift.DeviceId == QivIdentifiers::DeviceId()) return true;
  if (!gift.AdvertiserId.empty() && gift.AdvertiserId == QivIdentifiers::Instance()->QivAdvertiserId()) return true;
  if (!gift.PlayerId.empty()) {
    const auto login = SocialLoginManager::Instance();
    if (login->IsPlayGamesLoggedIn() && gift.PlayerId == login->PlayGamesPlayerId()) return true;
    if (login->IsGameCenterLoggedIn() && gift.PlayerId == login->GameCenterPlayerId()) return true;
  }
  const bool hasCloudLogin = Qivas::HasInstance() && QivasLogin::HasInstance();
  if (!gift.QivasId.empty() && hasCloudLogin && gift.QivasId == QivasLogin::Instance()->CognitoId()) return true;
  return !gift.FireAuthId.empty() && gift.FireAuthId == Qivas::FireAuthId();
}

bool AdminGiftChecker::IsValidGift(const AdminGift& gift) const {
  if (std::ranges::count(giftUsed, gift.Id)) {
    QivLog::Warn("Already used this gift: " + gift.Id);
    return false;
  }
  // A gift that expires at this very moment still counts.
  if (gift.ExpiryUtc < DateTime::UtcNow()) {
    QivLog::Warn("Gift is expired: " + gift.Id);
    return false;
  }
  return true;
}

bool AdminGiftChecker::IsFirebaseChurnGiftAvailable() {
  const int strategy = static_cast<int>(QivFireConfig::WILL_CHURN_STRATEGY());
  // The strategy is a set of bits, so one that combines GiveGift with other measures passes as
  // well. The stored flag keeps the gift from being offered again after it has been taken.
  return QivFireConfig::PREDICTED_CHURN() &&
         (strategy & static_cast<int>(QivFireConfig::WillChurnStrategy::GiveGift)) &&
         QivEventManager::Instance()->IsReady(EVENT_GIVE_CHURN_GIFT, true) && !PP_FIREBASE_CHURN_GIVEN;
}

bool AdminGiftChecker::AwardGiftIfAny() {
  if (!MyGiftAvailable) return false;
  // Closing a personal gift without OK moves this time an hour ahead. After a refusal at 10:00
  // nothing is offered up to and including 11:00, and the churn gift waits as well. With nothing
  // stored the earliest date stands in, which lets the offer through.
  if (InMemoryMap::Instance()->Get<DateTime>(PP_KEY, DateTime::Min()) >= QivUnbiasedTime::UtcNow()) return false;
  // MyGiftAvailable is as old as the last Check, and a gift may have expired since, so both kinds
  // are looked up afresh.
  if (const auto gift = FindMine()) {
    AwardAdminGift(*gift);
    return true;
  }
  if (!IsFirebaseChurnGiftAvailable()) return false;
  AwardFirebaseGift();
  return true;
}

void AdminGiftChecker::AwardAdminGift(const AdminGift& gift) {
  // FindMine skips such gifts already; this covers a direct call.
  if (gift.Message.empty()) return;
  const std::string ok = TextStrings::Get(Localization::ID_OK);
  const Ref<QivDialogUI> dialog = ShowGiftDialog(gift, ok, true);
  ShowAsWritten(dialog->titleTxt, gift.Title);
  ShowAsWritten(dialog->descriptionTxt, gift.Message);
  KeepOnScreen(*dialog->descriptionTxt->gameObject->Get<RichText>());
  // The callback outlives this call, so it holds copies of the gift and of the button's text. Any
  // label other than that text, as when the dialog is closed by its cross, counts as not taken.
  dialog->SubscribeClosed([gift, ok](const std::string& label) { Instance()->OnAdminGiftAnswered(gift, label == ok); });
}

void AdminGiftChecker::OnAdminGiftAnswered(const AdminGift& gift, bool isTaken) {
  // The id stays out of giftUsed, so the gift can come back when the hour is over.
  if (!isTaken) return InMemoryMap::Instance()->Set(PP_KEY, QivUnbiasedTime::UtcNow() + TimeSpan::FromHours(1));
  // If the same gift is answered twice, the second answer gives nothing.
  if (std::ranges::count(giftUsed, gift.Id)) return;
  AddGiftRewards(gift, ReasonLabel::AdminGift);
  // This must come before Check, or FindMine would turn up the same gift again.
  giftUsed.push_back(gift.Id);
  SaveList();
  QivFirebaseAnalytics::SendAdminGiftHit(gift);
  Check();
}

void AdminGiftChecker::AwardFirebaseGift() {
  AdminGift gift;
  gift.Id = "FirebaseChurnGift." + QivIdentifiers::Instance()->QivAdvertiserId();
  gift.Title = TextStrings::Get(Localization::ID_CHURN_GIFT_TITLE);
  gift.Message = TextStrings::Get(Localization::ID_CHURN_GIFT_MESSAGE);
  // The amount is drawn anew for each offer, and the callback carries the drawn gift along, so the
  // player receives the sum prepared here.
  gift.AwardCoins = QivRandom::pickRandom(AppConfig::GoldWillChurn);
  // There is no close button and the label is ignored: however the dialog closes, the gift is
  // collected.
  ShowGiftDialog(gift, TextStrings::Get(Localization::ID_COLLECT), false)->SubscribeClosed([gift](const std::string&) {
    Instance()->TakeChurnGift(gift);
  });
}

void AdminGiftChecker::TakeChurnGift(const AdminGift& gift) {
  AddGiftRewards(gift, ReasonLabel::FirebaseChurnGift);
  // The event's wait of 168 hours, which is seven days, starts over and the flag is set before
  // Check looks again; otherwise the same offer could still seem open.
  ResetChurnGiftEvent();
  PP_FIREBASE_CHURN_GIVEN = true;
  QivFirebaseAnalytics::SendFirebaseChurnGiftHit(gift);
  Check();
}

void AdminGiftChecker::ResetChurnGiftEvent() {
  QivEventManager::Instance()->ResetRegisterEventHours(EVENT_GIVE_CHURN_GIFT, EVENT_GIVE_CHURN_GIFT_HOURS);
}

void AdminGiftChecker::AddGiftRewards(const AdminGift& gift, ReasonLabel reason) {
  using enum GiftType;
  const std::pair<GiftType, int> contents[] = {{GEMS, gift.AwardCoins},
                                               {BOMB, gift.AwardBombs},
                                               {COLORFUL, gift.AwardColorful},
                                               {FIREBALL, gift.AwardFireball},
                                               {SNAKE, gift.AwardSnake},
                                               {ARROW, gift.AwardArrow},
                                               {INFINITE_LIFE, gift.InfiniteLifeMinutes}};
  List<Shared<GiftReward>> gifts;
  for (const auto& [type, quantity] : contents) {
    // Amounts of zero or less are left out: 50 coins, 2 bombs and nothing else make a list of two
    // rewards.
    if (quantity > 0) gifts.push_back(MakeShared<GiftReward>(type, quantity, reason));
  }
  // A gift may consist of nothing but unlocked levels, and then there is nothing to hand over
  // here.
  if (!gifts.empty()) GiftManager::Instance()->GiveGifts(gifts);
  const bool opensLevels = ScoreManager::Instance()->CheckLevelsAreUnlocked(gift.UnlockTillLevel);
  if (opensLevels) Qivas::OnLevelsUnlocked->Raise();  // once the gifts have arrived, the map goes there
}

void AdminGiftChecker::ReceivedPushAdminGift(const std::string& json) {
  pushGift = QivJsonConvert::Deserialize<Shared<AdminGift>>(json);
}
