#pragma once

#include "core/QORBehaviour.h"

class BlockAnimator;

// One swing of the ax at a cell. It lies on the effect layer.
class InGameItemAx : public QORBehaviour {
public:
    void Play(int cell, bool flipX);  // from the right; flipped, from the left
    void Clear();
    bool IsActive() const { return _targetIndex >= 0; }

    void Describe(Fields& field) override;

private:
    static constexpr float SWING_TIME = 0.1f, FOLLOW_THROUGH_TIME = 0.7f, SHAKE_TIME = 0.5f;  // seconds

    Routine Co_Attack();

    Ref<BlockAnimator> _animator;
    int _targetIndex = -1;
};
