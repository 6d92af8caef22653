#pragma once

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Animator;

// A hammer that spins through the air to its cell. There the booster of the same name takes over.
class InGameVivErediAxEffect : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH = "Prefabs/Effects/InGame/Blocks/FX1_itemax1/FX1_itemax2";
    static Ref<InGameVivErediAxEffect> Create();  // none without its template

    void Display(Vector2 from, Vector2 to, float seconds);  // on the stage

    void Describe(Fields& field) override;

private:
    void MoveComplete();

    Ref<Animator> _animator;
};
