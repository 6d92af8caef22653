#pragma once

#include <memory>
#include <vector>

#include "engine/Single.h"
#include "engine/objects/Object.h"
#include "puzzle/obstacles/cross/CrossBlockTargetFinder.h"

class Block;
class CrossBlockDeliverer;

// The flights of cross blocks and of what else is thrown at the board. It is not at rest before all have landed.
class CrossBlockManager {
public:
    static CrossBlockManager& it() { return Single<CrossBlockManager>(); }

    void Init();  // at the start of a stage
    void Clear();

    void Add(Ref<Block> target, float addX = 0, float addY = 0);  // carries the block off, beginning beside its cell
    int GetActiveObjectCount() const { return int(_activeObjects.size() + _throwers.size()); }
    bool IsAttackableIndex(int index) const;

    // A block that bursts first and throws a moment later. Its volley counts as begun.
    void AddThrower(Block& block) { _throwers.push_back(&block); }
    void ForgetThrower(Block& block) { std::erase(_throwers, &block); }

    // Told by the carriers.
    void AddActiveObject(CrossBlockDeliverer& deliverer);
    void RemoveActiveObject(CrossBlockDeliverer& deliverer);
    CrossBlockTargetInfo GetNewTarget(const CrossBlockDeliverer& deliverer);
    void OnAttacked(CrossBlockDeliverer& deliverer, int index);

private:
    std::vector<Ref<CrossBlockDeliverer>> _activeObjects;
    std::vector<const Block*> _throwers;                    // they forget themselves
    std::unique_ptr<CrossBlockTargetFinder> _targetFinder;  // null outside a stage
};
