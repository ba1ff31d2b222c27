#pragma once

#include "core/QivUpdateManager.h"
#include "core/helpers/QivPivot.h"
#include "ui/buttons/QivButtonBase.h"

class PlaneTweener;
class QivText;

// The player's lives, the time until all are back, and the offer to have them back now for gems.
class BuyLifeUI : public QivUpdater {
 public:
  static void Describe(Members<BuyLifeUI>& members);

  Ref<QivText> title, description, cost, lifeCountFull, lifeCount, timeStatement, timer, fullLifeText;
  Ref<GameObject> refillLives, livesFull, lifeCountInfinite, disableButton;
  Ref<PlaneTweener> tweener;

  int offeredCost = 0;  // in gems

  void Show(QivPivot pivot);
  void Close();
  void CheckLifeStatus();
  int GetCost() const;
  void BuyLife();

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void QivUpdate() override;

 private:
  void ShowFull();
  void ShowOffer();
};
