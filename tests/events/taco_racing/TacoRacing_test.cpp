#include "events/taco_racing/TacoRacing.h"

#include "assets/Installed.h"
#include "data/model/records/events/UserRaceInfo.h"
#include "data/model/records/races/GroupRaceInfo.h"
#include "engine/files/Preferences.h"
#include "engine/interface/Button.h"
#include "engine/interface/RectTransform.h"
#include "engine/platform/Device.h"
#include "events/EventHelper.h"
#include "events/EventRows.h"
#include "events/taco_racing/PopupTacoRacing.h"
#include "events/taco_racing/PrefabTacoRacingCell.h"
#include "events/taco_racing/TacoRacingTableView.h"
#include "puzzle/blocks/EBlockType.h"
#include "stage/records/InGameDataManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/SimpleLoading.h"

namespace {

using EventHelper::TacoRacing;

constexpr int RACE = 7;

class TacoRace : public EventRows {
protected:
    TacoRace() {
        const DateTime today = DateTime::UtcNow().Date();
        Json round = Json::Object().Set("id", 1).Set("event_id", TacoRacing::EVENT_ID).Set("subevent_id", RACE);
        round.Set("timer_type", 1).Set("start_date", today.ToText()).Set("end_date", today.AddDays(2).ToText());
        Serve("permanent_event", Json::Array().Add(round).WriteCompact());
        SignIn(12);
        Statics::Instance().assetbundle_url.Clear();  // nothing is on its way
        EventHelper::EventInstances();                // resets them when it is first asked
        race.PreCheck(false);
    }

    // The end of a stage in which so many tacos were made, with the request that brings it to the server.
    bool Clears(int tacos) {
        auto& stage = InGameDataManager::it();
        stage.AddCreatedSpecialBlockType(EBlockType::SPECIAL_MATCH_4_H, tacos - stage.GetCreatedTacoCount(true));
        Json calls = Json::Array();
        race.UpdateClear(calls, true);
        const bool isSent = Answers([&](auto answered) { Calls().batch(answered, calls); });
        if (isSent) EventHelper::OnStageCallsSent();
        return isSent;
    }
    void Arrives() {
        Finish(race.Co_CheckEvent(TacoRacing::FlowStatus::EssentialCheck, [] { return false; }));
    }
    int TacosOnServer() {
        EXPECT_TRUE(Answers([](auto answered) { Calls().taco(answered, false); }));
        return TacoRacing::Tacos();
    }
    static void SetOnline(bool isOnline) { Device::SetNetworkStatus(isOnline ? "WIFI" : "NOT_CONNECTED"); }

    static Ref<PopupTacoRacing> OpenPopup() {
        InstallBundle("racing");
        PopupManager::Instance().Show<PopupTacoRacing>();
        EXPECT_TRUE(Opens<PopupTacoRacing>());
        EXPECT_TRUE(WaitUntil([] { return !SimpleLoading::IsShowing(); }));
        return PopupManager::Instance().GetPopup<PopupTacoRacing>();
    }
    static void Press(PopupTacoRacing& popup, const std::string& name) {
        for (const auto& button : popup.gameObject->GetComponentsInChildren<Button>())
            if (button->gameObject->name == name) popup.OnButtonEvent(*button);
        Wait(1);
    }
    static void ComeBackTo(const Ref<PopupTacoRacing>& popup) {
        EXPECT_TRUE(WaitUntil([&] {
            const auto top = PopupManager::Instance().topPopup();
            if (top && top != popup && top->IsOpened()) top->OnAndroidBackbutton();
            return !top || top == popup;
        }));
    }

    TacoRacing& race = TacoRacing::It();
};

TEST_F(TacoRace, TacosWaitUntilTheServerHasThem) {
    SetOnline(false);
    Clears(5);
    Clears(7);
    EXPECT_EQ(race.GetProgressData(RACE), 12);
    SetOnline(true);
    Order("batch", {Fault::ERROR, 9004});
    Arrives();
    EXPECT_EQ(race.GetProgressData(RACE), 12);
    EXPECT_TRUE(Clears(3));
    EXPECT_EQ(race.GetProgressData(RACE), 0);
    EXPECT_EQ(TacosOnServer(), 15);
    Arrives();
    EXPECT_EQ(TacosOnServer(), 15);
    EXPECT_TRUE(Clears(130));
    EXPECT_EQ(TacosOnServer(), 115);
}

TEST_F(TacoRace, EachRaceIsIntroducedOnce) {
    using FlowStatus = TacoRacing::FlowStatus;
    InstallBundle("racing");
    Arrives();
    ASSERT_TRUE(race.WorldMapKickCondition_Intro());
    Finish(race.Co_CheckEvent(FlowStatus::Intro, [] { return true; }));
    ASSERT_TRUE(race.WorldMapKickCondition_Intro()) << "the map was busy";
    const RoutineHandle flow =
        PopupManager::Instance().StartRoutine(race.Co_CheckEvent(FlowStatus::Intro, [] { return false; }));
    ASSERT_TRUE(Opens<PopupTacoRacing>());
    EXPECT_FALSE(race.WorldMapKickCondition_Intro());

    Wait(1);
    Picture("taco_last_place");
    const auto [rank, group] = race.GetSortedUsers();
    EXPECT_EQ(rank, int(group.size()));
    for (const auto& row :
         GameObject::FindComponent<TacoRacingTableView>()->gameObject->GetComponentsInChildren<PrefabTacoRacingCell>())
        if (row->gameObject->name == "NewMyCell") {
            const auto window = row->transform->Parent()->Parent()->gameObject->GetComponent<RectTransform>();
            EXPECT_GE(row->rectTransfrom().WorldRect().y, window->WorldRect().y) << "the last row is cut off";
        }
    EXPECT_TRUE(WaitUntil([&] {
        if (const auto popup = PopupManager::Instance().GetPopup<PopupTacoRacing>()) popup->OnAndroidBackbutton();
        return !flow;
    }));
}

TEST_F(TacoRace, ARewardThatWasNotPaidCanBeClaimedAgain) {
    EXPECT_TRUE(Clears(9));
    Arrives();
    Frames(60, 3600);
    const auto popup = OpenPopup();
    for (const char* call : {"batch", "taco/reward"}) {
        Order(call, {Fault::ERROR, 9004});
        Press(*popup, "BTN_getReward");
        ComeBackTo(popup);
        EXPECT_EQ(TacoRacing::ClaimedRank(), 0) << call;
        EXPECT_FALSE(SimpleLoading::IsShowing()) << call;
        ASSERT_TRUE(popup && !popup->IsClosed()) << call;
        EXPECT_GT(race.GetSortedUsers().first, 0) << call;
    }
    Press(*popup, "BTN_getReward");
    EXPECT_GT(TacoRacing::ClaimedRank(), 0);
    ComeBackTo(popup);
    EXPECT_TRUE(WaitUntil([&] { return !popup; }));
}

TEST_F(TacoRace, ItsPopupClosesWithoutARaceOrAPlace) {
    Arrives();
    for (const bool hasRace : {true, false}) {
        Model().group_race_info_set.Remove(Model().user_id());
        if (!hasRace) Statics::Instance().permanent_event.Clear();
        race.PreCheck(false);
        for (const char* way : {"BTN_close", ""}) {
            const auto popup = OpenPopup();
            if (*way) Press(*popup, way);
            else popup->OnAndroidBackbutton();
            EXPECT_TRUE(WaitUntil([&] { return !popup; })) << way << hasRace;
        }
    }
}

}  // namespace
