#pragma once

#include <string>

#include "engine/objects/Component.h"

class Skeleton;

// The picture of the hero race: Tobble runs, and leaps over one hurdle after another.
class HurdleRun : public Component {
public:
    void Prepare();         // all stand still
    void Run(bool isRace);  // without a race nobody meets a hurdle

    void Describe(Fields& field) override;

private:
    void AnimateIdleRun();
    void Leap(int hurdle);

    Ref<Skeleton> OBJ_spineTrack, OBJ_spineTobble, OBJ_spineHurdle;
};
