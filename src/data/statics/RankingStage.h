#pragma once

#include <string>

#include "engine/values/Fields.h"

namespace ServerStatics {

// What a level of the ranking event gives to its stages.
struct RankingStage {
    int id = 0;
    int stage = 0;  // the level
    int type = 0;   // 1: the stage to play there; 999: for levels without one
    int add_turn = 0;
    std::string stage_id;  // "STAGE_12", or a choice of several: "STAGE_12-STAGE_40"

    int GetKey() const { return id; }
    void Describe(Fields& field) { FIELDS(field, id, stage, type, stage_id, add_turn); }
};

}  // namespace ServerStatics
