#pragma once

#include "puzzle/obstacles/cleaner/GaugeEnergyFactory.h"

// The gauge of a feast, beside the board. Removed blocks fill it, and a full one throws a block of the feast's own.
struct EventGauge {
    int eventId, blockType;
    const char* templatePath;
    GaugeEnergyFactory::EType energy;    // flies there from a removed block
    float energyHeight;                  // of the place in it where that arrives
    GaugeEnergyFactory::EType creation;  // flies from there to the board
    const char* creationSound;
};
