/*
 * Signs players in with a four-digit code sent to their address. SendOtp stores the code,
 * validateOtp trades it for the address's secret and marks it as validated, and getEmailCred
 * accepts the same code once more, but only with that mark. Asking for a new code replaces the
 * record, and with it the mark and the count of wrong tries.
 */
#include "engine/base/Crypto.h"
#include "services/accounts/LocalAuthentication.h"
#include "services/backend/BackendPaths.h"
#include "services/shared/Mailbox.h"

namespace {

constexpr int codeMinutes = 15;
constexpr int mostWrongCodes = 5;

std::string AddressIn(const BackendCall& call) {
  // The address is the key for code, secret and account, so lower case makes its spellings one.
  const std::string address = LowerCase(TextOf(call.body, "Username"));
  if (address.find('@') == std::string::npos || address.find_first_of(" \r\n") != std::string::npos) {
    throw BackendRefusal("This is no address.");
  }
  return address;
}

std::string FourDigits() {
  // Adding 10,000 gives at least five digits, so the last four keep their zeros: 7 becomes 10007
  // and then 0007.
  const std::string digits = std::to_string(std::stoull(Crypto::Hex(Crypto::RandomBytes(6)), nullptr, 16) + 10'000);
  return digits.substr(digits.size() - 4);
}

Json IsNewLogin(const BackendCall& call) { return LocalAuthentication::AccountOf(call.file, AddressIn(call)).empty(); }

Json SendOtp(const BackendCall& call) {
  const std::string address = AddressIn(call), code = FourDigits();
  call.file.Put("otp", address, Json::Members{{"code", code}, {"until", call.now.AddMinutes(codeMinutes).Ticks()}});
  Mailbox::Deliver(address, "Your code for Blossara", code);
  return Json::Members{{"IsNewLogin", IsNewLogin(call)}};
}

// A wrong code is counted, so it is answered and not thrown: that would take the count back.
Json TradeCodeForSecret(const BackendCall& call, bool mustBeValidated) {
  const std::string address = AddressIn(call);
  Json otp = call.file.Get("otp", address);
  // After the fifth wrong try the count is 5, and even the right code is refused.
  const bool isOpen = call.now.Ticks() < NumberOf(otp, "until") && NumberOf(otp, "wrong") < mostWrongCodes;
  if (!isOpen || (mustBeValidated && !FlagOf(otp, "validated"))) throw BackendRefusal("Please ask for a new code.");
  if (TextOf(call.body, "Otp") != TextOf(otp, "code")) {
    const int64_t wrong = NumberOf(otp, "wrong") + 1;
    otp["wrong"] = wrong;
    call.file.Put("otp", address, otp);
    return Json::Members{{"Status", 1}, {"ErrorMessage", "This is not the code."}};
  }
  otp["validated"] = true;
  call.file.Put("otp", address, otp);
  // An address keeps its first secret, so later codes lead to the same one.
  if (call.file.Get("secret", address).IsNull()) call.file.Put("secret", address, Crypto::Hex(Crypto::RandomBytes(16)));
  Json answer = Json::Members{{"Secret", call.file.Get("secret", address)}};
  if (mustBeValidated) answer["IsNewLogin"] = IsNewLogin(call);
  return answer;
}

const BackendPaths credentialPaths = {
    {"CredentialAPI/sendOtp", SendOtp},
    {"CredentialAPI/validateOtp", [](const BackendCall& call) { return TradeCodeForSecret(call, false); }},
    {"CredentialAPI/getEmailCred", [](const BackendCall& call) { return TradeCodeForSecret(call, true); }},
};

}  // namespace
