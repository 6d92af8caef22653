#pragma once

#include <string>

#include "engine/Fields.h"

namespace ServerStatics {

// A setting that the game server gives by name: a switch, a number, an address. ExtensionMethod::Get reads it.
struct Systems {
    std::string key;
    std::string value;

    void Describe(Fields& field) {
        field("key", key);
        field("value", value);
    }
};

}
