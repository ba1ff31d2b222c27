#pragma once

#include "characters/themes/Themes.h"
#include "ui/images/ImageBlinker.h"

class Image;
class QivText;

// The face of the character that plays for the player, on an image.
class CharacterThemeIcon : public Component {
 public:
  static void Describe(Members<CharacterThemeIcon>& members);
  void Refresh();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
};

// Its name, on a text.
class CharacterThemeName : public Component {
 public:
  static void Describe(Members<CharacterThemeName>& members);
  Ref<QivText> text;
  void Refresh();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
};

// A picture of a character that passes its time.
class CharacterThemeImageBlinker : public ResourceImageBlinker {
 public:
  static void Describe(Members<CharacterThemeImageBlinker>& members);
  CharacterTheme me = CharacterTheme::None;

 protected:
  void OnEnabled() override;
};

// How the level's character takes a defeat.
class CharacterCryingFace : public Component {
 public:
  static void Describe(Members<CharacterCryingFace>& members);

 private:
  void OnEnabled() override;
};
