#include <map>

#include "assets/Installed.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/TableReader.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/interface/Button.h"
#include "engine/interface/RectTransform.h"
#include "engine/platform/Device.h"
#include "events/EventHelper.h"
#include "events/EventRows.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/shared/RewardsAtArrival.h"
#include "events/skin_collect/Christmas.h"
#include "events/skin_collect/Halloween.h"
#include "events/skin_collect/PopupValentine.h"
#include "events/skin_collect/Spring.h"
#include "events/skin_collect/Valentine.h"
#include "events/skin_collect/Wedding.h"
#include "puzzle/blocks/EBlockType.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameDataManager.h"
#include "world/travel/PopupSeasonMove.h"

namespace {

using namespace EventHelper;

// All five feasts at a time.
class Feasts : public EventRows {
protected:
    static constexpr int ROUND = 7;

    Feasts() {
        Json rounds = Json::Array();
        for (const int id : {20, 26, 31, 34, 36})
            rounds.Add(Json::Object().Set("id", id).Set("event_id", id).Set("subevent_id", ROUND));
        Serve("permanent_event", rounds.WriteCompact());
        Serve("valentine", R"([{"id": 1, "race_id": 6, "index": "step_1", "price": 1, "item_ids": "1:0:10"},
                               {"id": 2, "race_id": 7, "index": "step_1", "price": 3, "item_ids": "1:0:10"}])");
        Serve("skin_collect_reward", R"([
            {"id": 1, "event_id": 36, "index": "step_1", "total_point": 1, "item_ids": "1:0:20"},
            {"id": 2, "event_id": 36, "index": "step_2", "total_point": 3, "item_ids": "5:0:1"},
            {"id": 3, "event_id": 36, "index": "step_3", "total_point": 5, "item_ids": "1:0:50"},
            {"id": 4, "event_id": 36, "index": "step_4", "total_point": 7, "item_ids": "3:3011:1"},
            {"id": 5, "event_id": 36, "index": "step_5", "total_point": 9, "item_ids": "1:0:80"},
            {"id": 6, "event_id": 36, "index": "final", "total_point": 12, "item_ids": "EVENT_AREA01_BIGTREE_WEDDING"}])");
        SignIn(16);
        Statics::Instance().assetbundle_url.Clear();  // nothing is on its way
        for (SkinCollect* feast : all) feast->PreCheck(false);
    }
    void ClearStage() {
        Json calls = Json::Array();
        for (SkinCollect* feast : all) feast->UpdateClear(calls, false);
        EXPECT_EQ(calls.Count(), 0);
    }
    std::vector<int> Points() const {
        std::vector<int> points;
        for (const SkinCollect* feast : all) points.push_back(feast->Point());
        return points;
    }
    static std::shared_ptr<ServerStatics::WorldStructureSkinV2> Look(const char* id) {
        return Statics::Instance().world_structure_skin_v2.Get(id);
    }

    const std::vector<SkinCollect*> all{&Halloween::It(), &Christmas::It(), &Spring::It(), &Valentine::It(),
                                        &Wedding::It()};
};

TEST_F(Feasts, StagesBringEachItsOwnPoints) {
    InGameDataManager::it().Clear();
    ClearStage();
    EXPECT_EQ(Points(), std::vector({0, 0, 0, 1, 1}));
    for (int i = 0; i < 2; ++i)
        InGameDataManager::it().AddCreatedSpecialBlockType(EBlockType::SPECIAL_POINT_ATTACKER, 1);
    ClearStage();
    EXPECT_EQ(Points(), std::vector({0, 2, 2, 2, 2}));
    InGameDataManager::it().AddCreatedSpecialBlockType(EBlockType::SPECIAL_DOUBLE_BOMB_LV_2, 1);
    ClearStage();
    EXPECT_EQ(Points(), std::vector({1, 4, 4, 3, 3}));
    InGameDataManager::it().Clear();
}

TEST_F(Feasts, AStageCountsForTheOneInWhichItBegan) {
    InGameDataManager& stage = InGameDataManager::it();
    stage.Clear();
    Json calls = Json::Array();
    const auto make = [&](int count) { stage.AddCreatedSpecialBlockType(EBlockType::SPECIAL_POINT_ATTACKER, count); };
    EventInstances();  // resets them when it is first asked
    Spring::It().PreCheck(false);
    Attempt::Begin("");
    make(2);
    Spring::It().PreCheckedEvents.clear();  // it ends meanwhile
    const auto shown = Spring::It().UpdateClear(calls, true);
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->count, 2);
    make(1);
    EXPECT_EQ(Spring::It().UpdateLastMoves(calls)->count, 1);
    EXPECT_EQ(Spring::It().GetBackupData(ROUND), 3);

    Attempt::Begin("");
    make(1);
    EXPECT_FALSE(Spring::It().UpdateClear(calls, true)) << "nothing is shown that nobody has booked";
    EXPECT_EQ(Spring::It().GetBackupData(ROUND), 3);
    stage.Clear();
}

TEST_F(Feasts, ARewardIsGrantedOnceAndWithoutANetwork) {
    Device::SetNetworkStatus("NOT_CONNECTED");
    Valentine& feast = Valentine::It();
    const auto round = feast.PreCheckedEvents.front();
    feast.SetBackupData(ROUND, 2);
    EXPECT_FALSE(feast.IsRewardable(*round)) << "the other round's row";
    feast.SetBackupData(ROUND, 3);
    EXPECT_TRUE(feast.IsRewardable(*round));
    const int cash = Model().user_attr->cash;
    EXPECT_TRUE(feast.ServerAPI_reward(ROUND, 2));
    EXPECT_FALSE(feast.ServerAPI_reward(ROUND, 2));
    EXPECT_EQ(Model().user_attr->cash, cash + 10);
    EXPECT_FALSE(feast.IsRewardable(*round));
}

TEST_F(Feasts, AStepOffersTheFirstLookThatThePlayerLacks) {
    constexpr const char* PRIZES[] = {"EVENT_AREA01_BIGTREE_VALENTINE", "EVENT_AREA01_BIGTREE_BALLOONS", "1:0:300"};
    Json rows = Json::Array();
    for (int race = ROUND; race < ROUND + 3; ++race)
        for (const char* prize : PRIZES)
            rows.Add(Json::Object()
                         .Set("id", rows.Count() + 1)
                         .Set("race_id", race)
                         .Set("item_ids", prize)
                         .Set("index", "step_1")
                         .Set("price", 1));
    TableReader::Read(Statics::Instance(), "valentine", rows);
    const Valentine& feast = Valentine::It();
    auto round = *feast.PreCheckedEvents.front();
    const auto offered = [&](int race) {
        round.subevent_id = race;
        const auto steps = feast.StepsOf(round);
        EXPECT_EQ(steps.size(), 1u);
        return steps.front();
    };
    const int cash = Model().user_attr->cash;
    for (int year = 0; year < 3; ++year) {
        const SkinCollect::Step step = offered(ROUND + year);
        EXPECT_EQ(step.item_ids, PRIZES[year]);
        EXPECT_TRUE(feast.TakeStep(ROUND + year, step));
        EXPECT_FALSE(feast.TakeStep(ROUND + year, offered(ROUND + year))) << "it stays what was taken";
    }
    EXPECT_EQ(Model().user_attr->cash, cash + 300);
    EXPECT_EQ(offered(ROUND).item_ids, PRIZES[0]);
}

TEST_F(Feasts, WhatWasEarnedInTimeIsPaidAfterTheFeastAndShownOnce) {
    for (SkinCollect* feast :
         {static_cast<SkinCollect*>(&Valentine::It()), static_cast<SkinCollect*>(&Wedding::It())}) {
        SCOPED_TRACE(feast->Name());
        EventHelper::EventInstances();  // resets them when it is first asked
        feast->PreCheck(false);
        feast->SetBackupData(ROUND, 3);
        const int cash = Model().user_attr->cash;
        const auto arrive = [&] {
            Finish(feast->Co_CheckEvent(EventBase::FlowStatus::EssentialCheck, [] { return false; }));
        };
        arrive();
        EXPECT_EQ(Model().user_attr->cash, cash) << "their popup hands them over";
        feast->PreCheckedEvents.front()->end_date = RoundTime(DateTime::UtcNow().AddDays(-1));
        feast->PreCheck(false);
        arrive();
        EXPECT_GT(Model().user_attr->cash, cash);
        EXPECT_FALSE(RewardsAtArrival::Show().empty());
        arrive();
        EXPECT_TRUE(RewardsAtArrival::Show().empty());
    }
}

TEST_F(Feasts, ALookThatWasEarnedInTimeIsPresentedAfterTheFeast) {
    EventHelper::EventInstances();  // resets them when it is first asked
    Wedding& feast = Wedding::It();
    feast.PreCheck(false);
    feast.SetBackupData(ROUND, 12);
    feast.PreCheckedEvents.front()->end_date = RoundTime(DateTime::UtcNow().AddDays(-1));
    feast.PreCheck(false);
    const auto look = Look("EVENT_AREA01_BIGTREE_WEDDING");
    for (const std::string& bundle : {std::string("angel_reward"), look->icon_assetbundle_id}) InstallBundle(bundle);
    for (const bool isPresented : {true, false}) {
        const RoutineHandle arrival = PopupManager::Instance().StartRoutine(
            feast.Co_CheckEvent(EventBase::FlowStatus::EssentialCheck, [] { return false; }));
        const auto present = [] { return PopupManager::Instance().GetPopup<PopupAngelReward>(); };
        EXPECT_EQ(WaitUntil([&] { return present() && !present()->IsAnimating(); }, 2), isPresented);
        EXPECT_TRUE(SkinCollect::HasSkin(*look));
        EXPECT_TRUE(WaitUntil([&] {
            if (present()) present()->OnAndroidBackbutton();
            return !arrival;
        }));
    }
}

// Its rewards stand above and below the gauge in turns. The last one, a look, has no mark there.
TEST_F(Feasts, TheWeddingsGaugeLeadsFromRewardToReward) {
    InstallBundle("wedding");
    for (const auto& [points, width] :
         std::map<int, float>{{0, 38}, {1, 38}, {2, 124.5f}, {3, 211}, {9, 730}, {12, 730}}) {
        Wedding::It().SetBackupData(ROUND, points);
        PopupManager::Instance().Show<PopupWedding>();
        const auto popup = PopupManager::Instance().GetPopup<PopupWedding>();
        ASSERT_TRUE(WaitUntil([&] { return popup->IsOpened(); }));
        const Transform& panel = *popup->transform->Find("Background");
        EXPECT_FLOAT_EQ(panel.Find("Track/RT_gage")->GetComponent<RectTransform>()->Size().x, width) << points;
        EXPECT_EQ(panel.Find("RT_LayoutGrid_Upper")->ChildCount(), 3);
        EXPECT_EQ(panel.Find("RT_LayoutGrid_Under")->ChildCount(), 2);
        popup->Close();
        ASSERT_TRUE(WaitUntil([&] { return !popup; }));
    }
}

// The arrival there opens the popup again.
TEST_F(Feasts, TheWeddingsLastRewardCallsFromTheOtherTown) {
    InstallBundle("wedding");
    Calls().userflag_update({}, "CURRENT_SEASON", "2", false);
    Wedding::It().SetBackupData(ROUND, 12);
    Wedding::It().ConfirmRewardPopup(ROUND, false);
    PopupManager::Instance().Show<PopupWedding>();
    const auto popup = PopupManager::Instance().GetPopup<PopupWedding>();
    ASSERT_TRUE(WaitUntil([&] { return popup->IsOpened(); }));
    popup->transform->Find("Background/Final/BTN_getReward")->GetComponent<Button>()->Click();
    EXPECT_TRUE(WaitUntil([] { return bool(PopupManager::Instance().GetPopup<PopupSeasonMove>()); }));
    EXPECT_EQ(Wedding::It().WorldMapFlowReason(), EventBase::FlowStatus::IntermediateReward);
}

TEST_F(Feasts, WhoHasAllLooksOfATownIsDueTheLast) {
    const auto ids = [](const SkinCollect& feast, int town) {
        std::string found;
        for (const auto& skin : feast.SkinsOf(town)) found += skin->id + " ";
        return found;
    };
    EXPECT_EQ(ids(Christmas::It(), 1), "EVENT_AREA01_BIGTREE_01 EVENT_AREA01_BIGTREE_02 ");
    EXPECT_EQ(ids(Spring::It(), 2), "AEA04_TAMSINHOUSE_TREE_01_SPRING_01 AEA04_TAMSINHOUSE_TREE_01_SPRING_02 ");
    EXPECT_EQ(ids(Spring::It(), GameConfig::summer_19), "");

    EXPECT_TRUE(SkinCollect::TakeSkin(*Look("EVENT_AREA01_BIGTREE_01")));
    EXPECT_FALSE(Christmas::It().IsFinalSkinDue(1));
    EXPECT_TRUE(SkinCollect::TakeSkin(*Look("EVENT_AREA01_BIGTREE_02")));
    EXPECT_TRUE(Christmas::It().IsFinalSkinDue(1));
    EXPECT_FALSE(Christmas::It().IsFinalSkinDue(2));
    EXPECT_FALSE(Spring::It().IsFinalSkinDue(1));
    EXPECT_FALSE(Halloween::It().IsFinalSkinDue(1));
    EXPECT_TRUE(SkinCollect::TakeSkin(*Christmas::It().GetFinalSkin_TypeA(1)));
    EXPECT_FALSE(Christmas::It().IsFinalSkinDue(1));
}

}  // namespace
