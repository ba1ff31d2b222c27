#pragma once

#include "ui/buttons/QivButtonBase.h"

class Material;
class QivText;

// Leads from the map to the costumes. It looks locked until they are unlocked, and opens all the same.
class ProfileHandler : public QivButtonInteractable {
 public:
  static void Describe(Members<ProfileHandler>& members);

  void OnClick() override;
  void ShowCostumeTutorial();
  // Lets a tester skip the lesson.
  void FastClose();

 private:
  void OnEnabled() override;

  Ref<GameObject> TutorialObj, fastCloseBtn;
  Ref<Material> unlockMaterial, lockMaterial;
};

// The player's level, stars and gems.
class PlayerStatsUI : public Component {
 public:
  static void Describe(Members<PlayerStatsUI>& members);

  void SetupDetails();

 private:
  void OnEnabled() override;
  void OnDisabled() override;

  Ref<QivText> firstPinCount, starCount, coinsCount;
};
