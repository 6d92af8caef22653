/*
 * Runs the game's own Server calls and its ServerModel against the local server, to see that a
 * later start gets what was booked before. StartGame loads the scene and waits for the launcher;
 * Pull then sends the game's calls as one batch, whose replies fill the model. Between two starts
 * a WireClient books progress for the same user, so the second Pull has to fetch it.
 */
#include "Online.h"
#include "WireClient.h"
#include "core/platform/QORCommon.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Item.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/UserInfo.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Scene.h"
#include "server/Server.h"
#include "tools/StageLauncher.h"

namespace {

// The game's own calls and records against the server's.
class RealClient : public Online {
protected:
    // The game as after its start, logged in without the title.
    void StartGame() {
        Engine::Reset();
        ServeWrittenStages();
        Scene::Load(StageLauncher::SCENE);
        // The launcher may not be found at once, hence the null test before IsReady.
        ASSERT_TRUE(WaitUntil([] {
            const auto launcher = GameObject::FindComponent<StageLauncher>();
            return launcher && launcher->IsReady();
        }));
    }

    static bool Pull() {
        Server& server = Server::Instance();
        Json calls = Json::Array();
        for (const Server::Batch& call :
             {server.userAttr({}, true), server.item({}, true), server.mission({}, true),
              server.eventworld_mission({}, true), server.stage_info({}, true), server.wepisode({}, true),
              server.structure({}, {}, true), server.skin({}, {}, true), server.character({}, {}, true),
              server.userflag({}, true), server.payment_payment_stat({}, true), server.friend_list({}, true),
              server.stage_friend_stage({}, true), server.userAgree({}, true), server.userProfile({}, true),
              server.team({}, true), server.roulette_interval({}, false, true), server.advertise({}, true)})
            calls.Add(call);
        // Stays empty until the callback has run, which tells a missing answer from a failure. If
        // the wait ends without one, `&&` keeps the empty value from being read.
        std::optional<bool> result;
        server.batch([&](bool isSuccess) { result = isSuccess; }, calls);
        return WaitUntil([&] { return result.has_value(); }) && *result;
    }
};

}  // namespace

TEST_F(RealClient, TheNextStartPullsWhatWasBooked) {
    StartGame();
    ASSERT_TRUE(Pull());
    EXPECT_EQ(ServerModel::Instance().currentStage(), 1);
    EXPECT_EQ(ServerModel::Instance().user_attr->heart, 5);
    const std::string userId = ServerModel::Instance().user_info->id;

    // Takes the game's device id and user id, so the server books the following for the game's own
    // player while the model still holds the old values.
    WireClient sameDevice(QORCommon::DeviceUniqueIdentifier());
    sameDevice.userId = userId;
    sameDevice.Upload("1012:1:0:30:30:0;1014:3:3011:2:2:0;", R"({"stage_info": {"current_stage": "2"},
        "mission_stat_set": {"m1": {"id": "m1", "clear": "1"}}})");
    sameDevice.Call("wepisode/set", {{"world_id", "1"}, {"area", "3"}});

    Later(TimeSpan::FromDays(1));
    StartGame();
    ASSERT_TRUE(Pull());
    ServerModel& model = ServerModel::Instance();
    EXPECT_EQ(model.user_info->id, userId);
    EXPECT_EQ(model.user_attr->cash, 30);
    EXPECT_EQ(model.user_attr->tie, 2);
    EXPECT_EQ(model.item_set.Get("3011")->count, 2);
    EXPECT_TRUE(model.mission_stat_set.Has("m1"));
    EXPECT_EQ(model.currentStage(), 2);
    EXPECT_EQ(model.currentEpisode(), 3);
    // Later has moved the clock by a day; the server's time in the model and the game's clock must
    // agree within a second all the same.
    EXPECT_NEAR((model.serverTime() - DateTime::UtcNow()).TotalSeconds(), 0, 1);
}
