/*
 * Turns fixed gift tables into reward lists and records which crown gifts have been collected.
 * Each table row goes through Together, which drops empty slots and labels the gifts with their
 * reason. GetCrownType derives the crown from the days since installation and leaves the full
 * years in years; CheckRewardTaken and SaveData read that field, so it has to run before they
 * handle a gold crown. UpdateVeteranRecordData merges a given record into the same preferences.
 */
#include "analytics/LocalAnalytics.h"
#include "backend/Qivas.h"
#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "core/storage/QivPlayerPrefs.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/CustomLog.h"
#include "devtools/EnhancedDebugTool.h"
#include "devtools/QivTesterTool.h"
#include "engine/storage/Preferences.h"
#include "rewards/ReasonLabel.h"

namespace {

using enum GiftType;

struct Gift {
  GiftType type;
  int quantity;
};

// Up to three gifts; a quantity of 0 is none.
struct Day {
  // The rows below leave out the inner braces, so values fill the slots in pairs: {GEMS, 45,
  // ARROW, 1, SPLASH, 1} is three gifts, while {BOMB, 1} leaves two slots at quantity 0.
  Gift gifts[3];
};

constexpr int NO_END = UnlockManager::DUMMY_LEVEL;

// The weeks of the login calendar, by the player's highest level. Beginners have two of them, all others three.
// clang-format off
constexpr struct {
  // An exclusive bound, and the rows must rise by it: a highest level of 29 falls in the first
  // band, 30 in the second.
  int below;
  Day weeks[3][7];
} calendar[] = {
    {30, {
        {{BOMB, 1}, {COLORFUL, 1}, {BOMB, 1}, {INFINITE_LIFE, 30}, {GEMS, 10}, {COLORFUL, 1}, {INFINITE_LIFE, 60, BOMB, 1, COLORFUL, 1}},
        {{COLORFUL, 1}, {BOMB, 1}, {INFINITE_LIFE, 30}, {GEMS, 10}, {BOMB, 1}, {COLORFUL, 1}, {INFINITE_LIFE, 120, BOMB, 2}},
    }},
    {56, {
        {{COLORFUL, 1}, {BOMB, 1}, {COLORFUL, 1}, {ARROW, 1}, {GEMS, 15}, {BOMB, 1}, {COLORFUL, 2, BOMB, 1, ARROW, 1}},
        {{ARROW, 1}, {BOMB, 1}, {INFINITE_LIFE, 60}, {COLORFUL, 1}, {BOMB, 1}, {COLORFUL, 1}, {INFINITE_LIFE, 30, GEMS, 20}},
        {{BOMB, 1}, {COLORFUL, 1}, {ARROW, 1}, {BOMB, 1}, {ARROW, 2}, {COLORFUL, 1}, {INFINITE_LIFE, 30, GEMS, 25}},
    }},
    {76, {
        {{ARROW, 1}, {BOMB, 1}, {INFINITE_LIFE, 30}, {GEMS, 15}, {COLORFUL, 1}, {THUNDER_BUBBLE, 1}, {SPLASH, 2, BOMB, 2}},
        {{THUNDER_BUBBLE, 1}, {COLORFUL, 1}, {INFINITE_LIFE, 60}, {GEMS, 25}, {SPLASH, 2}, {BOMB, 1}, {COLORFUL, 2, BOMB, 1, SPLASH, 1}},
        {{BOMB, 1}, {SPLASH, 1}, {COLORFUL, 1}, {ARROW, 1}, {BOMB, 1}, {COLORFUL, 1}, {INFINITE_LIFE, 60, GEMS, 25}},
    }},
    {249, {
        {{SPLASH, 1}, {THUNDER_BUBBLE, 1}, {ARROW, 1}, {GEMS, 30}, {COLORFUL, 1}, {ARROW, 1}, {BOMB, 2, FIREBALL, 2, SPLASH, 1}},
        {{BOMB, 1}, {FIREBALL, 1}, {COLORFUL, 1}, {SPLASH, 1}, {ARROW, 2}, {BOMB, 1}, {INFINITE_LIFE, 30, GEMS, 35, SPLASH, 1}},
        {{ARROW, 1}, {BOMB, 1}, {COLORFUL, 1}, {SPLASH, 2}, {THUNDER_BUBBLE, 1}, {INFINITE_LIFE, 30}, {GEMS, 45, ARROW, 1, SPLASH, 1}},
    }},
    {349, {
        {{FIREBALL, 1}, {BOMB, 1}, {THUNDER_BUBBLE, 1}, {ARROW, 1}, {GEMS, 35}, {COLORFUL, 1}, {SPLASH, 2, THUNDER_BUBBLE, 1, ARROW, 1}},
        {{SPLASH, 1}, {BOMB, 1}, {FIREBALL, 1}, {ARROW, 1}, {COLORFUL, 1}, {THUNDER_BUBBLE, 2}, {INFINITE_LIFE, 30, GEMS, 45, SPLASH, 1}},
        {{BOMB, 1}, {FIREBALL, 1}, {SPLASH, 2}, {COLORFUL, 1}, {ARROW, 2}, {BOMB, 1}, {GEMS, 50, THUNDER_BUBBLE, 1}},
    }},
    {NO_END, {
        {{BOMB, 1}, {SNAKE, 1}, {ARROW, 1}, {GEMS, 45}, {THUNDER_BUBBLE, 1}, {SPLASH, 1}, {SNAKE, 2, FIREBALL, 1}},
        {{COLORFUL, 1}, {SNAKE, 1}, {BOMB, 1}, {FIREBALL, 1}, {SPLASH, 2}, {THUNDER_BUBBLE, 1}, {INFINITE_LIFE, 60, GEMS, 50}},
        {{SNAKE, 1}, {BOMB, 1}, {FIREBALL, 1}, {COLORFUL, 1}, {ARROW, 1}, {BOMB, 2}, {INFINITE_LIFE, 30, GEMS, 50, SPLASH, 2}},
    }},
};
// clang-format on

// By crown.
constexpr Gift anniversaries[][6] = {
    {GEMS, 500, INFINITE_LIFE, 60},
    {GEMS, 1000, INFINITE_LIFE, 120, BOMB, 1, SNAKE, 1, FIREBALL, 1, COLORFUL, 1},
    {GEMS, 2000, INFINITE_LIFE, 1440, BOMB, 1, SNAKE, 1, FIREBALL, 1, COLORFUL, 1},
};

constexpr Gift levelRush[] = {{BOMB, 1}, {INFINITE_LIFE, 120}, {COLORFUL, 1}, {THUNDER_BUBBLE, 1}};

// The array length is deduced, so days of three slots, the level rush of four and anniversaries of
// six share this code.
template <size_t most>
AppConfig::GiftList Together(const Gift (&gifts)[most], ReasonLabel reason) {
  AppConfig::GiftList list;
  for (const auto& [type, quantity] : gifts) {
    if (quantity > 0) list.AddGift(MakeShared<GiftReward>(type, quantity, reason));
  }
  return list;
}

}  // namespace

List<Shared<GiftReward>> AppConfig::LevelRushGifts() { return Together(levelRush, ReasonLabel::LevelRushGift).Gifts; }

List<AppConfig::DailyLoginGifts> AppConfig::GetDailyLoginGifts(int category) {
  const int highest = UnlockManager::MaxLevelUnlocked();
  // Nothing but a bound stops the walk, so the last one has to lie above every level a player can
  // reach.
  const auto* band = std::begin(calendar);
  while (highest >= band->below) band++;
  // The first band fills only two of its three weeks; the third is zeroed and would give seven
  // days without gifts. The remainder makes the two alternate: category 2 gives week 0, category 3
  // week 1.
  if (band == std::begin(calendar)) category %= 2;
  List<DailyLoginGifts> week;
  // In the later bands 0 and 1 pick their own week and everything else repeats the third.
  for (const Day& day : band->weeks[category == 0 || category == 1 ? category : 2]) {
    week.push_back(Together(day.gifts, ReasonLabel::NonStopLoginBonus));
  }
  return week;
}

List<AppConfig::AnniversaryGifts> AppConfig::SetAnniversaryGifts() {
  List<AnniversaryGifts> sets;
  for (const auto& gifts : anniversaries) sets.push_back(Together(gifts, ReasonLabel::AnniversaryGift));
  return sets;
}

CrownType AppConfig::GetCrownType() {
  const DateTime installed = LocalAnalytics::Instance()->LocalData()->InstallationDate;
  int age = static_cast<int>((QivUnbiasedTime::ConfirmedUtcNow() - installed).TotalDays());
  // A tester's positive day count replaces the real age, so each threshold below can be reached at
  // once.
  if (QivTesterTool::IsTester() && EnhancedDebugTool::days > 0) age = EnhancedDebugTool::days;
  // 364 days give 0 years and 800 give 2. The test also keeps years at 0 for a negative age, where
  // -400 / 365 would be -1.
  years = age >= 365 ? age / 365 : 0;
  if (years > 0) return CrownType::GOLD;
  if (age < 100) return CrownType::NONE;
  // Reached only for ages from 100 to 364; for gold and for no crown, days keeps its earlier
  // value.
  days = age < 200 ? 100 : 200;
  return age < 200 ? CrownType::BRONZE : CrownType::SILVER;
}

bool AppConfig::CheckRewardTaken(CrownType crownType) {
  CustomLog::Log("crowntype check reward taken: " + EnumName(crownType));
  const auto tell = [](const char* label, bool taken) {
    CustomLog::Log(label + BoolText(taken));
    return taken;
  };
  switch (crownType) {
    case CrownType::BRONZE:
      return tell("val2: ", Preferences::GetBool(PP_KEY_BRONZE_COLLECTED, false));
    case CrownType::SILVER:
      return tell("val: ", Preferences::GetBool(PP_KEY_SILVER_COLLECTED, false));
    case CrownType::GOLD: {
      const int collected = QivPlayerPrefs::GetInt(PP_KEY_GOLD_COLLECTED, 0);
      // Gold comes again each year: with 1 stored and years at 2 it counts as not taken. The test
      // for a positive number keeps a stored 0 from matching 0 years.
      return tell("val3: ", collected > 0 && collected == years);
    }
    default:
      return false;
  }
}

// A crown marks the lower ones as taken too: gold sets silver and bronze, silver sets bronze.
// Qivas::RecordChanged comes last, when all the preferences are written.
void AppConfig::SaveData(CrownType crownType) {
  if (crownType == CrownType::NONE) return;
  if (crownType == CrownType::GOLD) {
    QivLog::Warn("Gold years : " + std::to_string(years));
    QivPlayerPrefs::SetInt(PP_KEY_GOLD_COLLECTED, years);
  }
  if (crownType != CrownType::BRONZE) Preferences::SetBool(PP_KEY_SILVER_COLLECTED, true);
  Preferences::SetBool(PP_KEY_BRONZE_COLLECTED, true);
  Qivas::RecordChanged();
}

// Only adds to what is stored: a false flag in the record clears nothing, and the larger number of
// gold years wins.
void AppConfig::UpdateVeteranRecordData(const VeteranGiftRecord& record) {
  // Despite its name this is a number of years, not a flag; with 3 stored, a record of 1 is
  // ignored.
  if (record.isGoldRewardTaken >= QivPlayerPrefs::GetInt(PP_KEY_GOLD_COLLECTED, 0)) {
    QivPlayerPrefs::SetInt(PP_KEY_GOLD_COLLECTED, record.isGoldRewardTaken);
  }
  if (record.isSilverRewardTaken) Preferences::SetBool(PP_KEY_SILVER_COLLECTED, true);
  if (record.isBronzeRewardTaken) Preferences::SetBool(PP_KEY_BRONZE_COLLECTED, true);
}
