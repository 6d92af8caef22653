#include <ctime>

#include "WireClient.h"
#include "app/AppManager.h"
#include "core/platform/QORCommon.h"
#include "core/routines/Unasked.h"
#include "data/OnceADay.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/UserInfo.h"
#include "data/model/records/UserProfile.h"
#include "data/statics/service/OfflineAction.h"
#include "engine/files/Preferences.h"
#include "events/RaceDays.h"
#include "events/hero/Hero.h"
#include "events/punch/Punch.h"
#include "events/shared/StagePoints.h"
#include "localserver/Database.h"
#include "server/KeptCalls.h"
#include "server/UnseenRewards.h"
#include "stage/records/ClearBooks.h"

namespace {

using EventHelper::Punch;

enum class EDevice { PHONE, TABLET };
using enum EDevice;

// A player with two devices, on the first day of a race. What one of them couldn't send waits there until they come
// back to it.
class TwoDevices : public RaceDays {
protected:
    TwoDevices() {
        ServeRounds({Punch::EVENT_ID}, 2, 2);
        TakeUp(PHONE);
        Reach(12);
        Upload();
    }

    void Open(EDevice device, bool isOnline, const std::string& player = "55") {
        Kill();
        Files::UseSaveFolder(_folder + (device == PHONE ? "/phone" : "/tablet"));
        QorVXP::SetSERVER_PID(player);
        WireClient platform(QORCommon::DeviceUniqueIdentifier());  // one account leads to the player from both
        platform.Call("vxp/platform", {{"platform", "QOR_GUEST"}, {"platform_id", player}, {"server_pid", player}});
        LogIn(isOnline);
    }
    // The player comes back there, and closes the game before it hears from the server.
    void ComeBackUnheard(EDevice device, bool isBeforeUpdate = false) {
        Open(device, true);
        Order("init/re", {Fault::LOSE_REPLY});
        if (isBeforeUpdate) Preferences::SetText("ACCOUNT_MOVING", ToJson(*Model().user_info).Write());
        GivingUp([&] {
            if (isBeforeUpdate)
                Calls().QORServer::init_re({}, "55", QORCommon::DeviceUniqueIdentifier(), {}, {}, false);
            else Calls().init_re({});
            Drain();
        });
    }
    // The game starts there, and the account moves when it was on the other one.
    void TakeUp(EDevice device, bool isAnswerLost = false, bool isPlayLost = false) {
        Open(device, true);
        if (Model().user_info->device_id != QORCommon::DeviceUniqueIdentifier()) {
            EXPECT_EQ(Offline().LossByMove(*Model().user_info).empty(), !isPlayLost);
            if (isAnswerLost) Order("init/re", {Fault::LOSE_REPLY});
            GivingUp([] { Calls().init_re({}), Drain(); });
            if (isAnswerLost) Open(device, true);
        }
        ASSERT_EQ(Model().user_info->device_id, QORCommon::DeviceUniqueIdentifier());
        {
            const Unasked::Answer title(true);
            Pull();
        }
        Model().SetUpdateComplete();
        LocalDataManager::Instance().Init(Model().user_id());
        Model().timeSimulator->Stop();
        Model().timeSimulator->Start();
        Statics::Instance().assetbundle_url.Clear();  // nothing is on its way
        EventHelper::EventInstances();                // resets them when it is first asked
        Punch::It().PreCheck(false);
    }
    static void WithoutNetwork(const std::function<void()>& play) {
        SetOnline(false);
        play();
        SetOnline(true);
    }
    static void Win(int points) { Punch::It().SetBackupData(RACE, Punch::It().GetBackupData(RACE) + points); }
    static void SendPoints() {
        GivingUp([] { Finish(Punch::It().Co_CheckEvent(Punch::FlowStatus::EssentialCheck, [] { return false; })); });
    }
    static int PointsOnServer() {
        EXPECT_TRUE(Answers([](auto answered) { Calls().punch(answered, false); }));
        return Punch::It().Points();
    }

    static std::string NameOnServer() {
        EXPECT_TRUE(Answers([](auto answered) { Calls().userProfile(answered, false); }));
        return Model().user_profile ? Model().user_profile->name : "";
    }
    static void WinNightShift(int level) {
        StagePoints::EarnForTeam(Calls().team_incScore({}, 1, level, "zaruzuzid", 1, true));
    }
    static void SendTeamPoints() {
        GivingUp([] { ClearBooks::SendTeamPoints(), Drain(); });
    }
    int TeamsPoints() const {
        Local::Database database(serverOptions.database, false);
        return Text::ParseInt(*database.First("SELECT icy_points FROM members WHERE nickname = 'Anna'")).value();
    }

private:
    const std::string _folder = Files::TemporaryFolder();
};

struct Zone {
    const char *name, *rule;
};
std::ostream& operator<<(std::ostream& out, const Zone& zone) { return out << zone.name; }

class TwoDevicesIn : public TwoDevices, public testing::WithParamInterface<Zone> {
protected:
    TwoDevicesIn() { SetZone(GetParam().rule); }
    ~TwoDevicesIn() override { SetZone("UTC"); }

    static void SetZone(const char* rule) {
        setenv("TZ", rule, 1);
        tzset();
    }
};

// The phone's log arrives last, with the earlier day or with the later one.
TEST_P(TwoDevicesIn, TheGiftOfADayComesOnceWhicheverDeviceIsHeardOfLast) {
    static const OnceADay GIFT("TEST_GIFT", OnceADay::OfThePlayer);
    WithoutNetwork([] { GIFT.Note(); });
    Later(TimeSpan::FromDays(1));
    TakeUp(TABLET);
    EXPECT_FALSE(GIFT.HasCome());
    GIFT.Note();
    Upload();
    for (const EDevice device : {PHONE, TABLET}) {
        TakeUp(device);
        EXPECT_TRUE(GIFT.HasCome());
    }

    Later(TimeSpan::FromDays(1));
    Open(PHONE, false);
    EXPECT_FALSE(GIFT.HasCome());
    GIFT.Note();
    for (const EDevice device : {PHONE, TABLET}) {
        TakeUp(device);
        EXPECT_TRUE(GIFT.HasCome());
    }
}

INSTANTIATE_TEST_SUITE_P(Zones, TwoDevicesIn, testing::Values(Zone{"East", "<+09>-9"}, Zone{"West", "<-05>5"}));

// Ten have reached the server in a flag, and the tablet sends them on. Five more are only on the phone.
TEST_F(TwoDevices, PointsThatWaitOnBothCountOnceAlsoWhenAnswersAreLost) {
    for (const bool isAnswerLost : {false, true}) {
        SCOPED_TRACE(isAnswerLost);
        const int before = PointsOnServer();
        Win(10);
        Upload();
        WithoutNetwork([] { Win(5); });
        if (isAnswerLost) {
            Order("offline/hb/log", {Fault::DROP});
            Upload();
        }
        TakeUp(TABLET);
        SendPoints();
        EXPECT_EQ(PointsOnServer(), before + 10);

        TakeUp(PHONE, isAnswerLost);
        Order("offline/hb/log", {isAnswerLost ? Fault::LOSE_REPLY : Fault::HANG_UP});
        Upload();
        SendPoints();
        EXPECT_EQ(PointsOnServer(), before + 15);
        EXPECT_EQ(Punch::It().GetBackupData(RACE), 0);
    }
}

// The phone has taken them for a call that never left it. What else was in there is still sent.
TEST_F(TwoDevices, PointsThatBothHaveSentCountOnce) {
    Win(10);
    Upload();
    gameServer.reset();
    Json calls = Json::Array();
    StagePoints::Add(calls, Calls().punch_addScore({}, 10, true),
                     {.event = Punch::EVENT_ID, .round = RACE, .backup = 10});
    StagePoints::Add(calls, Calls().userProfile_update({}, "Anna", true));
    GivingUp([&] { Answers([&](auto answered) { StagePoints::Send(answered, calls); }); });
    EXPECT_EQ(Punch::It().GetBackupData(RACE), 0);
    RestartServer();
    TakeUp(TABLET);
    SendPoints();
    EXPECT_EQ(PointsOnServer(), 10);
    EXPECT_EQ(NameOnServer(), "");
    TakeUp(PHONE);
    SendPoints();
    EXPECT_EQ(PointsOnServer(), 10);
    EXPECT_EQ(Punch::It().GetBackupData(RACE), 0);
    EXPECT_EQ(NameOnServer(), "Anna");
}

// The first level is in the flag of both, and the phone has even taken it for a call. The second is only on the phone.
TEST_F(TwoDevices, ATeamGetsEachLevelOnce) {
    Reach(20);
    Upload();
    ASSERT_TRUE(Answers([](auto answered) { Calls().team_joinTeam(answered, 1, "Anna", 0, false); }));
    int expected = 0;
    for (const bool isTaken : {false, true}) {
        SCOPED_TRACE(isTaken);
        WinNightShift(1 + expected);
        Upload();
        gameServer.reset();
        if (isTaken) SendTeamPoints();
        WinNightShift(2 + expected);
        RestartServer();
        TakeUp(TABLET);
        SendTeamPoints();
        EXPECT_EQ(TeamsPoints(), expected + 1);
        Upload();
        TakeUp(PHONE);
        SendTeamPoints();
        expected += 2;
        EXPECT_EQ(TeamsPoints(), expected);
    }
}

// Ten more were in the flag of both. The phone has taken them for a call, and the tablet has sent them.
TEST_F(TwoDevices, PointsOfARoundThatIsOverOnTheOtherDeviceStillWait) {
    Win(10);
    Upload();
    gameServer.reset();
    SendPoints();
    EXPECT_EQ(Punch::It().GetBackupData(RACE), 0);
    Win(5);
    RestartServer();
    Later(TimeSpan::FromDays(2));
    TakeUp(TABLET);
    Punch::It().SetBackupData(RACE, 0);
    Punch::It().SetBackupData(RACE + 1, 3);
    Upload();
    TakeUp(PHONE);
    EXPECT_EQ(Punch::It().GetBackupData(RACE), 5);
    EXPECT_EQ(Punch::It().GetBackupData(RACE + 1), 3);
    EXPECT_TRUE(Offline().GetKeptCalls().empty());
}

// A gauge that was lost on both has not grown, and a feast has dressed the same town.
TEST_F(TwoDevices, WhatIsSetAndNotCountedDoesntAddUp) {
    constexpr int FEAST = PermanentEventExtension::HALLOWEEN;
    for (const int event : {Punch::EVENT_ID, EventHelper::Hero::EVENT_ID, FEAST}) {
        SCOPED_TRACE(event);
        const auto set = [event] { EventHelper::GetEventBaseByEventId(event)->SetProgressData(RACE, 2, false); };
        WithoutNetwork(set);
        TakeUp(TABLET);
        set();
        Upload();
        TakeUp(PHONE);
        EXPECT_EQ(EventHelper::GetEventBaseByEventId(event)->GetProgressData(RACE), 2);
    }
}

// A call that only names a flag doesn't know how its changes come together.
TEST_F(TwoDevices, AListThatACallHasChangedStaysAList) {
    constexpr PlayerFlag<std::string> FOUND{"TEST_FOUND", ETogether::LIST};
    WithoutNetwork([&] {
        FOUND.Set("a");
        Calls().userflag_update({}, "TEST_FOUND", "a,b", false);
    });
    TakeUp(TABLET);
    FOUND.Set("c");
    Upload();
    TakeUp(PHONE);
    EXPECT_EQ(FOUND.Get(), "c,a,b");
}

// The version before has counted the uploads of all devices together.
TEST_F(TwoDevices, WhatWasPlayedBeforeAnUpdateIsBookedWhenThePlayerComesBack) {
    const int cash = Model().user_attr->cash;
    WithoutNetwork([] { Calls().stage_attr_set({}, 12, Json::Object().Set("cash", "30"), true); });
    Local::Database(serverOptions.database, false).Run("DELETE FROM records WHERE collection = 'device_uploads_set'");
    TakeUp(TABLET);
    Upload();
    TakeUp(PHONE);
    Upload();
    Pull();
    EXPECT_EQ(Model().user_attr->cash, cash + 30);
}

// The tablet has sent more uploads since. The version before told the phone the count of all.
TEST_F(TwoDevices, WhatTheServerFailsToBookStaysWhereItWasPlayed) {
    const auto look = [] {
        auto all = Progress();
        std::string seen;
        for (const char* value : {"cash", "star", "stage_info", "structure_stat_set OVEN"}) seen += all[value] + " ";
        return seen;
    };
    ClearStage();
    Calls().structure_set({}, Json::Parse(R"({"OVEN": {"enable": true}})"), false);
    Order("offline/hb/log", {Fault::STATUS, 503});
    Upload();
    const std::string played = look();
    TakeUp(TABLET);
    for (const char* value : {"1", "2"}) {
        Calls().userflag_update({}, "SEEN", value, false);
        Upload();
    }
    EXPECT_NE(look(), played);

    for (const bool isAfterUpdate : {false, true}) {
        SCOPED_TRACE(isAfterUpdate);
        if (isAfterUpdate)
            Local::Database(serverOptions.database, false)
                .Run("UPDATE records SET json = json_set(json, '$.tie', 99) WHERE collection = 'user_attr'");
        Order("offline/validate/log", {Fault::STATUS, 503});
        TakeUp(PHONE);
        EXPECT_EQ(look(), played);
    }
    Upload();
    TakeUp(TABLET);
    EXPECT_EQ(look(), played) << "booked once";
}

// The version before has dropped it only after the answer.
TEST_F(TwoDevices, AnOutdatedLogStaysOutWhenTheMoveWasNeverAnswered) {
    for (const bool isBeforeUpdate : {false, true}) {
        SCOPED_TRACE(isBeforeUpdate);
        WithoutNetwork([] { ClearStage(); });
        TakeUp(TABLET);
        for (int stage = 0; stage < 2; ++stage) ClearStage();
        Upload();
        const int stage = Model().currentStage(), stars = Model().user_attr->star;
        ComeBackUnheard(PHONE, isBeforeUpdate);
        for (const EDevice device : {TABLET, PHONE}) {
            TakeUp(device);
            EXPECT_EQ(Model().currentStage(), stage);
            EXPECT_EQ(Model().user_attr->star, stars);
        }
    }
}

// Ten points were in the flag of both, and the tablet has sent them. What the phone alone has goes out unless the
// player has played on, and what they haven't seen stays.
TEST_F(TwoDevices, AMoveThatWasNeverAnsweredStillEndsWhenSomebodyElseHasPlayedThere) {
    for (const bool hasPlayedOn : {false, true}) {
        SCOPED_TRACE(hasPlayedOn);
        const int before = PointsOnServer();
        Win(10);
        Upload();
        WithoutNetwork([] {
            Win(5);
            UnseenRewards::Add("gift", "1:0:20");
        });
        TakeUp(TABLET);
        SendPoints();
        for (int stage = 0; hasPlayedOn && stage < 3; ++stage) ClearStage(), Upload();
        ComeBackUnheard(PHONE);
        Open(PHONE, true, "66");
        AppManager::GoToTitle(true);  // they sign out
        TakeUp(PHONE);
        SendPoints();
        EXPECT_EQ(PointsOnServer(), before + (hasPlayedOn ? 10 : 15));
        EXPECT_EQ(UnseenRewards::Of("gift").items, "1:0:20");
        UnseenRewards::Of("gift").receipt();
    }
}

// The player has played on with the tablet. The phone's log goes, and what the phone has paid with it.
TEST_F(TwoDevices, WhatTheServerHasPaidIsShownAlsoWhenTheLogIsDropped) {
    using ServerStatics::OfflineAction;
    UnseenRewards::Add("seen", "1:0:5");
    UnseenRewards::Grant("clock", OfflineAction::ID_GET_ITEM_OFFLINE_ROULETTE, "3:20001:1");
    Upload();
    WithoutNetwork([] {
        for (const char* reward : {"seen", "clock"}) UnseenRewards::Of(reward).receipt();
        UnseenRewards::Add("team/gift", "1:0:20");
        UnseenRewards::Grant("wheel", OfflineAction::ID_GET_ITEM_OFFLINE_ROULETTE, "3:3001:1");
    });
    TakeUp(TABLET);
    EXPECT_EQ(UnseenRewards::Of("team/gift").items, "");
    Reach(13);
    Upload();
    for (const bool isAnswerLost : {true, false}) {
        TakeUp(PHONE, isAnswerLost, isAnswerLost);
        EXPECT_EQ(UnseenRewards::Of("seen").items, "");
        EXPECT_EQ(UnseenRewards::Of("wheel").items, "");
        EXPECT_EQ(UnseenRewards::Of("team/gift").items, "1:0:20");
        EXPECT_EQ(UnseenRewards::Of("clock").items, "3:20001:1") << "its time hasn't begun after all";
        Upload();
        TakeUp(TABLET);
    }
}

TEST_F(TwoDevices, WhatBothStillOweIsShownOnce) {
    for (const char* reward : {"seen", "here"}) UnseenRewards::Add(reward, "1:0:10");
    Upload();
    WithoutNetwork([] {
        UnseenRewards::Of("seen").receipt();
        UnseenRewards::Add("phone", "1:0:20");
    });
    TakeUp(TABLET);
    UnseenRewards::Of("here").receipt();
    UnseenRewards::Add("tablet", "1:0:30");
    Upload();
    TakeUp(PHONE);
    EXPECT_EQ(UnseenRewards::All(2).items, "1:0:50");
}

}  // namespace
