/*
 * Keeps map decorations in step with the season and the chosen character. Seasonal items apply
 * their state when enabled and again on each theme change, with the subclasses deciding in Set
 * what to toggle or spawn. SetCharacterInWorld follows the character theme in the same way, and
 * RandomizeCharacterAnimator runs on its own timer. Listeners and the timer are dropped on
 * disabling.
 */
#include "map/themes/MapDecorations.h"

#include "characters/themes/BubbleThemeManager.h"
#include "core/helpers/QivRandom.h"
#include "economy/shop/SeasonalPackManager.h"
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonView.h"
#include "engine/world/Tween.h"
#include "ui/lookups/PopUpAssetLoader.h"

COMPONENT(SeasonalItems, Component) { FIELDS(themeCode, objectsToEnable); }

ThemeCode SeasonalItems::GetCurrentTheme() {
  if (SeasonalPackManager::IsChristmas()) return ThemeCode::Christmas;
  if (SeasonalPackManager::IsValentine()) return ThemeCode::Valentines;
  return SeasonalPackManager::IsHalloween() ? ThemeCode::Halloween : ThemeCode::Regular;
}

void SeasonalItems::OnEnabled() {
  Set();
  // Set is virtual, so the subclass version runs although the base one is named.
  SeasonalPackManager::onThemeChange->AddOnce(this, &SeasonalItems::Set);
}

void SeasonalItems::OnDisabled() { SeasonalPackManager::onThemeChange->Remove(this, &SeasonalItems::Set); }

COMPONENT(ToggleThemeItems, SeasonalItems) { FIELDS(objectsToDisable); }

void ToggleThemeItems::Set() {
  // The two lists are always opposite: in season the first is on and the second off.
  const bool isSeason = IsThemeActive();
  for (const auto& object : objectsToEnable) object->SetActive(isSeason);
  for (const auto& object : objectsToDisable) object->SetActive(!isSeason);
}

void ThemeSpawnData::Describe(Members<ThemeSpawnData>& members) {
  members("itemName", &ThemeSpawnData::itemName);
  members("parent", &ThemeSpawnData::parent);
}

COMPONENT(SpawnThemeItems, SeasonalItems) { FIELDS(themeSpawnDatas); }

void SpawnThemeItems::Set() {
  const bool isSeason = IsThemeActive();
  // Must come before the loop, as it adds the new objects to the list that the loop switches on.
  if (isSeason) TrySpawnItems();
  for (const auto& object : objectsToEnable) object->SetActive(isSeason);
}

void SpawnThemeItems::TrySpawnItems() {
  // The flag is set on the first try, so an asset that is missing then is skipped and not asked
  // for again.
  if (std::exchange(spawned, true)) return;
  for (const ThemeSpawnData& item : themeSpawnDatas) {
    const auto asset = PopUpAssetLoader::GetThemeAsset(item.itemName, GetCurrentTheme());
    if (asset) objectsToEnable.push_back(GameObject::Copy(*asset, item.parent.Get()));
  }
}

COMPONENT(SetCharacterInWorld, Component) { FIELDS(duvessa, prince); }

void SetCharacterInWorld::OnEnabled() {
  UpdateCharacterIcon();
  BubbleThemeManager::ThemeChanged->AddOnce(this, &SetCharacterInWorld::UpdateCharacterIcon);
}

void SetCharacterInWorld::OnDisabled() {
  BubbleThemeManager::ThemeChanged->Remove(this, &SetCharacterInWorld::UpdateCharacterIcon);
}

void SetCharacterInWorld::UpdateCharacterIcon() {
  duvessa->gameObject->SetActive(false);
  prince->gameObject->SetActive(false);
  // Both figures stay hidden for a tenth of a second before the right one appears.
  Tween::Call(0.1f, {this, &SetCharacterInWorld::SwitchSkin}, gameObject);
}

void SetCharacterInWorld::SwitchSkin() {
  // The theme is read now, not when the change was announced, so the latest choice wins. Every
  // theme but PlrCharacter_1 shows the prince.
  const auto figure = BubbleThemeManager::Instance()->charTheme == CharacterTheme::PlrCharacter_1 ? duvessa : prince;
  figure->gameObject->SetActive(true);
  figure->Initialize(true);
}

COMPONENT(RandomizeCharacterAnimator, Component) { FIELDS(animations); }

void RandomizeCharacterAnimator::OnDisabled() { Tween::Cancel(randomizeTween); }

void RandomizeCharacterAnimator::RandomizeAnim() {
  // Drops a pending call first, so calling this directly restarts the timer and doesn't add a
  // second chain.
  Tween::Cancel(randomizeTween);
  gameObject->Get<Animator>()->Play(QivRandom::pickRandom(animations));
  const Action<> again(this, &RandomizeCharacterAnimator::RandomizeAnim);
  // Real time, so the changes go on when game time is stopped; the next one comes after 2 to 4
  // seconds.
  randomizeTween = Tween::Call(Random::Range(2.0f, 4.0f), again, gameObject).RealTime();
}
