/*
 * Keeps one list of references for each update type and advances them every frame in the order
 * PREVIOUS, NOW, POST. Add, Remove and Contains concern only the group they are given, so one
 * object may stand in several and is then advanced once for each.
 */
#include "core/routines/MonoJuggler.h"

#include <algorithm>

#include "engine/Guard.h"
#include "engine/Time.h"

void MonoJuggler::Add(IAnimatable& object, EUpdateType type) {
    if (!Contains(object, type)) _objects[size_t(type)].push_back(&object);
}

void MonoJuggler::Remove(const IAnimatable& object, EUpdateType type) { std::erase(_objects[size_t(type)], &object); }

bool MonoJuggler::Contains(const IAnimatable& object, EUpdateType type) const {
    auto& group = _objects[size_t(type)];
    return std::find(group.begin(), group.end(), &object) != group.end();
}

int MonoJuggler::Count(EUpdateType type) const { return int(_objects[size_t(type)].size()); }

void MonoJuggler::Update() {
    for (auto& group : _objects) {
        // Entries that have become null leave here, before the steps; until then Count includes
        // them.
        std::erase(group, nullptr);
        // Goes by index because a step may add objects, which can move the list. One added to this
        // group is advanced in the same frame.
        for (size_t i = 0; i < group.size(); ++i)
            if (auto object = group[i]) Guarded(*this, "a step", [&] { object->AdvanceTime(float(Time::delta)); });
    }
}
