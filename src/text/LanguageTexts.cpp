/*
 * Reads a language's JSON file into cells and brings them into the order of the English file, so
 * that a row's index is the same in each language. The English file sets the measure and keeps its
 * own order.
 */
#include "text/LanguageTexts.h"

#include <unordered_map>

#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/text/Arabic.h"

namespace {

const AssetRegistration<LanguageTexts> languageFiles({".texts.json"},
                                                     [](const AssetFile& file) { return new LanguageTexts(file); });

List<LanguageTexts::Cell> ReadCells(const AssetFile& file) {
  List<LanguageTexts::Cell> cells;
  const Json json = file.AsJson();
  for (const auto& [row, written] : json.Entries()) {
    const std::string text = Trimmed(written.AsText());
    // Arabic letters change shape with their neighbours, so the text is joined once here, at
    // loading.
    cells.push_back({row, file.name == "AR" ? JoinArabic(text) : text});
  }
  return cells;
}

// If English has A, B and C and the file has C, A and X, the result is A, an empty B, and C. Each
// match is taken out of left, so X remains there and is logged.
List<LanguageTexts::Cell> InEnglishOrder(List<LanguageTexts::Cell> given, const std::string& place) {
  const Ref<LanguageTexts> english = Resources::Get<LanguageTexts>("Texts/EN");
  if (!english) throw std::runtime_error("there are no English texts");
  std::unordered_map<std::string, std::string> left;
  for (LanguageTexts::Cell& cell : given) left.emplace(std::move(cell.row), std::move(cell.text));

  List<LanguageTexts::Cell> ordered;
  for (const LanguageTexts::Cell& cell : english->cells) {
    auto found = left.extract(cell.row);
    ordered.push_back({cell.row, found ? std::move(found.mapped()) : std::string()});
  }
  for (const auto& [row, text] : left) Log::Error(place + ": " + row + " is no row of the English texts");
  return ordered;
}

}  // namespace

LanguageTexts::LanguageTexts(const AssetFile& file) : cells(ReadCells(file)) {
  // English must skip this step, which would ask Resources for the very file that is being read.
  if (file.name != "EN") cells = InEnglishOrder(std::move(cells), file.place);
  for (const Cell& cell : cells) {
    if (cell.text.empty()) Log::Error(file.place + ": " + cell.row + " has no text");
  }
}
