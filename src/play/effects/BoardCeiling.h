#pragma once

#include "engine/world/Component.h"

class SpriteRenderer;

// The leaves that the board hangs from. They come down with it, so that tall screens show no open sky above it.
class BoardCeiling : public Component {
 public:
  static void Describe(Members<BoardCeiling>& members);

  Ref<SpriteRenderer> leaves;

 private:
  void OnLateFrame() override;
};
