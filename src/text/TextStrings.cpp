/*
 * Keeps the language of the game and reads its texts from Localization. Init takes the stored code
 * or, on a first start, the one SetLanguage finds for the device, and hands it to Initialize,
 * which makes the language current: it sets code, column, name and fonts and raises
 * LanguageChanged. The static getters then read the column of the single instance, and GetFmt
 * fills the gaps of what Get returns.
 */
#include "text/TextStrings.h"

#include "engine/app/Platform.h"
#include "engine/assets/Resources.h"
#include "engine/culture/Culture.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Font.h"

namespace {

template <size_t count>
bool IsAmong(const std::array<std::string_view, count>& languages, const std::string& code) {
  return std::find(languages.begin(), languages.end(), code) != languages.end();
}

std::string Header(Localization::rowIds row, int column) {
  return Localization::Instance()->GetRow(row)->GetStringDataByIndex(column);
}

}  // namespace

COMPONENT(TextStrings, Component) { FIELDS(unicodeFontPro); }

void TextStrings::Init() {
  if (!IsMe()) return;
  // When the device's language isn't in the table nothing is stored, and the default "EN" goes to
  // Initialize.
  if (!Preferences::Has(PP_KEY)) SetLanguage(Platform::SystemLanguage());
  Initialize(Preferences::Has(PP_KEY) ? Preferences::GetText(PP_KEY) : languageCode);
}

// Sets the code but not the column, so Initialize has to follow.
bool TextStrings::SetLanguage(const std::string& systemLanguage) {
  if (!Localization::Instance()) return false;
  std::string chosen;
  for (int i = 0; i < LocalizationRow::Length() && chosen.empty(); i++) {
    if (SameIgnoringCase(Header(Localization::HEADER_VANTIX_CODE, i), systemLanguage)) {
      chosen = Header(Localization::HEADER_CODE, i);
    }
  }
  // Reached only when no header matches the name in full.
  if (chosen.empty() && systemLanguage.find("Chinese") != std::string::npos) chosen = "ZH-CN";
  if (chosen.empty()) return false;
  languageCode = chosen;
  Preferences::SetText(PP_KEY, chosen);
  return true;
}

bool TextStrings::IsSupported(const std::string& code) {
  const Ref<Localization> table = Localization::Instance();
  // The row of codes holds each language's own code, so the cell is empty just when there is no
  // such column.
  return table && !table->GetRow(Localization::HEADER_CODE)->GetStringData(code).empty();
}

void TextStrings::Initialize(const std::string& code) {
  if (IsSupported(code)) {
    languageCode = code;
    column = LocalizationRow::ColumnOf(code);
    languageValue = Header(Localization::HEADER_VALUE, column);
    Preferences::SetText(PP_KEY, code);
    Font::SetLanguage(code);
    cjkFont = IsCJK() ? Resources::Get<Font>("Unicode_CJK") : nullptr;
    // Raised last, so that listeners already find the new column and fonts.
    LanguageChanged->Raise();
  }
  // Logged for a refused code too; Game Language then still names the old one.
  QivLog::Warn(Format("System = {0}, User Requested = {1}, Game Language = {2}, IsUnicode={3}",
                      Platform::SystemLanguage(), code, languageCode, IsUnicode()));
}

bool TextStrings::IsCJK() const { return IsAmong(CJKLanguages, languageCode); }
bool TextStrings::IsUnicode() const { return IsAmong(UnicodeLanguages, languageCode); }
bool TextStrings::IsRTL() { return HasInstance() && IsAmong(RTLLanguages, Instance()->languageCode); }

std::string TextStrings::Get(Localization::rowIds id) {
  if (!HasInstance()) return {};
  const Ref<Localization> table = Localization::Instance();
  const Shared<LocalizationRow> row = table ? table->GetRow(id) : nullptr;
  return row ? row->GetStringDataByIndex(Instance()->column) : std::string();
}

std::string TextStrings::Get(const std::string& name) {
  const Ref<Localization> table = Localization::Instance();
  const int id = table ? table->IdOf(name) : -1;
  if (id < 0) Log::Error("TextString Id is invalid: " + name);
  return Get(id < 0 ? Localization::HEADER_CODE : static_cast<Localization::rowIds>(id));
}

std::string TextStrings::GetFmt(Localization::rowIds id, const std::string& value) { return Format(Get(id), value); }

std::string TextStrings::GetFmt(Localization::rowIds id, const std::string& first, const std::string& second) {
  return Format(Get(id), first, second);
}

// Plain digits, without grouping: 1200 becomes "1200".
std::string TextStrings::GetFmt(Localization::rowIds id, int64_t value) { return GetFmt(id, std::to_string(value)); }

std::string TextStrings::GetFmt(Localization::rowIds id, int64_t first, int64_t second) {
  return GetFmt(id, std::to_string(first), std::to_string(second));
}
