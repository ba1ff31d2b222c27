#pragma once

#include "core/QivSingleton.h"
#include "ui/texts/ScoreTextUI.h"

class WorldText;

// Over the board.
class ScoreText : public RisingText {
 public:
  static void Describe(Members<ScoreText>& members);

  Ref<WorldText> txt;

 private:
  AnyText& Shown() const override;
};

// The scores that pop up over the board, and a large one with some praise for a level's last bubble.
class ScoreTextEffect : public QivSingletonScene<ScoreTextEffect> {
 public:
  static void Describe(Members<ScoreTextEffect>& members);

  Ref<ScoreText> megaScoreTxt;
  Ref<ScoreText> scoreTextPrefab;
  int initialPrefabCount = 0;
  List<Ref<ScoreText>> textInstances;

  Ref<ScoreText> GetFreeInstance();

  // Nothing in the game calls this yet.
  void ShowScoreTxt(Vector3 position, int score, bool isLastBubble, int chainCount);

 private:
  void OnStarted() override;
  Ref<ScoreText> GetNewBubbleInstance();
};
