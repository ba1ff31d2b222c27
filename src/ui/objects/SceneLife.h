#pragma once

#include "engine/world/GameObject.h"

// Its object lives on when another scene is loaded.
class DoNotDestroy : public Component {
 public:
  static void Describe(Members<DoNotDestroy>& members);

 private:
  void OnCreated() override { gameObject->SurviveSceneLoads(); }
};
