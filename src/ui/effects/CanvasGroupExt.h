#pragma once

#include "engine/base/Lists.h"
#include "engine/world/Component.h"

class CanvasGroup;
class Graphic;
class Material;

// Greys a whole panel out and keeps touches away from it.
class CanvasGroupExt : public Component {
 public:
  static void Describe(Members<CanvasGroupExt>& members);

  Ref<Material> grayoutMat;
  bool textUpdate = true;

  void DisableCanvas(bool enable);

 private:
  void SetGrey(Graphic& graphic, bool grey) const;

  Ref<CanvasGroup> canvasGroup;
  List<Ref<Graphic>> canvasRenderers;  // greyed out last time
};
