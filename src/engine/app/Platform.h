#pragma once

#include <string>

#include "engine/records/Members.h"

// What the game is told about the device it runs on: a setting of the run, never the machine's own answers.
enum class PlatformKind { Android, Ios, Editor };

struct PlatformProfile {
  static const char* const buildDay;  // of the last commit; CMakeLists.txt writes it

  PlatformKind kind = PlatformKind::Android;
  bool amazonStore = false;
  std::string appVersion = "1.0.0";
  std::string buildNumber = "1";
  std::string buildTime = buildDay;
  std::string operatingSystem = "Android OS 14 / API-34";
  std::string deviceModel = "Blossara One";
  std::string deviceName = "Phone";
  std::string deviceType = "Handheld";
  std::string deviceId;  // when none is given, Platform makes one
  std::string graphics = "OpenGL ES 3.2";
  std::string systemLanguage;  // by English name, such as "French"; from the machine when empty
  int processors = 8;
  int memoryMegabytes = 4096;
  int apiLevel = 34;

  static void Describe(Members<PlatformProfile>& members);
};

class Platform {
 public:
  static PlatformProfile& Profile();
  static bool IsAndroid() { return Profile().kind == PlatformKind::Android; }
  static bool IsIos() { return Profile().kind == PlatformKind::Ios; }
  static bool IsEditor() { return Profile().kind == PlatformKind::Editor; }
  // "Android", "IPhonePlayer" or "Editor", as reports name it.
  static std::string Name();
  static std::string SystemLanguage();
  // One that was made here stays with the player's data, whatever happens to the preferences.
  static std::string DeviceId();

  // Of the game's objects, in bytes, and with the room that is kept free for more.
  struct Memory {
    int64_t allocated, reserved;
  };
  static Memory UsedMemory();
};
