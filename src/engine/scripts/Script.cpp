/*
 * Puts game functions and values under dotted global names of a Lua interpreter, reads them back,
 * and runs source text or script functions. The work on the interpreter goes in lambdas to the
 * shared ScriptState: through Ask where a script's results are to come back, through Protect
 * otherwise. Strings that the work needs are made before the lambda starts, since a Lua error
 * jumps past destructors. A routine shares the state, so the interpreter lives on when the Script
 * goes first.
 */
#include "engine/scripts/Script.h"

#include <lua.hpp>

#include "engine/Log.h"
#include "engine/scripts/ScriptRoutine.h"
#include "engine/scripts/ScriptState.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"

namespace {

// Value() returns a reference, so an empty answer needs an object that outlives the call.
const ScriptValue NO_SCRIPT_ANSWER;

std::vector<std::string> PathOfName(std::string_view name) { return Text::Split(name, "."); }

ScriptValue FromJson(const Json& json) {
    if (json.IsObject()) {
        ScriptValue table = ScriptValue::Table();
        for (const auto [key, value] : json.Members()) table.Set(key, FromJson(value));
        return table;
    }
    if (json.IsArray()) {
        std::vector<ScriptValue> items;
        for (const Json item : json.Items()) items.push_back(FromJson(item));
        return ScriptValue::List(std::move(items));
    }
    const std::string written = json.WriteCompact();  // tells 5 from "5"
    if (written.empty() || written == "null") return {};
    // Text keeps its quotes in the written form, so the text "true" stops here and doesn't become
    // a flag.
    if (written[0] == '"') return json.AsText();
    if (written == "true" || written == "false") return written == "true";
    // A number that parses as a long stays whole, so 5 doesn't reach a script as 5.0.
    if (const auto whole = Text::ParseLong(written)) return *whole;
    return json.AsDouble();
}

Json ToJson(const ScriptValue& value) {
    switch (value.Kind()) {
        case ScriptValue::EKind::NONE: return {};
        case ScriptValue::EKind::FLAG: return value.Flag();
        case ScriptValue::EKind::NUMBER: return value.IsWhole() ? Json(value.Whole()) : Json(value.Number());
        case ScriptValue::EKind::TEXT: return value.View();
        case ScriptValue::EKind::TABLE: break;
    }
    const auto& entries = value.Entries();
    // Entries beyond the table's length, such as named ones, make it an object. So does having no
    // entries, as nothing then marks it as a list.
    const bool isList = !entries.empty() && value.Length() == std::ssize(entries);
    Json json = isList ? Json::Array() : Json::Object();
    for (const auto& entry : entries)
        if (isList) json.Add(ToJson(entry.value));
        else json.Set(entry.key.Text(), ToJson(entry.value));
    return json;
}

}  // namespace

const ScriptValue& ScriptAnswer::Value() const { return values.empty() ? NO_SCRIPT_ANSWER : values.front(); }

Script::Script() : Script(Limits()) {}

Script::Script(Limits limits) : _state(std::make_shared<ScriptState>(limits)) {
    const auto first = [](const ScriptArguments& arguments) {
        return arguments.empty() ? ScriptValue() : arguments[0];
    };
    Register("json.parse",
             [=](const ScriptArguments& arguments) { return FromJson(Json::Parse(first(arguments).View())); });
    Register("json.serialize",
             [=](const ScriptArguments& arguments) { return ToJson(first(arguments)).WriteCompact(); });
    Register("print", [](const ScriptArguments& arguments) {
        std::string line;
        for (const ScriptValue& argument : arguments) line += (line.empty() ? "" : " ") + argument.Text();
        Log::Info(line);
        return ScriptValue();
    });
}

Script::Script(Script&&) noexcept = default;
Script& Script::operator=(Script&&) noexcept = default;
Script::~Script() = default;

void Script::Register(std::string_view name, std::function<ScriptValue(const ScriptArguments&)> function) {
    const auto path = PathOfName(name);
    // The closure finds its function by this position, so entries must stay where they are.
    // Registering a name again adds another entry, and a script that kept the old closure still
    // calls the old function.
    const std::size_t index = _state->functions.size();
    _state->functions.push_back(std::move(function));
    std::string error;
    const bool good = _state->Protect(error, [&](lua_State* lua) {
        ScriptState::PushGameFunction(lua, index);
        ScriptState::Assign(lua, path);
    });
    if (!good) Log::Error("Scripts can't call " + std::string(name) + ": " + error);
}

void Script::Set(std::string_view name, const ScriptValue& value) {
    const auto path = PathOfName(name);
    std::string error;
    const bool good = _state->Protect(error, [&](lua_State* lua) {
        ScriptState::Push(lua, value);
        ScriptState::Assign(lua, path);
    });
    if (!good) Log::Error("Scripts can't have " + std::string(name) + ": " + error);
}

ScriptValue Script::Get(std::string_view name) const {
    const auto path = PathOfName(name);
    std::vector<ScriptValue> values;
    std::string error;
    // The result of Protect can be ignored: an error, a missing name and a value too large to read
    // all leave an empty value.
    _state->Protect(error, [&](lua_State* lua) {
        ScriptState::PushPlace(lua, path);
        if (!ScriptState::TakeAll(lua, values)) values.clear();
    });
    return values.empty() ? ScriptValue() : std::move(values.front());
}

ScriptAnswer Script::Run(std::string_view source, std::string_view name) {
    // The leading = makes Lua show the name as it is in errors, as in "script:3:", and not as
    // quoted source text.
    const std::string chunk = "=" + std::string(name);
    return _state->Ask([&](lua_State* lua) {
        if (luaL_loadbufferx(lua, source.data(), source.size(), chunk.c_str(), "t") != LUA_OK) lua_error(lua);
        lua_call(lua, 0, LUA_MULTRET);
    });
}

ScriptAnswer Script::Call(std::string_view function, const ScriptArguments& arguments) {
    return CallIn(PathOfName(function), arguments);
}

ScriptAnswer Script::CallIn(const std::vector<std::string>& path, const ScriptArguments& arguments) {
    return _state->Ask([&](lua_State* lua) {
        ScriptState::PushFunction(lua, path);
        for (const ScriptValue& argument : arguments) ScriptState::Push(lua, argument);
        lua_call(lua, static_cast<int>(arguments.size()), LUA_MULTRET);
    });
}

// The function is looked up now, not at the first Resume. If there is none, the routine is done
// from the start and Resume answers with the error.
ScriptRoutine Script::Start(std::string_view function) { return ScriptRoutine(_state, PathOfName(function)); }
