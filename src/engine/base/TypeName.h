#pragma once

#include <string>
#include <typeinfo>

namespace engine {

// The type's name as it is written in the code, such as "GiftManager::GiftReward".
std::string TypeName(const std::type_info& type);

}  // namespace engine
