#pragma once

#include "core/QORBehaviour.h"

class Animator;
class Skeleton;

// The blind that covers the board between two levels of a run. Before a hidden level the baker announces it, and it
// stays down long enough to see him.
class EveryoneTubeLoading : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH = "Prefabs/Ingame/UI/Event/EveryoneTube/Loading/EveryoneTubeLoading";

    enum class EType { NORMAL, HIDDEN };

    void Show(EType type);
    void Hide();  // closes it, and switches it off then

    void Describe(Fields& field) override;

private:
    static constexpr float DISPLAYING_HIDDEN_LOADING_MIN_TIME = 2;  // seconds

    Routine Co_PlayIdle();
    Routine Co_Hide();

    Ref<Animator> _animator;
    Ref<Skeleton> _hiddenEffect;
    EType _type = EType::NORMAL;
    double _showTime = 0;
};
