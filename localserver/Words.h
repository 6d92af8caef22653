#pragma once

#include <string>
#include <string_view>

namespace Local {

class Tables;

// What players may call themselves and their teams, and say to each other. The game checks the same before it sends a
// text, by its own code; here it is checked again.
namespace Words {

bool IsFitName(const Tables& tables, std::string_view text);
bool IsFitText(const Tables& tables, std::string_view text);     // also fit when it is empty
std::string Clean(const Tables& tables, std::string_view text);  // cut, and with stars for bad words

}  // namespace Words

}  // namespace Local
