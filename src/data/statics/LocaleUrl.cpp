#include "data/statics/LocaleUrl.h"

#include "engine/Text.h"

void ServerStatics::LocaleUrl::DecodeFromJson(const Json& addresses) {
    _urlDic.Clear();
    for (const auto& [language, address] : addresses.Members()) _urlDic.Set(Text::ToLower(language), address.AsText());
}

std::string ServerStatics::LocaleUrl::GetText(std::string_view key) {
    return HasKey(key) ? s_locale[key].AsText() : std::string(key);
}

bool ServerStatics::LocaleUrl::HasKey(std::string_view key) { return s_locale.Has(key); }
