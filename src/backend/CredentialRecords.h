#pragma once

#include "backend/APIRecords.h"

// What the mail login and the backend tell each other. None of it is ever logged.

struct SendOtpRequest : APIRequest {
  OptionalText Username;  // the address, as it was typed
  static void Describe(Members<SendOtpRequest>& members);
};

struct SendOtpResponse : APIResponse<SendOtpResponse> {
  bool IsNewLogin = false;  // the address has no account yet
  static void Describe(Members<SendOtpResponse>& members);
};

struct ValidateOtpRequest : SendOtpRequest {
  OptionalText Otp;
  static void Describe(Members<ValidateOtpRequest>& members);
};

struct ValidateOtpResponse : APIResponse<ValidateOtpResponse> {
  OptionalText Secret;  // the password of the address's account
  static void Describe(Members<ValidateOtpResponse>& members);
};

struct ValidateSecretKeyResponse : APIResponse<ValidateSecretKeyResponse> {
  OptionalText Secret;
  bool IsNewLogin = false;
  static void Describe(Members<ValidateSecretKeyResponse>& members);
};

// An address alone, for which the backend gives no secret.
struct SendSecretKeyRequest : SendOtpRequest {};

// Of the mail login before this one.
struct MailConnectRequest : RequestResponseObject<MailConnectRequest> {
  OptionalText UserId, AuthToken, Email;
  int status = 0;
  OptionalText ErrorMessage;

  MailConnectRequest() = default;
  MailConnectRequest(std::string email, std::string code) : AuthToken(std::move(code)), Email(std::move(email)) {}
  static void Describe(Members<MailConnectRequest>& members);
};
