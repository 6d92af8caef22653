#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/values/OrderedMap.h"

namespace Local {

using Arguments = OrderedMap<std::string, std::string>;

// One form post of the game, unscrambled and checked.
struct Post {
    std::string path;        // "stage/info"
    std::string parameters;  // the plain text; a retry brings the same one
    std::string device;
    Arguments arguments;

    // Throws BadRequest for a form that can't be read, an unknown key or a wrong check value.
    static Post Read(std::string_view address, std::string_view form, const std::vector<std::string>& keys);
    static std::string PathOf(std::string_view address);  // "/stage/info/v1" gives "stage/info"
    static std::vector<std::string> LoadKeys();           // throws when the settings have none
};

}  // namespace Local
