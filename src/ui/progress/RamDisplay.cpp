/*
 * Counts down by frame time and, at the end of each interval, writes the allocated and the
 * reserved memory into the text on its own object.
 */
#include "ui/progress/RamDisplay.h"

#include "engine/app/Platform.h"
#include "engine/text/Text.h"
#include "engine/world/Time.h"

COMPONENT(RamDisplay, Component) { FIELDS(updateInterval); }

void RamDisplay::OnStarted() {
  uitext = gameObject->Get<Text>();
  // The first reading therefore comes only after a whole interval.
  timeleft = updateInterval;
}

void RamDisplay::OnFrame() {
  timeleft -= Time::Delta();
  if (timeleft > 0) return;
  timeleft = updateInterval;
  constexpr int64_t BYTES_MB = 1048576;
  const Platform::Memory memory = Platform::UsedMemory();
  uitext->text = std::to_string(memory.allocated / BYTES_MB) + "/" + std::to_string(memory.reserved / BYTES_MB) + " mb";
}
