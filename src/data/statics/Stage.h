#pragma once

#include <string>

#include "engine/values/Fields.h"

namespace ServerStatics {

// A stage as the game server gives it out: its file, and what the server changes about it.
struct Stage {
    int number = 0;
    std::string id;                // "STAGE_12"; those of events have "EVENT" in it
    int ui_mode = 0;               // 0 normal, 1 hard
    int turn = 0;                  // in place of the file's turns, unless 0
    std::string not_allowed_item;  // boosters that are no use here: "3001,3002"
    std::string support_block;     // helps who fails often: the type of block, and after how many times
    std::string data;              // the stage file, compressed
    std::string tutorial_data;
    std::string start_date;  // the stage opens then; empty when it is open
    std::string deploy, market, min_version, max_version, inc_country, dec_country;

    bool CheckEnabled() const;  // open for this client and its player
    const char* Nonsense() const;

    // The last stage on the player's road, 1 when there is none, and whether they have gone past it.
    static int GetLastStage();
    static bool IsLastStage();

    int GetKey() const { return number; }
    void Describe(Fields& field);
};

// A stage as all who play it see it, whichever table it came from.
struct StageIntegrated : Stage {
    static constexpr int WORLD = 1, TUBE = 9998;
    int EpId = WORLD;
};

}  // namespace ServerStatics
