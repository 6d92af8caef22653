#pragma once

#include <string>
#include <string_view>

#include "engine/Json.h"
#include "engine/OrderedMap.h"

namespace ServerStatics {

// The texts of the game in the player's language, by key.
class LocaleUrl {
public:
    void DecodeFromJson(const Json& addresses);            // {"en": address, ...}

    static std::string GetText(std::string_view key);      // the key itself while there is no such text
    static bool HasKey(std::string_view key);

    static inline Json s_locale;

private:
    OrderedMap<std::string, std::string> _urlDic;          // by language, in lower case
};

}
