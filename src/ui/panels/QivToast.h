/*
 * Holds the message queue and the state of the strip that shows it. Callers add messages at any
 * time; the regular update and the timed tweens do the rest.
 */
#pragma once

#include <deque>
#include <optional>

#include "core/QivUpdateManager.h"
#include "engine/world/Scenes.h"

class CanvasGroup;
class QivText;

// Short messages near the bottom of the screen, one after the other. Where one would hide something, it takes another
// place.
class QivToast : public QivSingletonSafe<QivToast>, public IUpdate {
 public:
  static void Describe(Members<QivToast>& members);

  struct ToastMessage {
    std::string message;
    float time;
  };
  static constexpr float APPEAR_TIME = 0.3f;
  static constexpr float SHOW_TIME = 4;

  Ref<QivText> textUI;
  Ref<CanvasGroup> canvasGroup;

  void Show(const std::string& text, float time = SHOW_TIME) { ShowQiv(text, time); }
  void ShowQiv(const std::string& text, float time = SHOW_TIME);
  void ShowQiv(const Shared<ToastMessage>& toastMessage);
  // True from the moment a message leaves the queue until Clear, so also during the fades.
  bool IsVisible() const { return isToasting; }

  void QivUpdate() override;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  // A message does not outlive the change of scene that this notice reports.
  void OnSceneLoaded(const Scenes::LoadNotice&) { Clear(); }
  void Appear(const ToastMessage& toast);
  void MakeWay();
  void Clear();

  // Oldest first. The message being shown is no longer in here.
  std::deque<Shared<ToastMessage>> pendingToast;
  bool isToasting = false;
  std::optional<int> updaterId;
};
