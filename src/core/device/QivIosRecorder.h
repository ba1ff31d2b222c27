#pragma once

#include "core/QivSingleton.h"

// The screen can't be recorded on this platform: every question is answered with no. Nothing in the game starts a
// recording yet.
class QivIosRecorder : public QivSingleton<QivIosRecorder> {
 public:
  bool IsRecording() const { return false; }
  bool ShouldRecord() const { return false; }
  bool HasRecording() const { return false; }
  bool CanRecord() const { return false; }
  void StartRec() {}
  void StopRec() {}
  void ShareRec() {}

  void RefreshPause() override { Init(); }
};
