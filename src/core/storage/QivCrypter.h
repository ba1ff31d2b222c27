#pragma once

#include <optional>
#include <string>

#include "engine/assets/DataAsset.h"
#include "engine/base/ProcessState.h"

// The pair with which support reads what players' mails carry, in Base64. It comes with the content, so that a build
// for players can bring another one; all of them need the same.
class QivCrypterKeys : public DataAsset {
 public:
  static void Describe(Members<QivCrypterKeys>& members);

  std::string key;     // 32 bytes
  std::string vector;  // 16 bytes
};

// Texts as enciphered Base64 texts and back. No failure gets out of here: the log tells it, and the caller's own
// default comes back.
class QivCrypter {
 public:
  static std::string Encrypt(const std::string& value, const std::string& defaultValue);
  static std::string Decrypt(const std::string& value, const std::string& defaultValue);
  static void Initialize();

 private:
  friend class QivCrypterAES;

  static void Check();

  static inline Static<std::string> key;
  static inline Static<std::string> vector;
  static inline Static<bool, false> isInitialized;
};

// AES-256 in CBC mode. Failures throw.
class QivCrypterAES {
 public:
  static std::string Encrypt(const std::string& plainText);
  static std::string Decrypt(const std::string& cipherText);
  static std::string EncryptStringToBytes_Aes(const std::string& plainText, const std::string& Key,
                                              const std::string& IV);
  static std::string DecryptStringFromBytes_Aes(const std::string& cipherText, const std::string& Key,
                                                const std::string& IV);
};
