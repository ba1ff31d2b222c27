#pragma once

#include <string>

#include "engine/base/Object.h"
#include "engine/culture/DateTime.h"

class QivText;

// The time that an event, a pass or an offer has left, as players read it. It never runs below zero.
namespace Countdown {

enum AtEnd { Zero, Finished };  // "00:00", or the word

std::string Text(TimeSpan left, AtEnd atEnd = Zero);
// A screen calls this when it opens and at each of its ticks. A missing text is left alone.
void Show(const Ref<QivText>& text, TimeSpan left, AtEnd atEnd = Zero);

}  // namespace Countdown
