#pragma once

#include "engine/objects/Object.h"
#include "puzzle/obstacles/trams/TramTunnel.h"

// The tunnels of a stage by cell.
// Not built: trams
class TramTunnelController {
public:
    void Init() {}
    void Clear() {}

    void CreateTunnel(int /*cell*/, int /*direction*/, int /*from*/, int /*to*/, TramTunnel::EType /*type*/) {}
    bool HasTunnelAt(int /*cell*/) const { return false; }
    Ref<TramTunnel> GetTunnelAt(int /*cell*/) const { return nullptr; }
    Ref<TramTunnel> GetHeadTailTunnelByRailIndex(int /*railCell*/, bool /*head*/) const { return nullptr; }
};
