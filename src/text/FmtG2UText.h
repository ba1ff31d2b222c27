#pragma once

#include "text/Localization.h"
#include "ui/texts/QivText.h"

// What the two texts below have in common: a text that code has set before the object appeared stays until the language
// changes.
class ComposedText : public QivText {
 public:
  static void Describe(Members<ComposedText>& members);

  void Set(const std::string& shown);
  void Refresh();

 protected:
  virtual std::string Compose() const = 0;
  // An unknown name is an error and counts as the first row.
  Localization::rowIds RowNamed(const std::string& name) const;

 private:
  void OnCreated() override;
  void OnDestroyed() override;

  bool autoSetText = true;
  std::string prepend, append;
  bool hasSet = false;
};

// A row with one fixed value in it.
class FmtG2UText : public ComposedText {
 public:
  static void Describe(Members<FmtG2UText>& members);

  // Nothing in the game calls this yet.
  int RowId() const { return RowNamed(rowId); }

 private:
  std::string Compose() const override;

  std::string rowId;
  std::string param = "5";
};

// Several rows as one text.
class MultiTagG2UText : public ComposedText {
 public:
  static void Describe(Members<MultiTagG2UText>& members);

  // Nothing in the game calls this yet.
  int getRowId(const std::string& name) const { return RowNamed(name); }

 private:
  std::string Compose() const override;

  List<std::string> rowIds;
  bool addNewLine = false;
  bool semiColon = false;
};
