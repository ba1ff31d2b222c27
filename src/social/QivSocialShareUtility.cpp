/*
 * Passes a mail on to the composer service; when that service isn't there, nothing is sent and
 * nobody is told.
 */
#include "social/QivSocialShareUtility.h"

#include "services/Services.h"
#include "services/links/MailComposer.h"

void Mail::SendMail(const std::string& caption, const std::string& message, const std::string& subject,
                    const std::string& recipients) {
  if (const auto composer = Service<MailComposer>::Get()) composer->SendMail(caption, message, subject, recipients);
}
