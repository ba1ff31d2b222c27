/*
 * Checks that encrypted texts can be read back, that failures yield the caller's default, and that
 * named locks behave as switches. Encrypting an empty text gives the default without a log line,
 * while a failed decryption logs one.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "core/QivLock.h"
#include "core/storage/QivCrypter.h"
#include "engine/base/Crypto.h"
#include "engine/base/Log.h"

namespace {

TEST(CrypterTest, TextsComeBackAndFailuresGiveTheDefault) {
  Driver game;
  for (const std::string text : {"a", "fifteen bytes..", "sixteen bytes...", "Grüße 🍓 ﺍﺏ"}) {
    const std::string sealed = QivCrypter::Encrypt(text, "none");
    // Padding adds 1 to 16 bytes: 15 bytes become 16, but 16 become 32.
    EXPECT_EQ(Crypto::FromBase64(sealed)->size(), (text.size() / 16 + 1) * 16);
    EXPECT_EQ(QivCrypter::Decrypt(sealed, "none"), text);
  }
  Log::Clear();
  EXPECT_EQ(QivCrypter::Encrypt("", "none"), "none");
  EXPECT_TRUE(Log::Lines().empty());
  // Not Base64, then 3 bytes instead of a whole block, then one whole block that still can't be
  // decrypted.
  for (const std::string broken : {"no base64!", "AAAA", "AAAAAAAAAAAAAAAAAAAAAA=="}) {
    EXPECT_EQ(QivCrypter::Decrypt(broken, "none"), "none") << broken;
    ASSERT_EQ(Log::Lines().size(), 1u);
    EXPECT_TRUE(Log::Lines()[0].text.starts_with("QivCrypter.Decrypt Error : "));
    Log::Clear();
  }
}

TEST(LockTest, TheDefaultHoldsUntilANameIsKnown) {
  Driver game;
  const Ref<QivLock> locks = QivLock::Instance();
  EXPECT_TRUE(locks->IsLocked("map", true));
  EXPECT_TRUE(locks->IsOpen("map", true));
  locks->Lock("map");
  // Locks aren't counted: one Release undoes both.
  locks->Lock("map");
  EXPECT_FALSE(locks->IsOpen("map", true));
  locks->Release("map");
  EXPECT_FALSE(locks->IsLocked("map", true));
}

}  // namespace
