#pragma once

#include <utility>
#include <vector>

#include "engine/objects/Routine.h"

class Block;
class BubbleWrap;
class Transform;
struct BubbleWrapData;

// The sheets of bubble wrap of a stage. Each hit on a sheet runs through it as a wave, and pops the first wrap that is
// still whole. When all have popped the sheet goes, and its blocks are free.
class BubbleWrapController : public Object {
public:
    void Init();
    void Clear();

    // Wraps of sheets that are still there, popped or not.
    Ref<BubbleWrap> GetBubbleWrapAt(int cell) const;
    bool HasBubbleWrapAt(int cell) const { return bool(GetBubbleWrapAt(cell)); }
    bool HasBubbleWrapGotAttackedAt(int cell) const;  // it has popped, or is popping

    void AttackAt(int cell);
    bool HasAttackingBubble() const;  // the board is not at rest

    // For the wraps. Sheets are numbered as the stage lists them.
    bool AttackRequired(int groupId, int waveId) const;  // the wave has popped nothing so far
    void UpdateAttackWaveList(int groupId, int waveId);  // notes that the wave has popped a wrap
    void CheckAllRemoved(int groupId);
    void DisplayBubbleWrapTension(int groupId);

private:
    struct Group {
        Ref<Transform> container;
        std::vector<Ref<BubbleWrap>> wraps;  // none once the sheet has gone
        std::vector<int> pendingWaves;
    };
    using FreedCells = std::vector<std::pair<int, Ref<Block>>>;

    static constexpr float SECONDS_TO_SLIDE = 0.5f;  // after a sheet has begun to go

    Ref<BubbleWrap> CreateBubbleWrap(int cell, int groupId, const BubbleWrapData& sheet, Transform& container);
    bool HasAllBubbleWrapsGotAttackedInGroup(int groupId) const;
    void RemoveAllBubbleWraps(int groupId);
    Routine Co_AddRemovingBubbleWraps(std::vector<Ref<BubbleWrap>> wraps);
    static Routine Co_SlideBlocks(FreedCells cells);

    std::vector<Group> _groups;
    std::vector<Ref<BubbleWrap>> _bubbleWrapByIndex;
    std::vector<Ref<BubbleWrap>> _removingBubbleWraps;
    int _waveId = 0;  // the id of the next wave
};
