#include "events/EventRound.h"
#include "events/punch/PopupPunch.h"
#include "stage/popups/PopupInGameStart.h"

INSTANTIATE_TEST_SUITE_P(Punch, EventRound,
                         testing::Values(LiveEvent{
                             .id = EventHelper::Punch::EVENT_ID, .popup = typeid(PopupPunch), .claim = "BTN_go"}));

class PunchOnTheMap : public OnEventDays {};

TEST_F(PunchOnTheMap, TheStagesPopupOpensOverTheRaces) {
    const DateTime today = DateTime::UtcNow().Date();
    Json round = Json::Object().Set("id", 7).Set("event_id", EventHelper::Punch::EVENT_ID).Set("subevent_id", 7);
    round.Set("timer_type", 1).Set("start_date", today.ToText()).Set("end_date", today.AddDays(2).ToText());
    ServeEvents(Json::Array().Add(round).Write());
    Approach();
    ASSERT_TRUE(WaitUntil([] {
        if (Top()) Top()->OnAndroidBackbutton();
        return IsLive() && !Top();
    }));
    PopupManager::Instance().StartRoutine(EventHelper::Punch::It().Co_ClickBanner(7));
    ASSERT_TRUE(Meets<PopupPunch>());
    const auto race = PopupManager::Instance().GetPopup<PopupPunch>();
    ASSERT_TRUE(WaitUntil([&] {
        if (IsOnTop(typeid(PopupPunch))) Press("BTN_go");  // it is shut until the standing has been shown
        return bool(PopupManager::Instance().GetPopup<PopupInGameStart>());
    }));
    EXPECT_TRUE(race) << "the map would light up between them";
}
