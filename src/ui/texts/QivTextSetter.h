#pragma once

#include "ui/texts/QivText.h"

// Lets animations change the text beside it: whatever stands in the field is shown.
class QivTextSetter : public Component {
 public:
  static void Describe(Members<QivTextSetter>& members);

  std::string text;

 private:
  void OnCreated() override;
  void OnFrame() override;

  Ref<QivText> qivText;
  std::string preText;
};

// Shows what another text shows at the moment when this one appears.
class DuplicateText : public QivText {
 public:
  static void Describe(Members<DuplicateText>& members);

 private:
  void OnEnabled() override;

  Ref<GameObject> Reference;
};

class BugFixerText : public Component {
 public:
  static void Describe(Members<BugFixerText>& members);
};
