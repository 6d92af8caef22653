#pragma once

#include <functional>
#include <ostream>
#include <string>
#include <typeinfo>

#include "data/Invitations.h"
#include "data/model/records/UserAttr.h"
#include "engine/interface/Button.h"
#include "engine/platform/Device.h"
#include "events/EventHelper.h"
#include "events/shared/races/GroupRace.h"
#include "server/UnseenRewards.h"
#include "stage/InGame.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTouchController.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "world/OnTheMap.h"

// A player on the map while live events run, who goes to stages and comes back.
class OnEventDays : public OnTheMap {
protected:
    static Ref<QorPopup> Top() {
        const auto top = PopupManager::Instance().topPopup();
        return top && top->IsOpened() && !top->IsAnimating() ? top : nullptr;
    }
    static bool IsOnTop(const std::type_info& popup) {
        return Top() && Top() == PopupManager::Instance().GetOpenedPopup(popup);
    }
    static bool Meets(const std::type_info& popup) {
        return WaitUntil([&] { return IsOnTop(popup); });
    }
    template <class Popup> static bool Meets() { return Meets(typeid(Popup)); }
    static void Press(const std::string& button) {
        for (const auto& one : Top()->gameObject->GetComponentsInChildren<Button>())
            if (one->gameObject->name == button) return one->Click();
        ADD_FAILURE() << "no " << button;
    }
    static void PressBack() { PopupManager::Instance().OnAndroidBackButton(); }
    static bool IsOnMap() {
        return WaitUntil([] { return PopupManager::Instance().hasNoPopup(); });
    }
    static int Cash() { return ServerModel::Instance().user_attr->cash; }

    // The player leaves the map for a stage; they clear it or turn back.
    static void Visit(bool clears) {
        InGameStarter::Start("STAGE_" + std::to_string(ServerModel::Instance().currentStage()), 1);
        ASSERT_TRUE(WaitUntil([] {
            const auto touch = InGameController::Instance().Touch();
            return InGame::isInitialized && touch && touch->IsTouchable() && !LoadingManager::Instance().IsShowing();
        }));
        if (clears) InGameController::Instance().MissionFinisher()->ClearGame();
        else InGameController::Instance().Flow()->MoveToWorldMap(false, true);
        ASSERT_TRUE(WaitUntil(
            [] {
                if (Scene::Active().Name() == "WorldMap") return true;
                if (Top()) Top()->OnAndroidBackbutton();
                return false;
            },
            90));
    }
    static bool ArrivesInPeace() { return WaitUntil(IsLive) && (Wait(2), PopupManager::Instance().hasNoPopup()); }
};

// What the test of a whole round has to know of a race.
struct LiveEvent {
    int id;                            // a PermanentEventExtension::EEventId
    const std::type_info& popup;       // opens by itself when there is a reward
    const char* claim;                 // the name of its button
    std::function<int()> points = {};  // that stages have brought, where they aren't those of the ranking
    std::function<void()> play = {};   // makes a result of them, where stages alone don't
    int stage = 12;                    // that the player has reached

    friend std::ostream& operator<<(std::ostream& out, const LiveEvent& event) { return out << event.id; }
};

// Every race in a group passes the tests of EventRound_test.cpp. It adds its row in a file of tests/events/NAME/, and
// tests of its own only for its own rules:
//
//   INSTANTIATE_TEST_SUITE_P(Regatta, EventRound, testing::Values(LiveEvent{...}));
class EventRound : public OnEventDays, public testing::WithParamInterface<LiveEvent> {
protected:
    static constexpr int HOUR = 3600;

    static EventHelper::GroupRace& Race() {
        return dynamic_cast<EventHelper::GroupRace&>(*EventHelper::GetEventBaseByEventId(GetParam().id));
    }
    static int Points() { return GetParam().points ? GetParam().points() : Race().Points(); }
    // Number 7 runs until the end of tomorrow, and number 8 begins three days later.
    void ServeTwoRounds(int pause = 3) {
        const DateTime today = DateTime::UtcNow().Date();
        Json rounds = Json::Array();
        for (const int number : {7, 8}) {
            const DateTime begins = today.AddDays((number - 7) * (2 + pause));
            Json round = Json::Object().Set("id", number).Set("event_id", GetParam().id).Set("subevent_id", number);
            round.Set("timer_type", 1).Set("start_date", begins.ToText());
            rounds.Add(round.Set("end_date", begins.AddDays(2).AddSeconds(-1).ToText()));
        }
        ServeEvents(rounds.Write());
        ServeTable("team", R"([{"key": "join_min_level", "value": "99"}])");  // their tutorial would come first
    }
    static void ClaimReward() {
        const int before = Cash();
        ASSERT_TRUE(WaitUntil([] {
            if (IsOnTop(GetParam().popup)) Press(GetParam().claim);
            return Race().ClaimedRank() != 0;
        }));
        CloseAll();
        EXPECT_GT(Cash(), before);
    }
    // What happens at each arrival on the map, without the way there; up to its end, or to a popup that it waits for.
    static void ArriveAgain() {
        Invitations::BeginArrival();
        const RoutineHandle flow =
            PopupManager::Instance().StartRoutine(EventHelper::Co_CheckEventFlow([] { return false; }));
        EXPECT_TRUE(WaitUntil([&] { return !flow || Top(); }));
    }
    // Meets the race's popup, perhaps after others, and claims its reward there.
    static bool ClaimsAmongOtherPopups() {
        return WaitUntil([] {
            if (IsOnTop(GetParam().popup)) Press(GetParam().claim);
            else if (Top()) Top()->OnAndroidBackbutton();
            return UnseenRewards::All(1) || Race().ClaimedRank() != 0;
        });
    }
    // Until the player has the map. An arrival may wait for its popups.
    static void CloseAll() {
        EXPECT_TRUE(WaitUntil([] {
            if (Top()) Top()->OnAndroidBackbutton();
            return PopupManager::Instance().hasNoPopup() && IsLive();
        }));
    }
};
