#pragma once

#include <vector>

#include "Board.h"
#include "puzzle/cycle/BlockRemovalInfo.h"

// A block of any type that only writes down what is done to it, and stays.
class Witness : public Block {
public:
    static Ref<Witness> Put(int cell, int type) {
        Board::Put(cell, EBlockType::NOT_DEFINED);
        BlockLayer& blocks = *LayerManager::it().BlockLayer();
        const auto witness = GameObject::Create("Witness", blocks.transform)->AddComponent<Witness>();
        witness->InitData(cell, type);
        blocks.SetBlockAt(cell, witness);
        return witness;
    }

    int removals = 0;
    std::vector<EBlockRemovalType> attacks;  // hits that didn't remove it
    std::vector<int> leanings;               // EDirection
    std::vector<int> animations;             // EBlockAnimationType

    void Remove(const RemovalRecord& /*source*/) override { ++removals; }
    void GetAttacked(const RemovalRecord& source) override { attacks.push_back(source->type); }
    void AnimateTension(int direction) override { leanings.push_back(direction); }
    void Animate(int animationType) override { animations.push_back(animationType); }
};
