#include "server/MaintenanceController.h"

#include <gmock/gmock.h>

#include "Screens.h"
#include "account/QorVXP.h"
#include "data/Tables.h"
#include "engine/values/Text.h"
#include "ui/popup/SimplePopup.h"

namespace {

class MaintenanceControllerTest : public WithScreens<Tables> {
protected:
    void AtLocal(std::string_view time) { At(Date(time).AddHours(-QorVXP::GLOBAL_TIME_OFFSET()).ToText()); }
    static void OpenMap() {
        const auto build = std::exchange(Scene::build, [](const std::string&) {});
        Scene::Load("WorldMap");
        Frames(2);
        Scene::build = build;
    }
    void Announce(const std::string& start) {
        State(R"({"maintenance_list": [{"enabled": 1, "msg": "MAINTENANCE_NOTICE", "pre_alert_time": 60, "duration": 90,
                                        "start": ")" +
              start + R"("}]})");
    }

    MaintenanceController watch;
};

TEST_F(MaintenanceControllerTest, ThePlayerIsToldOnlyWhileTheServerIsClosed) {
    AtLocal("2020-03-01 10:20");
    EXPECT_FALSE(watch.CheckMaintenance());
    for (const char* start : {"2020-03-01 10:30", "2020-03-01 08:00", "soon", ""}) {
        Announce(start);
        EXPECT_FALSE(watch.CheckMaintenance()) << start;
    }
    EXPECT_FALSE(Top());

    Announce("2020-03-01 10:00");
    EXPECT_TRUE(watch.CheckMaintenance());
    EXPECT_THAT(Shown(), testing::ContainsRegex("2020-03-01 10:00:00.*03-01 11:30:00"));
    Picture("maintenance");
}

TEST_F(MaintenanceControllerTest, TheTablesNoticeIsShownOnceAfterTenMinutesAwayFromTheMap) {
    UseTexts("ko");
    AtLocal("2020-03-01 10:20");
    Table("maintenance", R"([{"id": 1, "msg": "MAINTENANCE_NOTICE", "start": "2020-03-01 10:00:00", "duration": 90}])");
    watch.OnEnterFocus(3600);
    EXPECT_FALSE(Top());

    OpenMap();
    watch.OnEnterFocus(599);
    EXPECT_FALSE(Top());
    watch.OnEnterFocus(600);
    EXPECT_THAT(Shown(), testing::HasSubstr("03-01 11:30:00"));
    Picture("maintenance-ko");
    EXPECT_FALSE(watch.CheckMaintenance());
}

TEST_F(MaintenanceControllerTest, WhoeverLeavesTheNoticeOpenReadsItOnce) {
    AtLocal("2020-03-01 10:20");
    Announce("2020-03-01 10:00");
    OpenMap();
    for (int visit = 0; visit < 3; ++visit) {
        watch.OnEnterFocus(900);
        Frames(60);
        ASSERT_TRUE(Top());
    }
    Press("BTN_confirm");
    Frames(60);
    EXPECT_FALSE(Top());
    watch.OnEnterFocus(900);
    EXPECT_TRUE(Top());
}

TEST_F(MaintenanceControllerTest, ANoticeThatWaitsBehindAnotherMessageComesOnce) {
    AtLocal("2020-03-01 10:20");
    OpenMap();
    SimplePopup::Alert("Another");
    for (const char* start : {"2020-03-01 10:00", "2020-03-01 10:10"}) {
        Announce(start);
        for (int visit = 0; visit < 3; ++visit) watch.OnEnterFocus(900);
    }
    EXPECT_EQ(Shown(), "Another");
    Press("BTN_confirm");
    EXPECT_THAT(Shown(), testing::HasSubstr("2020-03-01 10:00:00"));
    Press("BTN_confirm");
    EXPECT_THAT(Shown(), testing::HasSubstr("2020-03-01 10:10:00")) << "another maintenance";
    Press("BTN_confirm");
    Frames(60);
    EXPECT_FALSE(Top());
}

TEST_F(MaintenanceControllerTest, HoweverANoticeHasGoneTheNextOneComes) {
    AtLocal("2020-03-01 10:20");
    Announce("2020-03-01 10:00");
    OpenMap();
    PopupManager& popups = PopupManager::Instance();
    const auto isTold = [this] {
        Frames(30);
        watch.OnEnterFocus(900);
        return Text::Contains(Shown(), "2020-03-01 10:00:00");
    };
    ASSERT_TRUE(isTold());
    popups.CloseAll();
    ASSERT_TRUE(isTold());
    popups.Clear();  // on the way to the title
    Frames(1);

    watch.OnEnterFocus(900);
    popups.CloseAll();  // before it has opened
    ASSERT_TRUE(isTold());
    popups.Clear();
    Frames(1);

    SimplePopup::Alert("Another");
    watch.OnEnterFocus(900);
    EXPECT_EQ(Shown(), "Another");
    popups.CloseAll(true);  // while it waits
    EXPECT_TRUE(isTold());
}

}  // namespace
