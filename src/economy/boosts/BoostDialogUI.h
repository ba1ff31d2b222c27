#pragma once

#include "core/QivSingleton.h"
#include "economy/BoostType.h"

class BoostDialogComboPack;
class BuyBoostItemUI;
class Image;
class PlaneTweener;
class QivAudioSource;
class QivEscapeButton;
class QivText;
class Sprite;
class TweenMe;
enum class ReasonLabel;

// What all boost buttons lead to: a boost is chosen for the next level or used in this one, and when the player has
// none, packs of it are sold here. Nothing in the game calls UsePowerUpDirectly yet.
class BoostDialogUI : public QivSingletonSafe<BoostDialogUI> {
 public:
  static void Describe(Members<BoostDialogUI>& members);

  // One picture for each row.
  struct BoostSprite {
    static void Describe(Members<BoostSprite>& members);
    List<Ref<Sprite>> sprites;
  };

  Ref<PlaneTweener> content;
  Ref<QivText> titleText, descriptionText;
  Ref<Image> icon;
  Ref<TweenMe> coins;  // the player's gems, shown beside the dialog
  Ref<QivEscapeButton> qivEscapeButton;
  Ref<QivAudioSource> myAudio;
  Ref<GameObject> videoLanternObj;  // offers a video for the rest of the boost's lantern
  Ref<Image> boostImg, lanternFill;
  Ref<GameObject> RaycastBlocker;  // until the free pack is pointed at
  List<Ref<BuyBoostItemUI>> buyBoostItems;
  Ref<BoostDialogComboPack> inGameBoosterPack;  // only in a level
  List<BoostSprite> boosterSprites;
  // What shows that a boost now works in the level.
  Ref<GameObject> boostPower_Arrow, boostPower_DoubleScore, boostPower_ThreeBubble, boostPower_Splash,
      boostPower_PlusBalls, boostPower_ThunderBubble, boostPower_BigBomb, boostPower_Bomb, boostPower_Freeze,
      boostPower_Parachute, boostPower_SuperBomb, boostPower_Sheild, boostPower_DoubleCollectiable;

  BoostType myBoost = BoostType::None;
  Ref<GameObject> spawnPos;  // the button that was tapped
  float configAdjustFactor = 1;

  void BoostButtonPressed(BoostType boost, Ref<GameObject> pressed);
  void Show(bool showTutorialOverlay);
  void ShowFreeLanternButton();
  void ClosePressed();
  // The level is won: nothing more is sold, and the player's own boosts that still wait for their shot come back.
  void EndWithLevel();
  void BuyBoostPressed(int count, int price);
  int GetCost(BoostType boost) const;
  // The pack that comes for free with a new boost.
  static int GetFreePackSize(BoostType boost);

  // At the start of a level.
  void AwardBoost(BoostType boost, bool showToast);
  void AwardCrownrushBoost(BoostType boost);
  void SpawnPreLevelBoost(BoostType boost);

  // During a level.
  static bool IsGameActive();
  bool CanAwardBoost(BoostType boost) const;
  static std::string GetBlockingReason(BoostType boost);
  void SpawingBubble(BoostType boost);
  void UsePowerUpDirectly(BoostType boost) { SpawingBubble(boost); }
  void ChangeToBoostBubble(BoostType boost);

 protected:
  void OnCreated() override;

 private:
  void Prepare();
  bool UseBeforeLevel(BoostType boost);
  bool UseInLevel(BoostType boost);
  bool LoadOwn(BoostType boost);
  void FillRows();
  void ShowComboPack(bool on);
  Ref<BuyBoostItemUI> FreePack() const;
  void PointAt(const Ref<BuyBoostItemUI>& pack);
  void ShowShop() const;
  void OnClosed();

  bool isPrepared = false;
};
