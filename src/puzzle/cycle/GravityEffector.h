#pragma once

#include <vector>

#include "engine/objects/Component.h"
#include "puzzle/stage/GravityEffectData.h"

// Shows how blocks travel on a stage where they don't just fall down: waves of arrows run along their ways when the
// stage opens, and again when the player does nothing for a while.
class GravityEffector : public Object {
public:
    void Init(const GravityEffectData& data);
    void Clear();

    void ShowEffect(Transform& parent, Component& runner);
    void DisplayEffectOnIdle();

    static constexpr float DELAY_FOR_EACH_EFFECT = 0.075f;   // seconds between two waves
    static constexpr float DELAY_FOR_DISPLAYING_EFFECT = 5;  // seconds without a touch

private:
    void AddFrom(int cell, size_t wave, std::vector<int>& way);
    Routine Co_DisplayEffect(Ref<Transform> parent);
    static void DisplayArrow(int cell, Transform& parent);

    GravityEffectData _data;
    std::vector<std::vector<int>> _indiceInfo;  // the cells of each wave
    RoutineHandle _displaying;
};
