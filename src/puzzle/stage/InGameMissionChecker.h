#pragma once

#include "stage/InGameControllerBaseMono.h"

// Judges when the stage is cleared or lost.
class InGameMissionChecker : public InGameControllerBaseMono {
public:
    bool IsClearOrFail() const { return false; }             // a judgement is under way
};
