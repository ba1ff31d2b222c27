/*
 * Fills one popup with either a figure or a boost, then shows it. The entry methods first set the
 * title and text, depending on whether the thing is unlocked, then prepare the figure or the boost
 * item, and end in Show, which switches between the two pictures and starts the panel's motion.
 * The order matters, because the pictures are prepared while they are inactive. Closing cancels
 * the timer and hides the figure only after the panel has closed.
 */
#include "map/arrival/UnlockUI.h"

#include "config/UnlockManager.h"
#include "core/helpers/Extensions.h"
#include "core/helpers/QivExtensions.h"
#include "economy/boosts/BoostItem.h"
#include "engine/animation/Skeleton.h"
#include "engine/animation/SkeletonView.h"
#include "engine/base/Log.h"
#include "engine/world/Tween.h"
#include "map/themes/CharactersUI.h"
#include "text/G2UText.h"
#include "text/TextStrings.h"
#include "ui/audio/BaseManager.h"
#include "ui/lookups/SpineLoader.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(UnlockUI, Component) {
  FIELDS(myTweener, titleText, descriptionText, boostItem, boostItemShadow, spineParentObject, spineAnimation,
         shadowObj, bossScale, minibossScale, minionScale, giantScale, bgAnimalScale, rescuedAnimalScale);
  OPERATIONS(Close);
}

void UnlockUI::OnCreated() {
  QivSingletonSafe::OnCreated();
  // Only the panel is hidden at the start; Show brings it back through the tweener.
  myTweener->gameObject->SetActive(false);
}

// Drops a pending automatic close, which would otherwise still fire on a popup that is already
// off.
void UnlockUI::OnDisabled() { Tween::Cancel(gameObject); }

void UnlockUI::SetTitle(const std::string& title) {
  // Switched off before the text is set, so that the label does not put its own text over this
  // title. Present turns it on again when the label's own text is wanted.
  titleText->autoSetText = false;
  titleText->Set(title);
}

// Tells whether the kind is unlocked. Then the title says so and the text has its name; else the title has the name and
// the text the level.
template <class T>
bool UnlockUI::Present(T kind, const Dictionary<T, int>& unlockLevels) {
  const int* level = unlockLevels.Find(kind);
  const std::string name = Extensions::GetName(kind);
  // A kind without an entry in the map counts as unlocked from the start. This also makes the use
  // of the level further down valid, since a null pointer never gets past this branch.
  if (!level || UnlockManager::Instance()->IsUnlocked(kind)) {
    titleText->autoSetText = true;
    titleText->Refresh();
    descriptionText->Set(name);
    return true;
  }
  SetTitle(name);
  descriptionText->Set(TextStrings::GetFmt(Localization::ID_MEET_AT_LEVEL, *level));
  return false;
}

void UnlockUI::UnlockAnimal(Animals animal, bool autoHide) {
  const bool isUnlocked = Present(animal, UnlockManager::Instance()->animalUnlockMap);
  // The figure gets no skeleton data here, so SetSpineObject starts no animation for it.
  SetSpineObject(Vector3::One() * bgAnimalScale, nullptr, true);
  Show({}, QivPivot::None, false, autoHide, isUnlocked);
}

void UnlockUI::UnlockBabyBirdTheme(RescueBirdTheme bird, bool autoHide) {
  const bool isUnlocked = Present(bird, UnlockManager::Instance()->babyBirdThemeUnlockMap);
  SetSpineObject(Vector3::One() * rescuedAnimalScale, nullptr, true);
  Show({}, QivPivot::None, false, autoHide, isUnlocked);
}

void UnlockUI::UnlockDragonTheme(EnemyTheme enemy, bool autoHide) {
  const bool isUnlocked = Present(enemy, UnlockManager::Instance()->dragonThemeUnlockMap);
  ShowEnemy(enemy, 1);
  Log::Message("Spine :::" + (spineAnimation->data ? spineAnimation->data->name : ""));
  Show({}, QivPivot::None, false, autoHide, isUnlocked);
}

// It looks the other way than one that is new.
void UnlockUI::ShowDragonMeet(EnemyTheme enemy, const std::string& title, const std::string& description) {
  SetTitle(title);
  descriptionText->Set(description);
  ShowEnemy(enemy, -1);
  Show({}, QivPivot::None, false, false, false);
}

void UnlockUI::ShowEnemy(EnemyTheme enemy, float direction) {
  // Kinds that are not named here share the minion's scale. With the default values a giant gets
  // 35 and a minion 90.
  const float scale = enemy == EnemyTheme::MiniBoss ? minibossScale
                      : enemy == EnemyTheme::Boss   ? bossScale
                      : enemy == EnemyTheme::Giant  ? giantScale
                                                    : minionScale;
  const Ref<SkeletonData> data =
      SpineLoader::HasInstance() ? SpineLoader::Instance()->GetSkeletonData(enemy) : Ref<SkeletonData>();
  // Set before SetSpineObject, which initializes the figure and so has to find the right skin.
  spineAnimation->startSkin = enemy == EnemyTheme::Giant ? "Giant1" : "default";
  // A negative width mirrors the figure: with direction -1 a giant gets the scale (-35, 35, 0).
  SetSpineObject({direction * scale, scale, 0}, data, false);
}

void UnlockUI::UnlockBoost(BoostType boost, QivPivot pivot, bool autoHide) {
  const auto unlocks = UnlockManager::Instance();
  SetTitle(Extensions::GetName(boost));
  boostItem->gameObject->SetActive(false);  // it takes its picture when it appears
  boostItem->me = boost;
  const int* level = unlocks->boostUnlockMap.Find(boost);
  const bool isUnlocked = !level || unlocks->IsUnlocked(boost);
  // The level is read only if the boost is locked, and a locked boost has an entry, because a
  // missing one already counts as unlocked.
  descriptionText->Set(isUnlocked ? Extensions::GetDescription(boost)
                                  : TextStrings::GetFmt(Localization::ID_MEET_AT_LEVEL, *level));
  Show({}, pivot, true, autoHide, isUnlocked);
}

void UnlockUI::Show(const Action<>& onShow, QivPivot pivot, bool isBoost, bool autoHide, bool playUnlockClip) {
  boostItem->gameObject->SetActive(isBoost);
  boostItemShadow->SetActive(isBoost);
  spineParentObject->SetActive(!isBoost);
  gameObject->SetActive(true);
  // None leaves the pivot as it is, which may be the one that an earlier boost set.
  if (pivot != QivPivot::None) gameObject->SetPivot(QivExtensions::ToVector2(pivot));
  // The lambda holds its own reference and tests it, since the popup may be gone by the time the
  // panel has opened.
  myTweener->Show([self = Ref<UnlockUI>(this), onShow] {
    if (self) onShow();
  });
  // The timer hangs on gameObject, so Close and OnDisabled can cancel it by that object.
  if (autoHide) Tween::Call(MAX_LIFE, {this, &UnlockUI::Close}, gameObject).RealTime();
  if (playUnlockClip) BaseManager::PlayClip(&BaseManager::SFXUI::newItemUnlock);
}

void UnlockUI::SetSpineObject(Vector3 scale, const Ref<SkeletonData>& data, bool showShadow) {
  // The figure is off while scale, data and skin change, so no half-prepared state is seen. It is
  // switched on last, and Show may still turn it off for a boost.
  spineParentObject->SetActive(false);
  shadowObj->SetActive(showShadow);
  spineAnimation->gameObject->SetLocalScale(scale);
  spineAnimation->data = data;
  spineAnimation->Initialize(true);
  if (data) spineAnimation->Play("Idle", true);
  spineParentObject->SetActive(true);
}

void UnlockUI::Close() {
  // Closing by hand must also stop the timer, or it would call Close a second time.
  Tween::Cancel(gameObject);
  if (CharactersUI::HasInstance()) CharactersUI::Instance()->CloseAll();
  // The figure stays visible while the panel closes. The lambda captures the figure itself and so
  // does not depend on this popup.
  myTweener->Close([figure = spineParentObject] { figure->SetActive(false); });
}
