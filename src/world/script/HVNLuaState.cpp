#include "world/script/HVNLuaState.h"

#include <algorithm>

#include "data/model/ScriptQuery.h"
#include "engine/values/Text.h"

static constexpr std::string_view STORY_CHUNK = "story";

HVNLuaState::HVNLuaState() {
    ScriptQuery::RegisterAll(*this);
    Register("LuaDebug", [](const ScriptArguments&) { return true; });
}

ScriptResult HVNLuaState::Load(std::string_view utilCode, std::string_view block) {
    _headerLine = static_cast<int>(std::ranges::count(utilCode, '\n')) + 2;
    const ScriptAnswer answer = Run(Text::Format("{0}\n{1}", utilCode, block), STORY_CHUNK);
    return {answer.ok ? "" : Explain(answer.error)};
}

std::string HVNLuaState::Explain(const std::string& error) const {
    const auto parts = Text::Split(error, ':');  // "story:412: what went wrong"
    const auto line = parts.size() > 2 && parts[0] == STORY_CHUNK ? Text::ParseInt(parts[1]) : std::nullopt;
    if (!line) return error;
    const std::string what = Text::Join(std::span(parts).subspan(2), ":");
    if (*line < _headerLine) return Text::Format("line {0} of the shared code:{1}", *line, what);
    return Text::Format("line {0}:{1}", *line - _headerLine, what);
}

std::string HVNLuaState::ConvertToScriptSet(std::string_view script, std::string_view scriptKey) {
    static constexpr const char* ENTRY_POINTS[][2] = {
        {"script_start", ""}, {"RunCompiledScript", ""}, {"script_update", "deltaTime"}, {"script_end", ""}};
    std::string source(script);
    for (const auto& [name, parameter] : ENTRY_POINTS)
        source = Text::Replace(source, Text::Format("function {0}({1})", name, parameter),
                               Text::Format("ScriptSet['{0}'].{1} = function()", scriptKey, name));
    return Text::Format("ScriptSet['{0}'] = {{}}\n{1}", scriptKey, source);
}
