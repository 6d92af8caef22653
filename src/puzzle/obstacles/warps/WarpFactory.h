#pragma once

class Transform;

// Makes and keeps the ends of warps.
class WarpFactory {
public:
    void Init(Transform& /*container*/) {}
    void ReleasePool() {}
};
