#pragma once

class Transform;

// Makes and keeps the splinters of wooden crates.
// Not built: crates
class WoodEffectFactory {
public:
    void Init(Transform& /*container*/) {}
    void ReleasePool() {}
};
