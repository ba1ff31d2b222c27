#pragma once

#include "core/QivUpdateManager.h"

class Image;
class QivText;
class Sprite;
class UnicodeManualText;

// The player's lives with the time until the next one. It also gives the lives that have come due, so that every screen
// which shows it refills them.
class LifeTimer : public QivUpdater {
 public:
  static void Describe(Members<LifeTimer>& members);
  static constexpr const char* INFINITY_SIGN = "∞";
  // All lives were there when they were last looked at, and nobody has waited for one since.
  static inline Static<bool> isIdle;

  Ref<QivText> lifeCountText;
  Ref<UnicodeManualText> lifeTimerText;
  Ref<Image> heartIcon, infiniteImg;
  Ref<Sprite> normalIcon, infiniteIcon;
  Ref<GameObject> addMoreLife;
  // The effect on the heart makes way for the popup that opens a level.
  Ref<GameObject> palyPopup, effectPos, spwanPos;

  void AddLifesFromTimer();
  // For screens that show the time but no counter.
  static void GiveDueLifes();
  // Whether the player can begin a level.
  static bool HasLife();

 protected:
  void OnCreated() override { SetUpdateConfig(1, true); }
  void QivUpdate() override;

 private:
  void ShowInfinite();
  void ShowCount();
  void PlaceEffect();
};
