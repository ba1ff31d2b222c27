/*
 * Keeps a push token across restarts and passes messages to the game. Send puts a message in a
 * queue, which Deliver empties once MessageReceived has a listener; RequestToken also tries to
 * deliver what still waits.
 */
#include "services/notifications/LocalPushMessages.h"

#include "engine/base/Random.h"
#include "services/Services.h"

STAND_IN(PushMessages, LocalPushMessages);

void LocalPushMessages::Kept::Describe(Members<Kept>& members) { members("token", &Kept::token); }

LocalPushMessages::LocalPushMessages() : StandIn("PushMessages") {
  Recall(kept);
  if (!kept.token.empty()) return;
  kept.token = Random::Guid();
  Remember(kept);
}

void LocalPushMessages::RequestToken() {
  Record("RequestToken");
  Begin("RequestToken", 0.1, [this] {
    // The exchange returns the old flag while setting it, so only the first request raises the
    // token. RenewToken raises its new one regardless.
    if (!std::exchange(isTokenTold, true)) TokenReceived.Raise(kept.token);
    Deliver();
  });
}

void LocalPushMessages::RenewToken() {
  kept.token = Random::Guid();
  Remember(kept);
  Begin("RenewToken", 0, [this] { TokenReceived.Raise(kept.token); });
}

void LocalPushMessages::Send(Data message) {
  undelivered.push_back(std::move(message));
  Begin("Send", 0, [this] { Deliver(); });
}

void LocalPushMessages::Deliver() {
  if (MessageReceived.IsEmpty()) return;
  // The queue is emptied before the first message is raised, so a listener that calls Send adds to
  // the new queue and doesn't disturb this loop.
  for (const Data& message : std::exchange(undelivered, {})) MessageReceived.Raise(message);
}
