#pragma once

#include <string>

#include "engine/Fields.h"

namespace ServerStatics {

// A stage as the game server gives it out: its file, and what the server changes about it.
struct Stage {
    int number = 0;
    std::string id;                      // "STAGE_12"
    int ui_mode = 0;                     // 0 normal, 1 hard
    int turn = 0;                        // in place of the file's turns, unless 0
    std::string not_allowed_item;        // boosters that are no use here: "3001,3002"
    std::string support_block;
    std::string data;                    // the stage file, compressed
    std::string tutorial_data;

    void Describe(Fields& field) {
        field("number", number);
        field("id", id);
        field("ui_mode", ui_mode);
        field("turn", turn);
        field("not_allowed_item", not_allowed_item);
        field("support_block", support_block);
        field("data", data);
        field("tutorial_data", tutorial_data);
    }
};

// The same with its world; 9998 is the tube mode.
struct StageIntegrated : Stage {
    int EpId = 1;
};

}
