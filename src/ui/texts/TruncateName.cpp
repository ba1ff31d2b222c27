/*
 * Shows a name cut to MAX_WIDTH; SetText sets it whole first, since Refresh shortens what Get
 * returns.
 */
#include "ui/texts/TruncateName.h"

#include "core/helpers/QivStringLib.h"
#include "engine/text/Arabic.h"

COMPONENT(TruncateName, QivText) {}

void TruncateName::SetText(const std::string& name) {
  isForcedRTL = Directed(name).rightToLeft;
  Set(name);
  Refresh();
}

void TruncateName::Refresh() { Set(QivStringLib::Truncate(Get(), MAX_WIDTH)); }
