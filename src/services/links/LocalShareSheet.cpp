/*
 * Keeps a copy of what is shared and delivers its message to the mailbox, after asking where there
 * is a window.
 */
#include "services/links/LocalShareSheet.h"

#include "engine/app/App.h"
#include "engine/ui/Cover.h"
#include "services/shared/Mailbox.h"

STAND_IN(ShareSheet, LocalShareSheet);

void LocalShareSheet::Share(const Content& content) {
  Record("Share", content.caption, content.message, content.subject);
  // Added before the player chooses, so discarded content is in the list too.
  shared.push_back(content);
  const auto answer = [content](int button) {
    if (button != 0) return;
    // Without a recipient it goes to "friends", and without a subject the caption serves as one.
    Mailbox::Deliver(content.recipient.empty() ? "friends" : content.recipient,
                     content.subject.empty() ? content.caption : content.subject, content.message);
  };
  if (!App::HasWindow()) return answer(0);
  Cover::Show({"Share", content.message, {"Send", "Discard"}}, answer);
}
