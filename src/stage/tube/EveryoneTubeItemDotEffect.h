#pragma once

#include "core/QORBehaviour.h"

class Animator;

// The sparkle beside a thing that a box has brought.
class EveryoneTubeItemDotEffect : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH = "Prefabs/Ingame/UI/Event/EveryoneTube/EveryoneTubeItemDotEffect";
    static constexpr float SHOW_TIME = 1;  // seconds

    void Display();  // nothing while it is at it
    bool IsDisplaying() const { return _isDisplaying; }

    void Describe(Fields& field) override;

private:
    Ref<Animator> _animator;
    bool _isDisplaying = false;
};
