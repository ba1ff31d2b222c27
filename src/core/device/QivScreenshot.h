#pragma once

#include "core/QivSingleton.h"
#include "engine/picture/Picture.h"

// Pictures of the screen for whoever has subscribed. Each is a new texture that belongs to its receiver. Nothing in the
// game takes any yet.
class QivScreenshot : public QivSingleton<QivScreenshot> {
 public:
  Event<Texture*> ScreenshotCompleted;  // by Capture
  Event<Texture*> ScreenCaptured;       // by the other two

  void Capture();
  // With a white border of so many pixels around it.
  void CaptureScreen(int border);
  // Pixels from the lower left corner of the screen.
  void CaptureScreenPixels(Rect screenRect, int border);

 private:
  struct CaptureScreenInfo {
    Rect rect;
    int border;
  };
  Task<> CaptureCoroutine();
  Task<> CapturePixels(CaptureScreenInfo info);
  void OnDestroyed() override;
};
