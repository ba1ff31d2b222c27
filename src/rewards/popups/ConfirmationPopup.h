/*
 * Splits a confirmation in two: the singleton keeps the actions, while the element holds the texts
 * and passes its button taps back. Call Init before Show, because Init makes the element that Show
 * needs.
 */
#pragma once

#include "core/QivSingleton.h"
#include "text/Localization.h"

class PlaneTweener;
class QivText;

// What the player sees of a confirmation.
class ConfirmationPopupElement : public Component {
 public:
  static void Describe(Members<ConfirmationPopupElement>& members);

  Ref<QivText> headingText, descriptionText;
  Ref<PlaneTweener> tweener;

  void OnAcceptButtonPress();
  void OnDeclineButtonPress();
};

// Asks the player to accept or to decline something.
class ConfirmationPopup : public QivSingleton<ConfirmationPopup> {
 public:
  void Init(Localization::rowIds heading, Localization::rowIds description, const Action<>& accept,
            const Action<>& cancel = {});
  void Show();
  void Close();
  void OnAcceptButtonPress();
  void OnDeclineButtonPress();

 private:
  void CheckIfPopupPresent();

  Action<> acceptAction, cancelAction;
  Ref<ConfirmationPopupElement> element;
};
