#pragma once

#include <optional>
#include <string>
#include <string_view>

// Digests, ciphers and the texts that carry their bytes. Bytes are held in strings.
class Crypto {
 public:
  static std::string Sha256(std::string_view bytes);
  static std::string Md5(std::string_view bytes);  // for names of things, never for safety
  static std::string HmacSha256(std::string_view key, std::string_view bytes);
  static std::string Hex(std::string_view bytes);  // two lower-case digits a byte

  static std::string Base64(std::string_view bytes);
  // None for a text that is no Base64.
  static std::optional<std::string> FromBase64(std::string_view text);

  // AES-256 in CBC mode with PKCS#7 padding: a key of 32 bytes, a vector of 16. Throws std::runtime_error.
  static std::string Encrypt(std::string_view plain, std::string_view key, std::string_view vector);
  static std::string Decrypt(std::string_view cipher, std::string_view key, std::string_view vector);

  // For secrets that the device keeps: whatever was changed in the text, or sealed with another key, doesn't open.
  static std::string Seal(std::string_view plain, std::string_view key);
  static std::optional<std::string> Open(std::string_view sealed, std::string_view key);

  // Whether the owner of the key has signed these bytes (RSA with SHA-1). Signature and public key, in its DER form,
  // are Base64 texts.
  static bool IsSigned(std::string_view bytes, std::string_view signature, std::string_view publicKey);

  // Nobody can guess these.
  static std::string RandomBytes(int count);
  // In the form of Random::Guid, but no seed repeats it.
  static std::string UniqueId();
};
