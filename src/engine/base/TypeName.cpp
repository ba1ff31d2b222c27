/*
 * Turns the runtime's mangled name of a type into readable text, without the markers of unnamed
 * namespaces.
 */
#include "engine/base/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

std::string engine::TypeName(const std::type_info& type) {
  int status = 0;
  // The demangled text is allocated with malloc, so it has to go back through free.
  const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                    std::free);
  std::string text = status == 0 ? name.get() : type.name();
  constexpr std::string_view unnamed = "(anonymous namespace)::";
  for (size_t at; (at = text.find(unnamed)) != std::string::npos;) text.erase(at, unnamed.size());
  return text;
}
