#pragma once

class Transform;

// Makes and keeps leaves.
// Not built: leaves
class FloatingObjectFactory {
public:
    void Init(Transform& /*container*/) {}
    void ReleasePool() {}
};
