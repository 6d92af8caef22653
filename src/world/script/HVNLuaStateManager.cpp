#include "world/script/HVNLuaStateManager.h"

#include <vector>

#include "assets/DataUrlExtension.h"
#include "core/platform/QorBuildSettings.h"
#include "engine/Log.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/platform/Device.h"
#include "engine/values/Text.h"
#include "storage/AES.h"
#include "storage/KeySettings.h"
#include "world/script/HVNLuaState.h"

namespace {

constexpr std::string_view HEADER_BEGIN = "ScriptSet['", HEADER_END = "'] = {}";

// The game never calls these two functions, and their first lines would be taken for headers.
void RemoveEmptyStubs(std::vector<std::string>& lines) {
    for (auto i = std::ssize(lines) - 1; i >= 0; --i) {
        const auto line = lines.begin() + i;
        const bool isStub =
            Text::Contains(*line, ".script_update = function()") || Text::Contains(*line, ".script_end = function()");
        if (isStub && line + 1 != lines.end() && Text::Contains(line[1], "end")) lines.erase(line, line + 2);
    }
}

bool IsBlockHeader(std::string_view line) {
    return line.starts_with(HEADER_BEGIN) && !Text::Contains(line, "script_start") &&
           !Text::Contains(line, "RunCompiledScript");
}

}  // namespace

std::optional<std::string> HVNLuaStateManager::Decrypt(std::string_view fileText) {
    if (!QorBuildSettings::IsDev() && !Crypto::FromBase64(fileText)) return std::nullopt;
    return AES::Decrypt(fileText, KeySettings::Get("STORY_SCRIPTS"));
}

ScriptResult HVNLuaStateManager::Init() {
    const std::string path = DataUrlExtension::GetFullPath(DataUrlExtension::LUA_SCRIPT());
    if (path.empty()) {
        Log::Error("The table data_url has no script file for this world, so it is without a story");
        _utilCode.clear();
        _cachedCodes.Clear();
        _cachedLuaScript.Clear();
        return {};
    }
    const auto fileText = Files::Read(path);
    if (!fileText) return {"the script file is not on this device"};
    const auto source = Decrypt(*fileText);
    if (!source) return {"the script file can't be decrypted"};

    std::vector<std::string> lines = Text::Split(*source, '\n');
    RemoveEmptyStubs(lines);
    if (!lines.empty()) lines.pop_back();  // what follows the last line feed

    std::string utilCode;
    OrderedMap<std::string, std::string> codes;
    for (const std::string& line : lines) {
        if (IsBlockHeader(line)) {
            const std::string name = Text::Replace(Text::Replace(line, HEADER_BEGIN, ""), HEADER_END, "");
            if (!codes.Add(name, "")) return {"the script file has two scripts named " + name};
        }
        (codes.IsEmpty() ? utilCode : codes.Last().value) += line + '\n';
    }

    _isLowMemoryDevice = Device::MemoryMegabytes() <= LOW_MEMORY_MEGABYTES;
    _utilCode = std::move(utilCode);
    _cachedCodes = std::move(codes);
    _cachedLuaScript.Clear();
    return {};
}

FoundScript HVNLuaStateManager::GetScript(std::string_view scriptName) {
    const std::string* block = _cachedCodes.Find(scriptName);
    if (!block) return {{"there is no such script"}, nullptr};

    auto state = _cachedLuaScript.Get(scriptName);
    if (!state) {
        state = std::make_shared<HVNLuaState>();
        if (ScriptResult loaded = state->Load(_utilCode, *block); !loaded) return {std::move(loaded), nullptr};
    }
    _cachedLuaScript.Remove(scriptName);
    _cachedLuaScript.Add(scriptName, state);
    CheckCacheSize();
    return {{}, state};
}

void HVNLuaStateManager::CheckCacheSize() {
    while (_cachedLuaScript.Count() > (_isLowMemoryDevice ? LOW_MEMORY_CACHE_SIZE : CACHE_SIZE))
        _cachedLuaScript.Remove(std::string(_cachedLuaScript.First().key));
}
