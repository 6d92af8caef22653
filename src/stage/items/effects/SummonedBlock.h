#pragma once

#include <string>

#include "puzzle/blocks/Block.h"

// The special block of a booster. It comes in from the right, above the board, and takes the place of the block on its
// cell. There it waits for a tap; the blasts of others pass over it.
class SummonedBlock : public Block {
public:
    void Play(int cell);  // sets off
    bool IsArriving() const { return _targetIndex >= 0; }

    void ReInit(int index, int type) override { InitData(index, type); }
    void InitData(int index, int type) override;
    void Clear() override;
    void Remove(const RemovalRecord& source) override;
    void Animate(int animationType) override;

protected:
    struct Kind {
        const char *statePrefix, *removalSound;
        float secondsToSlide, secondsToPool;  // after it has gone off
    };
    explicit SummonedBlock(Kind kind) : _kind(kind) {}

    virtual Routine Co_Arrive(int cell) = 0;  // must end by calling the two operations below
    void Land();                              // on the block that stood there
    void JoinBoard();

    static float StartX();  // beyond the right edge

private:
    Kind _kind;
    int _targetIndex = -1;  // while it is on its way
    bool _isAnimatingExplosion = false;
};
