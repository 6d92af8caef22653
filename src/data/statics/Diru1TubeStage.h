#pragma once

#include <string>

#include "engine/values/Fields.h"

namespace ServerStatics {

// A stage of the tube mode.
struct Diru1TubeStage {
    int number = 0;
    int tier = 0;
    std::string id;
    std::string data;  // the stage file, compressed
    int type = 0;      // 0 normal, 1 hidden
    std::string market, version;
    int chk = 0;

    int GetKey() const { return number; }
    void Describe(Fields& field) { FIELDS(field, number, tier, id, data, type, market, version, chk); }
};

}  // namespace ServerStatics
