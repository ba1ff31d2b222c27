#pragma once

#include "ui/texts/QivText.h"

// Shows a row of the text table in the language of the game. For a text of your own switch autoSetText off, or the next
// change of language takes it away.
class G2UText : public QivText {
 public:
  static void Describe(Members<G2UText>& members);

  bool autoSetText = true;
  std::string rowId;
  std::string prepend, append;

 protected:
  void ApplyLanguage() override;
};
