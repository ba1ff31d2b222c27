#pragma once

#include "engine/culture/DateTime.h"
#include "engine/world/Component.h"

class QivText;

// A small popup of the flower harvest. It is made anew each time and closes once.
class FlowerHarvestPopup : public Component {
 public:
  static void Describe(Members<FlowerHarvestPopup>& members);

  void Close() { CloseThen({}); }
  void OpenShop();

 protected:
  void CloseThen(const Action<>& then);

 private:
  bool closing = false;
};

class FlowerHarvestStartPopup : public FlowerHarvestPopup {
 public:
  static void Describe(Members<FlowerHarvestStartPopup>& members);

  Ref<QivText> timerText;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnTimerUpdate(TimeSpan left);
};

// After a long absence, with what it has cost.
class FlowerHarvestWelocmeBackPopup : public FlowerHarvestPopup {
 public:
  static void Describe(Members<FlowerHarvestWelocmeBackPopup>& members);

  Ref<QivText> lostCoinTxt;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnEventEnded() { Close(); }
};

class FlowerHarvestWinPopup : public FlowerHarvestPopup {
 public:
  static void Describe(Members<FlowerHarvestWinPopup>& members);

  void ShowReward();

 private:
  void OnEnabled() override;
};

class FlowerHarvestLosePopup : public FlowerHarvestPopup {
 public:
  static void Describe(Members<FlowerHarvestLosePopup>& members);

 private:
  void OnEnabled() override;
};

// Hands the prize over and goes by itself.
class FlowerHarvestRewardPopup : public FlowerHarvestPopup {
 public:
  static void Describe(Members<FlowerHarvestRewardPopup>& members);

  Ref<QivText> coinText;

 private:
  void OnEnabled() override;
  void Give();
};
