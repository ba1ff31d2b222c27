#pragma once

#include "ui/texts/QivText.h"

// The player's gems. A change runs up to the new balance.
class GemCounter : public QivText {
 public:
  static void Describe(Members<GemCounter>& members);

  int origValue = 0;  // what is showing

  void GemsChanged();
  void RefreshCounter();
  // Seconds of the way from one balance to another.
  static float GetTime(int oldVal, int newVal);

 protected:
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  void ShowNumber(int gems);
};
