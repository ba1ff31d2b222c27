#pragma once

#include "ui/texts/QivText.h"

// Counts up from 0 to the number that it shows whenever it is enabled.
class TweenNumber : public QivText {
 public:
  static void Describe(Members<TweenNumber>& members);

 private:
  void OnEnabled() override;
  static float GetTweenTime(int number);

  int number = 0;
  int counting = 0;
};
