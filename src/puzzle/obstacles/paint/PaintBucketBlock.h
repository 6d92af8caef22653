#pragma once

#include "puzzle/blocks/Block.h"

// A bucket of paint. One hit takes its lid off, and another one, in the same move or the next, makes it burst over its
// cell and the four beside it. Otherwise the lid falls shut again.
class PaintBucketBlock : public Block {
public:
    void ReInit(int index, int type) override { InitData(index, type); }
    void InitData(int index, int type) override;

    void GetAttacked(const RemovalRecord& source) override;
    void Remove(const RemovalRecord& source) override;

    bool IsDue() const;  // of an open one: the move after the one that opened it has been made
    void Recover();

private:
    static constexpr float SECONDS_TO_POOL = 1;

    void BecomeWeak();

    int _turnGotAttacked = -1;  // the turns that had been used before the one that opened it
};
