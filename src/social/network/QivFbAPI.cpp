/*
 * Answers a graph query from the cache when it can, and asks the network otherwise.
 */
#include "social/network/QivFbAPI.h"

#include "core/net/WebCacher.h"
#include "services/Services.h"

// The method is part of the key, so the same query asked by two methods keeps two answers.
std::string QivFbAPI::GetQueryKey(const std::string& query, HttpMethod method) {
  return EnumName(method) + "|||||" + query;
}

void QivFbAPI::API(const std::string& query, HttpMethod method, const Action<const QivFbResult&>& callback,
                   int cacheHours) {
  const std::string key = GetQueryKey(query, method);
  if (WebCacher::Instance()->HasCache(key)) return callback({true, WebCacher::Instance()->GetCache(key)});
  Service<SocialNetwork>::Get()->Graph(query, method, [=](const SocialNetwork::Reply& reply) {
    // Failures aren't cached, so the next call asks again.
    if (reply.isCancelled || !reply.error.empty()) return callback({});
    WebCacher::Instance()->AddToCache(key, reply.text, cacheHours);
    callback({true, reply.text});
  });
}
