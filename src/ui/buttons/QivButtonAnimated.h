#pragma once

#include "ui/buttons/QivButtonBase.h"

class Animator;

// A button that moves when it is happy, and that an arrow can point at.
class QivButtonAnimated : public QivButtonInteractable {
 public:
  static void Describe(Members<QivButtonAnimated>& members);

  enum class Mode { UP, DOWN, NONE };

  Mode mode = Mode::UP;  // where the arrow points
  Ref<GameObject> arrowTemplate;
  bool IsHappyOnEnable = false;

  void ShowHappy();
  void ShowHelp(bool animate);
  void HideHelp();

 protected:
  void OnCreated() override;
  void OnStarted() override;
  void OnEnabled() override;

 private:
  void Animate(const char* trigger);
  void CreateArrow();

  Ref<Animator> anim;
  Ref<GameObject> helpArrow;
};
