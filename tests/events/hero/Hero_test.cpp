#include "events/hero/Hero.h"

#include "assets/Installed.h"
#include "data/model/records/UserFlag.h"
#include "data/model/records/races/HeroInfo.h"
#include "engine/interface/Button.h"
#include "engine/platform/Device.h"
#include "events/EventHelper.h"
#include "events/EventRows.h"
#include "events/hero/PopupHero.h"
#include "ui/SimpleLoading.h"

namespace {

using EventHelper::Hero;

constexpr int RACE = 7;

class HeroRace : public EventRows {
protected:
    HeroRace() {
        const DateTime today = DateTime::UtcNow().Date();
        Json round = Json::Object().Set("id", 1).Set("event_id", Hero::EVENT_ID).Set("subevent_id", RACE);
        round.Set("timer_type", 1).Set("start_date", today.ToText()).Set("end_date", today.AddDays(2).ToText());
        Serve("permanent_event", Json::Array().Add(round).WriteCompact());
        SignIn(12);
        Statics::Instance().assetbundle_url.Clear();  // nothing is on its way
        EventHelper::EventInstances();                // resets them when it is first asked
        race.PreCheck(false);
    }

    // The way in which a stage ends, with the request that brings it to the server.
    bool Clears() {
        return Ends([this](Json& calls) { race.UpdateClear(calls, true); });
    }
    bool Loses() {
        return Ends([this](Json& calls) { race.UpdateFail(calls, false); });
    }
    bool Leaves() {
        return Ends([this](Json& calls) { race.UpdateExit(calls); });
    }
    template <class Update> bool Ends(Update update) {
        Json calls = Json::Array();
        update(calls);
        const bool isSent = Answers([&](auto answered) { Calls().batch(answered, calls); });
        if (isSent) EventHelper::OnStageCallsSent();
        return isSent;
    }
    // The arrival on the map.
    void Arrives() {
        Finish(race.Co_CheckEvent(Hero::FlowStatus::EssentialCheck, [] { return false; }));
    }
    int ClearsOnServer() {
        EXPECT_TRUE(Answers([](auto answered) { Calls().hero(answered, RACE, false); }));
        return Hero::ClearCount();
    }
    static void SetOnline(bool isOnline) { Device::SetNetworkStatus(isOnline ? "WIFI" : "NOT_CONNECTED"); }

    static Ref<PopupHero> OpenPopup() {
        InstallBundle("hero");
        PopupManager::Instance().Show<PopupHero>();
        EXPECT_TRUE(Opens<PopupHero>());
        Wait(2);
        return PopupManager::Instance().GetPopup<PopupHero>();
    }
    static void Press(PopupHero& popup, const std::string& name) {
        for (const auto& button : popup.gameObject->GetComponentsInChildren<Button>())
            if (button->gameObject->name == name) popup.OnButtonEvent(*button);
        Wait(1);
    }
    // What lies over the popup: alerts, and the reward.
    static void ComeBackTo(const Ref<PopupHero>& popup) {
        EXPECT_TRUE(WaitUntil([&] {
            const auto top = PopupManager::Instance().topPopup();
            if (top && top != popup && top->IsOpened()) top->OnAndroidBackbutton();
            return !top || top == popup;
        }));
    }

    Hero& race = Hero::It();
};

TEST_F(HeroRace, TheChampionStaysUntilAStageIsLost) {
    struct Step {
        const char* way;
        int before, after;
        bool isOut;
    };
    for (const auto& [way, before, after, isOut] :
         {Step{"clears", 5, 5, true}, Step{"clears", 4, 5, false}, Step{"loses", 5, 0, true},
          Step{"loses", 2, 3, false}, Step{"leaves", 2, 2, false}, Step{"leaves", 5, 0, true}})
        for (const bool isOnline : {true, false}) {
            SetOnline(isOnline);
            race.SetPower(RACE, before, false);
            Hero::IsUsingGauge = isOut;
            if (way == std::string("clears")) Clears();
            else if (way == std::string("loses")) Loses();
            else Leaves();
            EXPECT_EQ(race.GetPower(RACE), after) << way << " with " << before << (isOnline ? "" : ", offline");
        }
    EXPECT_EQ(race.GetPower(RACE + 1), race.MaxPower()) << "a new race begins with him";
}

TEST_F(HeroRace, EveryClearIsCountedOnce) {
    EXPECT_TRUE(Clears());
    EXPECT_EQ(ClearsOnServer(), 1);
    SetOnline(false);
    for (int clear = 0; clear < 3; ++clear) Clears();
    EXPECT_EQ(race.GetBackupData(RACE), 3);
    SetOnline(true);

    race.SetPowerDirty({}, RACE, false);  // killed in a fifth stage
    for (int request = 0; request < 2; ++request) Order("batch", {Fault::ERROR, 9004});
    Arrives();
    EXPECT_FALSE(SimpleLoading::IsShowing());
    EXPECT_EQ(race.GetBackupData(RACE), 3);
    race.SetPowerDirty({}, RACE, false);
    for (int arrival = 0; arrival < 2; ++arrival) {
        Arrives();
        EXPECT_EQ(ClearsOnServer(), 4);
        EXPECT_FALSE(race.IsPowerDirty(RACE));
    }
}

TEST_F(HeroRace, ClearsThatNobodyCountedAreMadeUpFor) {
    EXPECT_TRUE(Clears());
    Model().hero_info->start_stage = std::to_string(Model().currentStage() - 4);
    EXPECT_TRUE(Loses());
    EXPECT_EQ(ClearsOnServer(), 4);
}

TEST_F(HeroRace, AResultWaitsForItsHours) {
    EXPECT_TRUE(Clears());
    ClearsOnServer();
    EXPECT_FALSE(race.WorldMapKickCondition_EndReward());
    Frames(36 + 71, 3600);
    EXPECT_TRUE(race.WorldMapKickCondition_EndReward());
    Frames(1, 3600);
    EXPECT_FALSE(race.WorldMapKickCondition_EndReward());
}

TEST_F(HeroRace, ARewardThatWasNotPaidCanBeClaimedAgain) {
    EXPECT_TRUE(Clears());
    Arrives();
    Frames(60, 3600);
    const auto popup = OpenPopup();
    for (const char* call : {"batch", "hero/reward"}) {
        Order(call, {Fault::ERROR, 9004});
        Press(*popup, "BTN_go");
        ComeBackTo(popup);
        EXPECT_EQ(Hero::ClaimedRank(), 0) << call;
        EXPECT_FALSE(SimpleLoading::IsShowing()) << call;
        ASSERT_TRUE(popup && !popup->IsClosed()) << call;
        EXPECT_GT(race.GetGroup().first, 0) << call;
    }
    Press(*popup, "BTN_go");
    EXPECT_GT(Hero::ClaimedRank(), 0);
    ComeBackTo(popup);
    EXPECT_TRUE(WaitUntil([&] { return !popup; }));
}

TEST_F(HeroRace, ItsPopupClosesWithoutARace) {
    Statics::Instance().permanent_event.Clear();
    race.PreCheck(false);
    for (const char* way : {"BTN_close", "BTN_go", ""}) {
        const auto popup = OpenPopup();
        if (*way) Press(*popup, way);
        else popup->OnAndroidBackbutton();
        EXPECT_TRUE(WaitUntil([&] { return !popup; })) << way;
    }
}

}  // namespace
