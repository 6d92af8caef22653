#pragma once

#include <string_view>

#include "puzzle/blocks/Block.h"

// A parcel of one to three levels that stays in its cell. The last hit opens it, and one of the blocks that its record
// lists pops out and takes the cell.
class DeliveryBox : public Block {
public:
    void ReInit(int index, int type) override;
    void InitData(int index, int type) override;
    void Clear() override;

    void GetAttacked(const RemovalRecord& source) override;
    void Remove(const RemovalRecord& source) override;
    std::vector<int> Contents() const override;  // one of these, drawn when it opens

private:
    Routine Co_GetAttacked();
    int GetPackageType() const;  // -1 for an empty box
    Routine Co_OpenWithPackage(int type);
    Routine Co_OpenEmpty();
    void Play(int level, std::string_view label);

    Ref<Block> _creatingBlock;  // the package, while it pops out
    RoutineHandle _hitRoutine;
};
