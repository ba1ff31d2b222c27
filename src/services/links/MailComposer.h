#pragma once

#include <string>

// Opens the device's mail program with a mail that the player can finish. The game never learns what became of it.
class MailComposer {
 public:
  virtual ~MailComposer() = default;
  virtual void SendMail(const std::string& caption, const std::string& message, const std::string& subject,
                        const std::string& recipients) = 0;
};
