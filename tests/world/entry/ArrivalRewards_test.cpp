#include "world/entry/ArrivalRewards.h"

#include "account/QorVXP.h"
#include "app/PopupExitApp.h"
#include "app/PopupNotice.h"
#include "core/platform/QorBuildSettings.h"
#include "data/model/StoredTimes.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/WendelReward.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/world/EventMission.h"
#include "engine/files/Crypto.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/TypeName.h"
#include "events/wendel/PopupWendelReward.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/EdgeLight.h"
#include "world/OnTheMap.h"
#include "world/entry/ArrivalPopups.h"
#include "world/hud/MessageWorldMapUI.h"
#include "world/hud/WorldMapUI.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/script/StoryScripts.h"

namespace {

class ArrivalGifts : public OnTheMap {
protected:
    using Texts = std::vector<std::string>;

    // Closes every popup until then, and tells what each has shown.
    static Texts PopupsUntil(const std::function<bool()>& isOver) {
        Texts seen;
        Ref<QorPopup> last;
        EXPECT_TRUE(WaitUntil([&] {
            const auto top = PopupManager::Instance().topPopup();
            if (top && top != last && top->IsOpened() && !top->IsAnimating()) {
                seen.push_back(Subject(*(last = top)));
                top->Close();
            }
            return isOver();
        }));
        return seen;
    }
    static Texts PopupsOf(Routine routine) {
        const RoutineHandle running = WorldMapManager::Instance()->StartRoutine(std::move(routine));
        return PopupsUntil([&] { return !running; });
    }
    static std::string Subject(const QorPopup& popup) {
        const Parameters& given = popup.Param();
        if (typeid(popup) == typeid(PopupNotice)) return "notice " + std::to_string(given.Get<int>("event_id"));
        if (typeid(popup) == typeid(PopupWendelReward))
            return "wendel " + given.Get<std::string>(PopupWendelReward::EParam::S_REWARD_ITEM_IDS, "");
        if (typeid(popup) == typeid(PopupSubtitleMissionAllClear))
            return given.Get<std::string>(PopupSubtitleMissionAllClear::EParam::S_TITLE);
        if (typeid(popup) == typeid(PopupSimple)) return given.Get<std::string>(PopupSimple::TEXT);
        return TypeName(typeid(popup));
    }

    static int Cash() { return ServerModel::Instance().user_attr->cash; }
    static void SetFlag(const std::string& key, const std::string& value) {
        Server::Instance().userflag_update({}, key, value, false);
    }
    void ServeGifts() {
        ServeEvents(R"([{"id": 1, "event_id": 16, "subevent_id": 3}, {"id": 2, "event_id": 14, "subevent_id": 4}])");
        ServeRows("daily_item_rewards", R"([{"id": 3, "item_ids": "1:0:100"}, {"id": 4, "item_ids": "1:0:7,1:0:3"}])");
    }

    static int LightAtTheEdge() { return EdgeLight(*TakePicture()); }

    static std::string Receipt(const std::string& taken) { return taken + "_" + Crypto::Md5Hex(taken); }

    const std::string UPDATE = "POPUP_UPDATE_REWARDS_TITLE", DAILY = "POPUP_DAILY_REWARDS_TITLE";
};

}  // namespace

TEST_F(ArrivalGifts, NoticesComeOneByOneAndGiftsOnlyOnce) {
    ServeGifts();
    ServeRows("notice", R"([{"id": 8, "type": 1}, {"id": 5, "type": 0}, {"id": 2, "type": 2}])",
              R"({"start": "2026-01-01 00:00:00", "end": "2026-02-01 00:00:00"})");
    Approach();
    const int cash = Cash();
    EXPECT_EQ(PopupsUntil(IsLive), (Texts{"notice 8", UPDATE, DAILY}));
    EXPECT_EQ(Cash(), cash + 110);

    for (const Texts& shown : {Texts{"notice 2"}, Texts{}}) {
        LoadingManager::Instance().LoadScene("WorldMap", LoadingManager::ELoadingType::DAILY_PICTURE);
        EXPECT_EQ(PopupsUntil(IsLive), shown);
    }

    Later(TimeSpan::FromDays(1));
    StartGame();
    EXPECT_EQ(PopupsUntil(IsLive), (Texts{"notice 8", DAILY}));
    EXPECT_EQ(Cash(), cash + 120);
}

TEST_F(ArrivalGifts, TheBarsComeOnceAllPagesHaveGone) {
    ServeGifts();
    Approach();
    int entries = 0;
    bool areThere = false;
    const Texts pages = PopupsUntil([&] {
        const auto map = WorldMapManager::Instance();
        const bool wereThere = std::exchange(areThere, map && map->worldMapUI()->isBottomUIShowing());
        entries += areThere && !wereThere;
        return IsLive();
    });
    EXPECT_EQ(pages.size(), 2u);
    EXPECT_EQ(entries, 1);
}

TEST_F(ArrivalGifts, TheMapStaysDarkBetweenTwoPages) {
    ServeGifts();
    OpenWindow(284, 160);
    Approach();
    const auto mostLightBetweenTwo = [&](const std::function<bool()>& isOver) {
        int closings = 0, between = 0;
        bool wasClosing = false;
        PopupsUntil([&] {
            const auto top = PopupManager::Instance().topPopup();
            const bool isClosing = top && top->IsClosed();
            closings += !std::exchange(wasClosing, isClosing) && isClosing;
            if (closings == 1) between = std::max(between, LightAtTheEdge());
            return isOver();
        });
        EXPECT_EQ(closings, 2);
        return between;
    };
    const int inTheArrival = mostLightBetweenTwo(IsLive);
    Wait(0.5);
    const int light = LightAtTheEdge();
    EXPECT_LT(inTheArrival, light / 2);

    // The player's own: the second waits behind the first, and behind that nothing does.
    for (int page = 0; page < 2; ++page) SimplePopup::Alert("E_NETWORK_ERROR");
    EXPECT_LT(mostLightBetweenTwo([] { return PopupManager::Instance().hasNoPopup(); }), light * 3 / 4);
    EXPECT_GT(LightAtTheEdge(), light * 9 / 10);
}

TEST_F(ArrivalGifts, TheMapStaysDarkBetweenAPictureAndWhatIsSaidOfIt) {
    OpenWindow(284, 160);
    Arrive();
    Wait(0.5);
    const int light = LightAtTheEdge();
    WorldTouchController::Instance()->SetTouchEnable(false);  // as in a story

    MessageWorldMapUI::MessageShowPicture picture;
    picture.Type = "Image";
    picture.PictureName = "picture_letter";
    picture.Callback = [] { SimplePopup::Alert("E_NETWORK_ERROR"); };
    MessageBroker::Publish(picture);
    Wait(1);
    const int behindPicture = LightAtTheEdge();
    EXPECT_LT(behindPicture, light * 3 / 4);
    MessageBroker::Publish(MessageWorldMapUI::MessageHidePicture{});
    int most = 0;
    ASSERT_TRUE(WaitUntil([&] {
        most = std::max(most, LightAtTheEdge());
        const auto top = PopupManager::Instance().topPopup();
        return top && top->IsOpened();
    }));
    EXPECT_LE(most, behindPicture + 1);
}

TEST_F(ArrivalGifts, ANoticeIsNotRepeatedWhenThePlayerLeavesInTheMiddleOfTheFirstArrival) {
    ServeGifts();
    ServeRows("notice", R"([{"id": 8, "type": 1}])",
              R"({"start": "2026-01-01 00:00:00", "end": "2026-02-01 00:00:00"})");
    Approach();
    EXPECT_EQ(PopupsUntil([] { return bool(PopupManager::Instance().GetPopup<PopupSubtitleMissionAllClear>()); }),
              Texts{"notice 8"});
    LoadingManager::Instance().LoadScene("WorldMap", LoadingManager::ELoadingType::DAILY_PICTURE);
    EXPECT_EQ(std::ranges::count(PopupsUntil(IsLive), "notice 8"), 0);
}

TEST_F(ArrivalGifts, TheReceiptDecides) {
    ServeGifts();
    Approach();
    PopupsUntil(IsLive);
    const std::pair<std::string, bool> versions[] = {{Receipt("0.0.1"), true},
                                                     {Receipt(QorBuildSettings::CLIENT_VERSION()), false},
                                                     {Receipt("9.0.0"), false},
                                                     {"0.0.1_" + Crypto::Md5Hex("0.0.2"), false},
                                                     {"0.0.1", false}};
    for (const auto& [receipt, isDue] : versions) {
        SetFlag("UPDATE_REWARDS_VERSION", receipt);
        EXPECT_EQ(PopupsOf(ArrivalRewards::Co_CheckUpdateRewards()).size(), size_t(isDue)) << receipt;
    }

    const DateTime midnight = ServerModel::Instance().localServerTime().Date();
    const std::pair<std::string, bool> days[] = {{Receipt((midnight - TimeSpan::FromSeconds(60)).ToText()), true},
                                                 {Receipt(midnight.ToText()), false},
                                                 {Receipt("never"), false}};
    for (const auto& [receipt, isDue] : days) {
        SetFlag("DAILY_REWARDS_DATE4", receipt);
        EXPECT_EQ(PopupsOf(ArrivalRewards::Co_CheckDailyRewards()).size(), size_t(isDue)) << receipt;
    }
}

TEST_F(ArrivalGifts, TheDaysGiftComesOnceByTheClockOfItsRowInAnyZone) {
    ServeGifts();
    Approach();
    PopupsUntil(IsLive);
    for (const int timerType : {0, 1}) {  // the player's clock, and UTC
        for (const auto& [id, run] : Statics::Instance().permanent_event) run->timer_type = timerType;
        for (const int zone : {9, -8}) {
            QorVXP::SetGLOBAL_TIME_OFFSET(zone);
            const DateTime now = DateTime::UtcNow();
            Later(now.Date().AddDays(2).AddHours(2) - now);  // when it is still yesterday in America
            size_t gifts = 0;
            for (int arrival = 0; arrival < 2; ++arrival) {
                StoredTimes::Correct();
                gifts += PopupsOf(ArrivalRewards::Co_CheckDailyRewards()).size();
            }
            EXPECT_EQ(gifts, 1u) << timerType << " in zone " << zone;
        }
    }
}

TEST_F(ArrivalGifts, AStoryIsNotInterrupted) {
    ServeGifts();
    Approach();
    PopupsUntil(IsLive);
    InstallScripts({{"visit", "wait(60)"}});
    ServerStatics::EventMission visit;
    visit.script_name = "visit";
    auto& stories = MissionScriptEventManager::Instance();
    stories.StartEventMission({}, visit);
    SetFlag("UPDATE_REWARDS_VERSION", Receipt("0.0.1"));
    const RoutineHandle running = WorldMapManager::Instance()->StartRoutine(ArrivalRewards::Co_CheckUpdateRewards());
    Wait(2);
    EXPECT_EQ(PopupManager::Instance().displayedPopupCount(), 0);
    stories.Clear();
    EXPECT_EQ(PopupsUntil([&] { return !running; }), Texts{UPDATE});
}

TEST_F(ArrivalGifts, NoStepWaitsForAPopupThatWillNeverClose) {
    ServeGifts();
    Approach();
    PopupsUntil(IsLive);

    // Whoever clears the screen calls off what is about to open. The gift is still there afterwards.
    SetFlag("UPDATE_REWARDS_VERSION", Receipt("0.0.1"));
    RoutineHandle running = WorldMapManager::Instance()->StartRoutine(ArrivalRewards::Co_CheckUpdateRewards());
    PopupManager::Instance().CloseAll();
    EXPECT_TRUE(WaitUntil([&] { return !running; }, 5));
    EXPECT_EQ(PopupsOf(ArrivalRewards::Co_CheckUpdateRewards()), Texts{UPDATE});

    // There is one alert at a time, also when something else lies above it.
    SimplePopup::Alert("First");
    Wait(1);
    PopupManager::Instance().Show<PopupExitApp>();
    Wait(1);
    running = WorldMapManager::Instance()->StartRoutine(ArrivalPopups::Co_Alert("Second", "", false));
    EXPECT_EQ(PopupsUntil([&] { return !running; }), (Texts{"PopupExitApp", "First", "Second"}));
}

TEST_F(ArrivalGifts, ADrawnPrizeIsToldInTheWordsThatThereAre) {
    ServeRows("events", R"([{"id": 1, "campaign": "fair", "title": "A fair", "msg_name": "You have won!"},
                            {"id": 2, "campaign": "raffle", "title": "A raffle", "msg_name": "NONE"},
                            {"id": 3, "campaign": "secret", "title": "NONE", "msg_name": "NONE"}])",
              R"({"condition_type": 712, "item_ids": "event_gifts", "max_count": 1,
                  "start": "2026-01-01 00:00:00", "ui_out": "2026-02-01 00:00:00", "end": "2026-02-01 00:00:00"})");
    ServeRows("event_gifts", R"([{"code": "jar", "campaign": "fair"}, {"code": "pan", "campaign": "raffle"},
                                 {"code": "cup", "campaign": "secret"}])",
              R"({"weight": 1, "item_ids": "1:0:5"})");
    Approach();
    EXPECT_EQ(PopupsUntil(IsLive), (Texts{"You have won!", "A raffle"}));
}

TEST_F(ArrivalGifts, WhatASearchForWendelLeftBehind) {
    ServeTable("systems", SettingsWith({{"find_wendel_reward", "1:0:100"}}));
    Arrive();
    struct Case {
        Texts notes;
        bool isPaidAlready;
        Texts shown;
        int cash;
    };
    for (const Case& c : {Case{{"start"}, false, {"wendel 5:0:1"}, 0},
                          {{"start", "3_1:0:5,5:0:1", "4_1:0:3"}, false, {"wendel 1:0:8,5:0:1"}, 8},
                          {{"start", "wendel"}, false, {"wendel "}, 100},
                          {{"start", "3_1:0:5"}, true, {}, 0}}) {
        SCOPED_TRACE(c.notes.back());
        ServerModel& model = ServerModel::Instance();
        model.wendel_game_id = "1";
        for (const auto& [id, items] : {std::pair{"3", "1:0:5,5:0:1"}, {"4", "1:0:3"}}) {
            const auto reward = model.wendel_reward_list.emplace_back(std::make_shared<ServerDatas::WendelReward>());
            reward->id = id;
            reward->item_ids = items;
        }
        if (!c.isPaidAlready) SetFlag(UserFlagExtension::FIND_WENDEL_UPDATE_DATE, "");
        ELOCAL_DATA_KEY::FIND_WENDEL_REWARD.Set(c.notes);

        const int cash = Cash();
        EXPECT_EQ(PopupsOf(ArrivalRewards::Co_UpdateCachedFindWendelData()), c.shown);
        EXPECT_EQ(Cash() - cash, c.cash);
        EXPECT_EQ(ELOCAL_DATA_KEY::FIND_WENDEL_REWARD.Get(), Texts{});
    }
}
