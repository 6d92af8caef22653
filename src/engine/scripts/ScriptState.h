#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/scripts/Script.h"

struct lua_State;

// The interpreter behind a Script and its routines. Only they know it.
//
// The interpreter reports its errors with long jumps, which skip destructors. So everything that may raise one runs
// inside Protect, in code that holds no objects with destructors of its own.
struct ScriptState {
    explicit ScriptState(Script::Limits limits);
    ~ScriptState();
    ScriptState(const ScriptState&) = delete;
    ScriptState& operator=(const ScriptState&) = delete;

    // False, with the error's text, when the work raised one.
    template <class Work> bool Protect(std::string& error, Work work) {
        return RunProtected([](lua_State* lua, void* data) { (*static_cast<Work*>(data))(lua); }, &work, error);
    }

    // The same for work that leaves its results on the stack.
    template <class Work> ScriptAnswer Ask(Work work) {
        ScriptAnswer answer;
        bool taken = true;
        answer.ok = Protect(answer.error, [&](lua_State* lua) {
            work(lua);
            taken = TakeAll(lua, answer.values);
        });
        if (taken) return answer;
        return {.error = "the result is too large"};
    }

    // These may raise.
    static void Push(lua_State* lua, const ScriptValue& value);
    static void PushPlace(lua_State* lua, std::span<const std::string> path);  // pushes the value at this path
    static void PushFunction(lua_State* lua, std::span<const std::string> path);
    static void Assign(lua_State* lua, std::span<const std::string> path);  // stores the top of the stack at this path
    static void PushGameFunction(lua_State* lua, std::size_t index);

    // Takes all values from the stack. Never raises; false when they are too many.
    static bool TakeAll(lua_State* lua, std::vector<ScriptValue>& values);
    static void LimitInstructions(lua_State* lua);

    Script::Limits limits;
    std::size_t memory = 0;
    lua_State* lua = nullptr;
    lua_State* running = nullptr;       // the coroutine that calls into the game, else `lua`
    std::int64_t instructions = 0;      // left for this call
    double start = 0, startOfWork = 0;  // of this call, in seconds of the clock and of the thread's work
    int depth = 0;                      // the nesting of calls from the game
    std::deque<std::function<ScriptValue(const ScriptArguments&)>> functions;
    ScriptValue returned;  // by a function of the game

private:
    bool RunProtected(void (*work)(lua_State*, void*), void* data, std::string& error);
};
