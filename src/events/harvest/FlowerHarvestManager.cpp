#include "events/harvest/FlowerHarvestManager.h"

#include "analytics/notifications/LocalNotifications.h"
#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "core/loading/QivAssetBundleManager.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/EnhancedDebugTool.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"
#include "ui/popups/MakePopup.h"

namespace {

constexpr float halfFullCan = 50;

}  // namespace

void FlowerHarvestManager::Init() {
  saveData.Load();
  QivUnbiasedTime::TimeCaughtUp->AddOnce(this, &FlowerHarvestManager::ResolveAbsence);
  ResolveAbsence();
}

void FlowerHarvestManager::Save() {
  if (IsEventLive()) saveData->LogoutTime = QivUnbiasedTime::Now();
  Store();
  reminder.Plan();
}

// A game that quits or is killed can post nothing any more, so it is also planned whenever the can is filled. The water
// runs out at the same moment whether the player stays or goes.
Reminder::Call FlowerHarvestManager::DryCanCall() const {
  if (!IsEventLive()) return {};
  const TimeSpan untilDry = TimeSpan::FromSeconds(WaterAvailable() / WaterDepletionRate * 60);
  if (untilDry > saveData->GetRemainingTime()) return {};
  return {untilDry, &LocalNotifications::ScheduleFlowerHarvest};
}

void FlowerHarvestManager::Store() {
  if (saveData) saveData->SettledUntil = std::max(saveData->SettledUntil, QivUnbiasedTime::Now());
  saveData.Save();
}

// --- the event

bool FlowerHarvestManager::CanStartEvent() const {
  if (saveData && !saveData->IsEventOver()) return false;
  if (EnhancedDebugTool::TestFlowerHarvest) return true;
  if (UnlockManager::MaxLevelUnlocked() < UnlockManager::FLOWER_HARVEST_UNLOCK_LEVEL()) return false;
  return QivFireConfig::ENABLE_FLOWER_HARVEST() && std::ranges::count(EnabledDays, QivUnbiasedTime::Now().DayOfWeek());
}

void FlowerHarvestManager::StartEvent() {
  EventEndNotified();  // no arrival may have told of the last one
  const auto harvest = MakeShared<FlowerHarvestSaveData>();
  harvest->StartTime = QivUnbiasedTime::Now();
  harvest->EndTime = harvest->StartTime.AddDays(EventDurationInDays);
  harvest->CooldownEndTime = harvest->EndTime.AddDays(EventCooldownInDays);
  harvest->CoinsAvailable = MaxCoins;
  harvest->WaterAvailable = MaxWater;
  harvest->CanShowTutorial = !saveData;
  saveData = harvest;
  Store();
  reminder.Plan();
  if (mainPopup) std::exchange(mainPopup, nullptr)->Destroy();  // with the withered flowers of the last harvest
  OnEventStarted->Raise();
  ShowStartPopup();
}

// While the player is there, only the water runs out. The last second may also pass while he is away.
void FlowerHarvestManager::QivUpdate() {
  constexpr float waterPerSecond = 0.02f;
  NotePresence();
  const TimeSpan left = IsEventLive() ? saveData->GetRemainingTime() : TimeSpan();
  const TimeSpan before = std::exchange(LastTick, left);
  if (IsEventLive() && left.Seconds() != before.Seconds()) {
    AddWater(-waterPerSecond);
    OnTimeUpdate->Raise(left);
  }
  if (left.TotalSeconds() < 1 && before.TotalSeconds() >= 1) OnEventEnded->Raise();
}

// So that the time he has played doesn't count as an absence after a kill.
void FlowerHarvestManager::NotePresence() {
  constexpr int everySeconds = 10;
  if (!saveData || saveData->IseventEndNotified || !QivSingletonBase::CanSave) return;
  if ((QivUnbiasedTime::Now() - saveData->SettledUntil).TotalSeconds() >= everySeconds) Store();
}

void FlowerHarvestManager::TutorialShown() {
  if (!saveData) return;
  saveData->CanShowTutorial = false;
  Store();
}

bool FlowerHarvestManager::CanShowWelcomeBackPopup() {
  constexpr int longAway = 12;  // hours
  if (!IsEventLive() || saveData->LogoutTime == DateTime::Max()) return false;
  if ((QivUnbiasedTime::Now() - saveData->LogoutTime).TotalHours() <= longAway) return false;
  saveData->LogoutTime = DateTime::Max();
  Store();
  return true;
}

void FlowerHarvestManager::EventEndNotified() {
  if (!saveData || std::exchange(saveData->IseventEndNotified, true)) return;
  Store();
  if (WholeCoins() <= 0) return;
  prize = MakeShared<GiftReward>(GiftType::GEMS, WholeCoins(), ReasonLabel::FlowerHarvest);
  OwedGifts::Add({prize});
}

// --- coins and water

float FlowerHarvestManager::GetCoinDepletionRate() const {
  if (WaterAvailable() > halfFullCan) return 0.33f;
  return WaterAvailable() > 0 ? 1 : 1.3f;
}

void FlowerHarvestManager::AddWater(float amount) {
  saveData->WaterAvailable = std::clamp(saveData->WaterAvailable + amount, 0.0f, MaxWater);
}

void FlowerHarvestManager::ResolveAbsence() {
  if (!saveData || saveData->IseventEndNotified || saveData->LogoutTime == DateTime::Max()) return;
  const DateTime left = std::max(saveData->LogoutTime, saveData->SettledUntil);
  if (left > saveData->EndTime) return;  // the coins are won, and wait for an arrival that tells it
  const TimeSpan away = QivUnbiasedTime::Now() - left;
  if (away.TotalSeconds() < 1) return;  // settled already, and what was lost has yet to be told
  ResolveCoins(away);
  Store();
}

// First the can runs half empty, then empty, and then it stays dry.
void FlowerHarvestManager::ResolveCoins(TimeSpan away) {
  auto minutes = static_cast<float>(away.TotalMinutes());
  if (minutes < 0) return;
  float lost = 0;
  for (const float mark : {halfFullCan, 0.0f}) {
    if (WaterAvailable() <= mark) continue;
    const float untilMark = (WaterAvailable() - mark) / WaterDepletionRate;
    const float spent = std::min(untilMark, minutes);
    lost += spent * GetCoinDepletionRate();
    minutes -= spent;
    saveData->WaterAvailable = spent == untilMark ? mark : WaterAvailable() - WaterDepletionRate * spent;
  }
  lost += minutes * GetCoinDepletionRate();
  const float left = std::clamp(CoinsAvailable() - lost, 0.0f, MaxCoins);
  CoinsLost = std::exchange(saveData->CoinsAvailable, left) - left;
}

void FlowerHarvestManager::OnLevelCompleted() {
  const float before = WaterAvailable();
  AddWater(WaterPerLevel);
  WaterEarnedInLastMatch = RoundToInt(WaterAvailable() - before);
  Store();
  reminder.Plan();
}

// Also the harvest itself: one that began ahead of time would last until then.
void FlowerHarvestManager::ShortenWaits() {
  if (!saveData) return;
  const DateTime now = QivUnbiasedTime::Now();
  const bool isShorter = QivEventManager::Shorten(saveData->EndTime, EventDurationInDays * 24, now);
  const int cooldownHours = (EventDurationInDays + EventCooldownInDays) * 24;
  if (QivEventManager::Shorten(saveData->CooldownEndTime, cooldownHours, now) || isShorter) Store();
}

void FlowerHarvestManager::TesterDecreaseCoins() {
  if (IsEventLive()) saveData->CoinsAvailable = std::clamp(CoinsAvailable() - 100, 0.0f, MaxCoins);
}

// --- popups

void FlowerHarvestManager::Open(const char* name) {
  Ref<GameObject> anew;
  Open(anew, name);
}

void FlowerHarvestManager::Open(Ref<GameObject>& kept, const char* name) {
  if (kept) kept->SetLastSibling();
  OpenPopup(kept, QivAssetBundleManager::Instance()->GetFlowerHarvestPopup(name), ShowAdPopup::Instance()->UIParent);
}
