#pragma once

#include "ui/texts/QivText.h"

// A player's name where there is little room: cut after a whole word if possible. An Arabic one runs from the right.
class TruncateName : public QivText {
 public:
  static void Describe(Members<TruncateName>& members);

  void SetText(const std::string& name);
  void Refresh();

 private:
  static constexpr int MAX_WIDTH = 8;
  void OnEnabled() override { Refresh(); }
};
