#pragma once

#include "engine/world/Component.h"

// Shows one of its objects by chance, and may stand at another place each time.
class ShowRandomHost : public Component {
 public:
  static void Describe(Members<ShowRandomHost>& members);

  List<Ref<GameObject>> hosts;  // none are the children
  List<Vector3> randomPositions;

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
};
