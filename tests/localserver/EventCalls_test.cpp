#include <gmock/gmock.h>

#include "Online.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Ranking.h"
#include "data/model/records/events/QuestInfo.h"
#include "data/model/records/events/QuillonInfo.h"
#include "data/model/records/events/TaroInfo.h"
#include "data/model/records/events/UserRaceInfo.h"
#include "data/model/records/races/CoffeeInfo.h"
#include "data/model/records/races/GroupRaceInfo.h"
#include "data/model/records/races/HeroInfo.h"
#include "data/model/records/races/PunchInfo.h"
#include "data/model/records/races/RoyaleInfo.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Scene.h"
#include "server/Server.h"
#include "tools/StageLauncher.h"

namespace {

// The game's own calls of live events, and what its records make of the answers.
class EventCalls : public Online {
protected:
    static constexpr int ROUND = 7;

    EventCalls() {
        ServeWrittenStages();
        ServeRounds({13, 18, 19, 21, 30, 32, 37, 38, 40}, 3);
        Scene::Load(StageLauncher::SCENE);
        WaitUntil([] {
            const auto launcher = GameObject::FindComponent<StageLauncher>();
            return launcher && launcher->IsReady();
        });
    }

    static bool Send(const std::vector<Server::Batch>& calls) {
        Json batch = Json::Array();
        for (const Server::Batch& call : calls) batch.Add(call);
        std::optional<bool> result;
        Server::Instance().batch([&](bool isSuccess) { result = isSuccess; }, batch);
        return WaitUntil([&] { return result.has_value(); }) && *result;
    }

    Server& server = Server::Instance();
    ServerModel& model = ServerModel::Instance();
};

}  // namespace

TEST_F(EventCalls, OfRacesFillTheRecords) {
    ASSERT_TRUE(Send({server.punch({}, true), server.punch_addScore({}, 30, true), server.punch_group({}, true),
                      server.taco({}, true), server.taco_addWaffleCnt({}, 9, true), server.taco_group({}, ROUND, true),
                      server.hero({}, ROUND, true), server.hero_clearStage({}, ROUND, 1, true),
                      server.hero_group({}, ROUND, true), server.coffee({}, ROUND, true),
                      server.coffee_addBean({}, ROUND, 3, true), server.coffee_group({}, ROUND, true),
                      server.coffee_makeCoffee({}, ROUND, "tuto", false, true),
                      server.coffee_makeCoffeeAll({}, ROUND, "per_low", true)}));
    EXPECT_EQ(model.punch_info->score, "30");
    EXPECT_EQ(model.user_race_info->taco_cnt(), 9);
    EXPECT_FALSE(ServerDatas::HeroInfo::IsCheckServerModel(ROUND));
    EXPECT_EQ(model.hero_info->ClearCount(), 1);
    EXPECT_EQ(model.coffee->id, "20");
    EXPECT_EQ(model.coffee_list.size(), 2u);
    EXPECT_EQ(model.coffee_info->bean, "0");
    for (const int members : {model.group_punch_info_set.Count(), model.group_race_info_set.Count(),
                              model.group_hero_info_set.Count(), model.group_coffee_info_set.Count()})
        EXPECT_EQ(members, 20);
}

TEST_F(EventCalls, OfOtherRankingsFillTheRecords) {
    ASSERT_TRUE(Send({server.royale_privateInfo({}, ROUND, true), server.royale_addPrivateCnt({}, ROUND, 2000, true),
                      server.royale_completePrivateMission({}, ROUND, true), server.royale_info({}, ROUND, true),
                      server.royale_group({}, ROUND, true), server.ranking_update_point({}, ROUND, 10, true),
                      server.ranking_stageClear({}, ROUND, 1, 0, true, true), server.ranking({}, ROUND, true),
                      server.ranking_list({}, ROUND, 1, 30, 0, 0, true), server.tube({}, ROUND, true),
                      server.tube_startgame({}, ROUND, "tuto", true), server.tube_group({}, ROUND, true)}));
    EXPECT_TRUE(model.royale_private_info->IsCompleted());
    EXPECT_EQ(model.royale_race_info_set.Count(), 5);
    EXPECT_EQ(
        std::ranges::count_if(model.royale_section_info_set, [](const auto& team) { return team.value->IsMyTeam(); }),
        1);
    EXPECT_EQ(model.ranking->stage, "2");
    EXPECT_EQ(model.ranking_list.size(), 25u);
    for (const auto& ranker : model.ranking_list) EXPECT_TRUE(ranker->IsValidRanker());
    EXPECT_EQ(model.tube_info->tier, "5");
    EXPECT_EQ(model.tube_info_set.Count(), 20);
    EXPECT_FALSE(model.tube_user_info->game_key.empty());
    EXPECT_FALSE(model.tube_user_info->is_tutorial_complete);
    EXPECT_EQ(model.tube_user_info->tubeUserItemInfo->reset_cnt, 0);
}

TEST_F(EventCalls, OfDailyEventsFillTheRecords) {
    ASSERT_TRUE(
        Send({server.taro({}, ROUND, true), server.taro_drawCard({}, ROUND, true),
              server.quillon({}, true, ROUND, true), server.quillon_getQuest({}, true, ROUND, "tuto1", "", true),
              server.quillon_addPoint({}, true, ROUND, 1, true)}));
    EXPECT_EQ(model.taro_card_set.Count(), 6);
    EXPECT_EQ(std::ranges::count_if(model.taro_card_set, [](const auto& card) { return card.value->IsReceived(); }), 1);
    EXPECT_EQ(model.quest_info->id, "10001");
    EXPECT_EQ(model.quest_info->point, 1);
    EXPECT_FALSE(model.quest_info->quest_reward);
    EXPECT_FALSE(model.quillon_info->free_change_ticket);
}
