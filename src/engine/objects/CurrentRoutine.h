#pragma once

#include "engine/objects/Routine.h"

// The started routine that makes the present step, with all that it awaits. None outside of routines, as in the handler
// of a click.
RoutineHandle CurrentRoutine();
