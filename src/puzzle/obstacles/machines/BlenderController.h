#pragma once

// The blenders of a stage, which take in blocks of one colour.
// Not built: blenders
class BlenderController {
public:
    void Init() {}
    void Clear() {}
    bool IsBlenderCurrentTarget(int /*cell*/) const { return false; }
};
