#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "core/WaitForSignal.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/EventHelper.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/rewards/PopupLetter.h"
#include "server/Server.h"
#include "world/entry/ArrivalPopups.h"

// A whole event in small: a letter opens each round, each cleared stage is a flag, and after the round the flags are
// paid for. The server pays through the campaign "regatta".
class Regatta : public EventHelper::EventBaseSingleton<Regatta> {
public:
    static constexpr int EVENT_ID = 900;
    static constexpr EventHelper::EventFacts FACTS{E_EventCategory::CommonCompetition, "regatta", nullptr, 24};
    static constexpr const char* PRIZE = "1:0:100,3:3001:1,5:0:3";

    static void Enter() {
        if (!EventHelper::GetEventBaseByEventId(EVENT_ID)) EventHelper::EventInstances().push_back(&It());
    }

    bool WorldMapKickCondition_Intro() const override { return IsActive() && !HasDateData(Round()); }
    bool WorldMapKickCondition_EndReward() const override {
        return !IsActive() && !Get(false, false).empty() && GetProgressData(Round()) > 0;
    }

    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override {
        if (skipProcess()) co_return;
        if (reason == FlowStatus::Intro) co_await Co_Invite();
        if (reason == FlowStatus::EndReward) co_await Co_Pay();
    }

    void UpdateClear(Json& calls, bool afterUpdated) override {
        if (Get(true, afterUpdated).empty()) return;
        calls.Add(SetProgressData(Round(), GetProgressData(Round()) + 1, true).PublishToJsonClass());
    }

private:
    int Round() const { return PreCheckedEvents.front()->subevent_id; }

    Routine Co_Invite() {
        SetDateData(Round(), DateTime::UtcNow());
        const Parameters letter{{PopupLetter::EParam::LetterPicture, GetDefaultMyPhoto()},
                                {PopupLetter::EParam::LetterText,
                                 std::string("Dear Pibbo,\nthe wind is fair, and the regatta begins. Each stage that "
                                             "you clear hoists a flag.\nYours, Captain Ferrow")}};
        co_await ArrivalPopups::Co_Show<PopupLetter>(letter);
    }

    Routine Co_Pay() {
        using enum PopupAngelReward::EParam;
        WaitForSignal done;
        Server::Instance().event_update([done](bool) mutable { done.Signal(); }, "regatta", PRIZE, {}, false);
        co_await done.Wait();
        const Parameters page{
            {S_REWARD_ITEM_IDS, PRIZE}, {B_UPDATE_FROM_SERVER_DATA, true}, {S_TITLE, "POPUP_WIN_EVENT_TITLE"}};
        PopupAngelReward::Show([done]() mutable { done.Signal(); }, true, {page});
        co_await done.Wait();
    }
};
