#pragma once

#include "engine/objects/Routine.h"

// A routine that goes on beside the one that has started it, and ends with that:
//
//   const RunsBeside schedule{StartRoutine(Co_Schedule())};
struct RunsBeside {
    RoutineHandle running;
    ~RunsBeside() { running.Stop(); }
};
