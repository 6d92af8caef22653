#include "Board.h"
#include "Setting.h"
#include "events/hero/Hero.h"
#include "events/hero/InGameChampsTobbleController.h"
#include "events/hero/InGameChamsTobbleAttackMotion.h"
#include "events/hero/InGameChamsTobbleInitialMotion.h"
#include "stage/events/EventStage.h"
#include "tools/TestManager.h"

using Size = InGameSplashAttackInfo::Size;

class Champion : public EventStage {
protected:
    Champion() {
        GameConfig::INGAME_TESTER = true;
        TestManager::it().ActiveEvent(EventHelper::Hero::EVENT_ID, true);
    }
    template <class Motion> static bool IsThere() { return bool(GameObject::FindComponent<Motion>()); }
};

TEST_F(Champion, SweepsTheBoardOnceAfterTheFirstMove) {
    Begin(Written(9));
    Picture("champion_waits");
    EXPECT_TRUE(IsThere<InGameChamsTobbleInitialMotion>());
    FollowHint();
    ASSERT_TRUE(WaitUntil(IsThere<InGameChamsTobbleAttackMotion>, 30));
    for (int picture = 0; picture < 8; ++picture) {
        Wait(0.2);
        Picture("champion_" + std::to_string(picture));
    }
    ASSERT_TRUE(ComesToRest());
    EXPECT_FALSE(IsThere<InGameChamsTobbleInitialMotion>());

    bool hasComeBack = false;
    everyFrame = [&] { hasComeBack |= IsThere<InGameChamsTobbleAttackMotion>(); };
    FollowHint();
    ASSERT_TRUE(ComesToRest());
    EXPECT_FALSE(hasComeBack);
}

TEST_F(Champion, SweepsBoardsFullOfObstacles) {
    for (const auto& [range, stage] : {std::pair("9x3", 13), {"3x11", 31}, {"1x11", 20}}) {
        SCOPED_TRACE(range);
        UseSetting("ingame_chams_tobble_attack_range_data", range);
        Begin(Written(stage));
        FollowHint();
        ASSERT_TRUE(WaitUntil(IsThere<InGameChamsTobbleAttackMotion>, 30));
        Wait(1.1);
        Restart();
        EXPECT_FALSE(IsThere<InGameChamsTobbleAttackMotion>());
        EXPECT_TRUE(IsThere<InGameChamsTobbleInitialMotion>()) << "he is back for the new try";
        FollowHint();
        ASSERT_TRUE(ComesToRest());
        Throw(EBlockType::SPECIAL_MATCH_LT);
        ASSERT_TRUE(ComesToRest());
    }
}

TEST_F(Champion, TakesTheBandsOfTheServer) {
    UseSetting("ingame_chams_tobble_attack_range_data", "9x3,nonsense,2x2");
    EXPECT_EQ(InGameChampsTobbleController::GetSizeList(), (std::vector<Size>{{9, 3}, {2, 2}}));
    UseSetting("ingame_chams_tobble_attack_range_data", "nonsense");
    EXPECT_EQ(InGameChampsTobbleController::GetSizeList(), (std::vector<Size>{{3, 11}}));
}
