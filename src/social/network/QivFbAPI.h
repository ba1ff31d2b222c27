#pragma once

#include "services/accounts/SocialNetwork.h"

struct QivFbResult {
  bool IsSuccess = false;
  std::string Data = {};
};

// Questions to the graph whose answers are kept for some hours. Nothing in the game uses it yet.
class QivFbAPI {
 public:
  static std::string GetQueryKey(const std::string& query, HttpMethod method);
  static void API(const std::string& query, HttpMethod method, const Action<const QivFbResult&>& callback,
                  int cacheHours);
};
