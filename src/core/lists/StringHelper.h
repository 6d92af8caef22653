#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Lists that are kept as one text: "0,0,0" or "1x2x3".
namespace StringHelper {

std::string ListToString(const std::vector<int>& list, std::string_view delimiter);
// None when a part isn't a number; one delimiter at the end is fine.
std::optional<std::vector<int>> StringToList(std::string_view text, char delimiter);

std::string_view TrimQuotation(std::string_view text);  // without one pair of quotes around it

}  // namespace StringHelper
