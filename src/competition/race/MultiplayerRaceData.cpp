/*
 * Simulates a race between the player and four bots over a stretch of levels. At the start
 * RaceStarted rolls a timeline for each bot, in seconds since the start, and later GetCurrentLevel
 * merely compares the elapsed time with it. A ChaserBot instead moves by chance whenever
 * UpdateLevel runs. Entry i of a timeline belongs to the level RaceStartLevel + i, and
 * GetLeaderboard uses these entries to settle ties.
 */
#include "competition/race/MultiplayerRaceData.h"

#include "competition/race/MultiplayerRaceManager.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "core/helpers/RandomNameUtil.h"
#include "core/storage/QivSetting.h"
#include "core/time/QivUnbiasedTime.h"

namespace MultiplayerRace {

namespace {

MultiplayerRaceConstants::Traits TraitsOf(PlayerType kind) {
  switch (kind) {
    case PlayerType::ActiveBot:
      return MultiplayerRaceConstants::ActiveBot;
    case PlayerType::GoodBot:
      return MultiplayerRaceConstants::GoodBot;
    case PlayerType::PassiveBot:
      return MultiplayerRaceConstants::PassiveBot;
    case PlayerType::LoserBot:
      return MultiplayerRaceConstants::LoserBot;
    default:
      // Kinds without traits of their own, such as ChaserBot, end up here.
      return {};
  }
}

}  // namespace

void BasePlayer::Describe(Members<BasePlayer>& members) {
  members("avtaarId", &BasePlayer::avtaarId);
  members("playerName", &BasePlayer::playerName);
  members("isPassPurchased", &BasePlayer::isPassPurchased);
  members("playerType", &BasePlayer::playerType);
  members("LevelFinishTimeline", &BasePlayer::LevelFinishTimeline);
  members("lastLevel", &BasePlayer::lastLevel);
  members("currentLevel", &BasePlayer::currentLevel);
  members("SocialFriendId", &BasePlayer::SocialFriendId);
  members("Country", &BasePlayer::Country);
}

void BasePlayer::CreateBot(PlayerType kind) {
  playerType = kind;
  // RaceStarted fills exactly as many entries as are made here, and IsSound later insists on this
  // length.
  LevelFinishTimeline.assign(MultiplayerRaceConstants::TimelineLength, 0);
  const auto traits = TraitsOf(kind);
  SessionGapInSec = traits.SessionGap;
  SessionQuitProbability = traits.SessionQuitProbability;
  WinProbability = traits.WinProbability;
  avtaarId = Random::Range(0, 5);
  playerName = RandomNameUtil::GetRandomName();
  lastLevel = currentLevel = UnlockManager::MaxLevelUnlocked();
  Country = RandomCountry(GlobalData::ISO_MAP());
}

std::string BasePlayer::RandomCountry(const Dictionary<std::string, std::string>& countries) {
  // Range has to leave out its upper bound here: with 3 countries the steps are 0, 1 or 2, while 3
  // would reach end(). The map must not be empty.
  return std::next(countries.begin(), Random::Range(0, countries.Count()))->second;
}

// Beginners race against rivals at half speed.
void BasePlayer::RaceStarted(int startLevel) {
  LevelFinishTimeline[0] = GetTimeToFinishLevelInSec(startLevel);
  // Some whole minutes are added to the first entry alone, but the later ones build on it and
  // shift as well. With 200 seconds for the first level and 3 minutes, entry 0 is 380; if the next
  // level takes 150 without a break, entry 1 is 530.
  LevelFinishTimeline[0] += static_cast<float>(60 * Random::Range(2, 10));
  for (int i = 1; i < LevelFinishTimeline.Count(); i++) {
    const float gap = GetTimeGapIfBotQuits();
    LevelFinishTimeline[i] = LevelFinishTimeline[i - 1] + gap + GetTimeToFinishLevelInSec(startLevel + i);
  }
  if (!MultiplayerRaceManager::Instance()->IsRaceForBeginners()) return;
  // The entries count from the start, so doubling them doubles every gap too: 380 and 530 become
  // 760 and 1060.
  for (float& seconds : LevelFinishTimeline) seconds *= 2;
}

// Level 200 still gives 1.1, levels 201 to 999 give 1, and 1000 gives 0.9.
float BasePlayer::GetBotSkillBasedOnLevel(int level) { return level <= 200 ? 1.1f : level < 1000 ? 1 : 0.9f; }

float BasePlayer::GetLvlFinishTimeFromAverageBallsInSec(int level) {
  // Six seconds are counted for each ball, so an average of 30 balls makes 180 seconds.
  return static_cast<float>(GlobalData::GetLevelConfig(level)->AverageBalls) * 6;
}

float BasePlayer::GetTimeToRepeatLevelInMin(int level, float attempt) const {
  float time = attempt;
  // The result has the unit of attempt, which the caller gives in seconds. One attempt always
  // counts and each failed roll adds another, five at most: an attempt of 180 gives between 180
  // and 1080. The limit ends the loop even if the bot can hardly win.
  for (int i = 0; i < 5 && !QivRandom::getRandomWeightageBool(GetWinProbability(level)); i++) time += attempt;
  return time;
}

float BasePlayer::GetTimeToFinishLevelInSec(int level) const {
  const bool winsAtOnce = QivRandom::getRandomWeightageBool(GetWinProbability(level));
  const float attempt = GetLvlFinishTimeFromAverageBallsInSec(level);
  return lvlGapTime + (winsAtOnce ? attempt : GetTimeToRepeatLevelInMin(level, attempt));
}

float BasePlayer::GetTimeGapIfBotQuits() const {
  const bool quits = QivRandom::getRandomWeightageBool(static_cast<float>(SessionQuitProbability));
  return quits ? static_cast<float>(SessionGapInSec) : 0;
}

int BasePlayer::GetCurrentLevel(double in) const {
  if (playerType == PlayerType::ChaserBot) return currentLevel;
  const auto race = MultiplayerRaceManager::Instance();
  const double elapsed = race->SecondsSinceStart() + in;
  // Looks for the first entry still to come. In a race from 16 with entries 380, 530 and 700, 600
  // seconds lead to index 2 and level 16 + 2 - 1 = 17. At 100 seconds the index is 0 and the sum
  // 15, which the clamp below raises to 16. Past the last entry the result is capped at the end
  // level.
  const auto next = std::ranges::find_if(LevelFinishTimeline, [&](float seconds) { return elapsed < seconds; });
  const int level = race->GetRaceStartLevel() + static_cast<int>(next - LevelFinishTimeline.begin()) - 1;
  return std::max(std::min(level, race->GetRaceEndLevel()), race->GetRaceStartLevel());
}

void BasePlayer::RefreshCurrentLevel() {
  const auto race = MultiplayerRaceManager::Instance();
  currentLevel = GetCurrentLevel();
  // Stopping at the end level also keeps the index below within the race.
  if (playerType != PlayerType::ChaserBot || currentLevel >= race->GetRaceEndLevel()) return;
  const bool wantsToMove = QivRandom::getRandomBool();
  // Both rolls must succeed and a call moves the bot by one level at most, so its pace depends on
  // how often UpdateLevel is called.
  if (!wantsToMove || !QivRandom::getRandomBool()) return;
  currentLevel++;
  // The real moment replaces the one rolled at the start, because ties in the leaderboard are
  // settled by it.
  LevelFinishTimeline[currentLevel - race->GetRaceStartLevel()] = static_cast<float>(race->SecondsSinceStart());
}

void MultiplayerRaceData::Describe(Members<MultiplayerRaceData>& members) {
  members("RaceStartLevel", &MultiplayerRaceData::RaceStartLevel);
  members("RaceEndLevel", &MultiplayerRaceData::RaceEndLevel);
  members("NewRacePopUpShown", &MultiplayerRaceData::NewRacePopUpShown);
  members("RaceStartTime", &MultiplayerRaceData::RaceStartTime);
  members("RaceActualStartTime", &MultiplayerRaceData::RaceActualStartTime);
  members("MyLevelFinishTimeline", &MultiplayerRaceData::MyLevelFinishTimeline);
  members("Bots", &MultiplayerRaceData::Bots);
  members("RaceLostTime", &MultiplayerRaceData::RaceLostTime);
}

bool MultiplayerRaceData::IsSound() const {
  const auto isSound = [this](const Shared<BasePlayer>& bot) {
    // The null test comes first, as the rest reads the bot. A level inside the race matters
    // because GetLeaderboard turns it into an index.
    return bot && bot->LevelFinishTimeline.Count() == MultiplayerRaceConstants::TimelineLength &&
           bot->currentLevel >= RaceStartLevel && bot->currentLevel <= RaceEndLevel;
  };
  return !Bots.empty() && std::ranges::all_of(Bots, isSound) && RaceEndLevel == EndLevelFrom(RaceStartLevel) &&
         MyLevelFinishTimeline.Count() == MultiplayerRaceConstants::TimelineLength;
}

// A race begins on one of a world's first two levels and ends before its boss.
int MultiplayerRaceData::EndLevelFrom(int startLevel) {
  const int place = startLevel % 15;
  // Level 16 has place 1 and gives 16 / 15 * 15 + 14 = 29, and so does 17. Level 18 has place 3
  // and gives 0, which means that no race can begin there.
  return place == 1 || place == 2 ? startLevel / 15 * 15 + 14 : 0;
}

void MultiplayerRaceData::StartMultiPlayerRaceEvent(int startLevel) {
  // An end of 0 lies below the start level, so the call returns and leaves the data of the
  // previous race untouched.
  if (EndLevelFrom(startLevel) < startLevel) return;
  RaceStartLevel = startLevel;
  RaceEndLevel = EndLevelFrom(startLevel);
  RaceStartTime = DateTime::Now();
  RaceActualStartTime = QivUnbiasedTime::UtcNow();
  MyLevelFinishTimeline.assign(MultiplayerRaceConstants::TimelineLength, 0);
  CreateBot();
  // The bots must exist with their traits by now, since their timelines are rolled from those.
  for (const auto& bot : Bots) bot->RaceStarted(startLevel);
  NewRacePopUpShown = false;
  RaceLostTime = {};
}

void MultiplayerRaceData::CreateBot() {
  using enum PlayerType;
  Bots.clear();
  const auto add = [this](PlayerType kind) { Bots.emplace_back(MakeShared<BasePlayer>())->CreateBot(kind); };
  // Each of these lines adds one bot. Kinds may repeat: ActiveBot can come from the first, third
  // and fourth line at once.
  add(QivRandom::pickRandom(ActiveBot, ChaserBot));
  add(QivRandom::pickRandom(PassiveBot, LoserBot));
  add(QivRandom::pickRandom(GoodBot, ActiveBot, ChaserBot));
  add(QivRandom::pickRandom(GoodBot, ActiveBot, PassiveBot));
}

void MultiplayerRaceData::UpdateLevel() {
  for (const auto& bot : Bots) bot->RefreshCurrentLevel();
}

List<Shared<BasePlayer>> MultiplayerRaceData::GetLeaderboard() {
  auto& setting = *QivSetting::Instance()->userSetting;
  const auto me = MakeShared<BasePlayer>();
  me->avtaarId = setting.AvtaarId;
  me->playerName = setting.GetAvtaarName();
  me->Country = setting.GetAvtaarCountry();
  // At the end of the race all that counts is who came first, also when another device has gone further.
  me->currentLevel = std::min(UnlockManager::MaxLevelUnlocked(), RaceEndLevel);
  me->playerType = PlayerType::Myself;
  me->LevelFinishTimeline = MyLevelFinishTimeline;

  // This reorders the stored bots themselves and not a copy. Being stable, it keeps the previous
  // order among bots on the same level.
  std::ranges::stable_sort(Bots, std::greater(), [](const auto& bot) { return bot->currentLevel; });
  List<Shared<BasePlayer>> standings = Bots;
  standings.push_back(me);
  // On one level, whoever was there first is ahead.
  std::ranges::stable_sort(standings, [this](const auto& one, const auto& other) {
    if (one->currentLevel != other->currentLevel) return one->currentLevel > other->currentLevel;
    // If two racers are on level 18 of a race from 16, entry 2 decides, and 700 seconds rank ahead
    // of 820.
    const int entry = one->currentLevel - RaceStartLevel;
    return one->LevelFinishTimeline[entry] < other->LevelFinishTimeline[entry];
  });
  return standings;
}

bool MultiplayerRaceData::HasPlayersFinishedRace() const {
  if (Bots.empty()) return false;
  // Min stands for a race that isn't lost. Without that test the time since Min would far exceed
  // 30 minutes and end every race at once. After a loss the race counts as finished only once more
  // than 30 minutes have passed, unless the player reaches the end level sooner.
  const bool isLost =
      RaceLostTime != DateTime::Min() && MultiplayerRaceManager::Now() - RaceLostTime > TimeSpan::FromMinutes(30);
  return isLost || UnlockManager::MaxLevelUnlocked() >= RaceEndLevel;
}

}  // namespace MultiplayerRace
