/*
 * Builds texts from named rows of the table and sets them anew when the language changes. Refresh
 * puts prepend and append round what the derived Compose returns and hands the whole to Set.
 */
#include "text/FmtG2UText.h"

#include "core/helpers/QivStringLib.h"
#include "text/TextStrings.h"

void ComposedText::Describe(Members<ComposedText>& members) {
  members.Inherit<QivText>();
  FIELDS(autoSetText, prepend, append);
}

COMPONENT(FmtG2UText, ComposedText) { FIELDS(rowId, param); }

COMPONENT(MultiTagG2UText, ComposedText) { FIELDS(rowIds, addNewLine, semiColon); }

void ComposedText::OnCreated() {
  QivText::OnCreated();
  TextStrings::LanguageChanged->Add(this, &ComposedText::Refresh);
  // Set may have run before creation; hasSet then keeps that text from being replaced here.
  if (!hasSet) Refresh();
}

void ComposedText::OnDestroyed() {
  TextStrings::LanguageChanged->Remove(this, &ComposedText::Refresh);
  QivText::OnDestroyed();
}

void ComposedText::Set(const std::string& shown) {
  hasSet = true;
  QivText::Set(shown);
}

void ComposedText::Refresh() {
  if (autoSetText) Set(prepend + Compose() + append);
}

Localization::rowIds ComposedText::RowNamed(const std::string& name) const {
  const Ref<Localization> table = Localization::Instance();
  // A missing table goes the same way as an unknown name: through -1 to the error and HEADER_CODE.
  const int id = table ? table->IdOf(name) : -1;
  if (id >= 0) return static_cast<Localization::rowIds>(id);
  QivLog::Error("Invalid text Row Id :" + name + " on " + QivStringLib::GetPath(gameObject, true));
  return Localization::HEADER_CODE;
}

std::string FmtG2UText::Compose() const { return TextStrings::GetFmt(RowNamed(rowId), param); }

std::string MultiTagG2UText::Compose() const {
  // The rows A and B give "A: B" with semiColon alone, and "AB" with neither flag.
  const std::string between = std::string(addNewLine ? "\n" : "") + (semiColon ? ": " : "");
  std::string joined;
  for (size_t i = 0; i < rowIds.size(); i++) joined += (i ? between : "") + TextStrings::Get(RowNamed(rowIds[i]));
  return joined;
}
