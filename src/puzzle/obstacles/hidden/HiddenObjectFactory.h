#pragma once

class Transform;

// Makes and keeps hidden objects.
// Not built: hidden objects
class HiddenObjectFactory {
public:
    void Init(Transform& /*container*/) {}
    void ReleasePool() {}
};
