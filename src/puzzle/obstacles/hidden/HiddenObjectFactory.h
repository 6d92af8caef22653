#pragma once

class Transform;

// Makes and keeps hidden objects.
class HiddenObjectFactory {
public:
    void Init(Transform& /*container*/) {}
    void ReleasePool() {}
};
