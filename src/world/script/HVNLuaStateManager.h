#pragma once

#include "engine/Single.h"

// Reads the story scripts of the present world, and hands out an interpreter for each of them.
// Not built: reading and running the scripts
class HVNLuaStateManager {
public:
    static HVNLuaStateManager& Instance() { return Single<HVNLuaStateManager>(); }

    void Init() {}  // throws when the downloaded file can't be read
};
