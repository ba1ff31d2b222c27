/*
 * Walks through a list of ad unit ids and falls back to a default id while the list is empty.
 */
#include "monetization/ads/QivAdUnitId.h"

#include "core/QivLog.h"

void QivAdUnitId::SetUnitIds(const List<std::string>& ids) {
  if (ids.empty() || ids == idsArray) return;
  idsArray = ids;
  index = 0;
}

std::string QivAdUnitId::GetId() {
  if (idsArray.empty()) return defaultId;
  if (index < 0 || index >= idsArray.Count()) {
    QivLog::Error("Invalid Index =  " + std::to_string(index) + " Size = " + std::to_string(idsArray.Count()));
    index = idsArray.Count() - 1;
  }
  return idsArray[index];
}

bool QivAdUnitId::MoveNext() {
  // With three ids it succeeds twice, from 0 and 1, and then stays at 2.
  if (index >= idsArray.Count() - 1) return false;
  index++;
  return true;
}
