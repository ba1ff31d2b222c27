#pragma once

#include "engine/world/Component.h"

class Material;

// Greys out a whole panel for as long as it is locked.
class GrayoutExt : public Component {
 public:
  static void Describe(Members<GrayoutExt>& members);

  struct TextMaterialProperties {
    Ref<Material> mat;
    Color colour;
  };

  Ref<Material> lockMat;
  Ref<Material> textLockMat;

  void SetLocked();
  void SetUnLocked();
  bool IsSet() const { return isSet; }

 private:
  void SetImages(const Ref<Material>& material, float ownAlpha);

  bool isSet = false;
  List<TextMaterialProperties> textMat;  // of all texts, as they were
};
