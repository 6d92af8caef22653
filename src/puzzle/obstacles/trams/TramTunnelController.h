#pragma once

#include <vector>

#include "engine/objects/Object.h"
#include "puzzle/obstacles/trams/TramTunnel.h"

// The tunnels of a stage by cell.
class TramTunnelController {
public:
    void Init() { _tunnels.clear(); }
    void Clear();

    // At most one per cell.
    void CreateTunnel(int cell, int direction, int railBefore, int railAfter, TramTunnel::EType type);

    Ref<TramTunnel> GetTunnelAt(int cell) const;
    bool HasTunnelAt(int cell) const { return bool(GetTunnelAt(cell)); }
    Ref<TramTunnel> GetHeadTailTunnelByRailIndex(int railCell, bool head) const;  // where its line begins or ends

private:
    static constexpr float DEPTH_PER_ROW = -5, DEPTH_PER_COLUMN = -0.001f;  // leaves room for cars between the rows

    std::vector<Ref<TramTunnel>> _tunnels;
};
