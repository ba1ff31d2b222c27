#pragma once

#include "ui/texts/QivText.h"

// Shows what a player has written: letter for letter and never as tags, and in the direction of its own script rather
// than that of the reader's language. A text that begins in an upper corner takes the one where its script begins.
class PlayerText : public QivText {
 public:
  static void Describe(Members<PlayerText>& members);

  bool masksWords = true;  // off for what the player is typing himself

  void Show(const std::string& written);
};
