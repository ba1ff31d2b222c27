#pragma once

// The bridge to the device's mail program.
class Mail {
 public:
  static void SendMail(const std::string& caption, const std::string& message, const std::string& subject,
                       const std::string& recipients);
};

// Hands what the player wants to send to the other apps of the device.
class QivSocialShareUtility {
 public:
  static void SendMail(const std::string& subject, const std::string& body, const std::string& recipients) {
    Mail::SendMail("", body, subject, recipients);
  }
};
