#include "data/statics/LocaleUrl.h"

std::string ServerStatics::LocaleUrl::GetText(std::string_view key) {
    return HasKey(key) ? s_locale[key].AsText() : std::string(key);
}

bool ServerStatics::LocaleUrl::HasKey(std::string_view key) { return s_locale.Has(key); }
