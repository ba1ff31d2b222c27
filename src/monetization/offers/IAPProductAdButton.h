#pragma once

#include "map/hud/CancelAutoPlayButton.h"

class Image;
class Material;
class PrefabSpawner;
class QivText;

// Advertises one product on the map: the one that this player is likely to buy, drawn anew at each visit.
class IAPProductAdButton : public CancelAutoPlayButton {
 public:
  static void Describe(Members<IAPProductAdButton>& members);
  IAPProductAdButton() { time = 3; }

  std::string productToShow;
  Ref<Image> img;
  Ref<PrefabSpawner> spawner;  // draws attention to another product than before
  Ref<QivText> remainingTime;  // or a few words to lure with
  Ref<Material> unlockMaterial, lockMaterial;
  Ref<GameObject> footer;

  void Set();
  std::string GetProduct();
  void Show(bool on);
  void SetUI();
  void OnClick() override;

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDestroyed() override;

 private:
  static bool IsLocked();
  void ApplyLock();
  void ShowTagline();
  void OnLanguageChanged();
  Task<> UpdateTime();
};
