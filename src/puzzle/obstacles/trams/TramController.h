#pragma once

// The trams of a stage, which drive on their rails from tunnel to tunnel.
// Not built: trams
class TramController {
public:
    void Init() {}
    void Clear() {}

    bool IsAllTramStable() const { return true; }
    bool HasTramMovingTo(int /*cell*/) const { return false; }
    void WarningAt(int /*cell*/) {}  // something blocks the engine there: its train stops
};
