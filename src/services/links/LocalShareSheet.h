#pragma once

#include "services/StandIn.h"
#include "services/links/ShareSheet.h"

// The only app here is the mailbox in the shared folder; in a window the player is asked first.
class LocalShareSheet : public ShareSheet, public StandIn {
 public:
  LocalShareSheet() : StandIn("ShareSheet") {}
  void Share(const Content& content) override;
  void CopyToClipboard(const std::string& text) override { clipboard = text; }

  List<Content> shared;
  std::string clipboard;
};
