#pragma once

#include <cstdlib>
#include <functional>
#include <string>

#include "WithoutMap.h"
#include "assets/Installed.h"
#include "data/model/records/UserAttr.h"
#include "engine/interface/Label.h"
#include "server/offline/PlayingOffline.h"
#include "stage/InGameController.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTurnCounter.h"
#include "storage/LocalDataManager.h"
#include "tools/journey/Sight.h"

// A player of the local server who follows the hints of a stage, and presses only what they can reach.
class PlayingBySight : public PlayingOffline {
protected:
    ~PlayingBySight() override { InGameStarter::EndRunningStage(); }

    static void SignIn() {
        Start(true);
        LocalDataManager::Instance().Init("55");
        UseTexts(std::getenv("KOREAN") ? "ko" : "en");  // for the pictures
        InstallAllDownloads();
        StandInForTheMap();
    }

    static InGameTurnCounter& Turns() { return *InGameController::Instance().TurnCounter(); }
    static int Cash() { return Model().user_attr->cash; }
    static std::string TextOf(const char* name) { return GameObject::Find(name)->GetComponent<Label>()->GetText(); }

    static void Move() {
        const auto move = Top() ? std::nullopt : Sight::Hint();
        if (!move) return;
        if (move->from == move->to) Tap(move->from);
        else Drag(move->from, move->to);
    }
    static bool PlaysUntil(const std::function<bool()>& condition) {
        for (int step = 0; step < 900; ++step, Move())
            if (WaitUntil(condition, 0.1)) return true;
        return false;
    }

    static bool Reaches(const char* button) { return bool(Sight::Find(Sight::Buttons(), button)); }
    static void TapOn(const char* button) {
        ASSERT_TRUE(WaitUntil([&] { return Reaches(button); }, 5)) << button << " in " << Sight::Describe();
        Tap(*Sight::Find(Sight::Buttons(), button));
        Frames(2);
    }
    template <class Popup> static bool IsOpen() {
        return Cast<Popup>(Top()) && Top()->IsOpened() && !Top()->IsAnimating();
    }
    template <class Popup> static bool Opens(double seconds = 10) { return WaitUntil(IsOpen<Popup>, seconds); }
};
