#pragma once

#include "ui/texts/QivText.h"

class UnicodeText : public QivText {
 public:
  static void Describe(Members<UnicodeText>& members);
};

// A text that shows words at one time and plain numbers at another, which keep the font of the template.
class UnicodeManualText : public QivText {
 public:
  static void Describe(Members<UnicodeManualText>& members);

  void SetUnicode(const std::string& shown);
  void SetPlain(const std::string& shown);

 private:
  void OnCreated() override;

  bool isUnicode = false;
};
