#pragma once

#include "ui/buttons/QivButtonBase.h"

class Image;
class Material;
class RichText;
class Sprite;

// Small behaviours that screens put on their buttons.

// Leads to the store's rating page, and goes once there is nothing left to ask for.
class RateMeButton : public QivButtonInteractable {
 public:
  static void Describe(Members<RateMeButton>& members);

  bool destroyIfRated = true;
  Ref<GameObject> backupObjOnDestroy;  // takes its place
  bool showNativePopup = false;

  void OnClick() override;

 protected:
  void OnCreated() override;
};

// Taps another button as well, at once or a little later.
class DuplicateButton : public QivButtonInteractable {
 public:
  static void Describe(Members<DuplicateButton>& members);

  Ref<QivButtonInteractable> dupButton;
  bool addDelay = false;
  bool timeIndependent = false;
  float delayTime = 0.5f;

  void OnClick() override;

 private:
  void Fire();
};

// One of a row of tabs: it looks pressed for as long as its page is open.
class ButtonBgChanger : public QivButtonBase {
 public:
  static void Describe(Members<ButtonBgChanger>& members);

  Ref<Image> m_Image;
  Ref<RichText> m_text;
  Ref<Sprite> btnActiveSprite, btnInactiveSprite;
  Ref<Material> orangeText, greenText;

  void ShowPressedUI(bool show);
  void IsInteractable(bool interact);
};

// Makes a rarely used screen out of its template at the first tap.
class SpawnResourceUI : public QivButtonInteractable {
 public:
  static void Describe(Members<SpawnResourceUI>& members);

  Ref<GameObject> parent;
  std::string resourcePath;

  void OnClick() override;

 protected:
  void OnDestroyed() override;

 private:
  Ref<GameObject> spawnedObj;
};
