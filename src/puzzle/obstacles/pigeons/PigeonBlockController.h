#pragma once

class PigeonBlock;

// The pigeons of a stage, and their bosses.
class PigeonBlockController {
public:
    void Init() {}
    void Clear() {}
    void RemoveBoss(PigeonBlock& /*boss*/) {}
};
