#include "text/G2UText.h"

#include "text/TextStrings.h"

COMPONENT(G2UText, QivText) {
  members("autoSetText", &G2UText::autoSetText);
  members("rowId", &G2UText::rowId);
  members("prepend", &G2UText::prepend);
  members("append", &G2UText::append);
}

void G2UText::ApplyLanguage() {
  QivText::ApplyLanguage();
  if (autoSetText) Set(prepend + TextStrings::Get(rowId) + append);
}
