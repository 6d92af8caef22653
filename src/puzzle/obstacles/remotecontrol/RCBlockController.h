#pragma once

// The remote controls of a stage: senders charge up and make their receivers fire.
// Not built: remote controls
class RCBlockController {
public:
    void Init() {}
    void Clear() {}
    bool HasShootingRCBlock() const { return false; }
};
