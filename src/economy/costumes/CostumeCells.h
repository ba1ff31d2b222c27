#pragma once

#include "economy/costumes/CostumeConstants.h"
#include "ui/buttons/QivButtonBase.h"

class Image;
class Material;
class PerkBadge;

// A costume's portrait with its perk, grey and locked until it is owned.
class CostumeTile : public QivButtonInteractable {
 public:
  static void Describe(Members<CostumeTile>& members);

 protected:
  void Show(Costume shown, bool isOwned);

  Costume costume;
  Ref<Image> icon, cardBG;
  Ref<GameObject> tickMark, lockIcon;
  Ref<PerkBadge> perkGift;
  Ref<Material> grayMat;
};

// In the list of the pack. A tap explains its perk.
class CostumeCell : public CostumeTile {
 public:
  static void Describe(Members<CostumeCell>& members);

  void Set(Costume shown, bool isOwned);
  void OnClick() override;
};

// On the selection screen, where it stands for its skin of either character.
class CharacterCell : public CostumeTile {
 public:
  static void Describe(Members<CharacterCell>& members);

  int Index = 0;
  int maxAdCount = 0;  // so many videos unlock it
  bool showOnlyifUnlocked = false;
  bool IsUnlocked = false, IsEquipped = false;
  Event<Ref<CharacterCell>> OnCellClicked;

  void SetupCell(bool selected, bool owned, CharacterTheme character);
  void OnClick() override;

  // The videos that were watched for a costume.
  static int AdCount(Costume costume);
  static void SetAdCount(Costume costume, int count);

 private:
  Ref<GameObject> selectedFrame;
};
