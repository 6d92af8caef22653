#pragma once

#include "core/QORBehaviour.h"

class Animator;

// A heart that beats where a box has brought likes. Many of them get a big one, with clapping hands.
class EveryoneTubeLikeEffect : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH = "Prefabs/Ingame/UI/Event/EveryoneTube/EveryoneTubeLikeEffect";

    void Show(int likes);

    void Describe(Fields& field) override;

private:
    Ref<Animator> _animator;
};
