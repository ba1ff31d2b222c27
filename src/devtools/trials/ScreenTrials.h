#pragma once

#include "characters/themes/Scenery.h"
#include "ui/buttons/QivButtonBase.h"

class Animator;
class AnyText;

// For a developer's test scene: each shows or plays one thing that the player would have to wait for.

class TestScreenshot : public Component {
 public:
  static void Describe(Members<TestScreenshot>& members);

  void SharePhoto();

 private:
  void DrawTestersPanel() override;
};

class TestUnlockUI : public Component {
 public:
  static void Describe(Members<TestUnlockUI>& members);

 private:
  void DrawTestersPanel() override;
};

// All animators below it play the chosen state.
class TestAnimations : public Component {
 public:
  static void Describe(Members<TestAnimations>& members);

  enum class AnimationNames { Normal, Walk, Throw, Win, Lose, Death };
  AnimationNames Anim = AnimationNames::Normal;

 private:
  void OnStarted() override;
  void OnFrame() override;

  std::string preAnim;
  List<Ref<Animator>> anims;
};

// Asks for a rating again and again.
class TestDummy : public Component {
 public:
  static void Describe(Members<TestDummy>& members);
  void ShowRate();

 private:
  void OnStarted() override;
};

class TestEnvironmentEffects : public Component {
 public:
  static void Describe(Members<TestEnvironmentEffects>& members);

  EnvironmentEffects::EffectName testBg = EnvironmentEffects::EffectName::RAIN;

 private:
  void OnEnabled() override;
  void OnFrame() override;
};

// Lets all rewards below it fly.
class LTTest : public Component {
 public:
  static void Describe(Members<LTTest>& members);

 private:
  void OnStarted() override;
};

// Offers another product at each tap.
class BuyDialogTest : public QivButtonInteractable {
 public:
  static void Describe(Members<BuyDialogTest>& members);

  std::string itemId = "GemLarge";
  Ref<AnyText> mytext;

  void OnClick() override;

 private:
  void OnFrame() override;
};
