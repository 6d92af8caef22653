#pragma once

#include "engine/Fields.h"

namespace ServerStatics {

// What a level of the ranking event gives to its stages.
struct RankingStage {
    int id = 0;
    int stage = 0;                       // the level
    int type = 0;
    int add_turn = 0;

    void Describe(Fields& field) {
        field("id", id);
        field("stage", stage);
        field("type", type);
        field("add_turn", add_turn);
    }
};

}
