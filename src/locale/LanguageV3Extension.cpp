/*
 * Finds the first row with the wanted name that passes its client version check.
 */
#include "locale/LanguageV3Extension.h"

#include "data/statics/LanguageV3.h"

std::shared_ptr<ServerStatics::LanguageV3> LanguageV3Extension::Get(
    const StaticTables::Table<int, ServerStatics::LanguageV3>& languages, std::string_view name) {
    // Names form the outer loop, so an English row that stands earlier can't win over the wanted
    // language.
    for (const std::string_view wanted : {name, std::string_view("English")})
        for (const auto& [index, row] : languages)
            if (row->country_name == wanted && row->CheckClientVersion()) return row;
    return nullptr;
}
