#pragma once

#include "economy/BoostType.h"
#include "ui/buttons/QivButtonBase.h"

class ContinueUI;
class Image;
class QivText;

// Packs of gems with one kind of boost, sold where a level has become hard.

struct ComboPack {
  std::string productId;
  Ref<Image> boosterIcon;
  Ref<QivText> priceText, coinCount, boosterCount;

  std::string SetIapPrice() const;
  // The boost that is shown is the one that the pack gives.
  void SetComboPack(BoostType boost) const;
  void Buy(const std::string& source) const;
};

// Beside a boost that the player has run out of.
class BoostDialogComboPack : public QivButtonInteractable, public ComboPack {
 public:
  static void Describe(Members<BoostDialogComboPack>& members);

  BoostType boostType{};

  void Refresh() { SetComboPack(boostType); }
  void OnClick() override;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void BillingInited() { Refresh(); }
};

// Beside the offer to go on with a lost level. It also gives the shots for that.
class ContinueDialogComboPack : public Component, public ComboPack {
 public:
  static void Describe(Members<ContinueDialogComboPack>& members);

  Ref<QivText> description;
  Ref<ContinueUI> continueUI;
  static inline Static<BoostType> boostType;  // of the present offer; none until one is drawn

  void Refresh();
  void SetBoosterType(BoostType type);
  static BoostType GenerateRandomBooster();
  void OnClick();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void BillingInited() { Refresh(); }
};
