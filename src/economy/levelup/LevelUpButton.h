#pragma once

#include "economy/BoostType.h"
#include "ui/buttons/QivButtonBase.h"

class AnsweringDialog;

// Sells help with a level that is too hard. From then on it sees to it that the shots never run out and that each of
// them is a boost.
class LevelUpButton : public QivButtonInteractable {
 public:
  static void Describe(Members<LevelUpButton>& members);

  List<int> ValidBoosters;  // what may come into the launcher, as bubbles
  std::string levelUpSku;   // keeps its price, however often it is tapped

  void OnClick() override;
  static BoostType GetBoostType(int bubbleId);

 private:
  void OnStarted() override;
  void OnFrame() override;
  void StopLevel();
  void OnDialogClosed(const std::string&);
  void GoOn();
};
