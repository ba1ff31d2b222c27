#pragma once

#include "ui/buttons/QivButtonBase.h"
#include "ui/texts/QivText.h"

class PrefabSpawner;

// The player's lives as a number, "3" or "3/5".
class LifeCounter : public Component {
 public:
  static void Describe(Members<LifeCounter>& members);

  Ref<QivText> label;          // on the same object
  Ref<PrefabSpawner> spawner;  // of hearts, for lives that are gained
  int currentLife = 0;
  bool showTotal = false;

  void Set();

 private:
  void OnCreated() override;
  void OnEnabled() override { Set(); }
  void OnDestroyed() override;
  void LifeChanged();
};

// Stands where a LifeCounter has nothing to say: while lives are endless.
class EndlessLifeSign : public QivText {
 public:
  static void Describe(Members<EndlessLifeSign>& members);

 private:
  void OnEnabled() override;
};

// How many lives the player can hold.
class MaxLifeCounter : public QivText {
 public:
  static void Describe(Members<MaxLifeCounter>& members);

 private:
  void OnEnabled() override;
};

// On a panel with a life counter of its own, which fades in over the main one: hides that while it is covered.
class LifeHudSwitcher : public Component {
 public:
  static void Describe(Members<LifeHudSwitcher>& members);

  Ref<GameObject> mainLifeHud;

 private:
  void OnLateFrame() override;
  void OnDisabled() override;
};

class LifePurchasedButton : public QivButtonInteractable {
 public:
  static void Describe(Members<LifePurchasedButton>& members);
};
