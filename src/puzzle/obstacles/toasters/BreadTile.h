#pragma once

#include <array>

#include "engine/Math.h"
#include "puzzle/board/BoardTile.h"

class Animator;
class BlockParticle;

// A slice of bread on the floor of a cell. The first hit takes a bite out of it, the second one collects it.
class BreadTile : public BoardTile {
public:
    void InitData(int cell, int type) override;
    void Clear() override;

    void FlyToTargetIndex(int cell, float seconds);  // out of a toaster; it is no floor before it has landed

    void GetAttacked() override;
    void Remove() override;
    void FlyToMissionUI() override;

    void Describe(Fields& field) override;

private:
    static constexpr float WAIT_TIME_FOR_FLYING = 0.5f, REMOVAL_TIME = 0.34f;

    Routine Co_FlyToTargetIndex(int cell, float seconds);
    static std::array<Vector2, 4> GetFlyBezierPoints(Vector2 source, Vector2 destination);
    void OnFly(int cell);
    Routine Co_GetAttacked();
    Routine Co_Remove();
    Routine Co_FlyToMissionUI();
    void Crumble(std::string_view state);
    void LiftToEffectLayer();

    Ref<Animator> _animator;
    Ref<BlockParticle> _particleTrail;
    bool _isGettingAttack = false;
};
