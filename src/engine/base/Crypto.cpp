#include "engine/base/Crypto.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>
#include <openssl/x509.h>

#include <memory>
#include <stdexcept>

namespace {

constexpr size_t nonceSize = 12;
constexpr size_t tagSize = 16;

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string Digest(const EVP_MD* kind, std::string_view bytes) {
  std::string digest(static_cast<size_t>(EVP_MD_get_size(kind)), '\0');
  EVP_Digest(bytes.data(), bytes.size(), Bytes(digest), nullptr, kind, nullptr);
  return digest;
}

// One run of a cipher over one text.
class Cipher {
 public:
  Cipher(const EVP_CIPHER* kind, bool encrypts, std::string_view key, std::string_view vector)
      : context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free) {
    if (static_cast<int>(key.size()) != EVP_CIPHER_get_key_length(kind))
      throw std::runtime_error("the key has a wrong length");
    if (static_cast<int>(vector.size()) != EVP_CIPHER_get_iv_length(kind)) {
      throw std::runtime_error("the initialisation vector has a wrong length");
    }
    Check(EVP_CipherInit_ex(context.get(), kind, nullptr, Bytes(key), Bytes(vector), encrypts));
  }

  std::string Run(std::string_view text) {
    std::string result(text.size() + EVP_MAX_BLOCK_LENGTH, '\0');
    int written = 0, last = 0;
    Check(EVP_CipherUpdate(context.get(), Bytes(result), &written, Bytes(text), static_cast<int>(text.size())));
    Check(EVP_CipherFinal_ex(context.get(), Bytes(result) + written, &last));
    result.resize(static_cast<size_t>(written + last));
    return result;
  }
  void Tag(int operation, std::string& tag) {
    Check(EVP_CIPHER_CTX_ctrl(context.get(), operation, static_cast<int>(tagSize), tag.data()));
  }

 private:
  static void Check(int result) {
    if (result != 1) throw std::runtime_error("the text cannot be deciphered");
  }
  std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context;
};

}  // namespace

std::string Crypto::Sha256(std::string_view bytes) { return Digest(EVP_sha256(), bytes); }
std::string Crypto::Md5(std::string_view bytes) { return Digest(EVP_md5(), bytes); }

std::string Crypto::HmacSha256(std::string_view key, std::string_view bytes) {
  std::string digest(32, '\0');
  HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), Bytes(bytes), bytes.size(), Bytes(digest), nullptr);
  return digest;
}

std::string Crypto::Hex(std::string_view bytes) {
  std::string text;
  for (const unsigned char byte : bytes) {
    text += "0123456789abcdef"[byte >> 4];
    text += "0123456789abcdef"[byte & 15];
  }
  return text;
}

std::string Crypto::Base64(std::string_view bytes) {
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
  text.resize(static_cast<size_t>(EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size()))));
  return text;
}

std::optional<std::string> Crypto::FromBase64(std::string_view text) {
  const size_t end = std::min(text.find('='), text.size());
  const size_t padding = text.size() - end;
  if (text.size() % 4 != 0 || padding > 2 || text.substr(end).find_first_not_of('=') != std::string_view::npos)
    return std::nullopt;
  std::string bytes(text.size() / 4 * 3, '\0');
  if (EVP_DecodeBlock(Bytes(bytes), Bytes(text), static_cast<int>(text.size())) < 0) return std::nullopt;
  bytes.resize(bytes.size() - padding);
  return bytes;
}

std::string Crypto::Encrypt(std::string_view plain, std::string_view key, std::string_view vector) {
  return Cipher(EVP_aes_256_cbc(), true, key, vector).Run(plain);
}

std::string Crypto::Decrypt(std::string_view cipher, std::string_view key, std::string_view vector) {
  return Cipher(EVP_aes_256_cbc(), false, key, vector).Run(cipher);
}

std::string Crypto::Seal(std::string_view plain, std::string_view key) {
  const std::string nonce = RandomBytes(nonceSize);
  Cipher cipher(EVP_aes_256_gcm(), true, key, nonce);
  const std::string hidden = cipher.Run(plain);
  std::string tag(tagSize, '\0');
  cipher.Tag(EVP_CTRL_AEAD_GET_TAG, tag);
  return Base64(nonce + tag + hidden);
}

std::optional<std::string> Crypto::Open(std::string_view sealed, std::string_view key) {
  const auto bytes = FromBase64(sealed);
  if (!bytes || bytes->size() < nonceSize + tagSize) return std::nullopt;
  try {
    Cipher cipher(EVP_aes_256_gcm(), false, key, std::string_view(*bytes).substr(0, nonceSize));
    std::string tag = bytes->substr(nonceSize, tagSize);
    cipher.Tag(EVP_CTRL_AEAD_SET_TAG, tag);
    return cipher.Run(std::string_view(*bytes).substr(nonceSize + tagSize));
  } catch (std::runtime_error&) {
    return std::nullopt;
  }
}

bool Crypto::IsSigned(std::string_view bytes, std::string_view signature, std::string_view publicKey) {
  const auto key = FromBase64(publicKey), signedDigest = FromBase64(signature);
  if (!key || !signedDigest) return false;
  const unsigned char* der = Bytes(std::string_view(*key));
  const std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> owner(d2i_PUBKEY(nullptr, &der, static_cast<long>(key->size())),
                                                             EVP_PKEY_free);
  const std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> check(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  return owner && EVP_DigestVerifyInit(check.get(), nullptr, EVP_sha1(), nullptr, owner.get()) == 1 &&
         EVP_DigestVerify(check.get(), Bytes(std::string_view(*signedDigest)), signedDigest->size(), Bytes(bytes),
                          bytes.size()) == 1;
}

std::string Crypto::RandomBytes(int count) {
  std::string bytes(static_cast<size_t>(count), '\0');
  if (RAND_bytes(Bytes(bytes), count) != 1) throw std::runtime_error("the system has no safe random numbers");
  return bytes;
}

std::string Crypto::UniqueId() {
  std::string id = Hex(RandomBytes(16));
  for (const size_t place : {8, 13, 18, 23}) id.insert(place, "-");
  return id;
}
