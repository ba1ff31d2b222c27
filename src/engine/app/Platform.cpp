/*
 * Answers questions about the device from one shared profile that callers can change, and fills
 * two gaps in it: the language, read from the environment when the profile names none, and the id,
 * made once and kept in a file. A value in the profile comes before both. The memory figures
 * bypass the profile and come from the C allocator.
 */
#include "engine/app/Platform.h"

#include <malloc.h>

#include <cctype>
#include <cstdlib>

#include "engine/base/Crypto.h"
#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/storage/Files.h"

namespace {

Static<PlatformProfile> profile;

// Languages by the code that the machine's own setting begins with.
constexpr struct {
  const char* code;
  const char* name;
} languages[] = {
    {"zh_TW", "ChineseTraditional"},
    {"zh_HK", "ChineseTraditional"},
    {"zh", "ChineseSimplified"},
    {"ar", "Arabic"},
    {"cs", "Czech"},
    {"da", "Danish"},
    {"de", "German"},
    {"el", "Greek"},
    {"en", "English"},
    {"es", "Spanish"},
    {"fi", "Finnish"},
    {"fr", "French"},
    {"hu", "Hungarian"},
    {"id", "Indonesian"},
    {"it", "Italian"},
    {"ja", "Japanese"},
    {"ko", "Korean"},
    {"nb", "Norwegian"},
    {"nl", "Dutch"},
    {"nn", "Norwegian"},
    {"no", "Norwegian"},
    {"pl", "Polish"},
    {"pt", "Portuguese"},
    {"ro", "Romanian"},
    {"ru", "Russian"},
    {"sv", "Swedish"},
    {"th", "Thai"},
    {"tr", "Turkish"},
    {"uk", "Ukrainian"},
    {"vi", "Vietnamese"},
};

}  // namespace

void PlatformProfile::Describe(Members<PlatformProfile>& members) {
  members("kind", &PlatformProfile::kind);
  members("amazonStore", &PlatformProfile::amazonStore);
  members("appVersion", &PlatformProfile::appVersion);
  members("buildNumber", &PlatformProfile::buildNumber);
  members("buildTime", &PlatformProfile::buildTime);
  members("operatingSystem", &PlatformProfile::operatingSystem);
  members("deviceModel", &PlatformProfile::deviceModel);
  members("deviceName", &PlatformProfile::deviceName);
  members("deviceType", &PlatformProfile::deviceType);
  members("deviceId", &PlatformProfile::deviceId);
  members("graphics", &PlatformProfile::graphics);
  members("systemLanguage", &PlatformProfile::systemLanguage);
  members("processors", &PlatformProfile::processors);
  members("memoryMegabytes", &PlatformProfile::memoryMegabytes);
  members("apiLevel", &PlatformProfile::apiLevel);
}

PlatformProfile& Platform::Profile() { return *profile; }

// The enumerator is called Ios, so this one name can't come from EnumName.
std::string Platform::Name() { return IsIos() ? "IPhonePlayer" : EnumName(Profile().kind); }

std::string Platform::SystemLanguage() {
  if (!Profile().systemLanguage.empty()) return Profile().systemLanguage;
  const char* setting = std::getenv("LANG");
  const std::string machine = setting ? setting : "";
  // "fil_PH" is Filipino, not Finnish.
  const auto speaks = [&](const std::string& code) {
    // When the setting is the code and nothing more, the index equals the length and reads the
    // closing zero, which is no letter.
    return machine.starts_with(code) && !std::isalpha(static_cast<unsigned char>(machine[code.size()]));
  };
  // The first match wins, so the longer codes must stand before "zh". "zh_TW.UTF-8" stops at the
  // first entry, "zh_CN.UTF-8" falls through to ChineseSimplified, and "C" matches none and gives
  // English.
  for (const auto& language : languages) {
    if (speaks(language.code)) return language.name;
  }
  return "English";
}

std::string Platform::DeviceId() {
  std::string& id = Profile().deviceId;
  if (!id.empty()) return id;
  const std::string file = Files::PersistentFolder() + "/device-id";
  try {
    // Written only when there is none yet, then read back, so the first run and later ones take
    // the id from the same place.
    if (!Files::Exists(file)) Files::Write(file, Crypto::UniqueId());
    return id = Files::Read(file);
  } catch (const std::exception& error) {
    Log::Error("The device's id will not be kept: " + std::string(error.what()));
    // Kept in the profile all the same, so later calls in this run get the same id.
    return id = Crypto::UniqueId();
  }
}

Platform::Memory Platform::UsedMemory() {
  const struct mallinfo2 heap = mallinfo2();
  // Large blocks that malloc maps on their own are counted in hblkhd and in neither of the other
  // two, so they are added to both sums.
  return {static_cast<int64_t>(heap.uordblks + heap.hblkhd), static_cast<int64_t>(heap.arena + heap.hblkhd)};
}
