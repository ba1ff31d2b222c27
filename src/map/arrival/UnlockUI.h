/*
 * Declares the popup that presents a new or coming thing, as a single instance with a public entry
 * for each sort of thing. Those entries share private helpers for the text and the enemy figure,
 * and all end in Show.
 */
#pragma once

#include "characters/themes/Themes.h"
#include "core/QivSingleton.h"
#include "core/helpers/QivPivot.h"
#include "economy/BoostType.h"

class BoostItem;
class G2UText;
class PlaneTweener;
class QivText;
class SkeletonData;
class SkeletonView;

// Presents an animal, a creature or a boost: as new, or with the level at which it will come.
class UnlockUI : public QivSingletonSafe<UnlockUI> {
 public:
  static void Describe(Members<UnlockUI>& members);

  static constexpr float MAX_LIFE = 10;  // seconds until it closes by itself, when it does

  Ref<PlaneTweener> myTweener;
  Ref<G2UText> titleText;
  Ref<QivText> descriptionText;
  Ref<BoostItem> boostItem;
  Ref<GameObject> boostItemShadow;
  Ref<GameObject> spineParentObject;
  Ref<SkeletonView> spineAnimation;
  Ref<GameObject> shadowObj;
  // Scales are chosen by kind and applied to the figure's object; they differ widely because they
  // multiply the size of the figure used.
  float bossScale = 80, minibossScale = 80, minionScale = 90, giantScale = 35;
  float bgAnimalScale = 65, rescuedAnimalScale = 2.5f;

  void UnlockAnimal(Animals animal, bool autoHide);
  void UnlockBoost(BoostType boost, QivPivot pivot, bool autoHide);
  void UnlockDragonTheme(EnemyTheme enemy, bool autoHide);
  void UnlockBabyBirdTheme(RescueBirdTheme bird, bool autoHide);
  void ShowDragonMeet(EnemyTheme enemy, const std::string& title, const std::string& description);
  // Expects text and picture to be prepared already. With autoHide the popup closes itself after
  // MAX_LIFE.
  void Show(const Action<>& onShow, QivPivot pivot, bool isBoost, bool autoHide, bool playUnlockClip);
  // Leaves the figure active; null data means that no animation is started.
  void SetSpineObject(Vector3 scale, const Ref<SkeletonData>& data, bool showShadow);
  void Close();

 private:
  void OnCreated() override;
  void OnDisabled() override;
  template <class T>
  bool Present(T kind, const Dictionary<T, int>& unlockLevels);
  void ShowEnemy(EnemyTheme enemy, float direction);
  void SetTitle(const std::string& title);
};
