#pragma once

#include "ui/buttons/QivButtonBase.h"

// Opens a mail to support. Below the player's own words it tells of device and game, in a cipher that support can read.
class ContactUsButton : public QivButtonInteractable {
 public:
  static void Describe(Members<ContactUsButton>& members);

  static constexpr const char* CONTACT_US_CLEAR_CACHE_EVENT = "ContactUsClearCache";
  static constexpr float CONTACT_US_CLEAR_CACHE_TIME = 180;  // seconds

  bool IsDeviceDeletion = false;

  void OnClick() override;
  void SendMail();
  // Without the cipher.
  static void SendMailForTester();
  static std::string GetBodyNew(bool isTester);
  static std::string GetHeader();

 private:
  struct MyDeviceData;
};
