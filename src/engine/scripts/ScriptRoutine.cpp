/*
 * Runs a script function as a Lua coroutine that the game drives step by step. The constructor
 * parks the function on a new thread, and each Resume moves arguments to that thread, runs it, and
 * moves its results back for Ask to collect. A return or an error releases the thread; a yield
 * keeps it.
 */
#include "engine/scripts/ScriptRoutine.h"

#include <lua.hpp>
#include <utility>

#include "engine/scripts/ScriptState.h"

ScriptRoutine::ScriptRoutine(std::shared_ptr<ScriptState> state, const std::vector<std::string>& function)
    : _state(std::move(state)) {
    const bool good = _state->Protect(_error, [&](lua_State* lua) {
        ScriptState::PushFunction(lua, function);
        _thread = lua_newthread(lua);
        // Takes the thread off the stack, which leaves the function on top for the move.
        _reference = luaL_ref(lua, LUA_REGISTRYINDEX);
        lua_xmove(lua, _thread, 1);
    });
    if (!good) _thread = nullptr;
}

// The other routine loses its thread, so its destructor doesn't release the registry slot that
// this one now owns.
ScriptRoutine::ScriptRoutine(ScriptRoutine&& other) noexcept
    : _state(std::move(other._state)),
      _thread(std::exchange(other._thread, nullptr)),
      _reference(other._reference),
      _error(std::move(other._error)) {}

ScriptRoutine& ScriptRoutine::operator=(ScriptRoutine&& other) noexcept {
    if (this == &other) return *this;
    End();
    _state = std::move(other._state);
    _thread = std::exchange(other._thread, nullptr);
    _reference = other._reference;
    _error = std::move(other._error);
    return *this;
}

ScriptRoutine::~ScriptRoutine() { End(); }

void ScriptRoutine::End() {
    if (_thread) luaL_unref(_state->lua, LUA_REGISTRYINDEX, _reference);
    _thread = nullptr;
}

ScriptAnswer ScriptRoutine::Resume(const ScriptArguments& arguments) {
    if (!_thread) return {.error = _error.empty() ? "the routine has ended" : _error};
    int result = LUA_OK;
    ScriptAnswer answer = _state->Ask([&](lua_State* lua) {
        for (const ScriptValue& argument : arguments) ScriptState::Push(lua, argument);
        const int count = static_cast<int>(arguments.size());
        result = LUA_ERRRUN;
        if (!lua_checkstack(_thread, count)) luaL_error(lua, "too many arguments");
        lua_xmove(lua, _thread, count);
        // Each Lua thread has its own hook, so the caller's doesn't count what this one runs.
        ScriptState::LimitInstructions(_thread);
        int values = 0;
        result = lua_resume(_thread, lua, count, &values);
        // After an error only the error value on top is moved, to be raised again on the caller's
        // side.
        if (result != LUA_OK && result != LUA_YIELD) values = 1;
        luaL_checkstack(lua, values, "too many values");
        lua_xmove(_thread, lua, values);
        if (result != LUA_OK && result != LUA_YIELD) lua_error(lua);
    });
    if (result != LUA_YIELD) End();
    return answer;
}
