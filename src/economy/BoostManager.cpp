/*
 * Keeps the player's boosts in two forms, counts for ordinary ones and end times for timed ones,
 * and loads and saves both together. AddBoost is the way in for either form and SpendBoost the way
 * out for counts; both save and then raise BoostChanged. Times given before the date was confirmed
 * are also noted in infiniteInDoubt, and MoveInfiniteBoosts shifts them once the clock has been
 * put right. The choice for the next level is held in memory only: toggled before the level, paid
 * for by MarkPreLevelBoostUsed and dropped in the menu.
 */
#include "economy/BoostManager.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "board/bubbles/BubbleIds.h"
#include "config/AppConfig.h"
#include "core/Constants.h"
#include "core/helpers/Extensions.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "core/storage/QivJsonConvert.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/Amounts.h"
#include "economy/InfiniteBoosts.h"
#include "economy/ItemManager.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "play/gameplay/GameplayController.h"
#include "play/hud/LanternHandler.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "text/TextStrings.h"
#include "ui/audio/BaseManager.h"
#include "ui/panels/QivToast.h"

namespace {

// Players' data lies under these keys, so changing one would lose what they own.
constexpr const char* PP_KEY_BOOSTS = "ppKeyBoostPurchased";
constexpr const char* PP_KEY_INFINITE = "ppInfiniteBoostPurchasedKey";
constexpr const char* PP_KEY_INFINITE_LEGACY = "ppKeyInfiniteBoostPurchased";
constexpr const char* PP_KEY_INFINITE_IN_DOUBT = "BoostManager.InfiniteInDoubt";

using enum BoostType;
using Cost = AppConfig::BoostCost;

// Built on the first call. Timed boosts have no row, so GetOrigCost logs an error for them and
// answers 0.
const Dictionary<BoostType, int>& Costs() {
  static const Dictionary<BoostType, int> costs = {
      {Arrow, Cost::ARROW},
      {DoubleScore, Cost::DOUBLE_SCORE},
      {ThreeBubbles, Cost::THREE_BUBBLE},
      {PlusBalls, Cost::PLUS_BALLS},
      {Splash, Cost::SPLASH},
      {ThunderBubble, Cost::THUNDER_BUBBLE},
      {Bomb, Cost::BOMB},
      {Magic, Cost::MAGIC},
      {PeekUp, Cost::PEEK},
      {Fireball, Cost::FIREBALL},
      {Snake, Cost::SNAKE},
      {Freeze, Cost::FREEZE},
      {Parachute, Cost::PARACHUTE},
      {SuperBomb, Cost::SUPER_BOMB},
      {Sheild, Cost::SHEILD},
      {DoubleCollectiable, Cost::DOUBLE_KEY},
  };
  return costs;
}

// Looks at the timed column only: the ordinary boost in the same row still counts as ordinary.
bool IsInfinite(BoostType boost) {
  return std::any_of(std::begin(infiniteBoosts), std::end(infiniteBoosts),
                     [boost](const InfiniteBoost& row) { return row.timed == boost; });
}

std::string AddedText(BoostType boost, int quantity) {
  // This text takes a second number, so it can't go through the table below.
  if (boost == PlusBalls) return TextStrings::GetFmt(Localization::ID_ADDED_PLUS_BALLS, quantity, 5);
  static const Dictionary<BoostType, Localization::rowIds> texts = {
      {Arrow, Localization::ID_ADDED_ARROW},       {ThreeBubbles, Localization::ID_ADDED_THREE_BUBBLE},
      {Splash, Localization::ID_SPLASH_ADDED},     {Bomb, Localization::ID_ADDED_BOMB},
      {Magic, Localization::ID_ADDED_MAGIC},       {PeekUp, Localization::ID_ADDED_PEEK},
      {Fireball, Localization::ID_ADDED_FIREBALL}, {Snake, Localization::ID_ADDED_SNAKE},
  };
  const auto* text = texts.Find(boost);
  return text ? TextStrings::GetFmt(*text, quantity) : std::string();
}

void ShowAdded(BoostType boost, int quantity) {
  // It has no text in the table, and leaving here keeps it from being logged as undefined.
  if (boost == ThunderBubble) return;
  const std::string text = AddedText(boost, quantity);
  if (text.empty()) return QivLog::Error(EnumName(boost) + " : is not defined");
  if (QivToast::HasInstance()) QivToast::Instance()->Show(text, 4);
}

bool IsInLauncher(BoostType boost) {
  // Outside a level there is no launcher, so the answer is false.
  return GameplayController::HasInstance() &&
         GameplayController::Instance()->HasLoadedBoostBall(BubbleIds::GetBoostBubbleId(boost));
}

// Guards the methods that work on the choice. It logs an error for any other boost, so even a mere
// question through IsPreLevelBoostActivated leaves a line in the log.
bool IsBeforeLevel(BoostType boost) {
  if (Extensions::IsPreLevelBoost(boost)) return true;
  QivLog::Error("Asking me to activate boost : " + EnumName(boost) + " before level started..");
  return false;
}

}  // namespace

void BoostManager::Init() {
  QivSingleton::Init();
  boostPurchased = QivJsonConvert::DeserializeObscuredPrefs<Dictionary<BoostType, int>>(PP_KEY_BOOSTS);
  LoadInfiniteBoosts();
  // Either event may come first. The one that comes later finds infiniteInDoubt empty and does
  // nothing.
  QivUnbiasedTime::DateConfirmed->AddOnce(this, &BoostManager::MoveInfiniteBoosts);
  QivUnbiasedTime::TimeCaughtUp->AddOnce(this, &BoostManager::MoveInfiniteBoosts);
  // A new player has one of each boost of the bonus levels.
  for (const auto& entry : EnumEntries<BoostType>()) {
    const auto boost = static_cast<BoostType>(entry.value);
    // Fills gaps only, so stored counts stay and a boost added to the enum later gets its entry on
    // the next start. It also leaves the dictionary filled, which is how Check knows that Init has
    // run.
    if (!boostPurchased.Contains(boost)) boostPurchased.Set(boost, Extensions::IsDavaduzavBoost(boost) ? 1 : 0);
  }
  SaveData();
  // If the clock settled before this point, the events above may already have passed, so the move
  // is made here.
  if (QivUnbiasedTime::HasSettled()) MoveInfiniteBoosts();
  BoostChanged->Raise();
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &BoostManager::SceneSwitched);
}

void BoostManager::LoadInfiniteBoosts() {
  using Times = Dictionary<BoostType, DateTime>;
  infiniteInDoubt = QivJsonConvert::DeserializeObscuredPrefs<List<BoostType>>(PP_KEY_INFINITE_IN_DOUBT);
  infiniteBoostPurchased = QivJsonConvert::DeserializeObscuredPrefs<Times>(PP_KEY_INFINITE);
  // Anything under the new key wins, and the legacy one is not even looked at.
  if (!infiniteBoostPurchased.IsEmpty()) return;
  if (Preferences::Has(PP_KEY_INFINITE_LEGACY)) {
    infiniteBoostPurchased = QivJsonConvert::DeserializeObscuredPrefs<Times>(PP_KEY_INFINITE_LEGACY);
    // From here the times exist in memory only, until Init calls SaveData and writes them under
    // the new key.
    Preferences::Delete(PP_KEY_INFINITE_LEGACY);
  }
  // Only the first two are as old as that key.
  for (const auto& [timed, ordinary] : infiniteBoosts) {
    const bool isOld = timed == Infinite_Splash || timed == Infinite_ThunderBubble;
    // The earliest date means "over", since the remaining time comes out negative. A legacy end
    // time for Infinite_Splash is kept, while Infinite_Arrow starts as over.
    if (!isOld || !infiniteBoostPurchased.Contains(timed)) infiniteBoostPurchased.Set(timed, DateTime::Min());
  }
}

void BoostManager::Check() {
  // Lets the stock be asked for before Init has run, by running it on demand.
  if (boostPurchased.IsEmpty()) Init();
}

// Writes all three together, so a lengthened time is never stored without its note of doubt.
void BoostManager::SaveData() const {
  QivJsonConvert::SerializeObscuredPrefs(PP_KEY_BOOSTS, boostPurchased);
  QivJsonConvert::SerializeObscuredPrefs(PP_KEY_INFINITE, infiniteBoostPurchased);
  QivJsonConvert::SerializeObscuredPrefs(PP_KEY_INFINITE_IN_DOUBT, infiniteInDoubt);
}

void BoostManager::SceneSwitched(ActiveScene) {
  // Going to the menu drops the choice; going into a level must keep it, as the level start still
  // needs it.
  if (Constants::Levels::IsMenu()) ClearSelectedBooster();
  // Ends the award tasks of a level that has been left while they were still waiting.
  StopTasks();
}

// ---- Owning, buying and spending ----

int BoostManager::GetBoostCount(BoostType boost) {
  Check();
  return boostPurchased.Get(boost);
}

int BoostManager::GetOrigCost(BoostType boost) {
  Check();
  if (const int* cost = Costs().Find(boost)) return *cost;
  QivLog::Error("Asking cost for unknown boost: " + EnumName(boost));
  return 0;
}

bool BoostManager::BuyBoost(BoostType boost, int quantity, int price) {
  Check();
  // A price of zero stands only if IsUnlocked agrees; otherwise the full cost is worked out anew.
  if (price == 0 && !Extensions::IsUnlocked(boost, true)) {
    QivLog::Error("Price is zero");
    // Multiplies in 64 bits and then limits: a cost of 100 for 30,000,000 pieces is 3,000,000,000,
    // which becomes 2,147,483,647 instead of a negative price.
    price = ToAmount(int64_t{GetOrigCost(boost)} * quantity);
  }
  // Payment comes first, so when it fails no boost is added and nothing is reported.
  if (!ItemManager::Instance()->TrySpendGems(price, EnumName(boost) + "BoostBuy")) return false;
  AddBoost(boost, quantity, false, ReasonLabel::Purchased, true, price);
  return true;
}

void BoostManager::AddBoost(BoostType boost, int quantity, bool showToast, ReasonLabel reasonLabel, bool playAudio,
                            int price) {
  Check();
  const std::string reason = EnumName(reasonLabel);
  QivGoogleAnalytics::Client()->SendEventHit("Boost", EnumName(boost), reason, quantity);
  QivFirebaseAnalytics::SendBoostAddedHit(boost, reason, quantity, price);
  if (IsInfinite(boost)) {
    // Adds to the time still left, or starts from now if it is over. At 12:00, 15 minutes make an
    // end of 12:30 into 12:45, and an end of 11:00 into 12:15.
    const DateTime from = std::max(infiniteBoostPurchased.Get(boost), QivUnbiasedTime::UtcNow());
    infiniteBoostPurchased.Set(boost, from.AddMinutes(quantity));
    // Noted once per boost, however often it is lengthened, because each entry in the list moves
    // the end time by the whole leap.
    if (!QivUnbiasedTime::IsDateConfirmed() && !infiniteInDoubt.Contains(boost)) infiniteInDoubt.push_back(boost);
  } else {
    // Stops at the largest number: a full stock stays at 2,147,483,647 instead of turning
    // negative.
    boostPurchased.Set(boost, AddAmounts(boostPurchased.Get(boost), quantity));
  }
  SaveData();
  if (showToast) ShowAdded(boost, quantity);
  if (playAudio) BaseManager::PlayClip(&BaseManager::SFXReward::boostAdded);
  BoostChanged->Raise();
}

bool BoostManager::SpendBoost(BoostType boost, const std::string&) {
  // With an endless supply only lanterns give more.
  if (MapFlow::UsingLevelUp && LanternHandler::HasInstance() && !LanternHandler::Instance()->IsPowerUpEarned(boost)) {
    return false;
  }
  // Keeps the count from falling below zero. GetBoostCount also makes sure that the stock is
  // loaded before it is changed.
  if (GetBoostCount(boost) <= 0) return false;
  QivLog::Info("Awarding boost: " + EnumName(boost));
  boostPurchased[boost]--;
  QivFirebaseAnalytics::SendBoostSpendHit(boost);
  SaveData();
  BoostChanged->Raise();
  return true;
}

TimeSpan BoostManager::GetTimeRemainingForInfiniteBoost(BoostType boost) const {
  return infiniteBoostPurchased.Get(boost) - QivUnbiasedTime::UtcNow();
}

// The time away counts for what was given when the clock was right.
void BoostManager::Save() {
  QivSingleton::Save();
  // Until the clock has settled the notes are kept, so the times can still be moved on a later
  // start. Once it has, they go, and a later leap no longer lengthens these boosts.
  if (infiniteInDoubt.empty() || !QivUnbiasedTime::HasSettled()) return;
  infiniteInDoubt.clear();
  SaveData();
}

void BoostManager::MoveInfiniteBoosts() {
  if (infiniteInDoubt.empty()) return;
  // Empties the member before the loop, so a second call can't move the same times again.
  for (const BoostType boost : std::exchange(infiniteInDoubt, {})) {
    // Moves the end by as much as the clock jumped. Thirty minutes given at 10:00 end at 10:30; if
    // the clock leaps two hours ahead, the end becomes 12:30 and thirty minutes are still left.
    infiniteBoostPurchased[boost] += QivUnbiasedTime::LastLeap();
  }
  SaveData();
  BoostChanged->Raise();
}

// Takes seconds off rather than setting the time to zero: with 600 left, a call with 60 leaves
// 540. More than is left makes the boost over.
void BoostManager::ResetTimeRemainingForInfiniteBoost(BoostType boost, int seconds) {
  infiniteBoostPurchased.Set(boost, infiniteBoostPurchased.Get(boost).AddSeconds(-seconds));
  SaveData();
  BoostChanged->Raise();
}

bool BoostManager::HasInGameBoosts() {
  return GetBoostCount(Bomb) > 0 || GetBoostCount(Magic) > 0 || GetBoostCount(Fireball) > 0 || GetBoostCount(Snake) > 0;
}

bool BoostManager::HavePreLevelBoosts() {
  return GetBoostCount(Arrow) > 0 || GetBoostCount(PlusBalls) > 0 || GetBoostCount(Splash) > 0;
}

bool BoostManager::HaveDavaduzavBoosts() {
  Check();
  return std::any_of(boostPurchased.begin(), boostPurchased.end(),
                     [](const auto& owned) { return Extensions::IsDavaduzavBoost(owned.first) && owned.second > 0; });
}

BoostType BoostManager::ConvertGiftTypeToBoostType(GiftType giftType) {
  static const Dictionary<GiftType, BoostType> boosts = {{GiftType::BOMB, Bomb},
                                                         {GiftType::COLORFUL, Magic},
                                                         {GiftType::ARROW, Arrow},
                                                         {GiftType::FIREBALL, Fireball},
                                                         {GiftType::SNAKE, Snake},
                                                         {GiftType::FREEZE, Freeze},
                                                         {GiftType::SUPER_BOMB, SuperBomb},
                                                         {GiftType::PARACHUTE, Parachute},
                                                         {GiftType::SHEILD, Sheild},
                                                         {GiftType::SPLASH, Splash},
                                                         {GiftType::THUNDER_BUBBLE, ThunderBubble}};
  // Gifts that are no boost give None, which callers have to expect.
  return boosts.Get(giftType, BoostType::None);
}

// Works on the caller's own list: what is locked, already chosen or loaded in the launcher is
// removed, and the rest is left shuffled. None means that nothing usable remained.
BoostType BoostManager::GetRandomBoost(List<BoostType>& boosts) const {
  std::erase_if(boosts, [this](BoostType boost) {
    return !Extensions::IsUnlockAndActive(boost) || preLevelBoosts.Contains(boost) || IsInLauncher(boost);
  });
  if (boosts.empty()) return None;
  QivExtensions::Shuffle(boosts);
  return QivRandom::pickRandom(boosts);
}

// ---- The choice for the next level ----

void BoostManager::TogglePreLevelBoost(BoostType boost, bool) {
  if (!IsBeforeLevel(boost)) return;
  // Remove tells whether the boost was there, so this one call both takes it out and decides if it
  // has to be added.
  if (!preLevelBoosts.Remove(boost)) {
    const bool isDavaduzav = Extensions::IsDavaduzavBoost(boost);
    // The first entry speaks for all, as the list never mixes the kinds. With two ordinary boosts
    // chosen, toggling one of the bonus levels leaves only that one.
    const bool isOtherKind = !preLevelBoosts.empty() && Extensions::IsDavaduzavBoost(preLevelBoosts[0]) != isDavaduzav;
    if (isOtherKind) preLevelBoosts.clear();
    preLevelBoosts.push_back(boost);
  }
  BoostChanged->Raise();
}

bool BoostManager::IsPreLevelBoostActivated(BoostType boost) const {
  return IsBeforeLevel(boost) && preLevelBoosts.Contains(boost);
}

void BoostManager::CheckForValidBoost(bool checkForDavaduzavboost) {
  const auto isWrong = [&](BoostType boost) { return Extensions::IsDavaduzavBoost(boost) != checkForDavaduzavboost; };
  // Must come before the list is cleaned, since afterwards the gift would no longer be found in
  // it. A gift that wasn't chosen stays for a fitting level.
  if (preLevelBoosts.Contains(freePreLevelBooster) && isWrong(freePreLevelBooster)) freePreLevelBooster = None;
  std::erase_if(preLevelBoosts, isWrong);
}

// One that has become endless since it was chosen comes without being spent.
void BoostManager::MarkPreLevelBoostUsed() {
  for (const auto& [timed, ordinary] : infiniteBoosts) {
    if (GetTimeRemainingForInfiniteBoost(timed) > TimeSpan()) preLevelBoosts.Remove(ordinary);
  }
  // Goes through a copy, because each spending raises BoostChanged and a listener could change the
  // choice. What is paid for stays in the list, from which the level start awards it.
  for (const BoostType boost : List<BoostType>(preLevelBoosts)) SpendBoost(boost, "PreLevel");
}

bool BoostManager::IsFreeBoost(BoostType boost) const {
  return boost == freePreLevelBooster && preLevelBoosts.Contains(boost);
}

// One that still waits for its level goes to the player's stock.
void BoostManager::AddFreeAwardedBoost(BoostType freeBoostType) {
  // Only one gift can wait at a time. If Arrow waits and Splash is won, Arrow's count goes up by
  // one and Splash takes its place.
  if (freePreLevelBooster != None) AddBoost(freePreLevelBooster, 1, false, ReasonLabel::ReawardedBoost, false, 0);
  freePreLevelBooster = freeBoostType;
}

void BoostManager::MarkFreeBoostUsed() {
  freePreLevelBooster = None;
  // Releases the level-start tasks, which wait for this flag before they award anything.
  isAwardingFreeReward = false;
}
