#pragma once

#include "core/QivSingleton.h"
#include "core/storage/QivPlayerPrefs.h"

// The permission to write to the phone's storage. Sharing a photo does without it, so the player is never asked.
class QivPermissionRequester : public QivSingleton<QivPermissionRequester> {
 public:
  static constexpr const char* EXT_PERMISSION_PHONE_SETTING_KEY =
      "QivPermissionRequester.EXT_PERMISSION_PHONE_SETTING_KEY";

  bool HasExtPermission() const { return false; }
  bool CanPromptForExtPermission(bool /*photoShareMode*/) const { return false; }

  void RequestExtPermForPhoto(const Action<>& onCallback) {
    photoShareCallback = onCallback;
    CallbackForPhoto();
  }
  void CallbackForPhoto() const { photoShareCallback(); }

  // Nothing in the game calls these yet.
  bool HasDeclinedExtPermForever() const { return false; }
  bool HasShownOpenAppSettingPrompt() const { return QivPlayerPrefs::GetBool(EXT_PERMISSION_PHONE_SETTING_KEY, false); }

  // Nothing in the game reads these yet.
  static constexpr const char* EXT_PROMPT_TIME_PERF = "EXT_PROMPT_TIME_PERF";
  static constexpr int EXT_PROMPT_GAP_PERF = 168;  // hours
  static constexpr const char* EXT_PERMISSION_REQUESTED_KEY = "QivPermissionRequester.EXT_PERMISSION_REQUESTED_KEY";

 private:
  Action<> photoShareCallback;
};
