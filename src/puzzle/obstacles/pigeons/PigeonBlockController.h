#pragma once

class PigeonBlock;

// The pigeons of a stage, and their bosses.
// Not built: pigeons
class PigeonBlockController {
public:
    void Init() {}
    void Clear() {}
    void RemoveBoss(PigeonBlock& /*boss*/) {}
};
