#pragma once

#include "core/QORBehaviour.h"

class Animator;
class Label;

// "+3 TURN", as a plain label. Boxes show InGameBonusTurnEffect, which also brings the turns.
class EveryoneTubeTurnEffect : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH = "Prefabs/Ingame/UI/Event/EveryoneTube/EveryoneTubeTurnEffect";

    void Show(int turns);

    void Describe(Fields& field) override;

private:
    Ref<Label> _testText;
    Ref<Animator> _animator;
};
