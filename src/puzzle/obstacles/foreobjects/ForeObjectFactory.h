#pragma once

class Transform;

// Makes and keeps the markers in front of the blocks.
// Not built: the markers in front of the blocks
class ForeObjectFactory {
public:
    void Init(Transform& /*container*/) {}
    void ReleasePool() {}
};
