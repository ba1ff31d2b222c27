/*
 * Stores each answer with the moment it expires; an expired entry counts as missing on reading,
 * though nothing here removes it from the dictionary.
 */
#include "core/net/WebCacher.h"

#include "core/time/QivUnbiasedTime.h"

void WebCacher::AddToCache(const std::string& request, const std::string& response, double hours) {
  CachedRequests.Set(request, {response, QivUnbiasedTime::UtcNow().AddHours(hours)});
}

bool WebCacher::HasCache(const std::string& request) const {
  const Response* cached = CachedRequests.Find(request);
  return cached && cached->expiry > QivUnbiasedTime::UtcNow();
}

std::string WebCacher::GetCache(const std::string& request) const {
  return HasCache(request) ? CachedRequests[request].response : std::string();
}
