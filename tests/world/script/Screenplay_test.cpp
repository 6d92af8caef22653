#include <cstdlib>

#include "Headless.h"
#include "assets/Installed.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "world/script/HVNLuaStateManager.h"
#include "world/script/ScriptEvent.h"

using Screenplay = Headless;

TEST_F(Screenplay, EveryWordIsAnActionWithParametersThatItKnows) {
    const std::string folder = Files::SaveFolder() + "/story";
    const std::string command =
        Text::Format("cp -r tests/world/script/scripts '{0}' && cp content/scripts/_*.lua '{0}' && "
                     "cp content/scripts/lua/_cast.lua '{0}/lua' && tools/data_files '{0}/made' '{0}'",
                     folder);
    ASSERT_EQ(std::system(command.c_str()), 0);
    const std::string file = Files::Read(folder + "/made/cdn/data/lua.txt").value();
    InstallDataFile("lua", file);
    ASSERT_TRUE(HVNLuaStateManager::Instance().Init());

    Log::Recorder log;
    ScriptEvent graph;
    EXPECT_EQ(graph.SetScript(HVNLuaStateManager::Instance().GetScript("every_word"), "every_word").error, "");
    EXPECT_GT(graph.PlayDataList().Count(), 50);
    EXPECT_FALSE(log.Has(ELog::WARNING, "has no parameter")) << log.Text();

    const std::string source = HVNLuaStateManager::Decrypt(file).value();
    EXPECT_TRUE(Text::Contains(source, "\"quoted\" \"texts\" stay as they are.\npibbo.happy \"STORY_"));
    EXPECT_TRUE(Text::Contains(source, "\"\n\ntobble \"TALK_KEY\"")) << "lines have moved";
}
