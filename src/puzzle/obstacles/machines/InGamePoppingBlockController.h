#pragma once

#include <functional>
#include <vector>

#include "engine/Math.h"
#include "puzzle/InGameControllerBaseMono.h"

class Block;

// Finds cells for what pops out of machines and books, and lets blocks jump in one arc.
class InGamePoppingBlockController : public InGameControllerBaseMono {
public:
    using Cells = std::vector<int>;

    void Clear() override;  // destroys the blocks that are in the air

    // True when a block of the type may land on the cell, in spite of the name.
    bool CheckInvalidTarget(int blockType, int cell, const Cells& excluded) const;

    // Up to so many such cells in random order, all of them for a count of 0. The rest of the board is only tried when
    // none of the possible cells will do.
    Cells GetTargetIndice(int blockType, int count, const Cells& excluded) const;
    Cells GetTargetIndice(int blockType, int count, const Cells& possible, const Cells& excluded) const;
    int GetTargetIndex(int blockType, const Cells& excluded) const;  // -1 for none

    // The block jumps in the effect layer.
    void Jump(Block& block, Vector3 to, float height, float seconds, std::function<void()> onLanded);
    void Jump(Block& block, int cell, float seconds, std::function<void()> onLanded);
    // To wait for. The block stays in its layer.
    Routine Jump(Ref<Block> block, int cell, float seconds);

    static float GetJumpHeight(int cell);        // low in the top rows, where there is little room above
    static float GetRandomJumpHeight(int cell);  // a little lower, and not the same for all that a machine throws

    static void PutOnBoard(Block& block, int cell);  // an empty one

private:
    void StartJump(Block& block, Vector3 to, float height, float seconds, std::function<void()> onLanded);

    std::vector<Ref<Block>> _jumpingBlocks;
};
