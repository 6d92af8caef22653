#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "engine/ComponentClasses.h"

class BubbleWrap;
class BubbleWrapController;
class PretzelObject;
class TramTunnel;
class ZarUzuziDhield;

// What lies over the blocks and holds them: sticks between cells, pretzels, bubble wrap, shields, tram tunnels.
class ObstacleLayer : public QORBehaviour {
public:
    void PreInit() {}
    void Init() {}
    void Clear() {}

    // What they forbid.
    bool HasLockingBlockObstacleAt(int /*cell*/) const { return false; }
    bool CanMoveBetween(int /*lhs*/, int /*rhs*/) const { return true; }
    bool HasStickBetween(int /*lhs*/, int /*rhs*/) const { return false; }
    bool IsMatchableIndex(int /*cell*/) const { return true; }

    bool HasPretzelAt(int /*cell*/) const { return false; }
    bool HasRemovingPretzelAt(int /*cell*/) const { return false; }
    bool HasBubbleWrapAt(int /*cell*/) const { return false; }
    bool HasBubbleWrapGotAttackedAt(int /*cell*/) const { return false; }
    bool HasZarUzuziDhieldAt(int /*cell*/) const { return false; }
    bool HasTramTunnelAt(int /*cell*/) const { return false; }

    Ref<PretzelObject> GetPretzelObject(int /*cell*/) const { return nullptr; }
    Ref<BubbleWrap> GetBubbleWrapAt(int /*cell*/) const { return nullptr; }
    Ref<ZarUzuziDhield> GetZarUzuziDhieldAt(int /*cell*/) const { return nullptr; }
    Ref<TramTunnel> GetTramTunnelAt(int /*cell*/) const { return nullptr; }
    int GetHeadTailTramTunnelIndex(int /*cell*/, bool /*head*/) const { return -1; }
    ::BubbleWrapController* BubbleWrapController() const { return nullptr; }

    // Hits.
    void AttackLockingBlockObstacleAt(int /*cell*/) {}
    void AttackBubbleWrapAt(int /*cell*/) {}
    void AttackZarUzuziDhieldAt(int /*cell*/) {}
    bool CheckPretzel(int /*cell*/) { return false; }        // a pretzel took the hit in place of its block
    void AttackPretzel(int /*cell*/, std::function<void(bool isRemoved)> onAttacked) { if (onAttacked) onAttacked(false); }

    float GetZPosAt(int /*cell*/) const { return 0; }
    void AdjustObstacleZPosAt(int /*cell*/) {}
};

inline const bool knowsObstacleLayer = ComponentClasses::Add<ObstacleLayer>("ObstacleLayer");
