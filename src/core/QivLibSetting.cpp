/*
 * Answers which store the game runs for from one shared object, which is fetched on first use and
 * then kept for the later questions.
 */
#include "core/QivLibSetting.h"

#include "engine/app/Platform.h"
#include "engine/assets/Resources.h"

namespace {

constexpr const char* settingAssetName = "QivLibSetting";
Static<Ref<QivLibSetting>> instance;

}  // namespace

DATA_ASSET(QivLibSetting) {
  members("androidPlatform", &QivLibSetting::androidPlatform);
  members("isAmazonUnderground", &QivLibSetting::isAmazonUnderground);
}

QivLibSetting::QivLibSetting()
    : androidPlatform(Platform::Profile().amazonStore ? AndroidPlatform::AMAZON : AndroidPlatform::GOOGLE) {}

Ref<QivLibSetting> QivLibSetting::Instance() {
  if (!*instance) *instance = Resources::Get<QivLibSetting>(settingAssetName);
  // Reached only when the lookup gave nothing, so callers can use the result without a null check.
  if (!*instance) *instance = new QivLibSetting;
  return *instance;
}

bool QivLibSetting::IsAmazonRuntime() { return Platform::IsAndroid() && IsAmazon(); }
