#pragma once

#include "engine/world/Component.h"
#include "map/world/ThemeCode.h"

class QivButtonInteractable;
class SkeletonView;

// Snow that falls around Christmas.
class ChristmasTime : public Component {
 public:
  static void Describe(Members<ChristmasTime>& members);

  Ref<GameObject> snow;

 private:
  void OnStarted() override;
};

// The player's character celebrates beside gifts, which hold the Christmas pack.
class ChristmasSpecial : public Component {
 public:
  static void Describe(Members<ChristmasSpecial>& members);

  List<Ref<QivButtonInteractable>> giftButtons;
  Ref<SkeletonView> character;

  void BtnEvent_Gift();

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnStarted() override;
  void OnDisabled() override;
  void UpdateCharacter();

  bool initialize = false;  // it is Christmas
};

// Dresses a screen for one season.
class ToggleThemeObject : public Component {
 public:
  static void Describe(Members<ToggleThemeObject>& members);

  struct ThemeObject {
    static void Describe(Members<ThemeObject>& members);
    Ref<GameObject> prefabToGenerate, parent;
  };

  ThemeCode theme = ThemeCode::Regular;
  List<Ref<GameObject>> disableObj;
  List<ThemeObject> objectToGenereate;

  void Set();
  static ThemeCode GetCurrentTheme();

 private:
  void OnCreated() override;
  void OnDestroyed() override;
};
