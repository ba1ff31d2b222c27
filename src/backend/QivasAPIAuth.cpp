/*
 * Makes the headers by which a request shows that it comes from the game. SetAuthToken fills a
 * token from the settings, the clock and the identifiers, turns it into JSON, enciphers it and
 * adds it to the headers with the number of the cipher. QivasCrypter does the enciphering with the
 * key and vector from the settings, and its failures end in the log and a default value.
 */
#include "backend/QivasAPIAuth.h"

#include "backend/Qivas.h"
#include "backend/QivasAPISetting.h"
#include "core/device/QivIdentifiers.h"
#include "core/storage/QivCrypter.h"
#include "core/storage/QivJsonConvert.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/base/Crypto.h"
#include "engine/base/Strings.h"

namespace {

// The exception is caught in Encrypt and Decrypt, so bad Base64 in a key or a text ends there as
// the default value.
std::string Bytes(const std::string& base64) {
  if (const auto bytes = Crypto::FromBase64(base64)) return *bytes;
  throw std::invalid_argument("the text is no Base64");
}

using Cipher = std::string (*)(const std::string& text, const std::string& key, const std::string& vector);

// Both directions run through here and so use the same key and vector. They are decoded on each
// call, and a changed setting works at once.
std::string Run(Cipher cipher, const std::string& text) {
  const auto setting = QivasAPISetting::Instance();
  return cipher(text, Bytes(setting->cipherKey), Bytes(setting->cipherVector));
}

}  // namespace

std::string QivasCrypter::Encrypt(const std::string& value, const std::string& defaultValue) {
  if (value.empty()) return defaultValue;
  try {
    // The cipher yields raw bytes, which a header can't carry, hence Base64 around it. Decrypt
    // undoes the two steps in the opposite order.
    return Crypto::Base64(Run(QivCrypterAES::EncryptStringToBytes_Aes, value));
  } catch (const std::exception& error) {
    QivLog::Error(std::string("QivasCrypter.Encrypt Error : ") + error.what());
    return defaultValue;
  }
}

std::string QivasCrypter::Decrypt(const std::string& value, const std::string& defaultValue) {
  // An empty text is no failure: the default comes back without an entry in the log.
  if (value.empty()) return defaultValue;
  try {
    return Run(QivCrypterAES::DecryptStringFromBytes_Aes, Bytes(value));
  } catch (const std::exception& error) {
    QivLog::Error(std::string("QivasCrypter.Decrypt Error : ") + error.what());
    return defaultValue;
  }
}

void QivasAPIAuth::Token::Describe(Members<Token>& members) {
  members("HandlerId", &Token::HandlerId);
  members("GameId", &Token::GameId);
  members("SecretKey", &Token::SecretKey);
  members("Client", &Token::Client);
  members("Package", &Token::Package);
  members("NowUtcISO", &Token::NowUtcISO);
  members("Platform", &Token::Platform);
  members("QivAdvId", &Token::QivAdvId);
  members("UserId", &Token::UserId);
}

// Must run before the token is serialized; otherwise all but HandlerId, which has its value from
// the start, would be empty. The settings are trimmed so that a stray blank in the content doesn't
// become part of the identity.
void QivasAPIAuth::Token::Initialize() {
  const auto setting = QivasAPISetting::Instance();
  GameId = Trimmed(setting->getGameId());
  SecretKey = Trimmed(setting->getPassword());
  Client = Trimmed(setting->getClient());
  Package = Trimmed(setting->getPackage());
  NowUtcISO = QivUnbiasedTime::UtcIsoString();
  Platform = QivIdentifiers::Platform();
  QivAdvId = QivIdentifiers::Instance()->QivAdvertiserId();
  UserId = Trimmed(Qivas::FireAuthId());
}

// Appends without looking for earlier entries, so it is to be called once for each set of headers.
// If enciphering fails, the token's header is added with an empty text.
void QivasAPIAuth::SetAuthToken(WebHeaders& headers) {
  Token token;
  token.Initialize();
  headers.emplace_back(ENCRYPTER_ID_KEY, std::to_string(QivasCrypter::ENCRYPTER_ID));
  headers.emplace_back(TOKEN_KEY, QivasCrypter::Encrypt(QivJsonConvert::Serialize(token), ""));
}
