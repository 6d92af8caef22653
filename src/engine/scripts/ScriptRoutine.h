#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scripts/Script.h"

struct lua_State;

// A script function that the game resumes over frames. Script::Start makes one.
class ScriptRoutine {
public:
    ScriptRoutine(std::shared_ptr<ScriptState> state, const std::vector<std::string>& function);
    ScriptRoutine(ScriptRoutine&& other) noexcept;
    ScriptRoutine& operator=(ScriptRoutine&& other) noexcept;
    ~ScriptRoutine();

    // Runs to the next yield or to the end. The first time the arguments go to the function, then they are what
    // `coroutine.yield` returns.
    ScriptAnswer Resume(const ScriptArguments& arguments = {});
    bool IsDone() const { return !_thread; }  // ended or failed

private:
    void End();

    std::shared_ptr<ScriptState> _state;
    lua_State* _thread = nullptr;
    int _reference = 0;  // keeps the thread alive
    std::string _error;  // why it never began
};
