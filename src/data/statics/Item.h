#pragma once

#include <string>

#include "engine/values/Fields.h"

namespace ServerStatics {

// An item that players can have: a booster, or a time during which something doesn't run out.
struct Item {
    int id = 0;
    std::string name;
    std::string inf_type;  // what an item of type 8 makes endless
    int type = 0;          // 7: lasts for a time; 8: the same, and more of it lasts longer
    int status = 0;
    int value = 0;     // how long it lasts, minutes
    std::string desc;  // key of a text

    int GetKey() const { return id; }
    void Describe(Fields& field) { FIELDS(field, id, name, inf_type, type, status, value, desc); }
};

}  // namespace ServerStatics
