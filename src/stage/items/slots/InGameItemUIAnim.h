#pragma once

#include "core/QORBehaviour.h"

class Skeleton;

// The picture in a booster's slot: still, leaping when it is chosen, and swaying from then on.
class InGameItemUIAnim : public QORBehaviour {
public:
    void Init(bool isLocked, bool isSelected);
    void DisplaySelectAnimation();
    void DisplayUnselectAnimation();

    void Describe(Fields& field) override;

private:
    static constexpr const char* ANIMATION_IDLE_1 = "idle_1";
    static constexpr const char* ANIMATION_IDLE_2 = "idle_2";
    static constexpr const char* ANIMATION_SELECTED = "select_1";
    static constexpr const char* ANIMATION_LOCKED = "locked_1";

    Ref<Skeleton> _skeleton;
};
