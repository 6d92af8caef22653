#pragma once

#include <string>
#include <string_view>

namespace Local {

class Call;

// The language in which the caller's device plays.
namespace Language {

std::string KeyOf(Call& call);  // "ko"

// What the game's own texts say there. `otherwise` comes back where they have no such key.
std::string TextOf(Call& call, const std::string& key, const std::string& otherwise);

}  // namespace Language

}  // namespace Local
