#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/Single.h"
#include "engine/values/OrderedMap.h"
#include "world/script/ScriptResult.h"

class HVNLuaState;

struct FoundScript : ScriptResult {
    std::shared_ptr<HVNLuaState> state;  // null when the script is missing or broken
};

// Reads the story scripts of the present world, and hands out an interpreter for each of them. The file is the code
// that all scripts share, followed by one block for each script; tools/data_files writes it.
class HVNLuaStateManager {
public:
    static HVNLuaStateManager& Instance() { return Single<HVNLuaStateManager>(); }

    // Reads the downloaded file. When that fails, the scripts from before stay.
    ScriptResult Init();
    FoundScript GetScript(std::string_view scriptName);

    // The source in a file's text. Only developers' builds take one that is not encrypted.
    static std::optional<std::string> Decrypt(std::string_view fileText);

private:
    static constexpr int LOW_MEMORY_MEGABYTES = 1024;
    static constexpr int CACHE_SIZE = 30, LOW_MEMORY_CACHE_SIZE = 2;

    void CheckCacheSize();

    bool _isLowMemoryDevice = false;
    std::string _utilCode;
    OrderedMap<std::string, std::string> _cachedCodes;
    OrderedMap<std::string, std::shared_ptr<HVNLuaState>> _cachedLuaScript;  // the one used last is at the end
};
