#pragma once

#include "Setting.h"
#include "core/platform/NetworkHelper.h"
#include "engine/Input.h"
#include "server/PopupNetworkUnavailable.h"
#include "world/hud/Hud.h"

// A player of the local server, to whom a test serves the rows of events and campaigns.
class EventRows : public Hud {
protected:
    // Before the game starts. The rows are for every client, and run since 2026.
    void Serve(const std::string& table, std::string_view rows) {
        Json common = Json::Parse(R"({"enabled": 1, "max_version": "999.0.0", "market": "google", "inc_country": "all",
            "start": "2026-01-01", "ui_out": "2099-01-01", "end": "2099-01-01", "week_days": "0,1,2,3,4,5,6",
            "checker": "true", "start_date": "2026-01-01", "end_date": "2099-01-01"})");
        if (table == "permanent_event") common.Set("start", "00:00").Set("ui_out", "00:00").Set("end", "00:00");
        const Json all = Json::Parse(rows);
        for (Json row : all.Items())
            for (const auto& [column, value] : common.Members())
                if (!row.Has(column)) row.Set(column, value);
        ServeTable(table, all.WriteCompact());
    }
    // Without a map.
    static void SignIn(int stage) {
        Start(true);
        LocalDataManager::Instance().Init(Model().user_id());
        Model().timeSimulator->Stop();
        Model().timeSimulator->Start();
        Reach(stage);
    }
    static void Reach(int stage) { Calls().stage_info_set({}, stage, 1, false, false); }

    // To its end, which must come.
    static void Finish(Routine routine) {
        const RoutineHandle running = PopupManager::Instance().StartRoutine(std::move(routine));
        EXPECT_TRUE(WaitUntil([&] { return !running; }));
    }
    static bool Answers(const std::function<void(ServerCallback)>& call) {
        std::optional<bool> answer;
        call([&](bool isSuccess) { answer = isSuccess; });
        return WaitUntil([&] { return answer.has_value(); }) && *answer;
    }

    // Questions about the network are closed meanwhile. After a lost answer the game finds its server a second later,
    // and all that has waited goes out.
    static void GivingUp(const std::function<void()>& act) {
        RoutineHandle closing = PopupManager::Instance().StartRoutine(Co_CloseQuestions());
        act();
        closing.Stop();
        if (WaitUntil(NetworkHelper::IsOnline, 3)) Drain();
    }
    static Routine Co_CloseQuestions() {
        while (true) {
            const auto question = PopupManager::Instance().GetPopup<PopupNetworkUnavailable>();
            if (question && question->IsOpened() && !question->IsClosed()) question->OnAndroidBackbutton();
            co_await NextFrame();
        }
    }

    // On the map.
    void TapControl(const std::string& name) {
        Wait(0.6);
        ASSERT_TRUE(Control(name)) << name;
        TapOn(*Control(name));
        Frames(3);
    }
};
