#pragma once

#include <cstdint>
#include <string>

#include "engine/values/Fields.h"

namespace ServerStatics {

// A setting that the game server gives by name: a switch, a number, an address. Setting.h reads one.
struct Systems {
    std::string key;
    std::string value;

    // 0 and false for a value that is no number or flag. Only "true" is true; 1 isn't.
    int intValue() const;
    std::int64_t longValue() const;
    float floatValue() const;
    double doubleValue() const;
    bool boolValue() const;

    const std::string& GetKey() const { return key; }
    void Describe(Fields& field) { FIELDS(field, key, value); }
};

}  // namespace ServerStatics
