#pragma once

#include "services/StandIn.h"
#include "services/links/MailComposer.h"

// Sends the mail as it is, to the mailbox in the shared folder; in a window the player is asked first.
class LocalMailComposer : public MailComposer, public StandIn {
 public:
  LocalMailComposer() : StandIn("MailComposer") {}
  void SendMail(const std::string& caption, const std::string& message, const std::string& subject,
                const std::string& recipients) override;
};
