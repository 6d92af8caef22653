#pragma once

class Component;

// The components that have something to do in a frame, in the order in which they were switched on.
class ComponentSteps {
public:
    enum EStep { UPDATE, ANIMATE, LATE_UPDATE, STEP_COUNT };

    static void Add(Component& component);
    static void Remove(Component& component);

    static void RunStarts();
    static void Run(EStep step);
};
