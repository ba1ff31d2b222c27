#pragma once

#include "ui/buttons/QivButtonBase.h"

class Image;
class QivText;
class Sprite;

// One language of the list, in its own words. A tap switches the game to it and closes the list.
class LanguageButton : public QivButtonInteractable {
 public:
  static void Describe(Members<LanguageButton>& members);

  void Set(const std::string& displayText, const std::string& value, bool isRTLCode, Action<> onClose);
  void SetSelection(bool selected);
  void OnClick() override;

 private:
  void OnEnabled() override;
  bool IsCurrent() const;

  Ref<QivText> displayText, selectedText;
  std::string value;  // the code
  Action<> onClose;
  Ref<Image> btnImage;
  bool isSet = false;
  Ref<Sprite> btnNormalSprite, btnSelectedSprite;
  Ref<GameObject> selectedtBtnText, normalBtnText;
};

// Opens the list.
class LanguageUIButton : public QivButtonInteractable {
 public:
  static void Describe(Members<LanguageUIButton>& members);
  void OnClick() override;
};
