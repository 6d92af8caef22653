#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// The stories of a chapter. No table has them.
struct Area {
    int id = 0;
    std::string script_path, area_intro;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
