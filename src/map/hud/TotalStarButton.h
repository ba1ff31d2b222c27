#pragma once

#include "ui/buttons/QivButtonBase.h"
#include "ui/texts/QivText.h"

class QivDialogUI;
class TweenMe;

// The player's stars against a goal that grows by 60 with each block of 20 levels. A tap explains them. Nothing in the
// game calls Show, ShowMap or StartStarCounterUpdate yet.
class TotalStarButton : public QivButtonInteractable {
 public:
  static void Describe(Members<TotalStarButton>& members);

  Ref<TweenMe> tweenMe;
  Ref<QivText> starTxt;
  int totalStars = 0;

  static int GetStarCountForRegion(int level) { return (level - 1) / 20 * 60 + 60; }
  static int TotalLevels();
  // The dialog that tells what stars are, around the line with their count.
  static std::string StarLine(int stars, int goal);
  static Ref<QivDialogUI> Explain(const std::string& line);

  void OnClick() override;
  void Show();
  void Close(Action<> onClosed);
  void ShowMap();
  // The goal runs up to the next one when a new block of levels has begun.
  void StartStarCounterUpdate();

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnStarted() override;
  void OnTotalStarsUpdated() { ShowStars(TotalLevels()); }
  void ShowStars(int goal);
  void StartStarCounterUpdateContinue();
};

// All stars against three for each level that is unlocked.
class TotalStarsCounter : public QivText {
 public:
  static void Describe(Members<TotalStarsCounter>& members);

  int totalStars = 0, totalLevels = 0;

 private:
  void OnStarted() override;
};
