#pragma once

#include <string>
#include <string_view>

#include "engine/Json.h"

namespace ServerStatics {

// The texts of the game in the player's language, by key.
class LocaleUrl {
public:
    static std::string GetText(std::string_view key);      // the key itself while there is no such text
    static bool HasKey(std::string_view key);

    static inline Json s_locale;
};

}
