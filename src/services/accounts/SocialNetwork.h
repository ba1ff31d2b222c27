#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/Lists.h"

enum class HttpMethod { GET = 0, POST = 1, DELETE = 2 };

// The player's account at Facebook. Answers come on the main thread.
class SocialNetwork {
 public:
  struct AccessToken {
    std::string userId, text;
    List<std::string> permissions;
  };
  struct Reply {
    std::string text = {};
    std::string error = {};
    bool isCancelled = false;
  };
  using Replied = std::function<void(const Reply&)>;

  virtual ~SocialNetwork() = default;
  // `shown` hears when the network's own dialogs hide the game, and when it shows again.
  virtual void Init(std::function<void()> done, std::function<void(bool)> shown) = 0;
  virtual void SetAdvertiserTracking(bool enabled) = 0;

  // None while nobody is logged in. A login outlives the game.
  virtual std::optional<AccessToken> Token() = 0;
  virtual void LogIn(const List<std::string>& readPermissions, Replied replied) = 0;
  virtual void LogOut() = 0;

  virtual void Graph(const std::string& query, HttpMethod method, Replied replied) = 0;
  // Ends in a slash.
  virtual std::string GraphUrl() = 0;
};
