#pragma once

#include "services/StandIn.h"
#include "services/accounts/People.h"
#include "services/accounts/SocialNetwork.h"

// The few people of this network are all friends of each other.
class LocalSocialNetwork : public SocialNetwork, public StandIn {
 public:
  LocalSocialNetwork();

  void Init(std::function<void()> done, std::function<void(bool)> shown) override;
  void SetAdvertiserTracking(bool enabled) override { Record("SetAdvertiserTracking", enabled); }
  std::optional<AccessToken> Token() override;
  void LogIn(const List<std::string>& readPermissions, Replied replied) override;
  void LogOut() override;
  void Graph(const std::string& query, HttpMethod method, Replied replied) override;
  std::string GraphUrl() override { return Person::PictureSite(); }
  void ShareLink(const Post& post, Ended ended) override;
  void PostToFeed(const std::string& friendId, const Post& post, Ended ended) override;
  void AppRequest(const List<std::string>& recipients, const std::string& title, const std::string& message,
                  const std::string& data, Ended ended) override;

  int person = 0;                 // who logs in where there is no window; People::nobody cancels
  List<std::string> declined;     // permissions that they don't grant
  std::deque<Reply> nextReplies;  // of the graph
  std::deque<Sent> nextEndings;   // of the dialogs; else all is sent

 private:
  struct Kept {
    int person = People::nobody;
    std::string token;
    List<std::string> permissions;
    static void Describe(Members<Kept>& members);
  };
  Reply Query(const std::string& query) const;
  void Ask(const char* request, const Post& post, const List<std::string>& recipients, Ended ended);

  Kept kept;
  int sentCount = 0;
  bool isInitialized = false;
  std::function<void(bool)> gameShown;
};
