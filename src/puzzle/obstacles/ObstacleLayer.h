#pragma once

#include <functional>
#include <memory>

#include "core/QORBehaviour.h"
#include "puzzle/obstacles/trams/TramTunnel.h"

class Block;
class BubbleWrap;
class BubbleWrapController;
class InGameZarUzuziDhieldController;
class PretzelController;
class PretzelObject;
class StickController;
class TramTunnelController;
class ZarUzuziDhield;

// What lies over the blocks and holds them: pretzels, bubble wrap and shields on cells, sticks between them, and the
// tunnels of trams. Whoever moves, matches or hits a block asks here first. A stage has the controllers of the kinds
// that it uses; the others hold nothing.
class ObstacleLayer : public QORBehaviour {
public:
    ObstacleLayer();
    ~ObstacleLayer() override;

    void PreInit();  // obstacles, before there are blocks
    void Init();     // the tunnels, when the other layers are there
    void Clear();

    // What they forbid.
    bool HasLockingBlockObstacleAt(int cell) const;
    bool CanMoveBetween(int lhs, int rhs) const;
    bool HasStickBetween(int lhs, int rhs) const;
    bool IsMatchableIndex(int cell) const;  // a pretzel doesn't keep its block from matching

    bool HasPretzelAt(int cell) const;
    bool HasRemovingPretzelAt(int cell) const;  // it was knocked out just now
    bool HasBubbleWrapAt(int cell) const;
    bool HasBubbleWrapGotAttackedAt(int cell) const;
    bool HasZarUzuziDhieldAt(int cell) const;
    bool HasTramTunnelAt(int cell) const;

    Ref<PretzelObject> GetPretzelObject(int cell) const;
    Ref<BubbleWrap> GetBubbleWrapAt(int cell) const;
    Ref<ZarUzuziDhield> GetZarUzuziDhieldAt(int cell) const;
    Ref<TramTunnel> GetTramTunnelAt(int cell) const;
    int GetHeadTailTramTunnelIndex(int railCell, bool head) const;  // where its line begins or ends; -1 for none

    // Hits. What locks a cell takes them all at once.
    void AttackLockingBlockObstacleAt(int cell);
    void AttackBubbleWrapAt(int cell);
    void AttackZarUzuziDhieldAt(int cell);
    void AttackPretzel(int cell, std::function<void(bool isRemoved)> onAttacked);

    // Before a block is removed: true when a pretzel has taken the hit in its place. The block falls once the pretzel
    // is gone.
    bool CheckPretzel(int cell);
    bool CheckPretzel(const Ref<Block>& block);

    // What held a cell is gone, and so its block falls or matches; the next one comes if there was none.
    static void FreeCell(int cell, const Ref<Block>& block);

    // Bubble wrap goes by whole sheets.
    void DisplayBubbleWrapTension(int groupId);
    void CheckBubbleWrapAllRemoved(int groupId);
    ::BubbleWrapController* BubbleWrapController() const { return _bubbleWrapController.get(); }

    // Pretzels move along with the water. The waterway hears of it when they have arrived.
    void FlowObstacles(int from, int to, float seconds);
    void SinkRise(int sinkingCell, int risingCell, float seconds);

    // Depth. Blocks larger than their cell stand between the obstacles of the row above and their own.
    float GetZPosAt(int cell) const;
    void AdjustObstacleZPosAt(int cell);

    void CreateLightObstacle(int cell, int type);
    void CreateTramTunnel(int cell, int direction, int from, int to, TramTunnel::EType type);
    void SetShieldController(std::unique_ptr<InGameZarUzuziDhieldController> shields);  // of an event

    void Describe(Fields& field) override;

private:
    void CreateTramTunnels();
    Routine Co_DisplayBubbleWrapTension(int groupId);

    Ref<Transform> _foreLayer;  // of the pretzels
    std::unique_ptr<StickController> _stickController;
    Owned<PretzelController> _pretzelController;
    std::unique_ptr<TramTunnelController> _tramTunnelController;
    Owned<::BubbleWrapController> _bubbleWrapController;
    std::unique_ptr<InGameZarUzuziDhieldController> _zarUzuziDhieldController;
};
