#pragma once

#include "engine/base/Object.h"

class Texture;

// The bridge to the device's mail program.
class Mail {
 public:
  static void SendMail(const std::string& caption, const std::string& message, const std::string& subject,
                       const std::string& recipients);
};

// The bridge to Android's share sheet. `filters` names the apps that may take the text; empty is all.
class ShareUtility {
 public:
  static void ShareText(const std::string& caption, const std::string& message, const std::string& subject,
                        const std::string& filters);
};

// Android's other ways to share. Pictures are in Base64. Nothing in the game uses it yet.
class QivSocialSharingAndroid {
 public:
  using Text = const std::string&;

  static void StartShareIntent(Text caption, Text message, Text subject, Text filters) {
    ShareUtility::ShareText(caption, message, subject, filters);
  }
  static void StartShareIntentMedia(Text caption, Text message, Text subject, Text image, Text filters);
  static void SendMail(Text subject, Text message, Text recipients, Text caption) {
    Mail::SendMail(caption, message, subject, recipients);
  }
  static void SendMailWithImage(Text caption, Text message, Text subject, Text recipients, Text image);
  static void SendTextMessage(Text message, Text recipient);
  static void PostInstagramImage(Text caption, Text image) {
    StartShareIntentMedia(caption, "", "", image, "com.instagram.android");
  }
};

// Hands what the player wants to send to the other apps of the device.
class QivSocialShareUtility {
 public:
  static bool IsAndroidPlatform();
  // Android takes the words alone.
  static void ShareMedia(const std::string& caption, const std::string& message, const Ref<Texture>& picture,
                         bool onFacebook);
  static void SendMail(const std::string& subject, const std::string& body, const std::string& recipients) {
    Mail::SendMail("", body, subject, recipients);
  }
};
