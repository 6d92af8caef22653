#pragma once

#include "engine/objects/Object.h"

class ZarUzuziDhield;

// Shields that an event puts over the cells of a stage.
// Not built: high_level
class InGameZarUzuziDhieldController {
public:
    void Clear() {}
    bool HasShieldAt(int /*cell*/) const { return false; }
    Ref<ZarUzuziDhield> GetShieldAt(int /*cell*/) const { return nullptr; }
    void AttackAt(int /*cell*/) {}
};
