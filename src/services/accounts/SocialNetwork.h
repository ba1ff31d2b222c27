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

  struct Post {
    std::string link, title, text;
    std::string picture = {};  // an address
  };
  // How one of the network's dialogs has ended.
  struct Sent {
    std::string id = {};  // of the post or the request
    List<std::string> recipients = {};
    std::string error = {};
    bool isCancelled = false;
  };
  using Ended = std::function<void(const Sent&)>;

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

  virtual void ShareLink(const Post& post, Ended ended) = 0;
  virtual void PostToFeed(const std::string& friendId, const Post& post, Ended ended) = 0;
  virtual void AppRequest(const List<std::string>& recipients, const std::string& title, const std::string& message,
                          const std::string& data, Ended ended) = 0;
};
