#pragma once

#include "core/QORBehaviour.h"

class AnimationObject;

// The sign at a cell where babies leave the board.
class BabyBlockDstEffect : public QORBehaviour {
public:
    void Draw();
    void Clear() { transform->SetLocalRotation(0); }

    void Describe(Fields& field) override;

private:
    Ref<AnimationObject> _animationObject;
};
