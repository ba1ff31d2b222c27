/*
 * Delivers a mail to the shared mailbox, at once without a window, otherwise when the player
 * chooses to send it.
 */
#include "services/links/LocalMailComposer.h"

#include "engine/app/App.h"
#include "engine/ui/Cover.h"
#include "services/shared/Mailbox.h"

STAND_IN(MailComposer, LocalMailComposer);

void LocalMailComposer::SendMail(const std::string& caption, const std::string& message, const std::string& subject,
                                 const std::string& recipients) {
  Record("SendMail", caption, message, subject, recipients);
  // Button 0 is "Send". The texts are captured as copies, so the answer may come after SendMail
  // has returned.
  const auto answer = [=](int button) {
    if (button == 0) Mailbox::Deliver(recipients, subject, message);
  };
  if (!App::HasWindow()) return answer(0);
  Cover::Show({subject, "To " + recipients, {"Send", "Discard"}}, answer);
}
