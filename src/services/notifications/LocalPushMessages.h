#pragma once

#include "services/StandIn.h"
#include "services/notifications/PushMessages.h"

class LocalPushMessages : public PushMessages, public StandIn {
 public:
  LocalPushMessages();
  void RequestToken() override;

  // Sends the game a message, which waits until the game listens.
  void Send(Data message);
  // The old address ends, and a new one is told.
  void RenewToken();

 private:
  struct Kept {
    std::string token;
    static void Describe(Members<Kept>& members);
  };

  void Deliver();

  Kept kept;
  List<Data> undelivered;
  bool isTokenTold = false;
};
