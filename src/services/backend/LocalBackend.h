#pragma once

#include "services/StandIn.h"
#include "services/backend/Backend.h"
#include "services/web/LocalServer.h"

// Remembers the devices that tell it about themselves, and takes what it tells them from content/web/device-sync.json.
class LocalBackend : public Backend, public StandIn {
 public:
  LocalBackend();
  std::string Url() override { return server.Url("/"); }

 private:
  LocalReply SyncDevice(const LocalRequest& request);

  Json device = Json::EmptyObject();

 public:
  LocalServer server;  // its threads end before the rest goes
};
