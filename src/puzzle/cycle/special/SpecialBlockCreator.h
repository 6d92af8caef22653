#pragma once

#include <functional>
#include <vector>

#include "engine/objects/Object.h"
#include "puzzle/cycle/BlockRemovalInfo.h"

class Block;

// Puts new special blocks on the board: those that matches leave behind, and any that others ask for.
class SpecialBlockCreator {
public:
    void Init();  // for the stage at hand
    void Clear() { _collectEffectRequiredList.clear(); }

    void CreateSpecialBlock(const RemovalRecord& info);  // in place of the block at the match's source
    void CreateSpecialBlockAt(int index, int type, std::function<void(Ref<Block>)> onCreated = {});

    static constexpr int CLEANER_POS_Z = -130;  // the robot cleaner stands in front of the others

private:
    void ShowCreatedBlock(Block& block);

    std::vector<int> _collectEffectRequiredList;  // types that count for an event when they are made
};
