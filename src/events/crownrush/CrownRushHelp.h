#pragma once

#include "engine/world/Component.h"

// Explains the crown rush and shows which crown the player has. Crowns count from the first time that he plays on from
// here.
class CrownRushHelp : public Component {
 public:
  static void Describe(Members<CrownRushHelp>& members);

  List<Ref<GameObject>> activateObject, deactivateObject;  // each crown when it is held, and when not

  void SetTier(int level);  // below 0 for no crown
  void OpenPlayPopUp();

 private:
  void OnEnabled() override;
};
