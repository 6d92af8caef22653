#include "engine/scripts/Script.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/scripts/ScriptRoutine.h"

static std::string Keys(const ScriptValue& table) {
    std::string keys;
    for (const auto& [key, value] : table.Entries()) keys += (keys.empty() ? "" : " ") + key.Text();
    return keys;
}

TEST(Script, ValuesGoInAndOut) {
    Script script;
    ASSERT_TRUE(script.Run("function echo(...) return ... end").ok);
    ScriptValue table = ScriptValue::Table();
    table.Set("z", 1);
    table.Set("a", ScriptValue::List({"x", 2.5, true}));
    table.Set("m", "한글");
    const ScriptValue list = ScriptValue::List({1, 2});
    const ScriptArguments values = {7, -2.5, true, false, std::string("a\0b", 3), list, table, ScriptValue()};
    const ScriptAnswer answer = script.Call("echo", values);
    EXPECT_TRUE(answer.ok) << answer.error;
    EXPECT_EQ(answer.values, values);
    EXPECT_EQ(answer.values[6]["a"].Length(), 3);
    EXPECT_EQ(answer.values[6]["a"].At(2).Number(), 2.5);

    EXPECT_TRUE(script.Run("return").values.empty());
    EXPECT_EQ(script.Run("return 7, '7.9', {}, print, 7.0").values[1].Whole(), 7);
    EXPECT_EQ(script.Run("return tostring(7) .. tostring(7.0)").Value().Text(), "77.0");
}

TEST(Script, OrderedTablesKeepTheirOrder) {
    Script script;
    const ScriptAnswer answer = script.Run(R"(
        local t = OrderedTable()
        for _, key in ipairs{"10", "9", "b", "a", 3, 1} do t[key] = key end
        t.b = nil
        t["9"] = "again"
        t.b = "back"
        local keys = ""
        for key, value in pairs(t) do
            keys = keys .. key .. "=" .. value .. " "
            if key == "a" then t.a = nil end
        end
        return t, keys, next(t), next(OrderedTable()), #t)");
    ASSERT_TRUE(answer.ok) << answer.error;
    EXPECT_EQ(Keys(answer.values[0]), "10 9 3 1 b");
    EXPECT_EQ(answer.values[1].Text(), "10=10 9=again a=a 3=3 1=1 b=back ");
    EXPECT_EQ(answer.values[2].Text(), "10");
    EXPECT_TRUE(answer.values[3].IsNone());

    ScriptValue fromGame = ScriptValue::Table();
    for (const char* key : {"z", "y", "x", "w"}) fromGame.Set(key, 1);
    script.Set("statics.table", fromGame);
    EXPECT_EQ(script.Run("local k = '' for key in pairs(statics.table) do k = k .. key end return k").Value().Text(),
              "zyxw");
    EXPECT_EQ(script.Get("statics.table"), fromGame);

    // The order of an ordinary table is forgotten, but it is the same each time.
    EXPECT_EQ(Keys(script.Run("return {b = 1, a = 1, 'x', 'y', [-1] = 1, [10] = 1}").Value()), "-1 1 2 10 a b");
}

TEST(Script, CallsTheGame) {
    Script script;
    int calls = 0;
    script.Register("statics.Add", [&](const ScriptArguments& arguments) {
        ++calls;
        return arguments.at(0).Whole() + arguments.at(1).Whole();
    });
    script.Register("LuaDebug", [](const ScriptArguments&) { return true; });
    EXPECT_EQ(script.Run("return statics.Add(3, 4)").Value().Whole(), 7);
    EXPECT_TRUE(script.Call("LuaDebug", {"text"}).Value().Flag());

    const ScriptAnswer failed = script.Run("local x = 1\nreturn statics.Add()", "adding");
    EXPECT_FALSE(failed.ok);
    EXPECT_EQ(failed.error.find("adding:2: "), 0u) << failed.error;
    EXPECT_EQ(script.Run("return pcall(statics.Add)").Value(), false);
    EXPECT_EQ(calls, 3);

    // A function of the game may call the script again.
    script.Register("Twice", [&](const ScriptArguments& arguments) { return script.Call("inner", arguments).Value(); });
    ASSERT_TRUE(script.Run("function inner(x) return x * 2 end").ok);
    EXPECT_EQ(script.Run("return coroutine.wrap(function() return Twice(21) end)()").Value().Whole(), 42);
}

TEST(Script, FindsFunctionsInTablesOfAnyName) {
    Script script;
    ASSERT_TRUE(script.Run("ScriptSet = {['a.b c'] = {script_start = function(x) return 'started ' .. x end}}").ok);
    EXPECT_EQ(script.CallIn({"ScriptSet", "a.b c", "script_start"}, {5}).Value().Text(), "started 5");
    const std::vector<std::string> wrong[] = {{"ScriptSet", "missing", "script_start"}, {"missing"}, {"ScriptSet"}};
    for (const auto& path : wrong) {
        const ScriptAnswer answer = script.CallIn(path);
        EXPECT_FALSE(answer.ok);
        EXPECT_NE(answer.error.find(path.back()), std::string::npos) << answer.error;
    }
}

TEST(Script, ErrorsAreAnswers) {
    Script script;
    const std::pair<const char*, const char*> cases[] = {{"x = = 1", "story:1:"},
                                                         {"\nerror('broken')", "story:2: broken"},
                                                         {"error({})", "error"},
                                                         {"error()", "error"},
                                                         {"local t = nil; t.x = 1", "index a nil value"},
                                                         {"coroutine.yield(1)", "yield"},
                                                         {"local t = {} t.t = t return t", "too large"},
                                                         {"\x1bLua", "attempt to load a binary chunk"}};
    for (const auto& [source, part] : cases) {
        const ScriptAnswer answer = script.Run(source, "story");
        EXPECT_FALSE(answer.ok) << source;
        EXPECT_NE(answer.error.find(part), std::string::npos) << answer.error;
        EXPECT_TRUE(answer.values.empty());
    }
    EXPECT_EQ(script.Run("return 1").Value().Whole(), 1);
}

TEST(Script, IsClosedOff) {
    Script script;
    for (const char* name : {"io", "require", "package", "debug", "dofile", "loadfile", "os.execute", "os.getenv",
                             "os.remove", "os.rename", "os.exit", "os.tmpname", "string.dump", "collectgarbage"})
        EXPECT_EQ(script.Run("return type(" + std::string(name) + ")").Value().Text(), "nil") << name;
    EXPECT_EQ(script.Run("return load('return 5')()").Value().Whole(), 5);
    EXPECT_EQ(script.Run("return load('\\27Lua', 'x', 'b')").Value(), ScriptValue());
    EXPECT_EQ(script.Run("local e = {x = 5} return load('return x', 'name', 't', e)()").Value().Whole(), 5);
    EXPECT_FALSE(script.Run("setmetatable({}, {__gc = function() while true do end end})").ok);
    EXPECT_GT(script.Run("return os.time()").Value().Whole(), 1'600'000'000);
}

TEST(Script, EndsWhatNeverEnds) {
    Script script({.instructions = 1'000'000, .memory = 8u << 20});
    const char* endless[] = {
        "while true do end", "while true do pcall(function() while true do end end) end",
        "while true do coroutine.wrap(function() while true do end end)() end",
        "while true do pcall(coroutine.wrap(function() while true do end end)) end",
        "local function f() return f() end f()",
        "setmetatable(_G, {__index = function() while true do end end}) return missing",
        "xpcall(function() while true do end end, function() while true do end end)",
        "t = setmetatable({}, {__close = function() while true do end end}) local x <close> = t while true do end",
        "coroutine.wrap(function() local x <close> = t while true do end end)()",
        // Within a single instruction, or a few.
        "return ('a'):rep(99):find(('.-'):rep(7) .. 'b')", "return ('('):rep(2^20):find('%b()')",
        "for word in ('a'):rep(2^20):gmatch('.-b') do end",
        "local s = ('x'):rep(2^20) for i = 1, 1e9 do s = s:upper() end", "for i = 1, 1e9 do ('').rep('', 1e15) end",
        "table.move({}, 1, 1e15, 2)", "table.insert(setmetatable({}, {__len = function() return 1e15 end}), 1, 1)",
        "table.remove(setmetatable({}, {__len = function() return 1e15 end}), 1)"};
    for (const char* source : endless) EXPECT_FALSE(script.Run(source).ok) << source;

    const char* hungry[] = {"local t = {} while true do t[#t + 1] = {} end", "return ('x'):rep(1e9)",
                            "local s = 'x' while true do s = s .. s end", "local function f() return 1 + f() end f()"};
    for (const char* source : hungry) EXPECT_FALSE(script.Run(source).ok) << source;
    EXPECT_EQ(script.Run("return 1").Value().Whole(), 1);

    // Neither can the game's own values fill it without an answer.
    EXPECT_FALSE(script.Call("tostring", {std::string(16u << 20, 'x')}).ok);
}

TEST(Script, ListsAndPatternsWorkAsUsual) {
    Script script;
    const std::pair<const char*, const char*> cases[] = {
        {"local t = {1, 2} table.insert(t, 3) table.insert(t, 1, 0) return table.concat(t)", "0123"},
        {"local t = {1, 2, 3} return table.remove(t, 1) .. table.remove(t) .. table.concat(t)", "132"},
        {"local t = {} return tostring(table.remove(t)) .. #t", "nil0"},
        {"return select(2, pcall(table.insert, {}, 5, 1))", "bad argument #2 to 'insert' (position out of bounds)"},
        {"return table.concat(table.move({1, 2, 3}, 1, 3, 2))", "1123"},
        {"return table.concat(table.move({1, 2, 3}, 2, 3, 1))", "233"},
        {"return table.concat(table.move({1, 2}, 1, 2, 2, {5}))", "512"},
        {"return ('ab'):rep(2, '-') .. ('-'):rep(0)", "ab-ab"},
        {"return ('from 12 to 34'):match('(%d+) to (%d+)')", "12"},
        {"return ('a.b'):find('.', 1, true)", "2"},
        {"return (('a=1, b=2'):gsub('(%w+)=(%w+)', '%2=%1'))", "1=a, 2=b"},
        {"local s = '' for word in ('one two'):gmatch('%a+') do s = word .. s end return s", "twoone"}};
    for (const auto& [source, result] : cases) {
        const ScriptAnswer answer = script.Run(source);
        EXPECT_EQ(answer.ok ? answer.Value().Text() : answer.error, result) << source;
    }
}

TEST(Script, RoutinesRunOverFrames) {
    Script script;
    ASSERT_TRUE(script
                    .Run(R"(
        function count(from)
            for i = from, from + 1 do answer = coroutine.yield(i, 'step') end
            return 'done'
        end
        function fail() coroutine.yield() error('broken') end)")
                    .ok);
    ScriptRoutine routine = script.Start("count");
    EXPECT_TRUE(script.Get("answer").IsNone());
    EXPECT_EQ(routine.Resume({5}).values, (std::vector<ScriptValue>{5, "step"}));
    EXPECT_EQ(routine.Resume({"first"}).Value().Whole(), 6);
    EXPECT_EQ(script.Get("answer").Text(), "first");
    EXPECT_FALSE(routine.IsDone());
    EXPECT_EQ(routine.Resume().Value().Text(), "done");
    EXPECT_TRUE(routine.IsDone());
    EXPECT_FALSE(routine.Resume().ok);

    ScriptRoutine failing = script.Start("fail");
    EXPECT_TRUE(failing.Resume().ok);
    const ScriptAnswer answer = failing.Resume();
    EXPECT_NE(answer.error.find("broken"), std::string::npos);
    EXPECT_TRUE(failing.IsDone());
    EXPECT_NE(script.Start("missing").Resume().error.find("missing"), std::string::npos);

    // A routine outlives its script.
    ScriptRoutine last = script.Start("count");
    script = Script();
    EXPECT_EQ(last.Resume({1}).Value().Whole(), 1);
}

TEST(Script, Json) {
    Script script;
    const std::string text = R"({"b":[1,2.5,"x",true],"a":{"id":"5"}})";
    EXPECT_EQ(script.Run("return json.serialize(json.parse([[" + text + "]]))").Value().Text(), text);
    EXPECT_TRUE(script.Run("return json.parse('{broken')").Value().IsNone());
    EXPECT_EQ(script.Run("return bit32.band(12, 10) + bit32.bor(1, 2) + bit32.bnot(0xfffffffe)").Value().Whole(), 12);
}
