/*
 * Remembers an adapter's class name in lower case, because AdvManager::GetAdNetwork looks for
 * lower-case parts in it. The network is worked out anew at each call.
 */
#include "monetization/AdAdapter.h"

#include "engine/base/EnumNames.h"
#include "engine/base/Strings.h"
#include "monetization/AdvManager.h"

void AdAdapter::CacheAdapterName(const std::optional<std::string>& className) {
  if (!className) return;
  lastAdapterClassName = Trimmed(LowerCase(*className));
  QivLog::Dbg("last adapter class name: " + lastAdapterClassName);
}

AdNetwork AdAdapter::GetAdNetwork() const { return AdvManager::GetAdNetwork(lastAdapterClassName); }
std::string AdAdapter::NetworkName() const { return EnumName(GetAdNetwork()); }
