#pragma once

#include "engine/objects/Object.h"

// Knows the places on which flying animals may land.
// Not built: the landing points
class LandingPointManager : public Object {};
