#pragma once

#include <memory>
#include <vector>

#include "engine/Single.h"
#include "engine/objects/Object.h"
#include "puzzle/cycle/BlockRemovalInfo.h"

class Block;
class RCReceiverBlock;

// Carries out every removal from the board. Whatever the cause, it becomes a record (BlockRemovalInfo.h), and all
// records go the same way: the floor and the obstacles around take their hits, then the blocks go, each at its time.
class BlockRemovalManager {
public:
    static BlockRemovalManager& it() { return Single<BlockRemovalManager>(); }

    void Init() { _matchComboCount = 0; }
    void Clear() { _matchComboCount = 0; }

    void RemoveMatchedBlockInfos(const std::vector<RemovalRecord>& infos);  // all of one move
    void RemoveMatchedBlockInfo(const RemovalRecord& info);

    // Records since the player's last move. The sounds of matches rise with it.
    int MatchComboCount() const { return _matchComboCount; }
    void SetMatchComboCount(int count) { _matchComboCount = count; }

    // One cell. A special block there blasts as it always does, whatever the type.
    void RemoveAt(int index, EBlockRemovalType type, bool hasPaint = false);

    // The player's tap. It costs a turn if it sets the block off.
    void RemoveSpecialBlockByTouch(int index);
    bool IsRemovableBlockByTouch(int index) const;

    // Attacks.
    void RemoveByCleaner(int index, Ref<Block> cleaner, const std::shared_ptr<CleanerRemovalInfo>& way);
    void RemoveArrivedRobotCleaner(Ref<Block> cleaner, int index, std::vector<int> removedOnTheWay,
                                   const std::shared_ptr<CleanerRemovalInfo>& way);
    void RemoveByRCReceiver(const RCReceiverBlock& receiver);
    void RemoveBySmashHand(int index, const std::vector<int>& indice);
    void RemoveByChamsTobble(int index, const std::vector<int>& indice);
    void RemoveBlocksByAroundMatch(const std::vector<int>& indice, const RemovalRecord& cause);
    bool RemoveCheeseBallByShuffle();  // the largest group; false when there is none

    // What stands in a cell or slides into it. Special blocks are set off or go quietly.
    void RemoveBlocksAtOrMovingTo(const std::vector<int>& indice, const RemovalRecord& info);
    bool RemoveBlockAtOrMovingTo(int index, const RemovalRecord& info, bool setsOff);
    void OnBlockRemoved(int index);  // lets the next block come

    // Records for others: of a match, of a special block swapped with a partner (or -1), and of one by itself. Null
    // when nothing would be removed.
    RemovalRecord CreateRemovalInfo(EBlockRemovalType matchType, int srcIndex, std::vector<int> matchedIndice) const;
    RemovalRecord CreateSpecialRemovalInfo(int srcIndex, int partner) const;
    RemovalRecord GetSpecialBlockRemovalInfo(const Ref<Block>& block) const;

    int GetRemovalAnimationType(const RemovalRecord& info, int index) const;  // how the block of the cell explodes
    // The cells that these removals hit.
    std::vector<int> GetAttackableIndiceBy(const std::vector<RemovalRecord>& infos) const;

private:
    void RemoveSpecialMatchBlocks(const RemovalRecord& info);
    void RemoveBlockDelayed(int index, const RemovalRecord& info, int comboMatchId);
    bool RemoveBlock(Ref<Block> block, const RemovalRecord& info, bool setsOff);
    void PlayNormalBlockRemovalSound();

    int _matchComboCount = 0;
    long _frameOfRun = -1;  // in which matches were last heard
    int _firstOfRun = 0;    // its first sound
};
