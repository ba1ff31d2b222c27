#pragma once

#include <string>

// All mail of this machine's world ends in one text file in the shared folder, the newest last.
class Mailbox {
 public:
  static std::string Path();
  static void Deliver(const std::string& to, const std::string& subject, const std::string& text);
};
