#pragma once

#include "data/model/clocks/HeartSimulator.h"
#include "data/model/clocks/InfinityHeartChecker.h"
#include "data/model/clocks/TimeSimulator.h"
#include "data/model/records/UserAttr.h"
#include "server/offline/PlayingOffline.h"
#include "storage/LocalDataManager.h"

// A player of the local server whose clocks run, as they do once the title is left.
class RunningClocks : public PlayingOffline {
protected:
    static void Launch(bool isOnline = true) {
        Start(isOnline);
        LocalDataManager::Instance().Init(Model().user_id());
        Model().timeSimulator->Stop();
        Model().timeSimulator->Start();
        Hearts().Start();
    }

    static HeartSimulator& Hearts() { return *Model().heartSimulator; }
    static void SpendHeart() { Calls().userAttr_heart_decr({}, 1, Hearts().HeartCount() == 5, false); }

    // Ends with the next step of the clocks.
    static void Pass(double minutes) {
        Later(TimeSpan::FromMinutes(minutes));
        Frames(1);
    }
};
