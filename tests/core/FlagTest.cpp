/*
 * Checks that each country in ISO_MAP converts from its three-letter to its two-letter code and
 * has a flag of its own, while unknown or empty codes get the common flag.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "config/GlobalData.h"
#include "core/helpers/QivExtensions.h"
#include "engine/picture/Picture.h"

namespace {

TEST(FlagTest, EveryCountryHasItsFlag) {
  const Driver game;
  const Ref<Sprite> common = QivExtensions::GetFlag("unknown");
  ASSERT_TRUE(common);
  for (const auto& [three, two] : GlobalData::ISO_MAP()) {
    EXPECT_EQ(QivExtensions::GetCountry(three), two);
    EXPECT_NE(QivExtensions::GetFlag(two), common) << two;
  }
  // Three-letter codes work directly too.
  EXPECT_EQ(QivExtensions::GetFlag("USA")->name, "us");
  EXPECT_EQ(QivExtensions::GetFlag("ZZ"), common);
  EXPECT_EQ(QivExtensions::GetFlag(""), common);
  EXPECT_FALSE(QivExtensions::IsFlagPresent("Unknown"));
}

}  // namespace
