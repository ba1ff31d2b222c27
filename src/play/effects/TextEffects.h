#pragma once

#include "engine/culture/DateTime.h"
#include "engine/world/Component.h"

class QivAudioSource;
class QivText;

// The big words of a level: praise for large bursts, encouragement near the end, and the banners when it is over.
class TextEffects : public Component {
 public:
  static void Describe(Members<TextEffects>& members);

  Ref<QivText> comboText, comboCountText, gratificationText;
  DateTime lastCombo;
  Ref<GameObject> winUIEffect, loseUIEffect, comboEffect;
  Ref<QivAudioSource> qivAudioSource;

  void Combo(int counter);
  void ComboContinue();
  void GameOver(const Action<>& onCompletion = nullptr);
  void Win(const Action<>& onCompletion = nullptr);
  void ShowGratifiacation();
  void ShowGratifiacationContinue();

 private:
  void OnDestroyed() override;
  void ShowBanner(const Ref<GameObject>& banner, float seconds, const Action<>& onCompletion);
};
