/*
 * Switches seasonal objects on and off by what SeasonalPackManager says. The snow asks once at its
 * start, and the gift scene asks once on creation and keeps the answer for its later steps.
 * ToggleThemeObject asks on creation and again whenever onThemeChange is raised.
 */
#include "map/world/SeasonDecorations.h"

#include "characters/AnimName.h"
#include "characters/themes/BubbleThemeManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "economy/shop/SeasonalPackManager.h"
#include "engine/animation/SkeletonView.h"
#include "monetization/store/BuyDialog.h"
#include "monetization/store/ProductIds.h"
#include "ui/buttons/QivButtonBase.h"
#include "ui/lookups/SpineLoader.h"

COMPONENT(ChristmasTime, Component) { FIELDS(snow); }

void ChristmasTime::OnStarted() {
  if (!SeasonalPackManager::IsChristmas()) return gameObject->Destroy();
  snow->SetActive(true);
}

// --- the gifts

COMPONENT(ChristmasSpecial, Component) { FIELDS(giftButtons, character); }

void ChristmasSpecial::OnCreated() {
  // OnEnabled and OnStarted rely on this answer, so it must be known before they run.
  initialize = SeasonalPackManager::IsChristmas();
  if (!initialize) gameObject->SetActive(false);
}

void ChristmasSpecial::OnEnabled() {
  if (initialize) BubbleThemeManager::ThemeChanged->AddOnce(this, &ChristmasSpecial::UpdateCharacter);
}

void ChristmasSpecial::OnDisabled() {
  BubbleThemeManager::ThemeChanged->Remove(this, &ChristmasSpecial::UpdateCharacter);
}

void ChristmasSpecial::OnStarted() {
  if (!initialize) return;
  for (const auto& gift : giftButtons) gift->AddOnClick({this, &ChristmasSpecial::BtnEvent_Gift});
  UpdateCharacter();
}

void ChristmasSpecial::UpdateCharacter() {
  if (!character) return;
  CharacterTheme theme = BubbleThemeManager::Instance()->charTheme;
  if (theme == CharacterTheme::Random) {
    // Random has to become a definite character before its skeleton is looked up. The draw is made
    // at each update, so the character may change.
    theme = QivRandom::pickRandom(CharacterTheme::PlrCharacter_1, CharacterTheme::PlrCharacter_2);
  }
  character->data = SpineLoader::Instance()->GetSkeletonData(theme);
  // Comes after the new data and before Play, so that the cheer runs on the new skeleton.
  character->Initialize(true);
  using Moves = AnimName::PlayerAnimation;
  List<const char*> cheers = {Moves::Entry, Moves::Happy_Rescued};
  // Shuffling and then taking the first picks one of the two cheers.
  QivExtensions::Shuffle(cheers);  // takes no chance from the level
  character->Play(cheers[0], true);
}

void ChristmasSpecial::BtnEvent_Gift() {
  BuyDialog::Instance()->BuyItem(ProductIds::CHRISTMAS_PACK, {.source = "MapAdPopup"});
}

// --- any season

COMPONENT(ToggleThemeObject, Component) { FIELDS(theme, disableObj, objectToGenereate); }

void ToggleThemeObject::ThemeObject::Describe(Members<ThemeObject>& members) {
  members("prefabToGenerate", &ThemeObject::prefabToGenerate);
  members("parent", &ThemeObject::parent);
}

void ToggleThemeObject::OnCreated() {
  Set();
  SeasonalPackManager::onThemeChange->AddOnce(this, &ToggleThemeObject::Set);
}

void ToggleThemeObject::OnDestroyed() { SeasonalPackManager::onThemeChange->Remove(this, &ToggleThemeObject::Set); }

ThemeCode ToggleThemeObject::GetCurrentTheme() {
  if (SeasonalPackManager::IsChristmas()) return ThemeCode::Christmas;
  return SeasonalPackManager::IsValentine() ? ThemeCode::Valentines : ThemeCode::Regular;
}

void ToggleThemeObject::Set() {
  const auto isComplete = [](const ThemeObject& entry) { return entry.prefabToGenerate && entry.parent; };
  // All or nothing: one entry without prefab or parent stops the change before anything is hidden.
  // An empty list passes, so an object may also serve only to hide others.
  if (theme != GetCurrentTheme() || !std::ranges::all_of(objectToGenereate, isComplete)) return;
  for (const auto& object : disableObj) {
    if (object) object->SetActive(false);
  }
  for (const ThemeObject& entry : objectToGenereate) {
    GameObject::Copy(*entry.prefabToGenerate, entry.parent.Get())->SetActive(true);
  }
}
