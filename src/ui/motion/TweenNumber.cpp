/*
 * Reads its own text as a number and counts up to it, with a tween that rewrites the text.
 */
#include "ui/motion/TweenNumber.h"

#include <charconv>

#include "engine/world/GameObject.h"
#include "engine/world/Tween.h"

COMPONENT(TweenNumber, QivText) {}

void TweenNumber::OnEnabled() {
  // What it shows half-way is not the number.
  if (Tween::IsRunning(counting)) {
    // The number from the earlier reading is kept and counted again from 0.
    Tween::Cancel(counting);
  } else {
    const std::string shown = Get();
    const auto [end, error] = std::from_chars(shown.data(), shown.data() + shown.size(), number);
    // The whole text has to be a number: "1,200" counts as 0 and stays as it is.
    if (error != std::errc() || end != shown.data() + shown.size()) number = 0;
  }
  if (number <= 0) return;
  const auto show = [this](float share) { Set(std::to_string(static_cast<int>(number * static_cast<double>(share)))); };
  counting = Tween::Value(0, 1, GetTweenTime(number), show, gameObject);
}

// 7000 or less takes 2 seconds, 21000 takes 3, and 28000 or more takes 4.
float TweenNumber::GetTweenTime(int number) { return std::clamp(static_cast<float>(number) / 7000, 2.0f, 4.0f); }
