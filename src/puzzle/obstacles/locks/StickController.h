#pragma once

// The walls between the cells of a stage: no block moves through one.
// Not built: sticks
class StickController {
public:
    void Init() {}
    void Clear() {}

    // Between diagonal neighbours only when both ways around the corner are walled off.
    bool HasStickDataBetween(int /*cell*/, int /*other*/) const { return false; }
};
