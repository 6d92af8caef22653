#include "account/QorVXP.h"
#include "app/AppControllers.h"
#include "app/PopupNotice.h"
#include "data/model/records/Message.h"
#include "engine/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "events/EventController.h"
#include "events/RegattaDays.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/rewards/PopupLetter.h"
#include "locale/ProjectExtensions.h"
#include "ui/QORBitmapFont.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/hud/TopCoinUI.h"
#include "world/hud/WorldMapMissionButton.h"

namespace {

class EventsOnTheMap : public RegattaDays {
protected:
    static std::string CoinBar() {
        return GameObject::FindComponents<TopCoinUI>()
            .front()
            ->gameObject->GetComponentsInChildren<QORBitmapFont>()[0]
            ->text();
    }
};

}  // namespace

TEST_F(EventsOnTheMap, AnEventStartsEndsAndPaysByTheClock) {
    OpenWindow();
    const DateTime today = DateTime::UtcNow().Date();
    ServeRound(today.AddDays(1), today.AddDays(2));
    Arrive();
    EXPECT_FALSE(EventHelper::CheckKickToWorldMap());

    Frames(24, 3600);
    EXPECT_TRUE(EventHelper::CheckKickToWorldMap());
    EXPECT_EQ(EventHelper::GetActiveKeyList(), std::vector<std::string>{"p:900"});
    Visit(false);
    ASSERT_TRUE(Meets<PopupLetter>());
    Wait(0.6);
    Picture("letter");
    Top()->OnAndroidBackbutton();
    ASSERT_TRUE(WaitUntil(IsLive));
    Visit(true);
    ASSERT_TRUE(ArrivesInPeace());
    EXPECT_EQ(Regatta::It().GetProgressData(7), 1);

    Frames(24, 3600);
    const int before = Cash();
    Visit(false);
    ASSERT_TRUE(Meets<PopupAngelReward>());
    Wait(1);
    Picture("reward");
    EXPECT_EQ(Cash(), before + 100);
    const std::string heldBack = CoinBar();
    Tap({568, 320});
    Wait(0.5);
    Picture("reward_flying");
    EXPECT_EQ(CoinBar(), heldBack);
    const auto green = [] {  // above the middle
        const auto picture = TakePicture();
        return picture->Pixels()[size_t(Screen::Width()) * size_t(Screen::Height() * 3 / 4) +
                                 size_t(Screen::Width() / 2)] >>
                   8 &
               255;
    };
    EXPECT_LT(green(), 64u);
    Wait(0.8);
    Picture("reward_counted");
    EXPECT_GT(green(), 100u) << "it has landed, and the map is still dark";
    ASSERT_TRUE(ArrivesInPeace());
    const auto digits = [](const std::string& bar) { return std::stoi(Text::Replace(bar, "c", "")); };
    EXPECT_EQ(digits(heldBack), before);
    EXPECT_EQ(digits(CoinBar()), before + 100);
    EXPECT_FALSE(EventHelper::CheckKickToWorldMap());
}

TEST_F(EventsOnTheMap, NewsThatOnlyRepeatsItselfWaitsForAnArrivalWithoutAnEventsOwn) {
    const DateTime now = DateTime::UtcNow();
    ServeRound(now.AddHours(1), now.AddDays(2));
    ServeRows("notice", R"([{"id": 8, "type": 1}])",
              R"({"start": "2026-01-01 00:00:00", "end": "2026-02-01 00:00:00"})");
    const auto opened = [] {
        std::string seen;
        Ref<QorPopup> last;
        EXPECT_TRUE(WaitUntil([&] {
            if (const auto top = Top(); top && top != last) {
                seen += Cast<PopupNotice>(top) ? "notice " : Cast<PopupLetter>(top) ? "event " : "";
                (last = top)->OnAndroidBackbutton();
            }
            return IsLive() && PopupManager::Instance().hasNoPopup();
        }));
        return seen;
    };
    Approach();
    EXPECT_EQ(opened(), "notice ");
    Later(TimeSpan::FromHours(2));
    StartGame();
    EXPECT_EQ(opened(), "event ");
    for (const char* news : {"notice ", ""}) {
        Visit(false);
        EXPECT_EQ(opened(), news);
    }
}

// The bars only come down after the last reward.
TEST_F(EventsOnTheMap, ACampaignPaysAfterAnArrivalWithoutANetwork) {
    ServeRows("events", R"([{"id": 1, "campaign": "reach", "condition_type": 701, "condition_val": "13",
        "item_ids": "1:0:77", "title": "EVENT_DONE", "start": "2026-01-01", "ui_out": "2099-01-01"}])");
    Arrive();
    Device::SetNetworkStatus("NOT_CONNECTED");
    Visit(true);
    ASSERT_TRUE(WaitUntil(IsLive));
    Device::SetNetworkStatus("WIFI");
    const int before = Cash();
    Visit(false);
    ASSERT_TRUE(Meets<PopupSubtitleMissionAllClear>());
    EXPECT_EQ(Cash(), before + 77);
}

TEST_F(EventsOnTheMap, RewardsOfTheFirstArrivalFlyToACounterOnTheScreen) {
    const DateTime today = DateTime::UtcNow().Date();
    ServeRound(today.AddDays(-3), today);
    Approach();
    Regatta::It().SetProgressData(7, 1, false);
    StartGame();

    ASSERT_TRUE(Meets<PopupAngelReward>());
    Wait(1);
    Picture("first_reward");
    std::optional<Vector3> counter;
    MessageBroker::Publish(CanvasDepthChanger::MessagePosition{CanvasDepthChanger::E_CANVAS_ID::Cash,
                                                               [&](Vector3 place) { counter = place; }});
    ASSERT_TRUE(counter);
    EXPECT_LT(WorldMapManager::Instance()->uiCamera()->WorldToScreen(*counter).y, Screen::Height());
}

TEST_F(EventsOnTheMap, TheTwentiethStageIsRewardedOnce) {
    serverOptions.tables.Remove("events");
    ServeTable("team", R"([{"key": "join_min_level", "value": "99"}])");  // their tutorial would come first
    Approach(21);
    ASSERT_TRUE(Meets<PopupSubtitleMissionAllClear>());
    Wait(1);
    Picture("milestone");
    const auto milestone = PopupManager::Instance().GetPopup<PopupSubtitleMissionAllClear>();
    using enum PopupSubtitleMissionAllClear::EParam;
    EXPECT_EQ(ProjectExtensions::Locale(milestone->GetParam<std::string>(S_TITLE)), "20 stages cleared!");
    const Json milestones = Json::Parse(*Files::ReadContent("tables/events.json"));
    EXPECT_EQ(milestone->GetParam<std::string>(S_REWARD_ITEM_IDS), milestones[0]["item_ids"].AsText());
    milestone->OnClick();
    ASSERT_TRUE(ArrivesInPeace());
    const int cash = Cash();
    Visit(false);
    ASSERT_TRUE(ArrivesInPeace());
    EXPECT_EQ(Cash(), cash);
}

TEST_F(EventsOnTheMap, AStageBringsTheStarForAMissionAndItsButtonSaysSo) {
    ServeRows("mission", R"([{"id": "AREA01_ABORTWORK_BROKENWOOD", "star": 1}, {"id": "AREA01_DOOR", "star": 1}])",
              R"({"world_id": "world_1", "type": 1, "area": 1, "prev": "null"})");
    Arrive();
    const auto button = [] {
        return GameObject::FindComponents<WorldMapMissionButton>()
            .front()
            ->gameObject->GetComponentInChildren<Skeleton>()
            ->AnimationName();
    };
    Visit(false);
    ASSERT_TRUE(ArrivesInPeace());
    EXPECT_EQ(button(), "hided") << "the player knows the mission, and has no star for it";
    Visit(true);
    ASSERT_TRUE(ArrivesInPeace());
    EXPECT_EQ(button(), "idle");
}

TEST_F(EventsOnTheMap, AnEventInUtcWakesTheMapOnTimeInAnyZone) {
    ServeEvents(R"([{"id": 1, "event_id": 9, "timer_type": 1, "start": "13:00", "end": "14:00", "ui_out": "14:00"}])");
    Arrive();
    int edges = 0;
    MessageBroker::Subscribe<TopCoinUI::MessageEventBanner>(*WorldMapManager::Instance(), [&](auto&) { ++edges; });
    QorVXP::SetGLOBAL_TIME_OFFSET(9);
    WorldMapManager::Instance()->ResetTimeEvent();
    Frames(55, 60);
    EXPECT_EQ(edges, 0);
    Frames(10, 60);
    EXPECT_EQ(edges, 1);
}
