#pragma once

#include <memory>
#include <string_view>

#include "data/statics/StaticTables.h"

namespace LanguageV3Extension {

// The row of a language ("Korean") for this client; else the English one, or null.
std::shared_ptr<ServerStatics::LanguageV3> Get(const StaticTables::Table<int, ServerStatics::LanguageV3>& languages,
                                               std::string_view name);

}  // namespace LanguageV3Extension
