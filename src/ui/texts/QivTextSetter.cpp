#include "ui/texts/QivTextSetter.h"

#include "core/helpers/QivExtensions.h"
#include "engine/text/Text.h"

COMPONENT(QivTextSetter, Component) { FIELDS(text); }
COMPONENT(DuplicateText, QivText) { FIELDS(Reference); }
COMPONENT(BugFixerText, Component) {}

void QivTextSetter::OnCreated() {
  qivText = gameObject->Get<QivText>();
  text = qivText->Get();
}

void QivTextSetter::OnFrame() {
  if (text == preText) return;
  qivText->Set(text);
  preText = text;
}

void DuplicateText::OnEnabled() {
  const Ref<RichText> shown = Reference->Get<RichText>();
  // Its numbers are turned round already where it runs from right to left.
  Set(shown->rightToLeft ? QivExtensions::ValidateRTL(shown->text) : shown->text);
}
