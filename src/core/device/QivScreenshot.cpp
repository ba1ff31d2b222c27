/*
 * Takes pictures of the screen in tasks that wait for the end of the frame, then hands them over
 * through events. Capture raises ScreenshotCompleted one frame later; the other two share
 * CapturePixels, which adds the border and raises ScreenCaptured.
 */
#include "core/device/QivScreenshot.h"

#include "engine/culture/Culture.h"
#include "engine/picture/Screen.h"

void QivScreenshot::Capture() {
  QivLog::Dbg("Capture is called.");
  StartTask(CaptureCoroutine());
}

void QivScreenshot::CaptureScreen(int border) {
  CaptureScreenPixels({0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())}, border);
}

void QivScreenshot::CaptureScreenPixels(Rect screenRect, int border) {
  QivLog::Dbg(Format("Capturing Screen at: (x:{0:0.00}, y:{1:0.00}, width:{2:0.00}, height:{3:0.00})", screenRect.x,
                     screenRect.y, screenRect.width, screenRect.height));
  StartTask(CapturePixels({screenRect, border}));
}

Task<> QivScreenshot::CaptureCoroutine() {
  QivLog::Dbg("CaptureCoroutine is called.");
  co_await EndOfFrame();
  QivLog::Dbg("CaptureCoroutine screen is getting called.");
  Texture* texture = Screen::Capture();
  co_await NextFrame();
  ScreenshotCompleted.Raise(texture);
  QivLog::Dbg("CaptureCoroutine is finished.");
}

Task<> QivScreenshot::CapturePixels(CaptureScreenInfo info) {
  co_await EndOfFrame();
  Texture* screen = Screen::Capture(info.rect);
  // The border counts on both sides: 100 pixels with a border of 5 become 110.
  const int width = screen->Width() + 2 * info.border;
  const int height = screen->Height() + 2 * info.border;
  // Four bytes a pixel, all 255, make an opaque white ground; the picture is then laid over it,
  // moved in by the border.
  auto* framed = new Texture(width, height, std::vector<uint8_t>(static_cast<size_t>(width * height) * 4, 255));
  framed->SetPixels(info.border, info.border, screen->Width(), screen->Height(), screen->Pixels());
  // Its pixels have been copied, and only the framed texture goes to the receivers.
  screen->DestroyNow();
  ScreenCaptured.Raise(framed);
}

void QivScreenshot::OnDestroyed() {
  ScreenshotCompleted.Clear();
  ScreenCaptured.Clear();
}
