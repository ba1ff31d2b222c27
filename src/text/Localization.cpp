#include "text/Localization.h"

#include "engine/assets/Resources.h"
#include "engine/base/Strings.h"
#include "engine/text/Arabic.h"

namespace {

// The order of the columns.
constexpr std::array<std::string_view, LocalizationRow::Length()> codes = {
    "EN", "FR",    "DE",    "IT", "ES", "PT", "RU", "VI", "IN", "AR", "TH",
    "CS", "ZH-TW", "ZH-CN", "KO", "JA", "TR", "NL", "DA", "SV", "NO", "FI"};

const AssetRegistration<Localization> tables({".texts.json"},
                                             [](const AssetFile& file) { return new Localization(file.AsJson()); });

// A text that is not translated yet stands there in English.
LocalizationRow::Texts ReadTexts(const Json& cells) {
  LocalizationRow::Texts texts;
  const Json* english = cells.Find(codes[0]);
  if (!english) throw std::runtime_error("has no English text");
  texts.fill(english->AsText());
  for (const auto& [code, text] : cells.Entries()) {
    const int column = LocalizationRow::ColumnOf(code);
    if (column < 0) throw std::runtime_error("there is no language \"" + code + "\"");
    texts[static_cast<size_t>(column)] = text.AsText();
  }
  return texts;
}

}  // namespace

LocalizationRow::LocalizationRow(Texts given) : texts(std::move(given)) {
  for (std::string& text : texts) text = Trimmed(text);
}

int LocalizationRow::ColumnOf(std::string_view code) {
  const auto found = std::find(codes.begin(), codes.end(), code);
  return found == codes.end() ? -1 : static_cast<int>(found - codes.begin());
}

std::string LocalizationRow::GetStringDataByIndex(int column) const {
  return column >= 0 && column < Length() ? texts[static_cast<size_t>(column)] : "";
}

std::string LocalizationRow::GetStringData(std::string_view code) const { return GetStringDataByIndex(ColumnOf(code)); }

std::string LocalizationRow::ToString() const {
  std::string all;
  for (size_t i = 0; i < texts.size(); i++) all += "{" + std::string(codes[i]) + " : " + texts[i] + "} ";
  return all;
}

Ref<Localization> Localization::Instance() {
  static Static<Ref<Localization>> table;
  if (!*table) table = Resources::Get<Localization>("Localization");
  return *table;
}

Localization::Localization(const Json& rows) {
  static const auto arabic = static_cast<size_t>(LocalizationRow::ColumnOf("AR"));
  for (const auto& [name, cells] : rows.Entries()) {
    try {
      LocalizationRow::Texts texts = ReadTexts(cells);
      // The languages' own names stay as they are written everywhere else.
      if (Rows.Count() > HEADER_VALUE) texts[arabic] = JoinArabic(texts[arabic]);
      idMapping.emplace(name, Rows.Count());
      rowNames.push_back(name);
      Rows.push_back(MakeShared<LocalizationRow>(std::move(texts)));
    } catch (const std::exception& error) {
      throw std::runtime_error(name + ": " + error.what());
    }
  }
  if (Rows.Count() != rowCount) throw std::runtime_error("the game was built with other rows");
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

int Localization::IdOf(const std::string& name) const {
  const auto found = idMapping.find(name);
  return found == idMapping.end() ? -1 : found->second;
}
