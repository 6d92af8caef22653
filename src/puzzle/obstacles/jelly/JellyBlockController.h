#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "core/listeners/ObserverManager.h"
#include "puzzle/obstacles/ObstacleController.h"

class JellyBlock;
enum class EBlockRemovalType : int;
struct BlockRemovalInfo;

// The jelly of a stage. Each move that touches none of it earns it one more cell, which it takes when the board has
// come to rest; a hit at any time of the same turn keeps it from that.
class JellyBlockController : public ObstacleController, public IHashReceiver {
public:
    void Init() override;
    void Clear() override;
    bool IsStableAt(int cell) const override { return !IsJellyAttackingAt(cell); }
    bool HasRemainStableJobs() const override { return _countToAttack > 0; }
    Routine Co_DoRemainStableJobs() override;  // one spread

    int CountToAttack() const { return _countToAttack; }  // how often it has yet to spread
    void ReceiveEvent(EObserverEventKey key, const Parameters& parameters) override;
    void OnJellyHit();

    // Uses up one spread. The callback comes at once when none is due or there is no room for it.
    void Proliferate(std::function<void()> onSpread);
    bool IsAttackableIndex(int cell) const;
    bool IsJellyAttackingAt(int cell) const;  // a spread begins or ends there

private:
    using Cells = std::vector<int>;

    static Cells GetJellyIndice();
    void OnBlockMatched(const std::vector<std::shared_ptr<BlockRemovalInfo>>& infos);
    void OnCleanerArrived(const Cells& removed);
    static bool IsCreatableJelly(EBlockRemovalType type, const Cells& removed,
                                 const Cells& jellies);  // none is touched
    void OnJellyMissed();
    bool GetTargetIndex(Cells jellies, int& source, int& target) const;

    int _countToAttack = 0;
    int _lastTurnHit = -1;
    std::vector<Ref<JellyBlock>> _spreadingBlocks;  // cached, since the board asks about them all the time
};
