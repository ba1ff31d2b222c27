/*
 * Two small development aids: one logs where its object stands when it starts, the other averages
 * the frame rate over an interval and writes it into a text beside it.
 */
#include "devtools/DebugOutput.h"

#include "engine/culture/Culture.h"
#include "engine/picture/Screen.h"
#include "engine/text/Text.h"
#include "engine/world/GameObject.h"
#include "engine/world/Time.h"

COMPONENT(PrintPosition, Component) {}
COMPONENT(FPSDisplay, Component) { FIELDS(updateInterval); }

void PrintPosition::OnStarted() {
  const Vector3 at = gameObject->Position();
  Log::Error(Format("{0} :  Screen[{1}x{2}]: ({3:f2}, {4:f2}, {5:f2})", gameObject->Name(), Screen::Height(),
                    Screen::Width(), at.x, at.y, at.z));
}

void FPSDisplay::OnStarted() {
  uitext = gameObject->Get<AnyText>();
  timeleft = updateInterval;
}

void FPSDisplay::OnFrame() {
  if (Time::Delta() == 0) return;
  timeleft -= Time::Delta();
  // The time scale cancels out of the scaled delta: at scale 0.5 and delta 0.01 this adds 50.
  accum += Time::Scale() / Time::Delta();
  frames++;
  if (timeleft > 0) return;
  uitext->text = Format("{0:f2} FPS", accum / static_cast<float>(frames));
  timeleft = updateInterval;
  accum = 0;
  frames = 0;
}
