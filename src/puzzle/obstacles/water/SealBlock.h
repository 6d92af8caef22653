#pragma once

#include "puzzle/blocks/Block.h"

// A seal that is stranded on the board. No hit moves it; it leaves when the sea has reached its cell.
class SealBlock : public Block {
public:
    void ReInit(int index, int type) override { InitData(index, type); }
    void InitData(int index, int type) override;
    void Clear() override;

    void Remove(const RemovalRecord& source) override;
    void Animate(int animationType) override;

private:
    static constexpr float SECONDS_TO_SLIDE = 1.5f, SECONDS_TO_POOL = 2;  // it waves good-bye first
};
