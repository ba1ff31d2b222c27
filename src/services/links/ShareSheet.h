#pragma once

#include <string>

// The device's sheet that hands something to another app, and its clipboard. The game never learns what became of it.
class ShareSheet {
 public:
  struct Content {
    std::string caption = {}, message = {}, subject = {};
    std::string filters = {};    // the apps that may take it; empty is all
    std::string picture = {};    // in Base64
    std::string file = {};       // the path of an attachment
    std::string recipient = {};  // of a text message or a mail
  };

  virtual ~ShareSheet() = default;
  virtual void Share(const Content& content) = 0;
  virtual void CopyToClipboard(const std::string& text) = 0;
};
