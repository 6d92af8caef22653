#pragma once

#include "core/QORBehaviour.h"
#include "core/routines/DelayedCall.h"

class BlockAnimator;

// The ring at one end of a warp. It flares when a block passes.
class WarpObject : public QORBehaviour {
public:
    void Init(Transform& parent, int index, int direction, bool isSrcWarp);
    void Clear() { _delayedCall.Stop(); }
    void DisplayWarpAnimation();

    int Index() const { return _index; }          // its cell, or a place outside the board
    int Direction() const { return _direction; }  // EDirection4 of the blocks that pass
    bool IsSrcWarp() const { return _isSrcWarp; }

    void Describe(Fields& field) override;

private:
    static constexpr float POS_DELTA = 6;  // units from the edge of the cell, away from it
    static constexpr float SECONDS_TO_IDLE = 0.66f;
    static constexpr const char* ANIMAION_IDLE_LABEL = "FX1_Warp_0_idle1";
    static constexpr const char* ANIMAION_WARP_LABEL = "FX1_Warp_0_move1";

    Ref<BlockAnimator> _animator;
    int _index = -1, _direction = -1;
    bool _isSrcWarp = false;
    DelayedCallObject _delayedCall;  // back to idle
};
