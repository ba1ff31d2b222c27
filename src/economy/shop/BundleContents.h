#pragma once

#include "engine/world/Component.h"

class QivText;

// Beside a product of the shop: how many boosts are in it.
class BundleContents : public Component {
 public:
  static void Describe(Members<BundleContents>& members);

  Ref<QivText> bomb, colorful, fireball, snake;

 private:
  void OnEnabled() override;
};
