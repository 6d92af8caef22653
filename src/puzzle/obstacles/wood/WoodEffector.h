#pragma once

// Shows how wooden crates break.
// Not built: crates
class WoodEffector {
public:
    void Init() {}
    void Clear() {}
    void Display(int /*cell*/, int /*oldType*/, int /*newType*/) {}
};
