#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scripts/ScriptValue.h"

class ScriptRoutine;
struct ScriptState;

using ScriptArguments = std::vector<ScriptValue>;

struct ScriptAnswer {
    bool ok = false;
    std::string error;                // where and what, when it is not ok
    std::vector<ScriptValue> values;  // what the script returned or yielded

    const ScriptValue& Value() const;  // the first one, or none
};

// One state of the script interpreter (Lua 5.4), closed off from files, processes and modules. A script that runs
// too long or takes too much memory ends with an error, and so does a pattern that might keep the game waiting.
//
//   Script script;
//   script.Register("statics.StageId", [](const ScriptArguments&) { return stage; });
//   const ScriptAnswer answer = script.Run("return statics.StageId() > 5");
//   if (answer.ok && answer.Value().Flag()) ...
//
// Scripts have the language's basic functions, coroutine, string, table, math, utf8, bit32, json.parse and
// json.serialize, and the time functions of os. An ordinary table forgets the order of its keys; one made with
// OrderedTable() keeps it, for `pairs` and for the game, and so do tables that the game gives.
class Script {
public:
    struct Limits {
        std::int64_t instructions = 50'000'000;  // for one call: half a second at most
        std::size_t memory = 64u << 20;          // for the whole state
    };

    Script();
    explicit Script(Limits limits);
    Script(Script&&) noexcept;
    Script& operator=(Script&&) noexcept;
    ~Script();

    // A function of the game for scripts, under a global name or in a table: "LuaDebug", "statics.OS". An exception
    // in it becomes the script's error.
    void Register(std::string_view name, std::function<ScriptValue(const ScriptArguments&)> function);
    void Set(std::string_view name, const ScriptValue& value);
    ScriptValue Get(std::string_view name) const;

    // Source text; the name stands in errors.
    ScriptAnswer Run(std::string_view source, std::string_view name = "script");
    ScriptAnswer Call(std::string_view function, const ScriptArguments& arguments = {});
    // A function inside tables whose names may be anything: {"ScriptSet", scriptName, "script_start"}.
    ScriptAnswer CallIn(const std::vector<std::string>& path, const ScriptArguments& arguments = {});

    // A function that runs over many frames, from one `coroutine.yield` to the next. Nothing runs before the first
    // Resume.
    ScriptRoutine Start(std::string_view function);

private:
    std::shared_ptr<ScriptState> _state;
};
