#pragma once

#include <string>
#include <utility>
#include <variant>
#include <vector>

namespace Preferences {

// Sets several at once. After a kill either all of them hold or none.
void SetTogether(const std::vector<std::pair<std::string, std::variant<int, std::string>>>& values);

}  // namespace Preferences
