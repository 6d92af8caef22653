#pragma once

#include <optional>
#include <string>

#include "data/statics/LocaleUrl.h"
#include "data/statics/StaticTables.h"
#include "engine/values/Json.h"

// Fills the tables from the server's answers, and remembers them on this device for the next start.
class QorServerStatic : public StaticTables {
public:
    // Fills the tables from this device, or at the first start from those that the game comes with. Gives their
    // versions as the sign-in sends them, so that the server answers with what is newer: {"stage":"12", "item":"3"}
    std::string GetLocalSavedVersions();
    static constexpr const char* NO_VERSIONS = R"({"0":0})";  // the server answers with all tables
    static void DeleteCacheFile();

    // Tables that an answer brought along: {"stage": {"version": 13, "data": [row, ...]}, ...}. The others stay as they
    // are. False when there was none, or one that this client doesn't know.
    bool Parse(const Json& tables);

    OrderedMap<std::string, int> versions;           // of the tables that were parsed last
    std::optional<ServerStatics::LocaleUrl> locale;  // where the texts of each language are

private:
    bool Fill(const Json& tables);
    void SaveToLocal(const Json& tables);
    static Json LoadFromLocal();

    Json _document;  // all tables as they were loaded, until the next answer
};
