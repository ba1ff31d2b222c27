/*
 * Builds error paths, and gives the fallbacks for references without a copy or a scope.
 */
#include "engine/records/ValueType.h"

#include "engine/base/TypeName.h"

void ReadError::Inside(std::string_view place) {
  // Called from the innermost place outwards: "prefix", then "Title", give "Title.prefix: a text
  // was expected". No dot goes before a "[".
  const bool joins = placed && message.front() != '[';
  message = std::string(place) + (placed ? (joins ? "." : "") : ": ") + message;
  placed = true;
}

Object* engine::Copying::Counterpart(Object* original) {
  return original && original->counterpart ? original->counterpart : original;
}

Object* ReadScope::Find(const std::string& reference, bool (*)(Object*), const std::type_info& wanted) {
  throw ReadError("the " + engine::TypeName(wanted) + " \"" + reference + "\" cannot be found from here");
}

ReadScope& ReadScope::None() {
  static ReadScope none;
  return none;
}
