#pragma once

#include "events/EventBase.h"

namespace EventHelper {

// An event that has its place in the registry, its rounds and its flags, but no rules and nothing to show. Whoever
// builds one derives it from EventBaseSingleton instead, and the compiler lists what it owes.
template <class T> class UnbuiltEvent : public EventBaseSingleton<T> {
public:
    bool IsActive() const override { return false; }
    Routine Co_CheckEvent(EventBase::FlowStatus, std::function<bool()>) override { co_return; }
    void UpdateClear(Json&, bool) override {}
    void UpdateFail(Json&, bool) override {}
    void UpdateExit(Json&) override {}
};

}  // namespace EventHelper
