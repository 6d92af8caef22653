#pragma once

#include <memory>
#include <vector>

#include "engine/Object.h"
#include "puzzle/obstacles/cross/CrossBlockTargetFinder.h"

class Block;
class CrossBlockDeliverer;

// The flights of cross blocks and of what else is thrown at the board. It is not at rest before all have landed.
class CrossBlockManager {
public:
    static CrossBlockManager& it() {
        static CrossBlockManager manager;
        return manager;
    }

    void Init();
    void Clear();

    void Add(Ref<Block> target, float addX = 0, float addY = 0);          // carries the block off, beginning beside its cell
    int GetActiveObjectCount() const { return int(_activeObjects.size()); }

    // For the carriers.
    CrossBlockTargetInfo GetNewTarget(const CrossBlockDeliverer& deliverer);
    bool IsAttackableIndex(int index) const;
    void AddActiveObject(CrossBlockDeliverer& deliverer);
    void RemoveActiveObject(CrossBlockDeliverer& deliverer);

private:
    void OnAttacked(CrossBlockDeliverer& deliverer, int index);

    std::vector<Ref<CrossBlockDeliverer>> _activeObjects;
    std::unique_ptr<CrossBlockTargetFinder> _targetFinder;   // none outside a stage
};
