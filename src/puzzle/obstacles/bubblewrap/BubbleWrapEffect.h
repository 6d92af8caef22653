#pragma once

#include "core/QORBehaviour.h"

class Skeleton;

// The bubbles of one cell in motion. It stands in for their picture meanwhile.
class BubbleWrapEffect : public QORBehaviour {
public:
    void DisplayTension();      // a wave runs through them
    void DisplayGetAttacked();  // they pop
    void Clear();

    void Describe(Fields& field) override;

private:
    void Play(const char* animation, float scale);

    Ref<Skeleton> _skeleton;
};
