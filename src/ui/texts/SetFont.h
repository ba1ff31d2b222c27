/*
 * Ties the purpose of a text, held in fontClass, to fonts given per object, and applies them once
 * at the start; later changes need a call to RefreshFont.
 */
#pragma once

#include "text/UnicodeText.h"

// Gives a plain text the font and colour of its purpose.
class SetFont : public UnicodeText {
 public:
  static void Describe(Members<SetFont>& members);

  enum class FontClass {
    Billing = 0,
    PageTitle = 1,
    PopupCurvedTitle = 2,
    HighlightedText = 3,
    NormalText = 4,
    NormalStylishText = 5,
    ButtonText = 6,
    NumberText = 7
  };

  void RefreshFont();

 private:
  void OnStarted() override { RefreshFont(); }

  FontClass fontClass = FontClass::Billing;
  bool SetThemeColor = false;
  Ref<Font> courgette, handlee, indieflower, comfortaBold, arial;
};
