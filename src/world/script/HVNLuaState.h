#pragma once

#include <string>
#include <string_view>

#include "engine/scripts/Script.h"
#include "world/script/ScriptResult.h"

// The interpreter of one story script. Of the game it knows the table `statics` (see ScriptQuery) and nothing else.
class HVNLuaState : public Script {
public:
    HVNLuaState();

    // Runs the code that all scripts share and, as one text with it, the block of this script.
    ScriptResult Load(std::string_view utilCode, std::string_view block);
    // An error of the interpreter with its line counted in the block, or marked as one of the shared code.
    std::string Explain(const std::string& error) const;

    // A script's source as its block in the script file.
    static std::string ConvertToScriptSet(std::string_view script, std::string_view scriptKey);

private:
    int _headerLine = 0;
};
