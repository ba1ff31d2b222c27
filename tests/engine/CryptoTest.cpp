/*
 * Compares digests and ciphers with known results and checks that damaged input is refused.
 * Encrypt and Decrypt share a 32-byte key and a 16-byte vector, while Seal and Open take the key
 * alone. Decrypt throws on broken input, whereas FromBase64 and Open return an empty optional.
 */
#include "engine/base/Crypto.h"

#include <gtest/gtest.h>

namespace {

const std::string key = "0123456789abcdef0123456789abcdef";
const std::string vector = "fedcba9876543210";

TEST(CryptoTest, KnownDigests) {
  EXPECT_EQ(Crypto::Hex(Crypto::Sha256("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  EXPECT_EQ(Crypto::Hex(Crypto::Md5("")), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(Crypto::Hex(Crypto::HmacSha256("Jefe", "what do ya want for nothing?")),
            "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
}

TEST(CryptoTest, Base64KeepsEveryByte) {
  // The zero byte needs its length given, or the string would end before it. Lengths 0 to 3 cover
  // each amount of padding.
  for (const std::string& bytes : {std::string(), std::string("\0", 1), std::string("f\xff"), std::string("foo")}) {
    EXPECT_EQ(Crypto::FromBase64(Crypto::Base64(bytes)), bytes);
  }
  EXPECT_EQ(Crypto::Base64("fo"), "Zm8=");
  for (const char* broken : {"Zm8", "Zm=8", "Z===", "Zm8*", "=Zm8"}) EXPECT_FALSE(Crypto::FromBase64(broken)) << broken;
}

TEST(CryptoTest, EnciphersInPaddedBlocks) {
  for (const size_t length : {1, 15, 16, 17}) {
    const std::string plain(length, 'x');
    const std::string cipher = Crypto::Encrypt(plain, key, vector);
    // A full block gets padding too: 15 bytes become 16, but 16 become 32.
    EXPECT_EQ(cipher.size(), (length / 16 + 1) * 16);
    EXPECT_EQ(Crypto::Decrypt(cipher, key, vector), plain);
  }
  // Made with another program.
  EXPECT_EQ(Crypto::Base64(Crypto::Encrypt("bubble", key, vector)), "hlTjwwkGQZyWoU2IZoUJUQ==");
  EXPECT_THROW(Crypto::Decrypt("short", key, vector), std::runtime_error);
  // The size is right here, but the deciphered block doesn't end in valid padding.
  EXPECT_THROW(Crypto::Decrypt(std::string(16, 'x'), key, vector), std::runtime_error);
  EXPECT_THROW(Crypto::Encrypt("x", "short", vector), std::runtime_error);
}

TEST(CryptoTest, SealedSecretsOpenOnlyUntouched) {
  const std::string sealed = Crypto::Seal("secret", key);
  EXPECT_EQ(Crypto::Open(sealed, key), "secret");
  // Sealing the same text twice gives different results, so sealed texts can't be compared with
  // each other.
  EXPECT_NE(Crypto::Seal("secret", key), sealed);
  EXPECT_FALSE(Crypto::Open(sealed, Crypto::RandomBytes(32)));
  EXPECT_FALSE(Crypto::Open("", key));
  const std::string bytes = *Crypto::FromBase64(sealed);
  // The decoded bytes are changed and encoded again, so the text stays valid Base64 and Open
  // itself has to notice the flipped bit.
  for (const size_t at : {size_t{0}, size_t{20}, bytes.size() - 1}) {
    std::string changed = bytes;
    changed[at] ^= 1;
    EXPECT_FALSE(Crypto::Open(Crypto::Base64(changed), key)) << at;
  }
}

}  // namespace
