#pragma once

#include "engine/assets/DataAsset.h"

// For which store this build is made. Content may bring a resource of this name; without one the device's profile
// tells. Nothing in the game calls setAndroidPlatform or setAmazonUnderground yet.
class QivLibSetting : public DataAsset {
 public:
  enum class AndroidPlatform { GOOGLE = 0, AMAZON = 1 };

  QivLibSetting();
  static void Describe(Members<QivLibSetting>& members);

  static Ref<QivLibSetting> Instance();
  static AndroidPlatform getAndroidPlatform() { return Instance()->androidPlatform; }
  static void setAndroidPlatform(AndroidPlatform platform) { Instance()->androidPlatform = platform; }
  static void setAmazonUnderground(bool on) { Instance()->isAmazonUnderground = on; }

  static bool IsAmazon() { return getAndroidPlatform() == AndroidPlatform::AMAZON; }
  static bool IsAmazonUnderground() { return IsAmazon() && Instance()->isAmazonUnderground; }
  // The same, while it runs on an Android device.
  static bool IsAmazonRuntime();
  static bool IsAmazonUndergroundRuntime() { return IsAmazonRuntime() && IsAmazonUnderground(); }

 private:
  AndroidPlatform androidPlatform;
  bool isAmazonUnderground = false;
};
