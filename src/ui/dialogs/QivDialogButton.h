#pragma once

#include "ui/buttons/QivButtonBase.h"

class QivText;
class Sprite;

// A dialog's button, which answers with its label. Nothing in the game calls SetBg yet.
class QivDialogButton : public QivButtonInteractable {
 public:
  static void Describe(Members<QivDialogButton>& members);

  Ref<QivText> myText;
  Action<const std::string&> onClick;

  void Set(const std::string& text, Action<const std::string&> onClick);
  void SetBg(const Ref<Sprite>& bg);
  void OnClick() override;

 private:
  std::string label;  // as it was given: what is shown may have its letters joined
};
