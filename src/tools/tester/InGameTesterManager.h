#pragma once

#include <string>

#include "engine/Single.h"

// What the stage tester remembers while a stage has taken its place.
class InGameTesterManager {
public:
    static InGameTesterManager& it() { return Single<InGameTesterManager>(); }

    std::string LastPlayedId;  // the stage that the list marks and scrolls to
};
