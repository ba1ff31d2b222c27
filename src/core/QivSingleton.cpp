#include "core/QivSingleton.h"

std::string qiv::ManagerName(const std::type_info& type) {
  const std::string name = engine::TypeName(type);
  return name.starts_with("Qiv") ? "Qiv." + name : name;
}
