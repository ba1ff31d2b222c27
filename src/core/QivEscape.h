#pragma once

#include "core/QivSingleton.h"

// Something that the back key closes.
class IEscape {
 public:
  virtual ~IEscape() = default;
  virtual void Escaped() = 0;
};

// Gives the back key to the handler that was added last, at most once every 0.6 s. It reaches none behind a Blocker or
// behind the popup in front. Nothing in the game calls Disable yet.
class QivEscape : public QivSingleton<QivEscape> {
 public:
  void Add(const Ref<IEscape>& handler) { escapeList.push_back(handler); }
  void Remove(const Ref<IEscape>& handler) { escapeList.Remove(handler); }

  // Until Enable is called, for 10 s at most.
  void Disable();
  void Enable();
  // Ignores the key for the next 0.6 s.
  void RegisterEscape();
  bool IsEscape();

 private:
  void OnEnabled() override { RegisterEscape(); }
  void OnFrame() override;

  static constexpr float MAX_DISABLE_TIME = 10.0f;
  static constexpr float minEscapeGap = 0.6f;

  List<Ref<IEscape>> escapeList;
  bool isEnabled = true;
  int enableCall = 0;
  float blockTillTime = 0;
};
