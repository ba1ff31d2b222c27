/*
 * Puts the current character's face, name or pictures on UI objects. The icon and the name refresh
 * when they are enabled and again on ThemeChanged until they are disabled. The blinker and the
 * crying face pick their character just when they are enabled.
 */
#include "characters/cast/CharacterDisplays.h"

#include "characters/cast/CharacterItem.h"
#include "characters/cast/LevelCharacterManager.h"
#include "characters/themes/BubbleThemeManager.h"
#include "core/helpers/Extensions.h"
#include "engine/records/EnumNames.h"
#include "engine/ui/Image.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/texts/QivText.h"

COMPONENT(CharacterThemeIcon, Component) {}

void CharacterThemeIcon::OnEnabled() {
  BubbleThemeManager::ThemeChanged->AddOnce(this, &CharacterThemeIcon::Refresh);
  Refresh();
}

void CharacterThemeIcon::OnDisabled() { BubbleThemeManager::ThemeChanged->Remove(this, &CharacterThemeIcon::Refresh); }

void CharacterThemeIcon::Refresh() {
  gameObject->Get<Image>()->sprite = SpriteLoader::Instance()->UpdateCharacterIcon();
}

COMPONENT(CharacterThemeName, Component) { FIELDS(text); }

void CharacterThemeName::OnEnabled() {
  // A text assigned beforehand is kept; otherwise the one on the same object serves.
  if (!text) text = gameObject->Get<QivText>();
  BubbleThemeManager::ThemeChanged->AddOnce(this, &CharacterThemeName::Refresh);
  Refresh();
}

void CharacterThemeName::OnDisabled() { BubbleThemeManager::ThemeChanged->Remove(this, &CharacterThemeName::Refresh); }

void CharacterThemeName::Refresh() { text->Set(Extensions::GetName(BubbleThemeManager::Instance()->charTheme)); }

COMPONENT(CharacterThemeImageBlinker, ResourceImageBlinker) { FIELDS(me); }

void CharacterThemeImageBlinker::OnEnabled() {
  // Built before the base OnEnabled runs, so that the base already finds this character's folder.
  folderPath = "GameCharacters/" + EnumName(me) + "/Images/Normal/";
  ResourceImageBlinker::OnEnabled();
}

COMPONENT(CharacterCryingFace, Component) {}

void CharacterCryingFace::OnEnabled() {
  // Taken from the level's selection, not from the theme that the icon and the name follow.
  const auto character = LevelCharacterManager::Instance()->selectedCharacter;
  gameObject->Get<Image>()->sprite = SpriteLoader::Instance()->GetCharacterCryingIcon(character->me);
}
