#pragma once

class Transform;

// Makes and keeps the ends of warps.
// Not built: warps
class WarpFactory {
public:
    void Init(Transform& /*container*/) {}
    void ReleasePool() {}
};
