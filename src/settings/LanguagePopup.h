#pragma once

#include "core/QivSingleton.h"

class LanguageUIContent;

// Opens the list of languages; it is made at the first time and then kept. Nothing in the game calls Close yet.
class LanguagePopup : public QivSingletonSafe<LanguagePopup> {
 public:
  static void Describe(Members<LanguagePopup>& members);

  void Show();
  void Close();

 private:
  Ref<LanguageUIContent> content;
  std::string resourceName = "LanguageUIContent";
};
