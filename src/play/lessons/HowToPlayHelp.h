/*
 * Declares the how-to-play page, a singleton, and the button that opens it without a closing
 * action.
 */
#pragma once

#include "core/QivSingleton.h"
#include "ui/buttons/QivButtonBase.h"

class G2UText;
class PlaneTweener;

// One page that tells how the game is played.
class HowToPlayHelp : public QivSingletonSafe<HowToPlayHelp> {
 public:
  static void Describe(Members<HowToPlayHelp>& members);

  Ref<PlaneTweener> myTweener;
  // Replaced by each ShowAction, so it belongs to the latest opening.
  Action<> onClose;
  Ref<GameObject> birdHelp;
  Ref<G2UText> howToPlay;

  void Show() { ShowAction(nullptr); }
  void ShowAction(Action<> onClose);
  void Close();

 private:
  void OnCreated() override;
};

class HowToPlayHelpButton : public QivButtonInteractable {
 public:
  static void Describe(Members<HowToPlayHelpButton>& members);

  void OnClick() override;
};
