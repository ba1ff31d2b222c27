#pragma once

#include "text/Localization.h"
#include "ui/texts/QivText.h"

// Types its hints out and wipes them again, one after the other.
class AnimateG2UTexts : public QivText {
 public:
  static void Describe(Members<AnimateG2UTexts>& members);

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void ShowText();
  void WaitAndErase();
  void EraseText();
  void Type(const std::string& whole, int toLength, float seconds, void (AnimateG2UTexts::*then)());
  void ShowNext();

  bool startRandomIndex = false;
  List<Localization::rowIds> rowIds;
  int selectedIndex = 0;
};
