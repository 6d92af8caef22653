#pragma once

#include <functional>
#include <vector>

#include "engine/objects/Object.h"

class PretzelObject;
class Transform;

// The pretzels of a stage. A block under a pretzel stays where it is until hits have broken the pretzel.
class PretzelController : public Object {
public:
    void CreatePretzelObject(Transform& container, int cell, int type);
    void Clear();

    bool HasPretzelAt(int cell) const { return bool(GetPretzelObjectAt(cell)); }
    bool HasRemovingPretzelAt(int cell) const;  // it has broken, and whoever hit it hasn't heard of that yet
    Ref<PretzelObject> GetPretzelObjectAt(int cell) const;

    // The callback comes once: a moment after the hit that breaks the pretzel, and otherwise at once.
    using OnAttacked = std::function<void(bool isRemoved)>;
    void Attack(int cell, OnAttacked onAttacked = {});

    // Pretzels move along with the water below them. The waterway hears of each move, also of one without a pretzel.
    void Flow(int from, int to, float seconds);
    void SinkRise(int sinkingCell, int risingCell, float seconds);
    static void ReportMoved();

private:
    static constexpr float RELEASE_SECONDS = 0.3f;
    static constexpr float RISEN_DEPTH = -1;

    std::vector<Ref<PretzelObject>> _pretzels;
    std::vector<Ref<PretzelObject>> _brokenPretzels;  // some still crumble
    std::vector<int> _removingPretzelIndice;
};
