#pragma once

#include <string>

#include "engine/base/Lists.h"

// The names of one ad unit, which are tried one after the other. Nothing in the game uses it yet.
class QivAdUnitId {
 public:
  explicit QivAdUnitId(std::string defaultId) : defaultId(std::move(defaultId)) {}

  // The same names again keep the place in the list.
  void SetUnitIds(const List<std::string>& ids);
  std::string GetId();
  bool MoveNext();  // false at the end
  void Reset() { index = 0; }

 private:
  std::string defaultId;  // while there is no list
  List<std::string> idsArray;
  int index = 0;
};
