/*
 * Runs a showcase of characters, birds, enemies and animals, one tab for each kind, with the tab
 * buttons and tab-bound items around it. Clicking a tab leads through the theme screen's showcase
 * to ShowTab, which stores the tab, restarts the index and tells buttons and items. ShowTab, Next,
 * Prev and SelectClicked end in Show, which clears the marks of the last entry and hands the entry
 * at the index to the Set overload for its kind. Set writes the name, checks the lock and tells
 * CharactersUI what to present.
 */
#include "map/themes/TabManager.h"

#include "characters/themes/BubbleThemeManager.h"
#include "config/UnlockManager.h"
#include "core/helpers/Extensions.h"
#include "engine/records/EnumNames.h"
#include "engine/ui/Image.h"
#include "map/themes/CharactersUI.h"
#include "map/themes/ThemeUI.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

namespace {

constexpr CharacterTheme characterOrder[] = {CharacterTheme::Random, CharacterTheme::PlrCharacter_1,
                                             CharacterTheme::PlrCharacter_2};
constexpr RescueBirdTheme birdOrder[] = {RescueBirdTheme::FlyAway_Bird_Pink,   RescueBirdTheme::Attacking_Bird_First,
                                         RescueBirdTheme::FlyAway_Bird_Blue,   RescueBirdTheme::FlyAway_Bird_Green,
                                         RescueBirdTheme::FlyAway_Bird_Yellow, RescueBirdTheme::Attacking_Bird_Second,
                                         RescueBirdTheme::FlyAway_Bird_Purple, RescueBirdTheme::FlyAway_Bird_Red};
constexpr EnemyTheme enemyOrder[] = {EnemyTheme::Random, EnemyTheme::Minion_First, EnemyTheme::Minion_Second,
                                     EnemyTheme::MiniBoss, EnemyTheme::Boss};
constexpr Animals animalOrder[] = {Animals::AniObsolete3,  Animals::Bg_Creature_2, Animals::AniObsolete4,
                                   Animals::Bg_Creature_1, Animals::AniObsolete1,  Animals::AniObsolete2,
                                   Animals::Bg_Creature_3, Animals::Bg_Creature_4};

// After the last one comes the first.
template <class Kind, int count>
Kind EntryAt(const Kind (&order)[count], int& index) {
  // The index is wrapped in place, so callers may step one past either end: with five enemies, -1
  // becomes 4 and 5 becomes 0. An index below -count would stay negative and read outside the
  // array.
  index = (index + count) % count;
  return order[index];
}

}  // namespace

COMPONENT(TabManager, Component) {
  FIELDS(tabText, nameText, lockDesc, lockedImg, lockObj, selectObj, selectedObj, characterLockedIcon, tabButtons,
         selectedTab);
  OPERATIONS(Show, Next, Prev, SelectClicked, Close);
}

void TabManager::CharacterLockedIcons::Describe(Members<CharacterLockedIcons>& members) {
  members("duvessaYlvie", &CharacterLockedIcons::duvessaYlvie);
  members("princeOsrin", &CharacterLockedIcons::princeOsrin);
}

std::string TabManager::GetName(TabType tab) {
  if (tab == TabType::CHARACTER) return TextStrings::Get(Localization::ID_CHARACTER);
  QivLog::Error("Invalid tab: " + EnumName(tab));
  return "";
}

std::string TabManager::LevelText(int level) {
  return TextStrings::Get(Localization::ID_LEVEL) + " " + std::to_string(level);
}

Ref<Sprite> TabManager::GetSprite(CharacterTheme character) const {
  if (character == CharacterTheme::PlrCharacter_2) return characterLockedIcon.princeOsrin;
  // A character other than these two, Random for one, is logged and gets the first character's
  // sprite.
  if (character != CharacterTheme::PlrCharacter_1)
    QivLog::Error("TabManager: Unlock Character: " + EnumName(character));
  return characterLockedIcon.duvessaYlvie;
}

void TabManager::ShowTab(TabType tab) {
  selectedTab = tab;
  // All tabs share this one index, so a new tab has to start again at its first entry.
  index = 0;
  for (const auto& button : tabButtons) button->TabValueChanged(tab);
  // Items hidden by an earlier tab are inactive, and a search without them could never bring them
  // back.
  for (const auto& item : gameObject->GetAllBelow<TabVisibilityItem>(Search::InactiveToo)) item->TabValueChanged(tab);
  Show();
}

void TabManager::Show() {
  tabText->Set(GetName(TabType::CHARACTER));
  // The Set overloads mostly switch things on, so whatever the previous entry left showing must go
  // first.
  for (const auto& object : {lockObj, selectedObj, selectObj}) object->SetActive(false);
  lockedImg->gameObject->SetActive(false);
  if (selectedTab == TabType::CHARACTER) Set(EntryAt(characterOrder, index));
  if (selectedTab == TabType::BABY_BIRD) Set(EntryAt(birdOrder, index));
  if (selectedTab == TabType::DRAGON) Set(EntryAt(enemyOrder, index));
  if (selectedTab == TabType::ANIMALS) Set(EntryAt(animalOrder, index));
}

void TabManager::Next() {
  index++;
  Show();
}

void TabManager::Prev() {
  index--;
  Show();
}

// Tells whether the kind is locked. One that never comes names no level.
template <class Kind>
bool TabManager::ShowLock(Kind kind, const Dictionary<Kind, int>& unlockLevels) {
  if (UnlockManager::Instance()->IsUnlocked(kind)) return false;
  // A kind without an entry in the map gets DUMMY_LEVEL and is treated like one that holds it: the
  // text is the bare word for level, without a number.
  const int level = unlockLevels.Get(kind, UnlockManager::DUMMY_LEVEL);
  lockObj->SetActive(true);
  lockDesc->Set(level == UnlockManager::DUMMY_LEVEL ? TextStrings::Get(Localization::ID_LEVEL) : LevelText(level));
  return true;
}

void TabManager::Set(CharacterTheme character) {
  nameText->Set(Extensions::GetName(character));
  if (ShowLock(character, UnlockManager::Instance()->characterThemeUnlockMap)) {
    // A locked character is shown as a still sprite, so the figure of the previous entry is
    // closed; a locked enemy, bird or animal is still handed to CharactersUI beside the lock.
    CharactersUI::Instance()->CloseAll();
    lockedImg->sprite = GetSprite(character);
    return lockedImg->gameObject->SetActive(true);
  }
  selectObj->SetActive(true);
  CharactersUI::Instance()->Show(character, false);
}

void TabManager::Set(EnemyTheme enemy) {
  nameText->Set(DragonThemeDisplayItem::GetName(enemy));
  // The enemy in use gets the selected mark and another unlocked one the select button; a locked
  // one gets neither, since Show has switched both off.
  if (!ShowLock(enemy, UnlockManager::Instance()->dragonThemeUnlockMap)) {
    (enemy == BubbleThemeManager::Instance()->dragTheme ? selectedObj : selectObj)->SetActive(true);
  }
  CharactersUI::Instance()->Show(enemy);
}

void TabManager::Set(RescueBirdTheme bird) {
  nameText->Set(Extensions::GetName(bird));
  // The result is not needed: birds cannot be chosen here, so neither the select button nor the
  // selected mark comes on, and the same goes for animals.
  ShowLock(bird, UnlockManager::Instance()->babyBirdThemeUnlockMap);
  CharactersUI::Instance()->Show(bird);
}

// Some animals have no name.
void TabManager::Set(Animals animal) {
  nameText->Set(Extensions::IsSpecific(animal) ? Extensions::GetName(animal) : "");
  ShowLock(animal, UnlockManager::Instance()->animalUnlockMap);
  CharactersUI::Instance()->Show(animal);
}

// EntryAt reads the same index as Show did, so the theme set is the one on display. The final Show
// picks the buttons anew, which lets a chosen enemy swap its select button for the selected mark.
void TabManager::SelectClicked() {
  if (selectedTab == TabType::DRAGON) {
    BubbleThemeManager::Instance()->SetTheme(EntryAt(enemyOrder, index));
  } else if (selectedTab == TabType::CHARACTER) {
    BubbleThemeManager::Instance()->SetTheme(EntryAt(characterOrder, index));
  } else {
    QivLog::Error("Unknown tab: " + EnumName(selectedTab) + " pressing select button");
  }
  Show();
}

void TabManager::Close() { CharactersUI::Instance()->CloseAll(); }

// --- tabs

COMPONENT(TabButton, QivButtonBase) { FIELDS(me, manager, selected, unselected); }

void TabButton::OnClick() {
  QivButtonBase::OnClick();
  manager->showcase->ShowTab(me);
}

void TabButton::TabValueChanged(TabManager::TabType type) {
  if (type == me) gameObject->SetLastSibling();
  gameObject->Get<Image>()->sprite = type == me ? selected : unselected;
  gameObject->SetSize(type == me ? Vector2(200, 150) : Vector2(175, 130));
}

COMPONENT(TabVisibilityItem, Component) { FIELDS(me); }

void TabVisibilityItem::TabValueChanged(TabManager::TabType type) {
  const auto movement = gameObject->Get<TweenMe>();
  // Without a TweenMe the item is switched at once; with one, the tween does the showing and
  // hiding.
  if (!movement) return gameObject->SetActive(IsItMe(type));
  if (IsItMe(type)) {
    movement->Show();
  } else {
    movement->CloseDisable();
  }
}

// --- the panel

COMPONENT(BubbleThemeUI, Component) {
  FIELDS(myTweener);
  OPERATIONS(Show, Close);
}

void BubbleThemeUI::Show() {
  gameObject->SetActive(true);
  myTweener->Show();
}

void BubbleThemeUI::Close() { myTweener->CloseDisable(); }
