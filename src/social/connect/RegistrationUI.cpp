#include "social/connect/RegistrationUI.h"

#include <regex>

#include "analytics/QivFirebaseCrashlytics.h"
#include "engine/base/Utf16.h"
#include "engine/culture/Culture.h"
#include "engine/ui/InputField.h"
#include "social/account/MailLoginManager.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/panels/QivToast.h"

COMPONENT(RegistrationUI, Component) {
  FIELDS(inputEmail, inputOTP, emailContents, otpContents, okayButton, closeButton, tweener);
  OPERATIONS(OnNextButtonPressed, OnOTPTyping, OnOTPSelect);
}

bool RegistrationUI::IsValidEmail(const std::string& text) {
  static const std::regex address(R"([a-zA-Z0-9_.+-]+@[a-zA-Z0-9-]+\.[a-zA-Z0-9.-]+)");
  return std::regex_match(text, address);
}

void RegistrationUI::UpdateScreen(LoginScreen screen) {
  try {
    emailContents->SetActive(screen == LoginScreen::Email);
    otpContents->SetActive(screen == LoginScreen::OTP);
  } catch (const std::exception&) {
    QivFirebaseCrashlytics::SendErrorReport(
        "registrationui.updatescreen",
        Format(" this == null: {0},this.gameObject == null : {1},emailContents == null : {2},"
               "otpContents == null : {3},screen  : {4}",
               BoolText(!Ref(this)), BoolText(!Ref(gameObject)), BoolText(!emailContents), BoolText(!otpContents),
               EnumName(screen)));
  }
}

void RegistrationUI::OnNextButtonPressed() { emailContents->IsActive() ? SendOTP() : VerifyOTP(); }

void RegistrationUI::SendOTP() {
  inputEmail->SetText(Trimmed(inputEmail->Text()));  // a phone's keyboard leaves a blank behind what it completes
  if (!IsValidEmail(inputEmail->Text())) return HandleError("Invalid email address");
  ToggleOkayButtonInteractability(false);
  MailLoginManager::Instance()->SendOtpAPI(inputEmail->Text(), {this, &RegistrationUI::HandleError},
                                           {this, &RegistrationUI::OtpSent});
}

void RegistrationUI::OtpSent() {
  UpdateScreen(LoginScreen::OTP);
  ToggleOkayButtonInteractability(true);
}

void RegistrationUI::VerifyOTP() {
  if (!IsOtpComplete()) return HandleError("Invalid otp length");
  ToggleOkayButtonInteractability(false);
  MailLoginManager::Instance()->ValidateOtpUserAPI(
      inputEmail->Text(), inputOTP->Text(), {this, &RegistrationUI::HandleError}, {this, &RegistrationUI::OtpVerified});
}

void RegistrationUI::OtpVerified() { tweener->CloseDestroy(); }

bool RegistrationUI::IsOtpComplete() const { return Utf16::Length(inputOTP->Text()) == OTP_LENGTH; }

void RegistrationUI::ToggleOkayButtonInteractability(bool isInteractable) {
  okayButton->interactable = closeButton->interactable = isInteractable;
}

void RegistrationUI::HandleError(const std::string& message) {
  Log::Message(message);
  QivToast::Instance()->Show(TextStrings::Get(Localization::ID_INPUT_INVALID));
  ToggleOkayButtonInteractability(true);
}

void RegistrationUI::CaretAdjustForOTP() { inputOTP->caretWidth = IsOtpComplete() ? 0 : 2; }
