#pragma once

#include <memory>
#include <string>

#include "data/statics/Systems.h"
#include "engine/OrderedMap.h"

// The tables that the game server gives to every player alike.
class Statics {
public:
    static Statics& Instance() {
        static Statics statics;
        return statics;
    }

    OrderedMap<std::string, std::shared_ptr<ServerStatics::Systems>> systems;
};
