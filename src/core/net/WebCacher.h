#pragma once

#include "core/QivSingleton.h"
#include "engine/culture/DateTime.h"

// Answers of web services, kept in memory for some hours of the trusted clock. Nothing in the game keeps any here yet.
class WebCacher : public QivSingleton<WebCacher> {
 public:
  struct Response {
    std::string response;
    DateTime expiry;
  };

  void AddToCache(const std::string& request, const std::string& response, double hours);
  bool HasCache(const std::string& request) const;
  // Empty when there is none, or none any more.
  std::string GetCache(const std::string& request) const;

 private:
  Dictionary<std::string, Response> CachedRequests;
};
