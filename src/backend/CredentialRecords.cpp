/*
 * Names the JSON fields of the mail login's requests and answers. The newer records take in their
 * base's fields first, so ids, status and server time are described in one place, while
 * MailConnectRequest lists all of its fields itself.
 */
#include "backend/CredentialRecords.h"

void SendOtpRequest::Describe(Members<SendOtpRequest>& members) {
  members.Inherit<APIRequest>();
  members("Username", &SendOtpRequest::Username);
}

void SendOtpResponse::Describe(Members<SendOtpResponse>& members) {
  members.Inherit<APIResponse>();
  members("IsNewLogin", &SendOtpResponse::IsNewLogin);
}

void ValidateOtpRequest::Describe(Members<ValidateOtpRequest>& members) {
  // Inheriting from SendOtpRequest brings Username and, through its own base, GameId and PlayerId,
  // so the code travels together with the address it belongs to.
  members.Inherit<SendOtpRequest>();
  members("Otp", &ValidateOtpRequest::Otp);
}

void ValidateOtpResponse::Describe(Members<ValidateOtpResponse>& members) {
  members.Inherit<APIResponse>();
  members("Secret", &ValidateOtpResponse::Secret);
}

void ValidateSecretKeyResponse::Describe(Members<ValidateSecretKeyResponse>& members) {
  members.Inherit<APIResponse>();
  members("Secret", &ValidateSecretKeyResponse::Secret);
  members("IsNewLogin", &ValidateSecretKeyResponse::IsNewLogin);
}

void MailConnectRequest::Describe(Members<MailConnectRequest>& members) {
  members("UserId", &MailConnectRequest::UserId);
  members("AuthToken", &MailConnectRequest::AuthToken);
  members("Email", &MailConnectRequest::Email);
  members("status", &MailConnectRequest::status);
  members("ErrorMessage", &MailConnectRequest::ErrorMessage);
}
