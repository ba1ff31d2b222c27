#pragma once

#include "engine/world/Component.h"

class Button;
class InputField;
class PlaneTweener;

// The two pages of the mail login: the address, then the code that was sent there.
class RegistrationUI : public Component {
 public:
  static void Describe(Members<RegistrationUI>& members);

  enum class LoginScreen { Email = 0, OTP = 1 };
  static constexpr size_t OTP_LENGTH = 4;

  Ref<InputField> inputEmail, inputOTP;
  Ref<GameObject> emailContents, otpContents;
  Ref<Button> okayButton, closeButton;
  Ref<PlaneTweener> tweener;

  static bool IsValidEmail(const std::string& text);
  void OnNextButtonPressed();
  void OnOTPTyping() { CaretAdjustForOTP(); }
  void OnOTPSelect() { CaretAdjustForOTP(); }

 private:
  void OnEnabled() override { UpdateScreen(LoginScreen::Email); }
  void UpdateScreen(LoginScreen screen);
  void SendOTP();
  void OtpSent();
  void VerifyOTP();
  void OtpVerified();
  bool IsOtpComplete() const;
  void ToggleOkayButtonInteractability(bool isInteractable);
  // The player is told the same whatever it was.
  void HandleError(const std::string& message);
  void CaretAdjustForOTP();
};
