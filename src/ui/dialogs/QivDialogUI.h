#pragma once

#include "core/helpers/QivPivot.h"
#include "ui/dialogs/AnsweringDialog.h"
#include "ui/panels/TweenMe.h"

class Button;
class Canvas;
class DisableQivEscape;
class Image;
class OverlayButtonController;
class QivDialogButton;
class QivText;
class Sprite;

// A message with any number of buttons. Nothing in the game calls ShowOverlayButton yet.
class QivDialogUI : public AnsweringDialog {
 public:
  static void Describe(Members<QivDialogUI>& members);

  struct Content {
    std::string title, text;
    bool showCloseButton = true;  // without one the back key does nothing
    List<std::string> buttonsText;
    Ref<Sprite> icon = {};  // none leaves the template's
    TweenMe::ShowEffect showEffect = TweenMe::ShowEffect::Scale0to1;
    QivPivot pivot = QivPivot::None;
    bool showSnowFlake = true;  // the veil behind it
  };

  Ref<Canvas> canvas;
  Ref<QivDialogButton> buttonPrefab;
  Ref<QivText> titleTxt, descriptionTxt;
  Ref<Button> closeButton;
  Ref<GameObject> buttonParent;
  Ref<Image> icon;
  Ref<OverlayButtonController> overlayBtnCtrl;
  Ref<DisableQivEscape> disableEscape;

  void Initialize(const Content& content);
  void Close();  // without an answer
  void ShowOverlayButton(Ref<GameObject> position, Action<> onClick, bool reverse = false);

 private:
  void AddButton(const std::string& label);
};
