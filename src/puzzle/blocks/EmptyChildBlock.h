#pragma once

#include "puzzle/blocks/Block.h"

// A cell that belongs to a block of several cells. It shows nothing, since its parent draws the whole, and passes on
// the hits that the parent feels.
class EmptyChildBlock : public Block {
public:
    void Init(int index, int type) override;
    void ReInit(int index, int type) override;
    void InitData(int index, int type) override;
    void Clear() override;
    void Remove(const RemovalRecord& source) override;
    bool IsRemovableNow(const RemovalRecord& source) const override;

    void SetParetBlockIndex(int index, int parentType);
    int ParentIndex() const { return _parentBlockIndex; }
    static bool IsParentRemovableByChild(int parentType) { return parentType == EBlockType::CUP_CAKE_LV_1; }

private:
    int _parentBlockIndex = -1;
    int _parentBlockType = EBlockType::NOT_DEFINED;
};
