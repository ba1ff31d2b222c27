#pragma once

#include "core/QivSingleton.h"
#include "engine/world/Scenes.h"
#include "ui/buttons/QivButtonBase.h"

class Texture;
enum class ActiveScene;

// Shows the whole game in the colours that the player has chosen, in every scene.
class ColorBlindController : public QivSingletonSafe<ColorBlindController> {
 public:
  static void Describe(Members<ColorBlindController>& members);

  static inline Static<Event<>> _OnColorModeChange;

  bool useMainCamera = true;
  List<Ref<Texture>> colorLutTextures;  // by mode; the first is normal vision and needs none

  void OnColorblindModeChange();

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void OnSceneLoaded(const Scenes::LoadNotice&) { OnColorblindModeChange(); }
  void OnSceneSwitched(ActiveScene) { OnColorblindModeChange(); }  // map and level have cameras of their own
};

// Opens the choice of colours, and shows whether other than the normal ones are chosen.
class ColorBlindButton : public QivButtonInteractable {
 public:
  static void Describe(Members<ColorBlindButton>& members);

  Ref<GameObject> activeObj, inActiveObj;

  void Check();
  void OnClick() override;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
};
