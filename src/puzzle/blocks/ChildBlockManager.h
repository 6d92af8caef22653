#pragma once

#include <vector>

#include "engine/objects/Object.h"

class EmptyChildBlock;

// Knows the cells that belong to blocks of several cells. The parents make their children here, and put them on the
// board when they have grown: a child's cell is not stable until then.
class ChildBlockManager {
public:
    static ChildBlockManager& it();

    std::vector<Ref<EmptyChildBlock>> CreateChildBlocks(int parentIndex, const std::vector<int>& childIndice,
                                                        int parentType, int type);
    Ref<EmptyChildBlock> CreateChildBlock(int parentIndex, int childIndex, int parentType, int type);
    void PlaceChild(EmptyChildBlock& child);  // in its cell, in place of whatever is still there
    void OnChildCreated(int index);
    void RemoveChildIndex(int index);
    void Clear();

    int GetParentBlockIndex(int index) const;  // -1 for a cell that is no child
    int GetWholeAt(int index) const;  // the parent's cell, asked in any cell of the whole; -1 for a single block
    bool IsIndexCreatingChild(int index) const;
    bool IsIndexChildCreated(int index) const;

    static bool CanCover(int index);  // it is at rest, unlocked, and holds nothing that stands firm

    // A parent doesn't grow while something else moves on the cells that it would cover.
    bool WaitRequired(int index) const;
    bool WaitRequired(const std::vector<int>& crossIndice) const;

private:
    struct Child {
        int index, parentIndex;
        bool isCreated;
    };

    Ref<EmptyChildBlock> AddChildBlock(int index);
    const Child* Find(int index) const;

    std::vector<Child> _children;
};
