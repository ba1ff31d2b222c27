/*
 * Holds the ordinary clan limit unless the debug tool exists and its testers' switch is on.
 */
#include "clans/ClanConstants.h"

#include "devtools/EnhancedDebugTool.h"

bool ClanConstants::IsClanTestOn() { return EnhancedDebugTool::HasInstance() && EnhancedDebugTool::ClanTestForTesters; }

std::string ClanConstants::CapacityText(int members) {
  return std::to_string(members) + "/" + std::to_string(GetClanMaximumCapacity());
}
