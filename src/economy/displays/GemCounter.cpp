/*
 * Keeps a text in step with ItemManager::Gems. The balance is shown at once on creation and start,
 * while later changes arrive as events and are counted through from the number on screen.
 */
#include "economy/displays/GemCounter.h"

#include "economy/ItemManager.h"
#include "engine/world/Tween.h"

COMPONENT(GemCounter, QivText) {}

void GemCounter::OnCreated() {
  QivText::OnCreated();
  ItemManager::GemsChanged->AddOnce(this, &GemCounter::GemsChanged);
  ShowNumber(ItemManager::Gems);
}

void GemCounter::OnStarted() { ShowNumber(ItemManager::Gems); }

void GemCounter::OnDestroyed() {
  QivText::OnDestroyed();
  ItemManager::GemsChanged->Remove(this, &GemCounter::GemsChanged);
}

void GemCounter::GemsChanged() {
  if (origValue != ItemManager::Gems) RefreshCounter();
}

void GemCounter::RefreshCounter() {
  Tween::Cancel(gameObject);
  // The difference is taken in double, where two distant int balances cannot overflow.
  const double from = origValue, way = double{0} + ItemManager::Gems - from;
  const auto step = [this, from, way](float share) { ShowNumber(static_cast<int>(from + way * share)); };
  Tween::Value(0, 1, GetTime(origValue, ItemManager::Gems), step, gameObject).RealTime();
}

float GemCounter::GetTime(int oldVal, int newVal) {
  // A rise of 200 takes 2 seconds, one of 30 is held at 0.5 and one of 1000 at 3. A fall gives a
  // negative quotient, so it takes 0.5.
  return std::clamp((static_cast<float>(newVal) - static_cast<float>(oldVal)) / 100, 0.5f, 3.0f);
}

void GemCounter::ShowNumber(int gems) {
  origValue = gems;
  Set(std::to_string(gems));
}
