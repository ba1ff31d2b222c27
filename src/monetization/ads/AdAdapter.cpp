/*
 * Keeps the last adapter name trimmed and in lower case, the form that AdvManager::GetAdNetwork
 * can search. Until a name has come, the network counts as Admob.
 */
#include "monetization/ads/AdAdapter.h"

#include "engine/base/Strings.h"
#include "engine/records/EnumNames.h"
#include "monetization/ads/AdvManager.h"

void AdAdapter::CacheAdapterName(const std::optional<std::string>& className) {
  if (!className) return;
  lastAdapterClassName = Trimmed(LowerCase(*className));
  QivLog::Dbg("last adapter class name: " + lastAdapterClassName);
}

AdNetwork AdAdapter::GetAdNetwork() const { return AdvManager::GetAdNetwork(lastAdapterClassName); }
std::string AdAdapter::NetworkName() const { return EnumName(GetAdNetwork()); }
