/*
 * Draws the daily quest, counts progress for it and stores it together with the video quest. Init
 * loads both records and Refresh replaces whichever is missing or has run out; entering the map
 * refreshes them again. Game events arrive through small methods that turn them into a type, an
 * identifier and a count, which must be spelled just as the drawing code spelled them, or no task
 * matches. Validate puts the task list in order and saves it after a draw or a refresh.
 */
#include "rewards/quests/QivQuestManager.h"

#include "characters/themes/Themes.h"
#include "config/AppConfig.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/helpers/QivRandom.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/BoostType.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "monetization/videos/VideoButtonPriority.h"
#include "rewards/GiftManager.h"
#include "rewards/GiftUI.h"
#include "rewards/ReasonLabel.h"

namespace {

constexpr size_t mostQuestTasks = 3;
constexpr const char* starsIdentifier = "STARS";

Shared<QivQuestTask> QuestTask(QivQuestType type, const std::string& identifier, const List<int>& targets) {
  return MakeShared<QivQuestTask>(QivQuestTask{type, identifier, 0, QivRandom::pickRandom(targets)});
}

// None while the player has met none of them.
template <class Kind>
Shared<QivQuestTask> TaskWithUnlocked(QivQuestType type, List<Kind> kinds, const List<int>& targets) {
  // Locked kinds are dropped before the pick, so the player is not asked for something still
  // locked. The null returned for an empty list is sorted out in AddTask.
  std::erase_if(kinds, [](Kind kind) { return !UnlockManager::Instance()->IsUnlocked(kind); });
  if (kinds.empty()) return nullptr;
  return QuestTask(type, EnumName(QivRandom::pickRandom(kinds)), targets);
}

Shared<QivQuestTask> BubbleTask() {
  // The identifier is the colour's number as text, the same form BallBursed builds from its id.
  // 300 stands twice in the list of targets and so has two entries to be picked by.
  return QuestTask(QivQuestType::BUBBLE, std::to_string(Random::Range(1, 4)), {200, 300, 300, 500});
}

Shared<QivQuestTask> StarsTask() {
  // With the last level already unlocked no stars task is offered.
  if (LevelPlayerPrefs::GetMaxUnlockedLevel() == MapFlow::MAXLEVEL) return nullptr;
  return QuestTask(QivQuestType::STARS, starsIdentifier, {15, 25, 40});
}

Shared<QivQuestTask> DragonTask() {
  return TaskWithUnlocked<EnemyTheme>(QivQuestType::DRAGON, {EnemyTheme::MiniBoss, EnemyTheme::Boss}, {1});
}

Shared<QivQuestTask> BoostTask() {
  using enum BoostType;
  return TaskWithUnlocked<BoostType>(QivQuestType::BOOST, {Arrow, Bomb, Magic, Fireball, Snake}, {1, 1, 2, 2, 3});
}

// The gift's own quantity is overwritten in each branch. A life always becomes 3, gems take a
// number from one of two configured lists, and the rest get a small random amount. Gem numbers are
// multiplied by 20, so a picked 5 pays 100.
Shared<GiftReward> DrawQuestReward() {
  const auto reward = GiftManager::Instance()->GetRandomGift(false, true, true, false);
  reward->reason = ReasonLabel::QuestGift;
  if (reward->type == GiftType::LIFE) {
    reward->quantity = 3;
  } else if (reward->type != GiftType::GEMS) {
    reward->quantity = Random::Range(4, 6);
  } else if (GiftUI::IsFirstGift(ReasonLabel::QuestGift)) {
    reward->quantity = 20 * QivRandom::pickRandom(AppConfig::FirstGoldGift::GoldGiftQuest);
  } else {
    reward->quantity = 20 * QivRandom::pickRandom(AppConfig::GoldGiftQuest);
  }
  return reward;
}

}  // namespace

void QivQuestManager::Init() {
  activeQuest.Load();
  VideoQuestData.Load();
  Refresh();
}

void QivQuestManager::OnEnabled() {
  Scenes::Loaded->AddOnce(this, &QivQuestManager::OnSceneLoaded);
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &QivQuestManager::OnSceneSwitched);
}

void QivQuestManager::OnDisabled() {
  Scenes::Loaded->Remove(this, &QivQuestManager::OnSceneLoaded);
  MapGameSceneTransitioner::OnSceneSwitched->Remove(this, &QivQuestManager::OnSceneSwitched);
}

void QivQuestManager::OnSceneLoaded(const Scenes::LoadNotice&) {
  if (Constants::Levels::IsMap()) Refresh();
}

// The way back from a level loads no scene.
void QivQuestManager::OnSceneSwitched(ActiveScene) {
  if (Constants::Levels::IsMap()) Refresh();
}

Shared<QivQuest> QivQuestManager::ActiveQuest() {
  // Loads on first use, whoever asks first. Init ends in Refresh, which makes a quest if none was
  // stored, so the result is not null. It may have run out, though: the time is not checked here,
  // and callers that care ask IsActive.
  if (!activeQuest) Init();
  return activeQuest;
}

// The daily quest is settled first because a new video quest copies its end time. It works on
// activeQuest directly, since ActiveQuest would call Init, and so this method, again while there
// is no quest.
void QivQuestManager::Refresh() {
  if (!activeQuest || !activeQuest->reward || !activeQuest->IsActive()) IntitializeNewQuest();
  if (!VideoQuestData || !VideoQuestData->IsActive()) {
    VideoQuestData = MakeShared<VideoQuest>();
    VideoQuestData->CurrentEndTime = activeQuest->End();
    Actions::CheckVideoButtonPriority->Raise();
  }
  Validate();
}

void QivQuestManager::RefreshQuest() {
  IntitializeNewQuest();
  Validate();
}

void QivQuestManager::IntitializeNewQuest() {
  activeQuest = MakeShared<QivQuest>();
  const size_t wanted = QivRandom::getRandomBool() ? 2 : 3;
  bool hasTriedDragon = false;
  // The size is checked between passes, not within one. With one task present and two wanted, a
  // pass that adds a bubble, a stars and a boost task ends with four, which Validate cuts to
  // three. The limit of 20 passes ends the search when the rolls or duplicates yield too little.
  for (int pass = 0; pass < 20 && activeQuest->tasks.size() < wanted; pass++) {
    if (QivRandom::getRandomWeightageBool(50)) AddTask(BubbleTask());
    if (QivRandom::getRandomWeightageBool(20)) AddTask(StarsTask());
    // The flag is set only when the roll succeeds, and then it blocks later tries. Boss and
    // MiniBoss have different identifiers, so the duplicate check alone would let both in.
    if (QivRandom::getRandomWeightageBool(20) && !std::exchange(hasTriedDragon, true)) AddTask(DragonTask());
    if (QivRandom::getRandomWeightageBool(20)) AddTask(BoostTask());
  }
  activeQuest->reward = DrawQuestReward();
}

void QivQuestManager::AddTask(const Shared<QivQuestTask>& task) {
  // Targets are not compared: two bubble tasks may differ in colour, but the same colour with 200
  // and with 500 counts as a duplicate. The null test below comes first, so this never reads a
  // missing task.
  const auto isSame = [&](const auto& other) {
    return other->type == task->type && other->identifier == task->identifier;
  };
  if (task && std::ranges::none_of(activeQuest->tasks, isSame)) activeQuest->tasks.push_back(task);
}

void QivQuestManager::Validate() {
  auto& tasks = activeQuest->tasks;
  // Null entries go first, so that a list holding nothing else counts as empty and gets a bubble
  // task. Without that task the quest would count as completed at once.
  std::erase(tasks, nullptr);
  if (tasks.empty()) AddTask(BubbleTask());
  if (tasks.size() > mostQuestTasks) tasks.resize(mostQuestTasks);
  SaveLocal();
}

void QivQuestManager::SaveLocal() {
  if (!CanSave) return;
  activeQuest.Save();
  VideoQuestData.Save();
}

void QivQuestManager::CompleteForTesting() {
  // Changes the counters in memory and does not save them.
  for (const auto& task : ActiveQuest()->tasks) task->counter = task->endCounter;
}

void QivQuestManager::Count(QivQuestType type, const std::string& identifier, int count) {
  ActiveQuest()->UpdateTask(type, identifier, count);
  SaveLocal();
}

void QivQuestManager::BallBursed(int id) { ActiveQuest()->UpdateTask(QivQuestType::BUBBLE, std::to_string(id), 1); }
void QivQuestManager::KilledDragon(EnemyTheme enemy) { Count(QivQuestType::DRAGON, EnumName(enemy), 1); }
// The clamp keeps a win worth one to three stars, so 0 counts as 1.
void QivQuestManager::LevelWon(int stars) { Count(QivQuestType::STARS, starsIdentifier, std::clamp(stars, 1, 3)); }
void QivQuestManager::BoostUsed(BoostType boost) { Count(QivQuestType::BOOST, EnumName(boost), 1); }

bool QivQuestManager::IsVideoQuestAvailable() const {
  return VideoQuestData && VideoQuestData->IsActive() && !VideoQuestData->Claimed &&
         UnlockManager::MaxLevelUnlocked() > 8;
}

void QivQuestManager::IncrementVideoQuestStreak() {
  if (!IsVideoQuestAvailable()) return;
  // The last step sets Claimed instead of raising the streak. With a MAX_STREAK of 3, the calls
  // take the streak from 0 to 1 and to 2, and the third leaves it at 2 and closes the quest until
  // it is renewed.
  if (VideoQuestData->CurrentStreak < Constants::VideoQuest::MAX_STREAK - 1) {
    VideoQuestData->CurrentStreak++;
  } else {
    VideoQuestData->Claimed = true;
  }
  SaveLocal();
}

void QivQuestManager::ShortenWaits() {
  // Saves only when Shorten reports true.
  if (QivEventManager::Shorten(VideoQuestData->CurrentEndTime, VideoQuestLifeTimeHours, QivUnbiasedTime::Now())) {
    SaveLocal();
  }
}
