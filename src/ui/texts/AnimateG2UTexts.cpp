/*
 * Runs through its hints in an endless chain: ShowText types one out, WaitAndErase holds it,
 * EraseText wipes it and ShowNext moves the index on. Each step is started by the end of the one
 * before, and all are tied to gameObject, so the one cancel in OnDisabled breaks the chain.
 */
#include "ui/texts/AnimateG2UTexts.h"

#include "engine/base/Random.h"
#include "engine/base/Utf16.h"
#include "engine/world/Tween.h"
#include "text/TextStrings.h"

COMPONENT(AnimateG2UTexts, QivText) { FIELDS(startRandomIndex); }

void AnimateG2UTexts::OnEnabled() {
  rowIds = {Localization::ID_WHEEL_TAP_ANYWHERE, Localization::ID_WHEEL_TAP_LONGER};
  Set("");
  selectedIndex = startRandomIndex ? Random::Range(0, rowIds.Count()) : 0;
  Tween::Call(0.25f, {this, &AnimateG2UTexts::ShowText}, gameObject);
}

void AnimateG2UTexts::OnDisabled() { Tween::Cancel(gameObject); }

void AnimateG2UTexts::ShowText() {
  const std::string whole = TextStrings::Get(rowIds[static_cast<size_t>(selectedIndex)]);
  const int length = Utf16::Length(whole);
  // A tenth of a second per unit of length, at most 1.5, plus 0.5: length 8 takes 1.3 seconds, 15
  // or more take 2.
  Type(whole, length, std::min(static_cast<float>(length) / 10, 1.5f) + 0.5f, &AnimateG2UTexts::WaitAndErase);
}

void AnimateG2UTexts::WaitAndErase() { Tween::Call(2.5f, {this, &AnimateG2UTexts::EraseText}, gameObject); }

void AnimateG2UTexts::EraseText() { Type(Get(), 0, 0.5f, &AnimateG2UTexts::ShowNext); }

void AnimateG2UTexts::ShowNext() {
  selectedIndex = (selectedIndex + 1) % rowIds.Count();
  ShowText();
}

void AnimateG2UTexts::Type(const std::string& whole, int toLength, float seconds, void (AnimateG2UTexts::*then)()) {
  const auto show = [self = Ref(this), whole](float length) {
    self->Set(Utf16::Cut(whole, 0, static_cast<int>(length)));
  };
  // Counts from the length shown now, so one method both types and wipes.
  Tween::Value(static_cast<float>(Utf16::Length(Get())), static_cast<float>(toLength), seconds, show, gameObject)
      .OnComplete({this, then});
}
