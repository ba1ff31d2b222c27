/*
 * Names the harvest's fields for storage and answers its time questions from the unbiased clock.
 */
#include "events/harvest/FlowerHarvestSaveData.h"

#include "core/time/QivUnbiasedTime.h"

void FlowerHarvestSaveData::Describe(Members<FlowerHarvestSaveData>& members) {
  members("StartTime", &FlowerHarvestSaveData::StartTime);
  members("EndTime", &FlowerHarvestSaveData::EndTime);
  members("CooldownEndTime", &FlowerHarvestSaveData::CooldownEndTime);
  members("IseventEndNotified", &FlowerHarvestSaveData::IseventEndNotified);
  members("NotificationID", &FlowerHarvestSaveData::NotificationID);
  members("CoinsAvailable", &FlowerHarvestSaveData::CoinsAvailable);
  members("WaterAvailable", &FlowerHarvestSaveData::WaterAvailable);
  members("LogoutTime", &FlowerHarvestSaveData::LogoutTime);
  members("CanShowTutorial", &FlowerHarvestSaveData::CanShowTutorial);
  members("SettledUntil", &FlowerHarvestSaveData::SettledUntil);
}

// Strict, so at the very moment of CooldownEndTime the rest still runs.
bool FlowerHarvestSaveData::IsEventOver() const { return QivUnbiasedTime::Now() > CooldownEndTime; }

// Turns negative after the end; IsEventLive counts zero as live, so the event includes the moment
// of EndTime itself.
TimeSpan FlowerHarvestSaveData::GetRemainingTime() const { return EndTime - QivUnbiasedTime::Now(); }
