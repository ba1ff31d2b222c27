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

// One text in every language of the game. Languages go by the codes of the row HEADER_CODE, such as "DE" or "ZH-TW".
class LocalizationRow : public IGenRow {
 public:
  using Texts = std::array<std::string, 22>;

  explicit LocalizationRow(Texts texts);

  static constexpr int Length() { return std::tuple_size_v<Texts>; }
  // The column of a language, or -1.
  static int ColumnOf(std::string_view code);

  // Empty for a column that doesn't exist.
  std::string operator[](int column) const { return GetStringDataByIndex(column); }
  std::string GetStringDataByIndex(int column) const;
  std::string GetStringData(std::string_view code) const override;
  std::string ToString() const;

 private:
  Texts texts;
};

// All texts of the game: content/resources/Localization.texts.json. The build makes the identifiers from that file.
class Localization : public Asset, public IGenTable {
 public:
  enum rowIds : int {
#include "text/rowIds.inc"
    rowCount
  };

  // Missing when the game runs without its content.
  static Ref<Localization> Instance();

  explicit Localization(const Json& rows);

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
  std::unordered_map<std::string, int> idMapping;
};

template <>
struct EnumRange<Localization::rowIds> {
  static constexpr int first = 0;
  static constexpr int last = Localization::rowCount - 1;
};
