#pragma once

#include "engine/world/Component.h"

// Where the love tale's map ends at the top.
class LoveTaleEndPositionCheckMark : public Component {
 public:
  static void Describe(Members<LoveTaleEndPositionCheckMark>& members);

  Ref<GameObject> endPoint;
};

// Their objects are not for the love tale.
class LoveTaleHider : public Component {
 public:
  static void Describe(Members<LoveTaleHider>& members);

 private:
  void OnEnabled() override;
};
class LoveTaleLevelNumber : public LoveTaleHider {
 public:
  static void Describe(Members<LoveTaleLevelNumber>& members);
};
class LoveTaleRestart : public LoveTaleHider {
 public:
  static void Describe(Members<LoveTaleRestart>& members);
};
