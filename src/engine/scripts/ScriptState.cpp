/*
 * Holds the interpreter and all traffic across its border: capped memory, limits on running time,
 * the libraries, and the conversion of values both ways. Calls from the game enter through
 * RunProtected, which sets a fresh budget for the outermost call and catches Lua errors; results
 * leave through TakeAll. When a script calls a game function, CallGame notes the calling coroutine
 * in `running`, so that scripts started from there run on top of it and share the same budget.
 */
#include "engine/scripts/ScriptState.h"

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <exception>
#include <lua.hpp>
#include <new>
#include <utility>

#include "engine/Log.h"
#include "engine/scripts/ScriptPrelude.h"

namespace {

// A budget of 50,000,000 instructions is thus checked 50,000 times, and may be overrun by less
// than one interval.
constexpr int INSTRUCTIONS_PER_CHECK = 1000;
constexpr double LONGEST_SECONDS = 1;   // for one call: some instructions take a thousand times as long as others
constexpr int MOST_VALUES = 1'000'000;  // that go from a script to the game in one call
constexpr int DEEPEST_TABLE = 100;

// Their addresses are keys of the interpreter's registry.
const char ORDERED_TABLES = 0;
const char NEW_ORDERED_TABLE = 0;

// Lua copies the main thread's extra space into each new coroutine, so this works from any of
// them.
ScriptState& StateOf(lua_State* lua) { return **static_cast<ScriptState**>(lua_getextraspace(lua)); }

// Limits

void* Allocate(void* user, void* block, std::size_t before, std::size_t size) {
    auto& state = *static_cast<ScriptState*>(user);
    // For a new block Lua passes the kind of object here, not a size.
    if (!block) before = 0;
    // Only growth can hit the limit. Testing size > before first also keeps the unsigned
    // difference from wrapping. On null Lua collects garbage and tries again before it raises a
    // memory error.
    if (size > before && state.memory + (size - before) > state.limits.memory) return nullptr;
    void* result = nullptr;
    if (size == 0) std::free(block);
    else if (!(result = std::realloc(block, size))) return nullptr;
    // Unsigned arithmetic wraps, so shrinking from 100 to 40 bytes takes 60 off the total, and
    // freeing takes off the whole block.
    state.memory += size - before;
    return result;
}

double SecondsOf(clockid_t clock) {
    timespec now;
    clock_gettime(clock, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

// Counted in the thread's own work, so that a busy machine shortens no script's time. Asking for that is slow, and only
// worth it when so much time has passed at all.
bool IsTimeUp(const ScriptState& state) {
    return SecondsOf(CLOCK_MONOTONIC) > state.start + LONGEST_SECONDS &&
           SecondsOf(CLOCK_THREAD_CPUTIME_ID) > state.startOfWork + LONGEST_SECONDS;
}

// Runs now and then, and at each call. Once the time is up every instruction fails, so that a script can't go on by
// catching the error.
void CheckLimits(lua_State* lua, lua_Debug* moment) {
    ScriptState& state = StateOf(lua);
    // Call events come between counts and only check the limits; subtracting there would charge
    // the same instructions twice.
    if (moment->event == LUA_HOOKCOUNT) state.instructions -= lua_gethookcount(lua);
    if (state.instructions > 0 && !IsTimeUp(state)) return;
    // Stays on this coroutine until LimitInstructions sets the ordinary hook again.
    lua_sethook(lua, CheckLimits, LUA_MASKCOUNT, 1);
    luaL_error(lua, "the script runs too long");
}

// Libraries

void OpenLibraries(lua_State* lua) {
    static constexpr luaL_Reg LIBRARIES[] = {{LUA_GNAME, luaopen_base},        {LUA_COLIBNAME, luaopen_coroutine},
                                             {LUA_STRLIBNAME, luaopen_string}, {LUA_TABLIBNAME, luaopen_table},
                                             {LUA_MATHLIBNAME, luaopen_math},  {LUA_UTF8LIBNAME, luaopen_utf8},
                                             {LUA_OSLIBNAME, luaopen_os}};
    for (const luaL_Reg& library : LIBRARIES) {
        luaL_requiref(lua, library.name, library.func, 1);
        lua_pop(lua, 1);
    }

    static constexpr const char* CLOSED[][2] = {
        {LUA_GNAME, "dofile"},     {LUA_GNAME, "loadfile"},      {LUA_GNAME, "collectgarbage"},
        {LUA_COLIBNAME, "close"},  {LUA_STRLIBNAME, "dump"},     {LUA_OSLIBNAME, "execute"},
        {LUA_OSLIBNAME, "exit"},   {LUA_OSLIBNAME, "getenv"},    {LUA_OSLIBNAME, "remove"},
        {LUA_OSLIBNAME, "rename"}, {LUA_OSLIBNAME, "setlocale"}, {LUA_OSLIBNAME, "tmpname"}};
    // The global _G is the table of globals itself, so basic functions are removed in the same way
    // as those of a library.
    for (const auto& [library, name] : CLOSED) {
        lua_getglobal(lua, library);
        lua_pushnil(lua);
        lua_setfield(lua, -2, name);
        lua_pop(lua, 1);
    }

    if (luaL_loadbufferx(lua, PRELUDE.data(), PRELUDE.size(), "=prelude", "t") != LUA_OK) lua_error(lua);
    lua_call(lua, 0, 1);
    // The prelude returns the weak table that leads from an ordered table to its keys and values.
    // ReadTable looks it up here.
    lua_rawsetp(lua, LUA_REGISTRYINDEX, &ORDERED_TABLES);
    // Kept apart from the global, so that Push still works when a script assigns something else to
    // OrderedTable.
    lua_getglobal(lua, "OrderedTable");
    lua_rawsetp(lua, LUA_REGISTRYINDEX, &NEW_ORDERED_TABLE);
}

// Between a script and the game

// Reads values from the interpreter. Nothing here raises: it only looks, and converts nothing in place.
class ValueReader {
public:
    explicit ValueReader(lua_State* lua) : _lua(lua) {}

    // False when there is too much, as in a table that contains itself.
    bool Read(int index, ScriptValue& value) {
        // One count runs through everything this reader reads, keys included: a table of three
        // plain pairs costs 7.
        if (++_values > MOST_VALUES) return false;
        switch (lua_type(_lua, index)) {
            case LUA_TBOOLEAN: value = lua_toboolean(_lua, index) != 0; break;
            case LUA_TNUMBER:
                if (lua_isinteger(_lua, index)) value = lua_tointegerx(_lua, index, nullptr);
                else value = lua_tonumberx(_lua, index, nullptr);
                break;
            case LUA_TSTRING: {
                std::size_t length = 0;
                // Called for strings alone, because on a number it would convert the value in
                // place, and a changed key would confuse lua_next.
                const char* text = lua_tolstring(_lua, index, &length);
                value = std::string_view(text, length);
                break;
            }
            // The index is made absolute because reading pushes more values, which would shift a
            // relative one.
            case LUA_TTABLE: return ReadTable(lua_absindex(_lua, index), value);
            default: value = ScriptValue();  // functions and the like mean nothing to the game
        }
        return true;
    }

private:
    bool ReadTable(int index, ScriptValue& value) {
        if (_depth == DEEPEST_TABLE || !lua_checkstack(_lua, 8)) return false;
        ++_depth;
        const int top = lua_gettop(_lua);
        std::vector<ScriptValue::Entry> entries;
        lua_rawgetp(_lua, LUA_REGISTRYINDEX, &ORDERED_TABLES);
        lua_pushvalue(_lua, index);
        // An ordered table is empty itself and keeps its entries in its metatable, so ReadPlain
        // would find nothing in it. Raw access runs no metamethods.
        const bool good = lua_rawget(_lua, -2) == LUA_TTABLE ? ReadOrdered(entries) : ReadPlain(index, entries);
        value = ScriptValue::Table(std::move(entries));
        lua_settop(_lua, top);
        --_depth;
        return good;
    }

    // The top of the stack holds its keys in their order, and its values.
    bool ReadOrdered(std::vector<ScriptValue::Entry>& entries) {
        const int parts = lua_gettop(_lua);
        lua_rawgeti(_lua, parts, 1);
        lua_rawgeti(_lua, parts, 2);
        // A key that was removed and set again leaves false at its old place. After setting a and
        // b, removing a and setting it again, the keys are false, b, a; the first finds no value,
        // and the game gets b, then a.
        for (lua_Integer place = 1; lua_rawgeti(_lua, parts + 1, place) != LUA_TNIL; ++place) {
            lua_pushvalue(_lua, -1);
            if (lua_rawget(_lua, parts + 2) != LUA_TNIL && !ReadEntry(entries)) return false;
            lua_settop(_lua, parts + 2);
        }
        return true;
    }

    bool ReadPlain(int index, std::vector<ScriptValue::Entry>& entries) {
        for (lua_pushnil(_lua); lua_next(_lua, index); lua_pop(_lua, 1))
            if (!ReadEntry(entries)) return false;
        // Lua walks a table in no fixed order. Sorting gives the game the same order for the same
        // text and number keys, with 2 before 10.
        std::stable_sort(entries.begin(), entries.end(), [](const auto& a, const auto& b) {
            if (a.key.Kind() != b.key.Kind()) return a.key.Kind() < b.key.Kind();
            if (a.key.Kind() == ScriptValue::EKind::TEXT) return a.key.View() < b.key.View();
            return a.key.Number() < b.key.Number();
        });
        return true;
    }

    bool ReadEntry(std::vector<ScriptValue::Entry>& entries) {
        // The reference stays good while nested tables are read, since each of them fills a vector
        // of its own.
        ScriptValue::Entry& entry = entries.emplace_back();
        return Read(-2, entry.key) && Read(-1, entry.value);
    }

    lua_State* _lua;
    int _values = 0;
    int _depth = 0;
};

// Runs outside the protected call, where a raised error would end the program, so it reads with
// ValueReader. The error value stays on the stack for the caller to pop.
std::string ErrorText(lua_State* lua) {
    ScriptValue error;
    ValueReader(lua).Read(-1, error);
    return error.Text().empty() ? "the script raised an error without a text" : error.Text();
}

// A function of the game that a script calls.
int CallGame(lua_State* lua) {
    ScriptState& state = StateOf(lua);
    lua_State* const caller = std::exchange(state.running, lua);
    const auto index = static_cast<std::size_t>(lua_tointeger(lua, lua_upvalueindex(1)));
    bool good = false;
    {
        // The arguments must be gone before lua_error jumps away, hence the inner block. The
        // result lives in the state for the same reason, as Push may raise too.
        ScriptArguments arguments;
        try {
            good = ScriptState::TakeAll(lua, arguments);
            if (good) state.returned = state.functions[index](arguments);
            else state.returned = "a table is too large for the game";
        } catch (const std::exception& error) {
            good = false;
            state.returned = error.what();
        }
    }
    state.running = caller;
    // TakeAll has emptied the stack, so the script's position and the error text are the two
    // values joined below.
    if (!good) luaL_where(lua, 1);
    ScriptState::Push(lua, state.returned);
    if (good) return 1;
    lua_concat(lua, 2);
    return lua_error(lua);
}

}  // namespace

// The interpreter

ScriptState::ScriptState(Script::Limits given) : limits(given), lua(lua_newstate(Allocate, this)), running(lua) {
    // lua_newstate already calls Allocate, which reads `limits` and `memory`; both are declared
    // before `lua` and so are set by then.
    if (!lua) throw std::bad_alloc();
    *static_cast<ScriptState**>(lua_getextraspace(lua)) = this;
    std::string error;
    if (!Protect(error, OpenLibraries)) Log::Error("A script can't start: " + error);
}

// Closing frees blocks through Allocate, which still needs this object's members.
ScriptState::~ScriptState() { lua_close(lua); }

bool ScriptState::RunProtected(void (*work)(lua_State*, void*), void* data, std::string& error) {
    struct Task {
        void (*work)(lua_State*, void*);
        void* data;
    } task{work, data};
    lua_State* const caller = running;
    if (!lua_checkstack(caller, 4)) {
        error = "the script calls too deep";
        return false;
    }
    // Only the outermost call gets a fresh budget. A script that calls a game function which runs
    // another script can't renew its time that way.
    if (depth++ == 0) {
        instructions = limits.instructions;
        start = SecondsOf(CLOCK_MONOTONIC);
        startOfWork = SecondsOf(CLOCK_THREAD_CPUTIME_ID);
        LimitInstructions(caller);
    }
    lua_pushcfunction(caller, [](lua_State* inside) {
        const Task* task = static_cast<Task*>(lua_touserdata(inside, 1));
        // Removes the pointer to the task, which TakeAll would otherwise take for a result.
        lua_settop(inside, 0);
        task->work(inside, task->data);
        return 0;
    });
    lua_pushlightuserdata(caller, &task);
    const bool good = lua_pcall(caller, 1, 0, 0) == LUA_OK;
    --depth;
    running = caller;
    if (good) return true;
    error = ErrorText(caller);
    lua_pop(caller, 1);
    return false;
}

// The stack

void ScriptState::Push(lua_State* lua, const ScriptValue& value) {
    // Each level of nesting asks for room again, so a table that is too deep raises an error and
    // doesn't overrun the stack.
    luaL_checkstack(lua, 8, "a table is too deep");
    switch (value.Kind()) {
        case ScriptValue::EKind::NONE: lua_pushnil(lua); return;
        case ScriptValue::EKind::FLAG: lua_pushboolean(lua, value.Flag()); return;
        case ScriptValue::EKind::NUMBER:
            if (value.IsWhole()) lua_pushinteger(lua, value.Whole());
            else lua_pushnumber(lua, value.Number());
            return;
        case ScriptValue::EKind::TEXT: lua_pushlstring(lua, value.View().data(), value.View().size()); return;
        case ScriptValue::EKind::TABLE: break;
    }
    const auto& entries = value.Entries();
    // An empty table counts as a list here, unlike in ToJson, and becomes an ordinary Lua table.
    const bool isList = value.Length() == std::ssize(entries);
    if (isList) {
        lua_createtable(lua, static_cast<int>(entries.size()), 0);
    } else {
        lua_rawgetp(lua, LUA_REGISTRYINDEX, &NEW_ORDERED_TABLE);
        lua_call(lua, 0, 1);
    }
    for (const ScriptValue::Entry& entry : entries) {
        Push(lua, entry.key);
        Push(lua, entry.value);
        // Goes through __newindex, where an ordered table notes the order of its keys; a raw write
        // would pass that by.
        lua_settable(lua, -3);
    }
}

bool ScriptState::TakeAll(lua_State* lua, std::vector<ScriptValue>& values) {
    ValueReader reader(lua);
    const int count = lua_gettop(lua);
    values.resize(static_cast<std::size_t>(count));
    bool good = true;
    for (int i = 0; good && i < count; ++i) good = reader.Read(i + 1, values[static_cast<std::size_t>(i)]);
    // The stack is emptied even when reading stopped early.
    lua_settop(lua, 0);
    return good;
}

void ScriptState::LimitInstructions(lua_State* lua) {
    lua_sethook(lua, CheckLimits, LUA_MASKCOUNT | LUA_MASKCALL, INSTRUCTIONS_PER_CHECK);
}

void ScriptState::PushFunction(lua_State* lua, std::span<const std::string> path) {
    PushPlace(lua, path);
    if (!lua_isfunction(lua, -1)) luaL_error(lua, "there is no function %s", path.back().c_str());
}

// Adds exactly one value to the stack. For "a.b.c" without a table `a`, nil is carried through the
// remaining steps and no error is raised. Access isn't raw, so entries of ordered tables are
// found.
void ScriptState::PushPlace(lua_State* lua, std::span<const std::string> path) {
    lua_pushglobaltable(lua);
    for (const std::string& name : path) {
        if (!lua_istable(lua, -1)) {
            lua_pushnil(lua);
        } else {
            lua_pushlstring(lua, name.data(), name.size());
            lua_gettable(lua, -2);
        }
        lua_remove(lua, -2);
    }
}

void ScriptState::Assign(lua_State* lua, std::span<const std::string> path) {
    lua_pushglobaltable(lua);
    for (const std::string& name : path.first(path.size() - 1)) {
        lua_pushlstring(lua, name.data(), name.size());
        // Anything but a table at a middle step is replaced by a new one: assigning "statics.OS"
        // while `statics` is a number discards the number.
        if (lua_gettable(lua, -2) != LUA_TTABLE) {
            lua_pop(lua, 1);
            lua_newtable(lua);
            lua_pushlstring(lua, name.data(), name.size());
            lua_pushvalue(lua, -2);
            lua_settable(lua, -4);
        }
        lua_remove(lua, -2);
    }
    lua_pushlstring(lua, path.back().data(), path.back().size());
    lua_pushvalue(lua, -3);
    lua_settable(lua, -3);
    // Drops the innermost table and the value that the caller pushed.
    lua_pop(lua, 2);
}

void ScriptState::PushGameFunction(lua_State* lua, std::size_t index) {
    lua_pushinteger(lua, static_cast<lua_Integer>(index));
    lua_pushcclosure(lua, CallGame, 1);
}
