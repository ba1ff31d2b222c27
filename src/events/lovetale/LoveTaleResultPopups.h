#pragma once

#include "events/lovetale/LoveTalePopup.h"

class Image;
class QivText;

// After a level of the love tale, with the lives that are left. Every button leads back to its map.
class LoveTaleResultPopup : public LoveTalePopup {
 public:
  static void Describe(Members<LoveTaleResultPopup>& members);

  List<Ref<Image>> lifeIndecators;
  List<Ref<GameObject>> crossSigns;
  Color lifeUsedColor;

  void OnNextPressed();
  void OnClosePressed() { OnNextPressed(); }

 protected:
  void OnEnabled() override;
};

class LoveTaleWinPopup : public LoveTaleResultPopup {
 public:
  static void Describe(Members<LoveTaleWinPopup>& members);

  Ref<QivText> levelText;

 private:
  void OnEnabled() override;
};

class LoveTaleLossPopup : public LoveTaleResultPopup {
 public:
  static void Describe(Members<LoveTaleLossPopup>& members);

  void OnRestartPressed() { OnNextPressed(); }
};
