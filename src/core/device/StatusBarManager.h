#pragma once

#include <optional>

#include "core/QivSingleton.h"

// Stands for the phone's status bar. The game never shows one, so only the timing is left. Nothing in the game calls
// Show, BarStyle, BarAnim or HandleOpenUrl yet.
class StatusBarManager : public QivSingleton<StatusBarManager> {
 public:
  void Init() override;
  void HandleOpenUrl(const std::string& openUrl);
  bool IsLaunchUrlFB(const std::string& url);
  void ShowBar();
  void Show(bool) {}
  void BarStyle(int) {}
  void BarAnim(int) {}

 private:
  static constexpr float SHOW_TIME = 7.0f;
  std::optional<int> tweenId;
};
