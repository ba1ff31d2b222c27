/*
 * Turns texts into Base64 ciphertext and back. The two QivCrypter calls load the key pair on first
 * use and then hand the matching QivCrypterAES function to OrDefault, which turns an exception
 * into a log entry and the default. QivCrypterAES reads the same static pair but doesn't load it,
 * so a direct call needs Initialize to have run.
 */
#include "core/storage/QivCrypter.h"

#include <stdexcept>

#include "core/QivLog.h"
#include "engine/assets/Resources.h"
#include "engine/base/Crypto.h"
#include "engine/base/Utf16.h"

DATA_ASSET(QivCrypterKeys) {
  members("key", &QivCrypterKeys::key);
  members("vector", &QivCrypterKeys::vector);
}

namespace {

std::string FromBase64(const std::string& text) {
  if (const auto bytes = Crypto::FromBase64(text)) return *bytes;
  throw std::invalid_argument("the text is no Base64");
}

void MustBeThere(const std::string& argument, const char* name) {
  if (argument.empty()) throw std::invalid_argument(std::string("a value is missing: ") + name);
}

// An empty value returns the default before the conversion, because MustBeThere would throw on it
// and fill the log with errors.
template <class F>
std::string OrDefault(const char* operation, const std::string& value, const std::string& defaultValue, F convert) {
  if (value.empty()) return defaultValue;
  try {
    return convert(value);
  } catch (const std::exception& error) {
    QivLog::Error(std::string("QivCrypter.") + operation + " Error : " + error.what());
    return defaultValue;
  }
}

}  // namespace

std::string QivCrypter::Encrypt(const std::string& value, const std::string& defaultValue) {
  Check();
  return OrDefault("Encrypt", value, defaultValue, QivCrypterAES::Encrypt);
}

std::string QivCrypter::Decrypt(const std::string& value, const std::string& defaultValue) {
  Check();
  return OrDefault("Decrypt", value, defaultValue, QivCrypterAES::Decrypt);
}

void QivCrypter::Initialize() {
  QivLog::Dbg("Initializing the QivCrypter");
  if (const auto keys = Resources::Get<QivCrypterKeys>("QivCrypterKeys")) {
    // A key that is no Base64 becomes empty here; MustBeThere then throws at the first use, and
    // OrDefault logs it.
    key = Crypto::FromBase64(keys->key).value_or("");
    vector = Crypto::FromBase64(keys->vector).value_or("");
  }
  // Set even when the asset was not found, so the lookup is not repeated on later calls.
  isInitialized = true;
}

void QivCrypter::Check() {
  if (!isInitialized) Initialize();
}

std::string QivCrypterAES::Encrypt(const std::string& plainText) {
  return Crypto::Base64(EncryptStringToBytes_Aes(plainText, QivCrypter::key, QivCrypter::vector));
}

std::string QivCrypterAES::Decrypt(const std::string& cipherText) {
  return DecryptStringFromBytes_Aes(FromBase64(cipherText), QivCrypter::key, QivCrypter::vector);
}

std::string QivCrypterAES::EncryptStringToBytes_Aes(const std::string& plainText, const std::string& Key,
                                                    const std::string& IV) {
  MustBeThere(plainText, "plainText");
  MustBeThere(Key, "Key");
  MustBeThere(IV, "IV");
  return Crypto::Encrypt(plainText, Key, IV);
}

std::string QivCrypterAES::DecryptStringFromBytes_Aes(const std::string& cipherText, const std::string& Key,
                                                      const std::string& IV) {
  MustBeThere(cipherText, "cipherText");
  MustBeThere(Key, "Key");
  MustBeThere(IV, "IV");
  // Bytes that are no text become replacement characters.
  const std::string text = Utf16::FromUnits(Utf16::Units(Crypto::Decrypt(cipherText, Key, IV)));
  // The byte order mark takes three bytes in UTF-8, so substr(3) removes just the mark.
  return text.starts_with("\ufeff") ? text.substr(3) : text;
}
