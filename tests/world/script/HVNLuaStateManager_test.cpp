#include "world/script/HVNLuaStateManager.h"

#include <gmock/gmock.h>

#include "Headless.h"
#include "assets/Installed.h"
#include "core/platform/QorBuildSettings.h"
#include "data/statics/Statics.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "world/script/HVNLuaState.h"
#include "world/script/ScriptEvent.h"
#include "world/script/StoryScripts.h"

using testing::HasSubstr;

class ScriptFile : public Headless {
protected:
    static HVNLuaStateManager& Host() { return HVNLuaStateManager::Instance(); }
    static ScriptResult Read(const std::string& text) {
        InstallDataFile("lua", text);
        return Host().Init();
    }
    static std::string Evaluate(const std::string& script, const std::string& expression) {
        const FoundScript found = Host().GetScript(script);
        if (!found) return found.error;
        const ScriptAnswer answer = found.state->Run("return " + expression);
        return answer.ok ? answer.Value().Text() : "error";
    }
};

TEST_F(ScriptFile, IsCutIntoSharedCodeAndBlocks) {
    ASSERT_TRUE(Read("ScriptSet = {} x = 'shared'\n"
                     "ScriptSet['A'] = {}\n"
                     "ScriptSet['A'].script_update = function()\nend\n"
                     "ScriptSet['A'].script_start = function() end\n"
                     "x = x .. ' A'\n"
                     "ScriptSet['B'] = {}\n"
                     "x = x .. ' B'\n"
                     "x = 'no line feed follows'"));
    EXPECT_EQ(Evaluate("A", "x"), "shared A");
    EXPECT_EQ(Evaluate("B", "x"), "shared B");
    EXPECT_EQ(Evaluate("C", "x"), "there is no such script");
}

TEST_F(ScriptFile, OneThatIsRefusedLeavesTheScriptsFromBefore) {
    const std::string good = "ScriptSet = {}\nScriptSet['A'] = {}\nx = 1\n";
    ASSERT_TRUE(Read(good));

    EXPECT_THAT(Read(good + "ScriptSet['B'] = {}\nScriptSet['B'] = {}\n").error, HasSubstr("two scripts named B"));
    EXPECT_THAT(Read("AAAAAAAAAAAAAAAAAAAAAA==").error, HasSubstr("decrypted"));
    EXPECT_EQ(Evaluate("A", "x"), "1");
    EXPECT_FALSE(Host().GetScript("B"));
}

TEST_F(ScriptFile, AWorldWithoutOneHasNoScriptsOfTheWorldBefore) {
    ASSERT_TRUE(Read("ScriptSet = {}\nScriptSet['A'] = {}\n"));
    ASSERT_TRUE(Host().GetScript("A"));
    Statics::Instance().data_url.Clear();
    EXPECT_TRUE(Host().Init());
    ExpectLog(ELog::ERROR, "without a story");
    EXPECT_FALSE(Host().GetScript("A"));
}

TEST_F(ScriptFile, PlayersTakeOnlyTheEncryptedOne) {
    const AsForPlayers build;
    EXPECT_FALSE(Read("ScriptSet = {}\nScriptSet['A'] = {}\n"));
    InstallDataFile("lua");
    EXPECT_TRUE(Host().Init());
    EXPECT_TRUE(Host().GetScript("pc_idle_script"));
}

TEST_F(ScriptFile, TheStateUsedLongestAgoIsDropped) {
    std::string text = "ScriptSet = {}\n";
    for (int i = 0; i <= 30; ++i) text += Text::Format("ScriptSet['{0}'] = {{}}\n", i);
    ASSERT_TRUE(Read(text));
    const std::weak_ptr first = Host().GetScript("0").state, second = Host().GetScript("1").state;
    EXPECT_EQ(Host().GetScript("0").state, first.lock());
    for (int i = 2; i <= 30; ++i) ASSERT_TRUE(Host().GetScript(Text::From(i)));
    EXPECT_FALSE(first.expired());
    EXPECT_TRUE(second.expired());
}

TEST_F(ScriptFile, ScriptsReachTheGamesQuestionsButNoFileProcessOrModule) {
    ASSERT_TRUE(Read("ScriptSet = {}\nScriptSet['A'] = {}\n"));
    for (const char* closed : {"io", "require", "package", "debug", "dofile", "loadfile", "os.execute", "os.remove",
                               "os.rename", "os.getenv", "os.exit", "string.dump", "load('\\27Lua')"})
        EXPECT_EQ(Evaluate("A", Text::Format("type(({0}))", closed)), "nil") << closed;

    EXPECT_EQ(Evaluate("A", "(function() local n = 0 for _ in pairs(statics) do n = n + 1 end return n end)()"), "23");
    EXPECT_EQ(Evaluate("A", "LuaDebug('x')"), "true");
    EXPECT_EQ(Evaluate("A", "statics.GetCurrentWeather() .. statics.GetCharacterCurrentPosById('CHAR_PIBBO').x"), "0");
}

TEST_F(ScriptFile, EveryScriptOfTheGameLoads) {
    int scripts = 0;
    for (const std::string& name : Files::ListContent("cdn/data")) {
        if (!Text::Contains(name, "lua")) continue;
        const std::string file = name.substr(name.rfind('/') + 1);
        const std::string text = Files::Read(Files::FindContent("cdn/data/" + file).value()).value();
        ASSERT_TRUE(Read(text)) << name;
        for (const std::string& line : Text::Split(HVNLuaStateManager::Decrypt(text).value(), '\n')) {
            if (!line.starts_with("ScriptSet['") || !line.ends_with("'] = {}")) continue;
            const std::string script = Text::Split(line, '\'')[1];
            Log::Recorder log;
            EXPECT_EQ(ScriptEvent().SetScript(Host().GetScript(script), script).error, "");
            EXPECT_FALSE(log.Has(ELog::WARNING, "has no parameter")) << log.Text();
            ++scripts;
        }
    }
    EXPECT_GE(scripts, 2);
}
