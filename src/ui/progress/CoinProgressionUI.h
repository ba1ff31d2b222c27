#pragma once

#include "engine/world/Component.h"

class PlaneTweener;

// Appears for a moment when bonus coins are collected.
class CoinProgressionUI : public Component {
 public:
  static void Describe(Members<CoinProgressionUI>& members);

  float ActiveTime = 1;
  Ref<PlaneTweener> planeTweener;

  void Show();
  void Close();

 private:
  Task<> CloseLater();
};
