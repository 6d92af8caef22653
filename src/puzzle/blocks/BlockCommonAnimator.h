#pragma once

#include <functional>

#include "engine/objects/Component.h"

class Block;
class BlockAnimator;
class SpriteRenderer;

// Small motions that all blocks share: the nudge of a refused swap, the bounce of a landing, a punch and a shake. One
// that begins during another takes its place, and starts from the pose to which that one would have come back.
class BlockCommonAnimator : public Object {
public:
    void Init(Block& block);
    void Clear();

    // Directions are EDirection. A block that is busy otherwise only bounces, and a hidden one doesn't do that either.
    void DisplayNotSwappableAnimation(int direction);
    void DisplayCutionAnimation(int direction);
    void DisplayPunchScaleAnimation(float startValue, float endValue);
    void DisplayShakeAnimation();

private:
    static constexpr float PUNCH_SECONDS = 1, SHAKE_SECONDS = 1;

    bool IsBusy() const;
    Ref<Transform> MovedNode() const;  // the picture, if the block has one
    void StopAnimator();
    void Settle();  // ends what is running
    void GoBack();
    void Rest();  // a special block goes on glowing

    Routine Co_NotSwappable(int direction);
    Routine Co_PunchScale(float startValue, float endValue);
    Routine Co_Shake();

    Ref<Block> _targetBlock;
    Ref<BlockAnimator> _animator;
    Ref<SpriteRenderer> _renderer;
    RoutineHandle _motion;  // the running motion; the bounce has its own
    RoutineHandle _cution;
    std::function<void()> _goBack;  // to the pose in which the running motion ends
};
