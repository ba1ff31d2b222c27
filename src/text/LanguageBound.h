#pragma once

#include "ui/texts/QivText.h"

class Sprite;

// Shows its object in English and hides it in all other languages, or the other way round. It follows a change of
// language while it is hidden.
class ShownByLanguage : public Component {
 public:
  void Refresh();

 protected:
  explicit ShownByLanguage(bool inEnglish) : inEnglish(inEnglish) {}

 private:
  void OnCreated() override;
  void OnEnabled() override { Refresh(); }
  void OnDestroyed() override;

  bool inEnglish;
};

class EnglishOnly : public ShownByLanguage {
 public:
  static void Describe(Members<EnglishOnly>& members);
  EnglishOnly() : ShownByLanguage(true) {}
};

class NonEnglishOnly : public ShownByLanguage {
 public:
  static void Describe(Members<NonEnglishOnly>& members);
  NonEnglishOnly() : ShownByLanguage(false) {}
};

// On a row of labels, such as a word and its number: the first stands where the language begins to read.
class ReadingOrder : public Component {
 public:
  static void Describe(Members<ReadingOrder>& members);

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void Refresh();
};

// Arabic letters reach lower and need the text to stand higher.
class TextPositionControl : public Component {
 public:
  static void Describe(Members<TextPositionControl>& members);
  void Check();
  void OnTextChanged();

 private:
  void OnCreated() override;
  void OnEnabled() override { Check(); }
  void OnDestroyed() override;

  float margin_top = -28;
  Ref<QivText> qivText;
};

// Gives the text on its object another colour in the languages with scripts of their own.
class UnicodeFontColorController : public Component {
 public:
  static void Describe(Members<UnicodeFontColorController>& members);

 private:
  void OnStarted() override;

  Color normalColor, unicodeColor;
};

// A picture with English words in it has another one for all other languages.
class ImageLocalization : public Component {
 public:
  static void Describe(Members<ImageLocalization>& members);

 private:
  void OnStarted() override;

  Ref<Sprite> nonEnglish;
};

// The name of the language of the game in that language.
class CurrentLanguage : public QivText {
 public:
  static void Describe(Members<CurrentLanguage>& members);
  void Refresh();

 private:
  void OnStarted() override;
  void OnDestroyed() override;
};
