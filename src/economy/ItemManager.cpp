/*
 * Holds the player's balances in static fields and mirrors them in Preferences. Init loads them,
 * sets the three main ones afresh when they are not stored, and converts old saves once. Changes
 * to gems, lives and spins are mostly added up in the field and then passed to SaveGems, SaveLife
 * or SaveSpins, which share Store. Unlimited life is kept as an end date on the unbiased clock; if
 * it was granted while the date was in doubt, MoveInfinite shifts it once the clock settles. The
 * two reminders get their waiting times from FullLifeCall and SpinWheelCall.
 */
#include "economy/ItemManager.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "analytics/notifications/LocalNotifications.h"
#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/storage/QivJsonConvert.h"
#include "core/storage/QivObscuredPrefs.h"
#include "core/storage/QivSetting.h"
#include "core/storage/StoredValue.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/Amounts.h"
#include "economy/displays/LifeTimer.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "economy/piggy/GoldPiggyBankModel.h"
#include "engine/storage/Preferences.h"
#include "engine/world/Tween.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/wager/WagerEventManager.h"
#include "passes/season/TundrelPassManager.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "rewards/quests/QivQuestManager.h"
#include "text/TextStrings.h"
#include "ui/audio/BaseManager.h"
#include "ui/panels/QivToast.h"

namespace {

// Saved games are found under these strings, so a changed key makes the stored value look absent.
// For the first three, Init would then start the wallet over.
constexpr const char* PP_KEY_GEMS = "Gems";
constexpr const char* PP_KEY_LIFES = "Lifes";
constexpr const char* PP_KEY_SPINS = "Spins";
constexpr const char* PP_KEY_PLUS_BUBBLES = "PlusBubbles";
constexpr const char* PP_KEY_PLUS_TEN_BUBBLES = "PlusTenBubbles";
constexpr const char* PP_KEY_CAP_OF_LIFE = "CapOfLife";
constexpr const char* PP_KEY_INFINITE_LIFE = "InfiniteLifeKey";
constexpr const char* PP_KEY_NEW_ECONOMY = "IsUserCoinMultiplied";
constexpr const char* PP_KEY_FIRE_LIFE_ADDED = "ItemManager.PP_KEY_FIRE_LIFE_ADDED";

constexpr const char* EVENT_SPIN_WHEEL = "SpinWheelEvent";

// Lengthened before the date was sure.
constexpr StoredValue<bool> isInfiniteInDoubt{"ItemManager.IsInfiniteInDoubt", false};

// Each level has its own key, so level 12 is kept under "ItemManager.EarningByLevel_12".
std::string EarningKey(int level) { return "ItemManager.EarningByLevel_" + std::to_string(level); }

// The balance comes by reference, so the floor at zero reaches the field itself. The event is
// raised last, when the field and the stored value already agree.
void Store(const char* key, int32_t& balance, const Event<>& changed) {
  balance = std::max(balance, 0);
  Preferences::SetInt(key, balance);
  changed.Raise();
}

void Toast(const std::string& text, float seconds) {
  if (QivToast::HasInstance()) QivToast::Instance()->Show(text, seconds);
}

// When the sound and the flying icons are over.
void ToastLater(const std::string& text, float seconds) {
  // The text is captured by value, because the caller's string may be gone when this runs 1.5
  // seconds later.
  Tween::Call(1.5f, [text, seconds] { Toast(text, seconds); }).RealTime();
}

// Works on the saved text rather than on a live GoldPiggyBankManager. An empty save, or one that
// yields no bank, is left as it is.
void MovePiggyBankToNewEconomy() {
  constexpr const char* key = GoldPiggyBankManager::PIGGY_BANK_MODEL_KEY;
  const std::string saved = Preferences::GetText(key);
  if (saved.empty()) return;
  const auto bank = QivJsonConvert::Deserialize<Shared<GoldPiggyBankModel>>(saved);
  if (!bank) return;
  bank->MigrateToNewEconomy();
  Preferences::SetText(key, QivJsonConvert::Serialize(bank));
}

// The pointer to member picks which kind of notification is meant. The general switch must be on
// as well, and without any settings the answer is no.
bool Wants(bool QivSetting::UserSetting::*kind) {
  if (!QivSetting::HasUserSetting()) return false;
  const auto setting = QivSetting::Instance()->userSetting;
  return setting->notificationOn && (*setting).*kind;
}

}  // namespace

void ItemManager::Init() {
  QivSingleton::Init();
  QivEventManager::Instance()->RegisterEvent(EVENT_LIFE_TIMER, 0, LIFE_TIMER_SEC);
  // Must be read before the defaults below, because CapOfLife() builds on it.
  capOfLife = Preferences::GetInt(PP_KEY_CAP_OF_LIFE, AppConfig::INITIAL_LIFE_CAP);
  // The three keys count as one record: if any is missing, all three balances are written anew.
  const bool isStored =
      Preferences::Has(PP_KEY_GEMS) && Preferences::Has(PP_KEY_LIFES) && Preferences::Has(PP_KEY_SPINS);
  if (!isStored) {
    Gems = 0;
    Spins = 0;
    Lifes = CapOfLife();
    SaveGems();
    SaveLife();
    SaveSpins();
  }
  Gems = Preferences::GetInt(PP_KEY_GEMS);
  Lifes = Preferences::GetInt(PP_KEY_LIFES);
  Spins = Preferences::GetInt(PP_KEY_SPINS);
  PLUS_BUBBLES = Preferences::GetInt(PP_KEY_PLUS_BUBBLES);
  PLUS_TEN_BUBBLES = Preferences::GetInt(PP_KEY_PLUS_TEN_BUBBLES);
  infiniteLifeTill = QivObscuredPrefs::GetDate(PP_KEY_INFINITE_LIFE);
  // The clock may settle before or after this point. The two events cover the later case and the
  // check below the earlier one; infiniteLifeTill has to be loaded by then, since MoveInfinite
  // writes it back.
  QivUnbiasedTime::DateConfirmed->AddOnce(this, &ItemManager::MoveInfinite);
  QivUnbiasedTime::TimeCaughtUp->AddOnce(this, &ItemManager::MoveInfinite);
  if (QivUnbiasedTime::HasSettled()) MoveInfinite();
  MoveToNewEconomy();
}

template <class T>
static void MigrateRecord(const char* key) {
  // A record that isn't there stays absent, as nothing is saved for it.
  StoredRecord<T> record{key};
  record.Load();
  if (!record) return;
  record->MigrateToNewEconomy();
  record.Save();
}

// Once for each player.
void ItemManager::MoveToNewEconomy() {
  // Without this guard each start would multiply the gems again. The flag is written at the end,
  // after all the conversions.
  if (Preferences::GetBool(PP_KEY_NEW_ECONOMY)) return;
  // Widened to 64 bits before multiplying: at 20 gems a coin, 200,000,000 coins would make
  // 4,000,000,000, which is more than an int32_t holds.
  Gems = ToAmount(int64_t{Gems} * gemsPerCoin);
  SaveGems();
  MovePiggyBankToNewEconomy();
  MigrateRecord<QivQuest>(QivQuestManager::PP_KEY_ACTIVE_QUEST);
  MigrateRecord<WagerEventData>(WagerEventManager::PP_EVENT_DATA_KEY);
  MigrateRecord<CoinBonanzaEventData>(CoinBonanzaManager::PP_EVENT_DATA_KEY);
  Preferences::SetBool(PP_KEY_NEW_ECONOMY, true);
}

void ItemManager::SaveGems() { Store(PP_KEY_GEMS, Gems, GemsChanged); }
// The reminder is planned after Store, so that FullLifeCall works from the clamped, current count.
void ItemManager::SaveLife() {
  Store(PP_KEY_LIFES, Lifes, LifeChanged);
  lifeReminder.Plan();
}
void ItemManager::SaveSpins() { Store(PP_KEY_SPINS, Spins, SpinsChanged); }

// ---- Gems ----

void ItemManager::AddGems(int count, ReasonLabel reasonLabel) {
  const std::string reason = EnumName(reasonLabel);
  if (count == 0) return QivLog::Warn("Adding 0 gems for : " + reason);
  QivLog::Warn("Adding Gems: " + std::to_string(count) + " Reason: " + reason);
  // Gems for testing are credited like others, but stay out of the analytics and the level's
  // earnings.
  if (reasonLabel != ReasonLabel::Testing) {
    QivGoogleAnalytics::Client()->SendEventHit("Gems", "Added", reason, count);
    QivFirebaseAnalytics::SendCurrencyAddedHit(count, reason);
    // The wager's stake follows these earnings, so its own prize is none.
    constexpr ReasonLabel noEarnings[] = {ReasonLabel::Unknown, ReasonLabel::Purchased, ReasonLabel::WagerEvent};
    if (!std::ranges::count(noEarnings, reasonLabel)) SetEarningByLevel(count);
  }
  Gems = AddAmounts(Gems, count);
  BaseManager::PlayClip(&BaseManager::SFXReward::coinAdded, 1);
  SaveGems();
  ToastLater(TextStrings::GetFmt(Localization::ID_ADDED_GOLD, count), 2.5f);
}

// The wallet's Gems stay untouched. Without a piggy bank manager nothing is added, and there is
// neither sound nor toast.
void ItemManager::AddPiggyGems(int count, ReasonLabel reasonLabel) {
  const std::string reason = EnumName(reasonLabel);
  if (count == 0) return QivLog::Warn("Adding 0 piggygems for : " + reason);
  QivLog::Warn("Adding piggygems: " + std::to_string(count) + " Reason: " + reason);
  if (!GoldPiggyBankManager::HasInstance()) return;
  BaseManager::PlayClip(&BaseManager::SFXReward::coinAdded, 1);
  GoldPiggyBankManager::Instance()->AddCoins(count);
  ToastLater(TextStrings::GetFmt(Localization::ID_ADDED_GOLD, count), 2.5f);
}

bool ItemManager::TrySpendGems(int count, ReasonLabel reasonLabel) {
  return TrySpendGems(count, EnumName(reasonLabel));
}

// A price of zero succeeds without analytics or events. Otherwise the whole sum must be there:
// 1200 gems pay a price of 1200 and leave 0, while 1199 change nothing.
bool ItemManager::TrySpendGems(int count, const std::string& reasonLabel) {
  if (count == 0) {
    QivLog::Warn("Spending 0 gems for : " + reasonLabel);
    return true;
  }
  if (Gems < count) return false;
  QivGoogleAnalytics::Client()->SendEventHit("Gems", "Spend", reasonLabel, count);
  QivFirebaseAnalytics::SendCurrencySpendHit(count, reasonLabel);
  Gems = AddAmounts(Gems, -count);
  SaveGems();
  // Raised after SaveGems, so listeners hear GemsChanged first and already find the lower balance
  // here.
  GemsSpend->Raise(count);
  return true;
}

// Only compares; the gems are neither taken nor reserved, so a purchase still has to go through
// TrySpendGems.
bool ItemManager::HaveEnoughGems(int count, ReasonLabel, bool showToast) const {
  if (Gems >= count) return true;
  if (showToast) Toast(TextStrings::Get(Localization::ID_LOW_COINS), 4);
  return false;
}

// Writes the key directly instead of through SaveGems, so GemsChanged is not raised.
void ItemManager::ResetGems() {
  Gems = 0;
  Preferences::SetInt(PP_KEY_GEMS, 0);
  Preferences::Save();
}

int ItemManager::GetEarningByLevel(int level) const { return Preferences::GetInt(EarningKey(level)); }

// Adds to the level's earnings rather than replacing them. The value comes in gems and is divided
// down to whole units: with 3 units stored, 50 gems at 20 each add 2 and make 5, and the remainder
// is dropped. Outside a level the earnings go to the highest unlocked one.
void ItemManager::SetEarningByLevel(int value) {
  const int level = Constants::Levels::IsGame() ? GlobalData::Level : UnlockManager::MaxLevelUnlocked();
  const int32_t earned = AddAmounts(GetEarningByLevel(level), value / gemsPerCoin);
  Preferences::SetInt(EarningKey(level), earned);
  QivLog::Dbg("Earning for level " + std::to_string(level) + " is : " + std::to_string(earned));
}

// ---- Lives ----

int ItemManager::CapOfLife() { return AddAmounts(capOfLife, TundrelPassManager::HasPerks() ? 4 : 1); }

void ItemManager::AddLife(int num, bool resetTimer, bool toast) {
  QivLog::Warn("Adding life : " + std::to_string(num));
  // Lives above the cap are dropped: with a cap of 5, adding 3 to 4 lives gives 5.
  Lifes = std::min(AddAmounts(Lifes, num), CapOfLife());
  if (resetTimer) QivEventManager::Instance()->ResetRegisterEvent(EVENT_LIFE_TIMER, LIFE_TIMER_SEC);
  if (toast) ToastLater(TextStrings::GetFmt(Localization::ID_ADDED_LIFE, num), 2);
  SaveLife();
}

void ItemManager::SpendLife(int count) {
  if (HasInfiniteLife()) return;
  if (Lifes < count) return QivLog::Error("Cannot spend life,no life");
  // Has to be tested before the life is taken. With a cap of 5, going from 5 to 4 starts a fresh
  // countdown, while going from 4 to 3 leaves the running one its progress.
  if (IsLifeFull()) {
    QivEventManager::Instance()->ResetRegisterEvent(EVENT_LIFE_TIMER, LIFE_TIMER_SEC);
    LifeTimer::isIdle = false;
  }
  Lifes = AddAmounts(Lifes, -count);
  SaveLife();
}

void ItemManager::FullLife() {
  BaseManager::PlayClip(&BaseManager::SFXReward::fullLife, 0.3f);
  FullLifeWithoutSound();
}

void ItemManager::FullLifeWithoutSound() {
  Lifes = CapOfLife();
  SaveLife();
}

// More than a plain read: the cap falls by 3 when the pass perks end, and surplus lives are then
// cut and stored here. Lifes is lowered before LifeChanged is raised, so a listener that calls
// this again doesn't start another round.
int ItemManager::GetLife() {
  if (Lifes > CapOfLife()) {
    Lifes = CapOfLife();
    SaveLife();
  }
  return Lifes;
}

TimeSpan ItemManager::GetTimeToFullLife() const {
  if (IsLifeFull()) return {};
  // The running timer brings the next life, and every later one takes a full LIFE_TIMER_SEC. With
  // 2 lives and a cap of 5, that is the time remaining plus 2 full periods.
  const double laterLives = CapOfLife() - Lifes - 1;
  return QivEventManager::Instance()->GetTimeRemaining(EVENT_LIFE_TIMER) +
         TimeSpan::FromSeconds(laterLives * LIFE_TIMER_SEC);
}

// Raises only the stored base of the cap. The lives held stay as they are.
void ItemManager::IncrementCapOfLife(int count, bool showToast) {
  capOfLife = AddAmounts(capOfLife, count);
  Preferences::SetInt(PP_KEY_CAP_OF_LIFE, capOfLife);
  if (showToast) Toast(TextStrings::GetFmt(Localization::ID_ADDED_LIFE, count), 4);
}

void ItemManager::FirebaseCapOfLife(bool toAdd) {
  // The stored flag makes repeated calls harmless: a second call with true does not add another
  // life.
  if (Preferences::GetBool(PP_KEY_FIRE_LIFE_ADDED) == toAdd) return;
  IncrementCapOfLife(toAdd ? 1 : -1, false);
  Preferences::SetBool(PP_KEY_FIRE_LIFE_ADDED, toAdd);
}

bool ItemManager::HasInfiniteLife() const {
  return infiniteLifeTill > QivUnbiasedTime::UtcNow() || QivFireConfig::GIVE_INFINITE_LIFE() ||
         AppConfig::TEST_INFINITE_LIVES;
}

// New time is added to what is left: 60 minutes on top of 30 give 90, while an end already past
// counts from now. The total never reaches beyond MAX_INFINITE_LIFE_HOURS from now.
void ItemManager::SetInfinite(float minutes) {
  const DateTime now = QivUnbiasedTime::UtcNow();
  infiniteLifeTill =
      std::min(std::max(infiniteLifeTill, now).AddMinutes(minutes), now.AddHours(MAX_INFINITE_LIFE_HOURS));
  if (!QivUnbiasedTime::IsDateConfirmed()) isInfiniteInDoubt = true;
  FullLife();
  QivObscuredPrefs::SetDate(PP_KEY_INFINITE_LIFE, infiniteLifeTill);
}

// The time away counts for what was given when the clock was right.
void ItemManager::Save() {
  QivSingleton::Save();
  if (QivUnbiasedTime::HasSettled()) isInfiniteInDoubt = false;
}

// Moves a doubtful end along with the clock: if an hour was given at 10:00 and the clock then
// leaps 3 hours, the end goes from 11:00 to 14:00 and the hour is kept. Clearing the mark stops a
// second call from adding the leap again.
void ItemManager::MoveInfinite() {
  if (isInfiniteInDoubt) infiniteLifeTill += QivUnbiasedTime::LastLeap();
  isInfiniteInDoubt = false;
  // Applied whether or not the end was moved, so a clock set back can't leave more than the
  // allowed hours.
  infiniteLifeTill = std::min(infiniteLifeTill, QivUnbiasedTime::UtcNow().AddHours(MAX_INFINITE_LIFE_HOURS));
  QivObscuredPrefs::SetDate(PP_KEY_INFINITE_LIFE, infiniteLifeTill);
}

// Looks at the end date alone, so it can be negative while HasInfiniteLife is true through the
// config switches.
TimeSpan ItemManager::GetInfiniteTimeRemaining() const { return infiniteLifeTill - QivUnbiasedTime::UtcNow(); }

void ItemManager::ResetTimeRemainingForInfiniteLife(int seconds) {
  infiniteLifeTill = infiniteLifeTill.AddSeconds(-seconds);
  QivObscuredPrefs::SetDate(PP_KEY_INFINITE_LIFE, infiniteLifeTill);
}

// ---- Spins and extra shots ----

void ItemManager::AddSpin(int count, bool resetNotification) {
  QivLog::Warn("Adding Spin: " + std::to_string(count));
  // Tested before anything changes, so a rejected spin is not saved, makes no sound and leaves the
  // reminder alone.
  if (Spins >= 1) return QivLog::Warn(" Rejecting spin: I already have spin and you are adding again");
  Spins = AddAmounts(Spins, count);
  SaveSpins();
  BaseManager::PlayClip(&BaseManager::SFXUI::coinPurchased, 0.25f);
  if (resetNotification) spinReminder.Plan();
}

void ItemManager::SpendSpin(int count) {
  if (Spins < count) {
    return QivLog::Error("Cannot spend spins. Spending " + std::to_string(count) + " spins out of " +
                         std::to_string(Spins));
  }
  Spins = AddAmounts(Spins, -count);
  SaveSpins();
}

void ItemManager::StorePlusTenBubbles() { Preferences::SetInt(PP_KEY_PLUS_TEN_BUBBLES, PLUS_TEN_BUBBLES); }

void ItemManager::AddPlusTenBubbles(int count) {
  PLUS_TEN_BUBBLES = AddAmounts(PLUS_TEN_BUBBLES, count);
  StorePlusTenBubbles();
}

void ItemManager::SpendPlusTenBubbles(int count) {
  // Stops at zero instead of refusing, so a caller need not check first.
  PLUS_TEN_BUBBLES = std::max(AddAmounts(PLUS_TEN_BUBBLES, -count), 0);
  StorePlusTenBubbles();
}

void ItemManager::AddPlusBubbles(int count) {
  PLUS_BUBBLES = AddAmounts(PLUS_BUBBLES, count);
  SavePlusBubbles();
}

// Floors and stores whatever the field holds, which also serves code that sets PLUS_BUBBLES
// directly. No event is raised.
void ItemManager::SavePlusBubbles() {
  PLUS_BUBBLES = std::max<int32_t>(PLUS_BUBBLES, 0);
  Preferences::SetInt(PP_KEY_PLUS_BUBBLES, PLUS_BUBBLES);
}

bool ItemManager::IsUnbiasedTimeReady() const { return QivUnbiasedTime::IsNetworkTimeUpdated(); }

// ---- Notifications ----

// A player with few lives hears when all of them are back.
Reminder::Call ItemManager::FullLifeCall() const {
  constexpr int few = 2;
  // Exactly 2 lives still qualify; from 3 on the call is empty.
  if (Lifes > few || !Wants(&QivSetting::UserSetting::lifeNotificationOn)) return {};
  return {GetTimeToFullLife(), &LocalNotifications::ScheduleFullLife};
}

Reminder::Call ItemManager::SpinWheelCall() const {
  constexpr double tooSoon = 60;
  if (!Wants(&QivSetting::UserSetting::spinNotificationOn)) return {};
  return {QivEventManager::Instance()->GetTimeRemaining(EVENT_SPIN_WHEEL), &LocalNotifications::ScheduleSpinWheel,
          tooSoon};
}
