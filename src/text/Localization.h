#pragma once

#include <array>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/assets/Asset.h"
#include "engine/base/Lists.h"
#include "engine/records/EnumNames.h"

// Any table of texts, read by column code.
class IGenRow {
 public:
  virtual ~IGenRow() = default;
  virtual std::string GetStringData(std::string_view code) const = 0;
};

class IGenTable {
 public:
  virtual ~IGenTable() = default;
  virtual Shared<IGenRow> GetGenRow(int id) const = 0;
  virtual Shared<IGenRow> GetGenRow(const std::string& name) const = 0;
};

class LanguageTexts;
class Localization;

// One text in every language of the game. Languages go by the codes of the row HEADER_CODE, such as "DE" or "ZH-TW".
class LocalizationRow : public IGenRow {
 public:
  LocalizationRow(Ref<Localization> table, int id) : table(table), id(id) {}

  static constexpr int Length() { return 22; }
  // The column of a language, or -1.
  static int ColumnOf(std::string_view code);

  // Empty for a column that doesn't exist.
  std::string operator[](int column) const { return GetStringDataByIndex(column); }
  std::string GetStringDataByIndex(int column) const;
  std::string GetStringData(std::string_view code) const override;
  std::string ToString() const;

 private:
  Ref<Localization> table;
  int id;
};

// All texts of the game. The first three rows are Localization.languages.json in the resources; the others lie in
// Texts, one file a language, which is read when its first text is needed. The English file names the rows, and the
// build makes the identifiers from it: the first ones here, those that came later in text/LaterTexts.h, so that a new
// one costs only its users a build.
class Localization : public Asset, public IGenTable {
 public:
  enum rowIds : int {
    HEADER_CODE,
    HEADER_VALUE,
    HEADER_VANTIX_CODE,
#include "text/rowIds.inc"
    rowCount
  };

  // Missing when the game runs without its content.
  static Ref<Localization> Instance();

  explicit Localization(const Json& languages);

  List<std::string> rowNames;
  List<Shared<LocalizationRow>> Rows;

  // By identifier or by its name; none, with an error in the log, when there is no such row.
  Shared<LocalizationRow> GetRow(int id) const;
  Shared<LocalizationRow> GetRow(const std::string& name) const;
  Shared<IGenRow> GetGenRow(int id) const override { return GetRow(id); }
  Shared<IGenRow> GetGenRow(const std::string& name) const override;

  // The identifier of that exact name, or -1.
  int IdOf(const std::string& name) const;

 private:
  friend LocalizationRow;
  struct Column {
    std::array<std::string, HEADER_VANTIX_CODE + 1> headers;
    Ref<LanguageTexts> texts;
  };

  std::string Cell(int id, int column);

  std::array<Column, LocalizationRow::Length()> columns;
  std::unordered_map<std::string, int> idMapping;
};

template <>
struct EnumRange<Localization::rowIds> {
  static constexpr int first = 0;
  static constexpr int last = Localization::rowCount - 1;
};
