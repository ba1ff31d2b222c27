#pragma once

#include "ui/buttons/QivButtonBase.h"

class Image;
class Sprite;

// One level on the love tale's map. They are played in their order, each once.
class LoveTaleLevel : public QivButtonInteractable {
 public:
  static void Describe(Members<LoveTaleLevel>& members);

  int levelNumber = 0;  // from 1 on
  Ref<Image> bgSprite;
  Ref<GameObject> levelText;  // its number, which only cleared levels show

  void Setup(bool isCleared, const Ref<Sprite>& cleared, const Ref<Sprite>& notPlayed);
  void OnClick() override;
  void CheckAndPlayRequestedLevels();

 private:
  void OnStarted() override;
};
