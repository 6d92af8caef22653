#pragma once

#include <functional>
#include <vector>

#include "puzzle/InGameControllerBaseMono.h"

class Block;

// Shuffles the board when the player has no move left: its blocks change places, so that there is a move and no match.
// When their colours don't allow it, others take their place.
class InGameBlockShuffler : public InGameControllerBaseMono {
public:
    void Init() override;
    void Clear() override;

    // Tells whether the player has a move then. A call while another one is at work is ignored.
    void Shuffle(std::function<void(bool hasMove)> onShuffled);
    bool IsShuffling() const { return _shuffling && !_isDone; }

private:
    Routine Co_Shuffle(std::function<void(bool)> onShuffled);
    Routine Co_Display(bool ownBlocks);

    void ClearBlockTypes();
    bool ShuffleBlocks();
    bool TakeNewColours();
    void HideOriginBlocks(float seconds);
    void ResetBlocks(float seconds, bool ownBlocks);
    Ref<Block> PopShuffledBlock(int cell, int type, bool ownBlocks);

    std::vector<int> _shuffleMap;  // by cell: 0 to shuffle, -1 for none, or the type that stays
    std::vector<int> _shuffleRequiredIndice;
    std::vector<int> _types;  // the block types on the shuffled cells
    std::vector<Ref<Block>> _hiddenBlocks;
    RoutineHandle _shuffling;
    bool _isDone = false;  // the shuffle is over, and only its result is still to be reported
};
