#include "account/SNS.h"
#include "data/model/records/UserFlag.h"
#include "engine/platform/Device.h"
#include "engine/templates/Template.h"
#include "events/high_level/PopupHighLevel.h"
#include "server/ScriptedServer.h"
#include "storage/LocalDataManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "world/hud/WorldMapUI.h"

using HighLevelEntry = ScriptedServer;

TEST_F(HighLevelEntry, AsksForThePlayersNeighboursAndThoseHeHasOvertaken) {
    Device::SetNetworkStatus("WIFI");
    SNS::SetPlatform(SNS::EPlatform::STANDALONE);
    model.highLevelSeason = 3;
    LocalDataManager::Instance().Init("55");
    const auto hud = Template::Load("Prefabs/WorldMap/WorldMapUI")->Instantiate<WorldMapUI>();

    const struct {
        const char *before, *now;
        const char* ranges;  // "" for no second request
    } cases[] = {{"25", "12", "3 21 16 34"}, {"5", "12", "3 21 0 0"}, {"5", "0", ""}};
    for (const auto& [before, now, ranges] : cases) {
        const std::string data = Text::Format(R"({{"ranking": {{"season": "3", "rank": "{0}", "point": "70"}},
            "user_flag_set": {{"HIGH_LEVEL_MY_RANK": {{"key": "HIGH_LEVEL_MY_RANK", "value": "{1}"}}}}}})",
                                              now, before);
        // What the last popup has shown goes up with the offline log, ahead of the next request.
        const size_t first = peer.Requests().size();
        const std::string done = Reply(R"({"_stm": 1700000000000, "data": {"success": true}})");
        if (first > 0) LineUp({done});
        LineUp({Reply(R"({"_stm": 1700000000000, "data": )" + data + "}")});
        if (*ranges) LineUp({done});
        int ends = 0;
        hud->OnHighLevel([&] { ++ends; }, false);
        Wait(1);
        const auto popup = PopupManager::Instance().GetPopup<PopupHighLevel>();
        ASSERT_TRUE(popup) << Paths();
        EXPECT_EQ(ends, 0);
        popup->Close();
        Wait(1);
        EXPECT_EQ(ends, 1);
        EXPECT_FALSE(SimpleLoading::IsShowing());
        EXPECT_EQ(model.user_flag_set.Get("HIGH_LEVEL_MY_RANK")->value, *ranges ? now : before);

        std::vector<std::string> asked;
        for (size_t i = first; i < peer.Requests().size(); ++i) {
            const std::string sent = Text::Replace(PlainTextOf(peer.Requests()[i]), "%22%3a%22", "=");
            for (const char* name : {"start1", "end1", "start2", "end2"})
                if (const size_t at = sent.find(name); at != sent.npos)
                    asked.push_back(
                        Text::From(std::stoi(sent.substr(sent.find_first_of("0123456789", at + strlen(name))))));
        }
        EXPECT_EQ(Text::Join(asked, " "), ranges) << PlainTextOf(peer.Requests().back());
    }
}
