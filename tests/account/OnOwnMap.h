#pragma once

#include <string>
#include <utility>

#include "FromTitle.h"
#include "engine/Input.h"
#include "server/Server.h"
#include "tools/PretendSignIn.h"

// The whole game, for players who meet their accounts by taps alone: the gear is on the map, and the pretend sign-in
// screen is there.
class OnOwnMap : public FromTitle {
protected:
    // Past the opening story and its tutorial.
    void StartOnTheMap(int nextStage) {
        StartGame();
        Server& server = Server::Instance();
        server.stage_info_set({}, nextStage, 1, false, false);
        server.mission_clear({}, "AREA01_INTRO", false, false);
        server.mission_set({}, "AREA01_ABORTWORK_BROKENWOOD", Json::Object().Set("count", 0), false);
        StartGame();
        PretendSignIn::Install();
    }

    static void WriteBirthday(const std::string& year = "1990") {
        for (const auto& [field, text] :
             {std::pair<const char*, std::string>("IV_INP_Year", year), {"IV_INP_Month", "4"}, {"IV_INP_Day", "23"}}) {
            const Vector3 place = GameObject::Find(field)->transform->Position();
            Tap({place.x, place.y});
            Input::Type(text);
            Frames(2);
        }
    }
};
