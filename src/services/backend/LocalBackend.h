#pragma once

#include "engine/culture/DateTime.h"
#include "services/StandIn.h"
#include "services/backend/Backend.h"
#include "services/web/LocalServer.h"

// Each running game has a server of its own, and all of them keep what they know in the shared file. Only requests with
// a token of the game get through to the handlers of BackendPaths; content/web/backend.json has the secrets for that.
class LocalBackend : public Backend, public StandIn {
 public:
  LocalBackend();
  std::string Url() override { return server.Url("/"); }

  // What this user is answered behind the gate. With it, tests let players act who have no device.
  static Json Answer(const std::string& path, const std::string& userId, const Json& body,
                     DateTime now = DateTime::UtcNow());

  LocalServer server;  // its threads end before the rest goes
};
