/*
 * Runs the shared EventRound suite over the royale race, with a way to play it that has two
 * phases. Stages are cleared until the player's own goal can be claimed, the claim is sent, and
 * one more clear must then bring points for the team.
 */
#include "data/model/records/races/RoyaleInfo.h"
#include "events/EventRound.h"
#include "events/royale/DiradAdizuz.h"
#include "events/royale/PopupDiradAdizuz.h"

using EventHelper::DiradAdizuz;

struct LanternShow : EventRound {
    static auto Own() { return ServerModel::Instance().royale_private_info; }
    // At first stages bring the player nearer to their own goal, later they count for the team.
    static int Shine() { return DiradAdizuz::It().Points() + (Own() ? ExtensionMethod::IntValue(Own()->cnt) : 0); }

    static void ShineInATeam() {
        while (!Own()->IsRewardable() && !testing::Test::HasFailure()) ClearOne();
        std::optional<bool> answer;
        Server::Instance().royale_completePrivateMission([&](bool isSuccess) { answer = isSuccess; }, 7, false);
        ASSERT_TRUE(WaitUntil([&] { return answer.has_value(); }));
        ClearOne();
        EXPECT_GT(DiradAdizuz::It().Points(), 0);
    }
    static void ClearOne() {
        Visit(true);
        CloseAll();
    }
};

INSTANTIATE_TEST_SUITE_P(Royale, EventRound,
                         testing::Values(LiveEvent{.id = DiradAdizuz::EVENT_ID,
                                                   .popup = typeid(PopupDiradAdizuz),
                                                   .claim = "BTN_go",
                                                   .points = LanternShow::Shine,
                                                   .play = LanternShow::ShineInATeam,
                                                   .stage = 16}));
