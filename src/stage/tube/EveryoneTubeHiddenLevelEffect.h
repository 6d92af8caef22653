#pragma once

#include "core/QORBehaviour.h"

class Animator;
class Label;

// A sign that announces a hidden level by itself. Between two levels EveryoneTubeLoading does that.
class EveryoneTubeHiddenLevelEffect : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH = "Prefabs/Ingame/UI/Event/EveryoneTube/EveryoneTubeHiddenLevelEffect";

    void Show();
    Routine Co_Hide();  // ends when the sign is gone

    void Describe(Fields& field) override;

private:
    static constexpr float DISPLAYING_MIN_TIME = 1;  // seconds

    Routine Co_PlayIdle();

    Ref<Animator> _animator;
    Ref<Label> _text;
    double _showTime = 0;
};
