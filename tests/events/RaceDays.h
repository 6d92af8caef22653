#pragma once

#include "assets/Installed.h"
#include "engine/interface/Button.h"
#include "engine/platform/Device.h"
#include "events/EventHelper.h"
#include "events/EventRows.h"
#include "events/shared/StagePoints.h"
#include "events/shared/races/GroupRace.h"
#include "ui/SimpleLoading.h"

// A player on the first of the two days of a race, number 7, without a map. Each race adds tests for its own rules.
class RaceDays : public EventRows {
protected:
    static constexpr int RACE = 7, HOUR = 3600;

    void Begin(EventHelper::GroupRace& race, int stage) {
        ServeRounds({race.EventId()}, 2);
        ComeBack(race, stage);
    }
    // Also after a kill, which ends the race's instance.
    void ComeBack(EventHelper::GroupRace& race, int stage) {
        _race = &race;
        SignIn(stage);
        Statics::Instance().assetbundle_url.Clear();  // nothing is on its way
        EventHelper::EventInstances();                // resets them when it is first asked
        race.PreCheck(false);
    }

    // The ways in which a stage ends, with the request that brings it to the server.
    bool Clears() {
        return Ends([this](Json& calls) { _race->UpdateClear(calls, true); });
    }
    bool Loses() {
        return Ends([this](Json& calls) { _race->UpdateFail(calls, false); });
    }
    bool Leaves() {
        return Ends([this](Json& calls) { _race->UpdateExit(calls); });
    }
    // The arrival on the map.
    void Arrives() {
        Finish(_race->Co_CheckEvent(EventHelper::GroupRace::FlowStatus::EssentialCheck, [] { return false; }));
    }
    static void SetOnline(bool isOnline) { Device::SetNetworkStatus(isOnline ? "WIFI" : "NOT_CONNECTED"); }

    // What the server has counted.
    int PointsOnServer() {
        Json calls = Json::Array();
        _race->AddStandingCalls(calls, RACE);
        EXPECT_TRUE(Answers([&](auto answered) { Calls().batch(answered, calls); }));
        return _race->Points();
    }

    template <class Popup> Ref<Popup> Open(double secondsToRest = 2) {
        InstallBundle(std::string(_race->ASSETBUNDLE_KEY()));
        PopupManager::Instance().Show<Popup>();
        EXPECT_TRUE(Opens<Popup>());
        Wait(secondsToRest);
        return PopupManager::Instance().GetPopup<Popup>();
    }
    static bool Press(QorPopup& popup, const std::string& name) {
        for (const auto& button : popup.gameObject->GetComponentsInChildren<Button>(false)) {
            if (button->gameObject->name != name) continue;
            button->Click();
            Wait(1);
            return true;
        }
        return false;
    }
    // What lies over the popup: alerts, and the reward.
    static void ComeBackTo(const Ref<QorPopup>& popup) {
        EXPECT_TRUE(WaitUntil([&] {
            const auto top = PopupManager::Instance().topPopup();
            if (top && top != popup && top->IsOpened()) top->OnAndroidBackbutton();
            return !top || top == popup;
        }));
    }

    // Of a player who has points.
    void ExpectAResultToWaitForItsHours() {
        EXPECT_FALSE(_race->WorldMapKickCondition_EndReward());
        Frames(36 + 71, HOUR);
        EXPECT_TRUE(_race->WorldMapKickCondition_EndReward());
        Frames(1, HOUR);
        EXPECT_FALSE(_race->WorldMapKickCondition_EndReward());
    }
    // The race is over. Neither the standing nor the reward comes at first.
    void ExpectARewardAfterFailures(const Ref<QorPopup>& popup, const std::string& button, const char* claimCall) {
        for (const char* call : {"batch", claimCall}) {
            Order(call, {Fault::ERROR, 9004});
            EXPECT_TRUE(Press(*popup, button));
            ComeBackTo(popup);
            EXPECT_EQ(_race->ClaimedRank(), 0) << call;
            EXPECT_FALSE(SimpleLoading::IsShowing()) << call;
            ASSERT_TRUE(popup && !popup->IsClosed()) << call;
            EXPECT_FALSE(_race->GetSortedUsers().empty()) << call;
        }
        EXPECT_TRUE(Press(*popup, button));
        EXPECT_GT(_race->ClaimedRank(), 0);
    }
    template <class Popup> void ExpectPopupToCloseWithoutARace(std::vector<std::string> buttons) {
        Statics::Instance().permanent_event.Clear();
        _race->PreCheck(false);
        buttons.emplace_back("");  // the back key
        for (const std::string& way : buttons) {
            const auto popup = Open<Popup>();
            if (way.empty()) popup->OnAndroidBackbutton();
            else EXPECT_TRUE(Press(*popup, way)) << way;
            EXPECT_TRUE(WaitUntil([&] { return !popup; })) << way;
        }
    }

private:
    bool Ends(const std::function<void(Json& calls)>& update) {
        Json calls = Json::Array();
        update(calls);
        return Answers([&](auto answered) { StagePoints::Send(answered, calls); });
    }

    EventHelper::GroupRace* _race = nullptr;
};
