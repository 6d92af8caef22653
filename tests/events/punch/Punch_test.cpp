#include "events/punch/Punch.h"

#include "assets/Installed.h"
#include "data/model/records/UserFlag.h"
#include "data/model/records/races/PunchInfo.h"
#include "engine/files/Preferences.h"
#include "engine/interface/Button.h"
#include "engine/platform/Device.h"
#include "events/EventHelper.h"
#include "events/EventRows.h"
#include "events/punch/PopupPunch.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/SimpleLoading.h"
#include "world/hud/banners/UIBannerBase.h"

namespace {

using EventHelper::Punch;
using ServerDatas::GroupPunchInfo;

constexpr int RACE = 7;

class PunchRace : public EventRows {
protected:
    PunchRace() {
        const DateTime today = DateTime::UtcNow().Date();
        Json round = Json::Object().Set("id", 1).Set("event_id", Punch::EVENT_ID).Set("subevent_id", RACE);
        round.Set("timer_type", 1).Set("start_date", today.ToText()).Set("end_date", today.AddDays(2).ToText());
        Serve("permanent_event", Json::Array().Add(round).WriteCompact());
        SignIn(12);
        Statics::Instance().assetbundle_url.Clear();  // nothing is on its way
        EventHelper::EventInstances();                // resets them when it is first asked
        race.PreCheck(false);
    }

    // The way in which a stage ends, with the request that brings it to the server.
    static bool Clears() {
        return Ends([](Json& calls) { EventHelper::UpdateClearBatch(calls, true); });
    }
    static bool Loses() { return Ends(EventHelper::UpdateFailBatch); }
    template <class Update> static bool Ends(Update update) {
        Json calls = Json::Array();
        update(calls);
        const bool isSent = Answers([&](auto answered) { Calls().batch(answered, calls); });
        if (isSent) EventHelper::OnStageCallsSent();
        return isSent;
    }
    // The arrival on the map.
    void Arrives() {
        Finish(race.Co_CheckEvent(Punch::FlowStatus::EssentialCheck, [] { return false; }));
    }
    int PointsOnServer() {
        EXPECT_TRUE(Answers([](auto answered) { Calls().punch(answered, false); }));
        return Punch::Score();
    }
    static void SetOnline(bool isOnline) { Device::SetNetworkStatus(isOnline ? "WIFI" : "NOT_CONNECTED"); }

    static void Join(const std::string& userId, int score, const std::string& updated,
                     const std::string& created = {}) {
        const auto member = std::make_shared<GroupPunchInfo>();
        member->user_id = userId;
        member->score = std::to_string(score);
        member->updated = updated;
        member->created = created;
        Model().group_punch_info_set.Set(userId, member);
    }

    static Ref<PopupPunch> OpenPopup() {
        InstallBundle("punch");
        PopupManager::Instance().Show<PopupPunch>();
        EXPECT_TRUE(Opens<PopupPunch>());
        Wait(2);
        return PopupManager::Instance().GetPopup<PopupPunch>();
    }
    static void Press(PopupPunch& popup, const std::string& name) {
        for (const auto& button : popup.gameObject->GetComponentsInChildren<Button>())
            if (button->gameObject->name == name) popup.OnButtonEvent(*button);
        Wait(1);
    }
    // What lies over the popup: alerts, and the reward.
    static void ComeBackTo(const Ref<PopupPunch>& popup) {
        EXPECT_TRUE(WaitUntil([&] {
            const auto top = PopupManager::Instance().topPopup();
            if (top && top != popup && top->IsOpened()) top->OnAndroidBackbutton();
            return !top || top == popup;
        }));
    }

    Punch& race = Punch::It();
};

TEST_F(PunchRace, AStreakHitsHarderAndALossSofter) {
    EXPECT_EQ(race.GetPower(RACE), 3);
    EXPECT_TRUE(Clears());
    EXPECT_EQ(PointsOnServer(), 100);
    for (const int power : {2, 1, 0, 0}) {
        EXPECT_TRUE(Loses());
        EXPECT_EQ(race.GetPower(RACE), power);
    }
    for (const int points : {110, 140, 190, 290, 390}) {
        EXPECT_TRUE(Clears());
        EXPECT_EQ(PointsOnServer(), points);
    }
    EXPECT_EQ(race.GetPower(RACE), 3);

    Setting("punch_score", "5,15");
    EXPECT_EQ(race.GetScoreTable(2), 5);
    EXPECT_EQ(race.GetScoreTable(3), 15);
    Setting("punch_start_power_level", "9");
    EXPECT_EQ(race.GetPower(RACE + 1), 3);
}

TEST_F(PunchRace, PointsWaitUntilTheServerHasThem) {
    for (int loss = 0; loss < 2; ++loss) Loses();
    SetOnline(false);
    for (int clear = 0; clear < 3; ++clear) Clears();
    EXPECT_EQ(race.GetBackupData(RACE), 180);
    SetOnline(true);

    Order("batch", {Fault::ERROR, 9004});
    Arrives();
    EXPECT_FALSE(SimpleLoading::IsShowing());
    EXPECT_EQ(race.GetBackupData(RACE), 180);
    Arrives();
    EXPECT_EQ(race.GetBackupData(RACE), 0);
    EXPECT_EQ(PointsOnServer(), 180);
    Arrives();
    EXPECT_EQ(PointsOnServer(), 180);
}

// The next stage has nothing for the server, so nobody refuses it.
TEST_F(PunchRace, RefusedPointsOutliveTheNextStage) {
    Order("batch", {Fault::ERROR, 9004});
    EXPECT_FALSE(Clears());
    EXPECT_TRUE(Loses());
    EXPECT_EQ(race.GetBackupData(RACE), 100);
    Arrives();
    EXPECT_EQ(PointsOnServer(), 100);
}

TEST_F(PunchRace, ATapOnTheBannerIsAnsweredWithoutBannerAndWithoutFlags) {
    InstallBundle("punch");
    race.SetProgressData(RACE, 1, false);
    const auto banner = UIBannerBase::GetUIBanner(ServerStatics::EWorldBannerId::BANNER_ID_PUNCH);
    banner->StartBanner();
    Order("batch", {Fault::ERROR, 9004});
    banner->OnClickButton();
    EXPECT_TRUE(SimpleLoading::IsShowing());
    GameObject::Destroy(Ref<GameObject>(banner->gameObject));
    EXPECT_TRUE(Opens<PopupPunch>());
    EXPECT_FALSE(SimpleLoading::IsShowing());
    EXPECT_TRUE(Model().user_flag_set.Get(race.PermanentKey())) << "the player keeps what they had";
}

TEST_F(PunchRace, AStageThatWasNeverEndedIsLost) {
    for (const bool isOnline : {true, false}) {
        SetOnline(isOnline);
        const int power = race.GetPower(RACE);
        race.SetPowerDirty({}, RACE, false);
        Arrives();
        EXPECT_EQ(race.GetPower(RACE), power - 1);
        EXPECT_FALSE(race.IsPowerDirty(RACE));
        Arrives();
        EXPECT_EQ(race.GetPower(RACE), power - 1);
    }
}

TEST_F(PunchRace, MorePointsLeadAndThenWhoHadThemEarlier) {
    Join("1", 90, "", "2026-01-05 03:00:00");
    Join("2", 90, "", "2026-01-05 01:00:00");
    Join("3", 90, "2026-01-05 09:00:00");
    Join("4", 90, "2026-01-05 08:00:00");
    Join(Model().user_id(), 95, "2026-01-05 09:30:00");
    Join("6", 120, "");
    std::string order;
    const auto [rank, group] = race.GetGroup();
    for (const auto& member : group) order += (member->user_id == Model().user_id() ? "me" : member->user_id) + " ";
    EXPECT_EQ(order, "6 me 4 3 2 1 ");
    EXPECT_EQ(rank, 2);
}

TEST_F(PunchRace, OnlyAGainAmongTheFirstIsNews) {
    for (int place = 1; place <= 5; ++place) Join(std::to_string(place), 1000 - place, "");
    const auto isNews = [&](int before, int score) {
        Preferences::SetInt(ELOCAL_DATA_KEY::PUNCH_PREV_RANK, before);
        Join(Model().user_id(), score, "");
        return race.WorldMapKickCondition_RankUpOrEtc();
    };
    EXPECT_FALSE(isNews(9, 1)) << "sixth";
    EXPECT_TRUE(isNews(9, 996)) << "fifth or better";
    EXPECT_FALSE(isNews(0, 996)) << "never looked before";
    EXPECT_FALSE(isNews(1, 996)) << "overtaken";
    SetOnline(false);
    EXPECT_FALSE(isNews(9, 996));
}

TEST_F(PunchRace, AResultWaitsForItsHours) {
    EXPECT_TRUE(Clears());
    PointsOnServer();
    EXPECT_FALSE(race.WorldMapKickCondition_EndReward());
    Frames(36 + 71, 3600);
    EXPECT_TRUE(race.WorldMapKickCondition_EndReward());
    Frames(1, 3600);
    EXPECT_FALSE(race.WorldMapKickCondition_EndReward());
}

TEST_F(PunchRace, ARewardThatWasNotPaidCanBeClaimedAgain) {
    EXPECT_TRUE(Clears());
    Arrives();
    Frames(60, 3600);
    const auto popup = OpenPopup();
    for (const char* call : {"batch", "punch/reward"}) {
        Order(call, {Fault::ERROR, 9004});
        Press(*popup, "BTN_go");
        ComeBackTo(popup);
        EXPECT_EQ(Punch::ClaimedRank(), 0) << call;
        EXPECT_FALSE(SimpleLoading::IsShowing()) << call;
        ASSERT_TRUE(popup && !popup->IsClosed()) << call;
        EXPECT_GT(race.GetGroup().first, 0) << call;
    }
    Press(*popup, "BTN_go");
    EXPECT_GT(Punch::ClaimedRank(), 0);
    ComeBackTo(popup);
    EXPECT_TRUE(WaitUntil([&] { return !popup; }));
}

TEST_F(PunchRace, ItsPopupClosesWithoutARace) {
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
