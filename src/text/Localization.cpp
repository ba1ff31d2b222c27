/*
 * Keeps the table of texts by row id and language column. The constructor reads the languages'
 * headers and the English row names and builds the id map and the rows from them; Cell fetches a
 * language's texts when they are first needed. A LocalizationRow gets its text by passing its id
 * and a column back to the table. The place of a code in codes is its column number throughout.
 */
#include "text/Localization.h"

#include "engine/assets/Resources.h"
#include "text/LanguageTexts.h"
#include "text/LaterTexts.h"

namespace {

// The order of the columns.
constexpr std::array<std::string_view, LocalizationRow::Length()> codes = {
    "EN", "FR",    "DE",    "IT", "ES", "PT", "RU", "VI", "IN", "AR", "TH",
    "CS", "ZH-TW", "ZH-CN", "KO", "JA", "TR", "NL", "DA", "SV", "NO", "FI"};

const AssetRegistration<Localization> tables({".languages.json"},
                                             [](const AssetFile& file) { return new Localization(file.AsJson()); });

Ref<LanguageTexts> TextsOf(std::string_view code) {
  const Ref<LanguageTexts> texts = Resources::Get<LanguageTexts>("Texts/" + std::string(code));
  if (!texts) throw std::runtime_error("there are no texts in the language " + std::string(code));
  return texts;
}

}  // namespace

int LocalizationRow::ColumnOf(std::string_view code) {
  const auto found = std::find(codes.begin(), codes.end(), code);
  return found == codes.end() ? -1 : static_cast<int>(found - codes.begin());
}

std::string LocalizationRow::GetStringDataByIndex(int column) const {
  // The -1 that ColumnOf gives for an unknown code ends here as an empty text.
  return column >= 0 && column < Length() ? table->Cell(id, column) : "";
}

std::string LocalizationRow::GetStringData(std::string_view code) const { return GetStringDataByIndex(ColumnOf(code)); }

std::string LocalizationRow::ToString() const {
  std::string all;
  // For a row past the headers this brings in the texts of all the languages.
  for (const std::string_view code : codes) all += "{" + std::string(code) + " : " + GetStringData(code) + "} ";
  return all;
}

Ref<Localization> Localization::Instance() {
  static Static<Ref<Localization>> table;
  // A failed lookup leaves the table null, so the next call tries again.
  if (!*table) table = Resources::Get<Localization>("Localization");
  return *table;
}

// These three names match the headers of a column in their order, so ids 0 to 2 are headers and
// the first English row has id 3.
Localization::Localization(const Json& languages) : rowNames{"HEADER_CODE", "HEADER_VALUE", "HEADER_VANTIX_CODE"} {
  for (size_t i = 0; i < codes.size(); i++) {
    const std::string code(codes[i]);
    const Json* language = languages.Find(code);
    const Json* name = language ? language->Find("name") : nullptr;
    const Json* system = language ? language->Find("system") : nullptr;
    if (!name || !system) throw std::runtime_error(code + " needs a \"name\" and a \"system\"");
    columns[i].headers = {code, name->AsText(), system->AsText()};
  }
  for (const LanguageTexts::Cell& cell : TextsOf("EN")->cells) rowNames.push_back(cell.row);
  if (rowNames.Count() != LaterTexts::end) throw std::runtime_error("the game was built with other rows");
  for (const std::string& row : rowNames) {
    // The count is read before the push, so the id in the map is the row's index in Rows. If a
    // name came twice, the map would keep the first id.
    idMapping.emplace(row, Rows.Count());
    Rows.push_back(MakeShared<LocalizationRow>(this, Rows.Count()));
  }
}

std::string Localization::Cell(int id, int column) {
  Column& language = columns.at(static_cast<size_t>(column));
  const auto row = static_cast<size_t>(id);
  if (row < language.headers.size()) return language.headers[row];
  if (!language.texts) language.texts = TextsOf(language.headers[HEADER_CODE]);
  // With three headers, id 5 is cell 2 of the language's file. The same index serves each language
  // because LanguageTexts keeps the English order.
  return language.texts->cells[row - language.headers.size()].text;
}

Shared<LocalizationRow> Localization::GetRow(int id) const {
  if (id >= 0 && id < Rows.Count()) return Rows[static_cast<size_t>(id)];
  Log::Error(std::to_string(id) + " not found: ex.Message ");
  return nullptr;
}

Shared<LocalizationRow> Localization::GetRow(const std::string& name) const {
  if (const int id = IdOf(name); id >= 0) return GetRow(id);
  Log::Error(name + " is not a member of the rowIds enumeration.");
  return nullptr;
}

Shared<IGenRow> Localization::GetGenRow(const std::string& name) const {
  if (const int id = IdOf(name); id >= 0) return GetRow(id);
  Log::Error(name + "is not a member of the rowIds enumeration.");
  return nullptr;
}

// Ids start at 0, so -1 can stand for an unknown name; the callers here test for it and log their
// own error.
int Localization::IdOf(const std::string& name) const {
  const auto found = idMapping.find(name);
  return found == idMapping.end() ? -1 : found->second;
}
