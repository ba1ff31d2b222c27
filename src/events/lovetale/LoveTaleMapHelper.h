#pragma once

#include "engine/world/Component.h"

class Image;
class QivText;

// Above the love tale's map: the time that is left, the lives, and the button that leads to the next level.
class LoveTaleMapHelper : public Component {
 public:
  static void Describe(Members<LoveTaleMapHelper>& members);

  static inline Static<Event<>> onPlayPressed, onPopUpAppear;

  Ref<GameObject> topBar, bottomBar, playButton;
  Ref<QivText> withOutIconTimer;
  List<Ref<Image>> lifeIndecators;
  Color lifeUsedColor;

  void LauchLoveTale();
  void ExitLoveTale();
  void ShowInfoPopup();
  void OnPlayClick() { onPlayPressed->Raise(); }
  void HideHUD();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnInitilization();
  void OnPlayPopUpAppear();
  void OnTimerUpdate(const std::string& timeLeft);
  void OnTimerEnd() { HideHUD(); }
  void ShowBars(bool show);
};
