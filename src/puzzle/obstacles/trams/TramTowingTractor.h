#pragma once

// The engine of a tram, with its cars.
// Not built: trams
class TramTowingTractor {
public:
    static constexpr int END_POINT_VALUE = 999;  // comes after the last rail

    bool IsMovable() const { return false; }
    bool IsMovingToDstTunnel() const { return false; }
    int GetTramIndex(int /*car*/) const { return -1; }
    int GetNextIndex(int /*cell*/) const { return -1; }
};
