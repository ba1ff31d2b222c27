/*
 * Sets the row's text between prepend and append whenever the language is applied, if autoSetText
 * is on.
 */
#include "text/G2UText.h"

#include "text/TextStrings.h"

COMPONENT(G2UText, QivText) { FIELDS(autoSetText, rowId, prepend, append); }

void G2UText::ApplyLanguage() {
  QivText::ApplyLanguage();
  if (autoSetText) Set(prepend + TextStrings::Get(rowId) + append);
}
