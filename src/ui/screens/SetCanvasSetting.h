#pragma once

#include "engine/world/Scenes.h"

class Canvas;

// Gives its canvas a camera and lets it keep its width on phones and its height on tablets.
class SetCanvasSetting : public Component {
 public:
  static void Describe(Members<SetCanvasSetting>& members);

  // Templates carry these; nothing follows from them.
  bool enablePixelPerfect = true;
  bool changeRefResolution = true;
  int renderMode = 1;

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDestroyed() override;
  void OnSceneLoaded(const Scenes::LoadNotice&) { CheckCamera(); }
  void CheckCamera();

  Ref<Canvas> c;
};
