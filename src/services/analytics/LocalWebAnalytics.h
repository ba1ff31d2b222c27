/*
 * Records hits, batches and user ids as calls, and keeps the screen name and campaign in fields.
 * The client id is settled in the constructor, so ClientId needs no other call first.
 */
#pragma once

#include "services/StandIn.h"
#include "services/analytics/WebAnalytics.h"

// Keeps the hits in its list of calls: Send("Event",{"category":"Button","action":"Play"}).
class LocalWebAnalytics : public WebAnalytics, public StandIn {
 public:
  LocalWebAnalytics();
  void Send(const WebHit& hit) override { Record("Send", hit.kind, Json(hit.fields)); }
  void SendBatch() override { Record("SendBatch"); }

  std::string ClientId() const override { return known.clientId; }
  void SetUserId(const std::string& id) override { Record("SetUserId", id); }
  // Any name but the empty one passes.
  bool IsScreenName(const std::string& name) const override { return !name.empty(); }
  // Unlike a user id, this leaves no recorded call; it is read back through ScreenName.
  void SetScreenName(const std::string& name) override { screenName = name; }
  std::string ScreenName() const override { return screenName; }
  WebCampaign Campaign() const override { return campaign; }

  WebCampaign campaign;

 private:
  struct Known {
    std::string clientId;
    static void Describe(Members<Known>& members) { members("clientId", &Known::clientId); }
  };

  Known known;
  std::string screenName;
};
