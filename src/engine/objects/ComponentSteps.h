#pragma once

class Component;

// The components that have something to do in a frame, in the order in which they were switched on.
class ComponentSteps {
public:
    enum EStep { UPDATE, ANIMATE, LATE_UPDATE, STEP_COUNT };

    static void Add(Component& component);
    static void Remove(Component& component);
    // One that took itself off the list, by the empty step of its base class, has something to do again.
    static void Wake(Component& component, EStep step);

    static void RunStarts();
    static void Run(EStep step);
};
