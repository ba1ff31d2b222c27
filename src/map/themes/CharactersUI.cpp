/*
 * Shows one figure of the showcase at a time. CharactersUI collects the display items below it,
 * hides them, and on Show switches on the one whose kind matches. An item's OnEnabled then hides
 * it again if it is locked, or prepares its skeleton or animation. For the random choice
 * RandomCharacterThemeDisplay borrows the character items and switches between them on a timer.
 */
#include "map/themes/CharactersUI.h"

#include "characters/themes/Scenery.h"
#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "core/helpers/Extensions.h"
#include "core/helpers/QivRandom.h"
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonView.h"
#include "engine/assets/Resources.h"
#include "engine/records/EnumNames.h"
#include "engine/world/Time.h"
#include "ui/lookups/SpineLoader.h"
#include "ui/panels/TweenMeNonUI.h"

namespace {

// Tells whether the figure stays.
template <class Item>
bool HideIfLocked(Item& figure) {
  // A test build shows everything; otherwise a locked figure stays if it isn't marked
  // unlockedOnly.
  const bool stays = AppConfig::TEST || !figure.unlockedOnly || UnlockManager::Instance()->IsUnlocked(figure.me);
  if (!stays) figure.gameObject->SetActive(false);
  return stays;
}

Ref<SkeletonView> FindOrMakeFigure(GameObject* holder, const std::string& resource) {
  // Looks among inactive children too, so a figure made earlier is reused and not made twice.
  if (const auto there = holder->GetBelow<SkeletonView>(Search::InactiveToo)) return there;
  return GameObject::Copy(*Resources::Get<GameObject>(resource), holder)->GetBelow<SkeletonView>(Search::InactiveToo);
}

}  // namespace

// --- characters

COMPONENT(CharacterThemeDisplayItem, Component) {
  FIELDS(me, unlockedOnly, positionUnlockUI, scaleUnlockUI, positionThemeUI, scaleThemeUI);
}

void CharacterThemeDisplayItem::OnEnabled() {
  // A figure that has just hidden itself loads nothing.
  if (HideIfLocked(*this)) Validate();
}

void CharacterThemeDisplayItem::Validate() { item = FindOrMakeFigure(gameObject, GetPath()); }
std::string CharacterThemeDisplayItem::GetName() const { return Extensions::GetName(me); }
std::string CharacterThemeDisplayItem::GetPath() const { return EnumName(me); }

int CharacterThemeDisplayItem::GetMyUnlockLevel() const {
  return UnlockManager::Instance()->characterThemeUnlockMap.Get(me);
}

void CharacterThemeDisplayItem::SetCharacterPositionAndScale(bool isThemeUI) {
  // May run before the item was ever enabled, as in RandomCharacterThemeDisplay::Refresh, so the
  // skeleton must be made first.
  Validate();
  // Moves the skeleton's parent, not the skeleton's own object.
  item->gameObject->Parent()->SetLocalPosition(isThemeUI ? positionThemeUI : positionUnlockUI);
  item->gameObject->Parent()->SetLocalScale(isThemeUI ? scaleThemeUI : scaleUnlockUI);
}

void CharacterThemeDisplayItem::Show(bool isThemeUI) {
  SetCharacterPositionAndScale(isThemeUI);
  gameObject->Get<TweenMeNonUI>()->Show();
}

// --- enemies

COMPONENT(DragonThemeDisplayItem, Component) { FIELDS(me, unlockedOnly, lockOnlyObj); }

void DragonThemeDisplayItem::OnEnabled() {
  if (HideIfLocked(*this)) Validate();
  // Runs even when the enemy has hidden itself, unlike for birds, which return first.
  if (lockOnlyObj) lockOnlyObj->SetActive(!UnlockManager::Instance()->IsUnlocked(me));
}

void DragonThemeDisplayItem::Validate() { item = FindOrMakeFigure(gameObject, GetPath()); }
std::string DragonThemeDisplayItem::GetPath() const { return "CharacterUI/Enemies/" + EnumName(me); }

// The giant can't be chosen.
std::string DragonThemeDisplayItem::GetName(EnemyTheme enemy) {
  return enemy == EnemyTheme::Giant ? "" : Extensions::GetName(enemy);
}

// --- birds

COMPONENT(BabyBirdThemeDisplayItem, Component) { FIELDS(me, unlockedOnly, lockOnlyObj, playDisplayAnim); }

void BabyBirdThemeDisplayItem::OnEnabled() {
  if (!HideIfLocked(*this)) return;
  if (lockOnlyObj) lockOnlyObj->SetActive(!UnlockManager::Instance()->IsUnlocked(me));
  if (playDisplayAnim) PlayRandomAnim();
}

void BabyBirdThemeDisplayItem::PlayRandomAnim() {
  constexpr std::array moods = {"Idle", "Happy", "Sad", "Fly_Down"};
  gameObject->Get<Animator>()->Play(QivRandom::pickRandom(moods));
  // Calls itself again after 3 to 10 seconds, for as long as the bird is enabled; OnDisabled
  // cancels the pending call.
  CallLater(this, &BabyBirdThemeDisplayItem::PlayRandomAnim, Random::Range(3.0f, 10.0f));
}

// --- any character

COMPONENT(RandomCharacterThemeDisplay, Component) {}

// Takes just the unlocked figures of real characters, placed as in the theme screen, then starts
// the rotation.
void RandomCharacterThemeDisplay::Refresh(const List<Ref<CharacterThemeDisplayItem>>& figures) {
  displayItems.clear();
  for (const auto& figure : figures) {
    if (!figure || !Extensions::IsSpecific(figure->me) || !UnlockManager::Instance()->IsUnlocked(figure->me)) continue;
    figure->SetCharacterPositionAndScale(true);
    displayItems.push_back(figure);
  }
  Refresh();
}

void RandomCharacterThemeDisplay::Refresh() {
  displayCharacters.clear();
  for (const auto character : {CharacterTheme::PlrCharacter_1, CharacterTheme::PlrCharacter_2}) {
    if (!UnlockManager::Instance()->IsUnlocked(character)) continue;
    SpineLoader::Instance()->GetSkeletonData(character);
    displayCharacters.push_back(character);
  }
  // Far enough back that the first update already passes DELTA_SWITCH: at game time 0 the
  // difference is 3, above 2. With two characters the second one therefore follows at once.
  lastSwitch = -3;
  index = 0;
  gameObject->SetActive(true);
  ShowCurrent();
}

void RandomCharacterThemeDisplay::QivUpdate() {
  if (Time::Game() - lastSwitch > DELTA_SWITCH) Toggle();
}

void RandomCharacterThemeDisplay::Toggle() {
  // One character needs no turns, and with none the remainder below would divide by zero.
  if (displayCharacters.Count() < 2) return;
  lastSwitch = Time::Game();
  index = (index + 1) % displayCharacters.Count();
  ShowCurrent();
}

void RandomCharacterThemeDisplay::ShowCurrent() {
  // The index counts characters, not figures, so figures are matched by kind.
  for (const auto& figure : displayItems) figure->gameObject->SetActive(figure->me == displayCharacters[index]);
}

void RandomCharacterThemeDisplay::OnDisabled() {
  QivUpdater::OnDisabled();
  // The figures come from outside and aren't switched off along with this object. The null test
  // covers those already destroyed.
  for (const auto& figure : displayItems) {
    if (figure) figure->gameObject->SetActive(false);
  }
}

// --- all of them

COMPONENT(CharactersUI, Component) { FIELDS(randomCharacter); }

void CharactersUI::OnCreated() {
  QivSingletonSafe::OnCreated();
  characters = gameObject->GetAllBelow<CharacterThemeDisplayItem>(Search::InactiveToo);
  enemies = gameObject->GetAllBelow<DragonThemeDisplayItem>(Search::InactiveToo);
  birds = gameObject->GetAllBelow<BabyBirdThemeDisplayItem>(Search::InactiveToo);
  animals = gameObject->GetAllBelow<AnimalItem>(Search::InactiveToo);
  // Needs the lists above to be filled.
  CloseAll();
}

void CharactersUI::CloseAll() {
  const auto hide = [](const auto& items) {
    for (const auto& item : items) item->gameObject->SetActive(false);
  };
  randomCharacter->gameObject->SetActive(false);
  hide(characters);
  hide(enemies);
  hide(birds);
  hide(animals);
}

template <class Item, class T>
Ref<Item> CharactersUI::ShowOnly(const List<Ref<Item>>& items, T kind) {
  // Comes before the search, so an unknown kind leaves an empty showcase and an error in the log.
  CloseAll();
  for (const Ref<Item>& item : items) {
    if (item->me != kind) continue;
    // The item may switch itself off again in OnEnabled if it is locked, yet it is still returned.
    item->gameObject->SetActive(true);
    return item;
  }
  QivLog::Error("No char found: " + EnumName(kind));
  return nullptr;
}

void CharactersUI::Show(CharacterTheme character, bool isThemeUI) {
  if (character == CharacterTheme::Random) {
    CloseAll();
    // Gets all characters; Refresh picks the ones that can be shown and switches its own object
    // back on.
    randomCharacter->Refresh(characters);
  } else if (const auto figure = ShowOnly(characters, character)) {
    // Follows the activation in ShowOnly, so the figure is placed and animated after it was
    // switched on.
    figure->Show(isThemeUI);
  }
}

void CharactersUI::Show(EnemyTheme enemy) { ShowOnly(enemies, enemy); }
void CharactersUI::Show(RescueBirdTheme bird) { ShowOnly(birds, bird); }
void CharactersUI::Show(Animals animal) { ShowOnly(animals, animal); }
