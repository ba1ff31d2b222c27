#include "ui/texts/TruncateName.h"

#include "core/helpers/QivStringLib.h"

COMPONENT(TruncateName, QivText) {}

void TruncateName::SetText(const std::string& name) {
  Set(name);
  Refresh();
}

void TruncateName::Refresh() { Set(QivStringLib::Truncate(Get(), MAX_WIDTH)); }
