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

  int person = 0;                 // who logs in where there is no window; People::nobody cancels
  List<std::string> declined;     // permissions that they don't grant
  std::deque<Reply> nextReplies;  // of the graph

 private:
  struct Kept {
    int person = People::nobody;
    std::string token;
    List<std::string> permissions;
    static void Describe(Members<Kept>& members);
  };
  Reply Query(const std::string& query) const;

  Kept kept;
  bool isInitialized = false;
  std::function<void(bool)> gameShown;
};
