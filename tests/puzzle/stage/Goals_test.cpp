/*
 * Checks how the goals of a stage are counted, announced and shown. Each test first puts its goals
 * into the stage data held by StageDataManager, then lets MissionManager or a goal panel start
 * from them, so the goals must be set before Init or before the panel is made. After that the
 * tests feed in collected pieces and read back the counts, the number of events or the text of the
 * labels. The stage data and the manager are shared by the whole program, so nothing may rely on
 * what an earlier test left in them.
 */
#include "Board.h"
#include "Headless.h"
#include "core/listeners/ObserverManager.h"
#include "engine/interface/Label.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/goals/MissionItemUI.h"
#include "puzzle/stage/details/FailedMissionBlockDetail.h"
#include "puzzle/stage/details/MissionItemDetail.h"

namespace {

class Goals : public Headless {
protected:
    // Counts the events, as the judgement of the stage does.
    struct Listener : Object, IHashReceiver {
        int heard = 0;
        // Being a member of the fixture, the listener is registered before the body of a test
        // runs, so it hears the very first update.
        Listener() { ObserverManager::it().AddEventListener(*this, EObserverEventKey::INGAME_MISSION_UPDATED); }
        void ReceiveEvent(EObserverEventKey, const Parameters&) override { ++heard; }
    };

    // The stage data is replaced as a whole, so goals of an earlier call don't linger, and Init
    // comes last because the manager has to start from the finished list.
    static void SetGoals(std::initializer_list<std::pair<int, int>> goals) {
        auto& stage = StageDataManager::it().stageData;
        stage = StageData();
        for (const auto& [goal, count] : goals) stage.missionData.SetCollectItem(goal, count);
        MissionManager::it().Init();
    }
    static Ref<MissionItemUI> ShowPanel() {
        auto panel = GameObject::Create("panel")->AddComponent<MissionItemUI>();
        panel->InitMissionUI();
        return panel;
    }
    // Joins the texts of all labels below the item, so a count reads "0/12" whether one label
    // shows it or several do.
    static std::string Shown(const Ref<MissionItem>& item) {
        std::string text;
        for (const auto& label : item->gameObject->GetComponentsInChildren<Label>()) text += label->GetText();
        return text;
    }

    MissionManager& goals = MissionManager::it();
    Listener listener;
};

TEST_F(Goals, CountUpToTheirNumberAndTellOfEachPiece) {
    SetGoals({{1, 2}, {EBlockType::BABY_BLOCK_TOBBLE, 1}});
    // Three pieces for a goal of two: the count stops at 2, but the surplus piece is still
    // announced, which makes three events.
    for (int i = 0; i < 3; ++i) goals.UpdateMission(1);
    EXPECT_EQ(goals.GetCollectItemCount(1), 2);
    EXPECT_EQ(listener.heard, 3);
    goals.UpdateMission(2);  // no goal
    EXPECT_EQ(listener.heard, 3);

    // The baby blocks share one goal. It was set for TOBBLE, is met by a PIBBO and has nothing
    // left when asked for QUENBY. GetCollectItemCount doesn't join them and gives -1 for PIBBO.
    goals.UpdateMission(EBlockType::BABY_BLOCK_PIBBO);
    EXPECT_EQ(goals.GetRemainItemCount(EBlockType::BABY_BLOCK_QUENBY), 0);
    EXPECT_EQ(goals.GetCollectItemCount(EBlockType::BABY_BLOCK_PIBBO), -1);
    EXPECT_TRUE(goals.CheckItemAllCollected(1));
}

TEST_F(Goals, ThatArriveLaterCountThen) {
    SetGoals({{EBlockType::BLENDER_RESULT, 3}});
    // For this type UpdateMission neither counts nor announces anything; only the lazy update
    // makes the count go up. Calling that one with type 1, which is no goal here, logs an error.
    goals.UpdateMission(EBlockType::BLENDER_RESULT);
    EXPECT_EQ(goals.GetCollectItemCount(EBlockType::BLENDER_RESULT), 0);
    EXPECT_EQ(listener.heard, 0);
    goals.UpdateLazyMissionData(EBlockType::BLENDER_RESULT);
    EXPECT_EQ(goals.GetCollectItemCount(EBlockType::BLENDER_RESULT), 1);
    goals.UpdateLazyMissionData(1);
    ExpectLog(ELog::ERROR, "UpdateLazyMissionData");
}

TEST_F(Goals, StandInAColumnAroundTheMiddle) {
    // Two goals stand 90 apart and three stand 75 apart, both centred on 0. Four keep the distance
    // of 75 but have the last one at 0, so the column reaches up to 225.
    const std::vector<std::vector<float>> columns = {{0}, {45, -45}, {75, 0, -75}, {225, 150, 75, 0}};
    for (const auto& places : columns) {
        auto& stage = StageDataManager::it().stageData;
        stage = StageData();
        for (size_t i = 0; i < places.size(); ++i) stage.missionData.SetCollectItem(int(i) + 1, 5);
        auto panel = ShowPanel();
        for (size_t i = 0; i < places.size(); ++i)
            EXPECT_EQ(panel->Find(int(i) + 1)->transform->LocalPosition().y, places[i]) << i << " of " << places.size();
    }
}

TEST_F(Goals, ShowWhatIsCollectedOrLeft) {
    // Floor tiles share one range of numbers with the blocks, so their goals are told apart by an
    // added offset.
    constexpr int PAINT = MissionData::TYPE_BOARD_TILE_DELTA + EBoardTileType::PAINT;
    SetGoals({{1, 12}, {PAINT, 20}, {EBlockType::JELLY_LV_1, 8}});
    auto panel = ShowPanel();
    auto apples = panel->Find(1), paint = panel->Find(PAINT), jelly = panel->Find(EBlockType::JELLY_LV_1);
    EXPECT_EQ(Shown(apples), "0/12");
    EXPECT_EQ(Shown(paint), "20");

    // UpdateCount takes the pieces that were added, not a new total, and the apples stop at the
    // number wanted: 15 for a goal of 12 shows 12/12.
    apples->UpdateCount(15);
    EXPECT_EQ(Shown(apples), "12/12");
    paint->UpdateCount(5);
    EXPECT_EQ(Shown(paint), "15");
    // A spreading jelly raises what is left: 8 + 3 - 1 = 10, then 10 - 10 = 0, and 2 more after
    // that show as 2.
    jelly->AddFloatingMissionCount(3);  // it has spread
    jelly->UpdateCount(1);
    EXPECT_EQ(Shown(jelly), "10");
    jelly->UpdateCount(10);
    EXPECT_EQ(jelly->GetCurrentUICount(), 0);
    jelly->AddFloatingMissionCount(2);  // and again, after it was all gone
    EXPECT_EQ(Shown(jelly), "2");
}

TEST_F(Goals, AreListedBeforeAStageAndAfterALostOne) {
    SetGoals({{1, 12}, {2, 5}, {EBlockType::JELLY_LV_1, 8}});
    const std::string folder = "Prefabs/UI/Popup/InGame/Contents/";
    const auto before =
        Template::LoadFor<MissionItemDetail>(folder + "MissionItemDetail")->Instantiate<MissionItemDetail>();
    before->Show(1, 12);
    EXPECT_EQ(before->gameObject->GetComponentInChildren<Label>()->GetText(), "12");

    struct Case {
        int goal, collected, count;
        const char* text;  // or a tick
    };
    // Apples fall short and show what was collected in colour before the total. Type 2 is
    // complete, so it has a tick and no text. Jelly shows what is left, here 8 - 0 = 8.
    const Case cases[] = {{1, 3, 12, "<color=#E0414E>3</color>/12"},
                          {2, 5, 5, nullptr},
                          {EBlockType::JELLY_LV_1, 0, 8, "<color=#E0414E>8</color>"}};
    for (const Case& goal : cases) {
        const auto after = Template::LoadFor<FailedMissionBlockDetail>(folder + "FailedMissionBlockDetail")
                               ->Instantiate<FailedMissionBlockDetail>();
        after->Init(goal.goal, goal.collected, goal.count);
        EXPECT_EQ(after->transform->Find("IMG_missionComplete")->gameObject->IsActive(), !goal.text) << goal.goal;
        // With the tick no label may be found at all, so the texts are compared only when both
        // exist.
        const auto text = after->gameObject->GetComponentInChildren<Label>();
        EXPECT_EQ(bool(text), bool(goal.text)) << goal.goal;
        if (text && goal.text) EXPECT_EQ(text->GetText(), goal.text);
    }
}

}  // namespace
