#pragma once

#include "characters/themes/Themes.h"
#include "engine/world/Component.h"

// Weather over a scene, one kind at a time.
class EnvironmentEffects : public Component {
 public:
  static void Describe(Members<EnvironmentEffects>& members);

  enum class EffectName { NONE, RAIN, RAIN_STORM, SNOW, SNOW_STORM, AMBER, AURA, BUBBLES };
  struct Effect {
    static void Describe(Members<Effect>& members);
    EffectName name = EffectName::NONE;
    Ref<GameObject> obj;
  };

  List<Effect> effects;

  void ShowEffect(EffectName name);
};

// An animal's picture, hidden while the animal is locked or the player wants none.
class AnimalItem : public Component {
 public:
  static void Describe(Members<AnimalItem>& members);

  Animals me = Animals::None;
  bool unlockedOnly = false;
  bool respectAnimalSetting = true;

  std::string GetName() const;

 private:
  void OnCreated() override;
  void OnEnabled() override;
};

// Shown only to players who want animals.
class AnimalSettingVisibility : public Component {
 public:
  static void Describe(Members<AnimalSettingVisibility>& members);

 private:
  void OnStarted() override;
};
