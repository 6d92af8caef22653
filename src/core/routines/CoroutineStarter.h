#pragma once

#include "engine/objects/Component.h"

// Holds one running routine, so that it can be started anew or stopped.
class CoroutineStarter {
public:
    // Ends the one before. On an object that is switched off nothing starts.
    void Start(Component& host, ::Routine routine) {
        Stop();
        _running = host.StartRoutine(std::move(routine));
    }
    void Stop() { _running.Stop(); }
    RoutineHandle Running() const { return _running; }

private:
    RoutineHandle _running;
};
