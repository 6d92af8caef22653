#pragma once

#include "puzzle/blocks/Block.h"

class Animator;
class ParticleSystem;

// A cheese ball. It falls like any block, a match beside it collects it, and it takes the balls along that touch it.
class CheeseBallBlock : public Block {
public:
    void ReInit(int index, int type) override { InitData(index, type); }
    void InitData(int index, int type) override;
    void Clear() override;

    void Move(int source, int target);  // jumps out of a machine, and takes the place of the target's block
    bool IsFlying() const { return _movingIndex >= 0; }

    void Remove(const RemovalRecord& source) override;
    void FlyToMissionUI() override;

    Ref<SpriteRenderer> GetMainRenderer() const override { return _renderer; }
    void Describe(Fields& field) override;

private:
    static constexpr float FLYING_TIME = 0.5f, TRAIL_REMAIN_TIME = 0.4f;
    static constexpr float FLYING_DELAY_TIME = 0.05f;  // before the flight to the goal panel
    static constexpr float REMOVAL_TIME = 0.2f;

    Routine Co_Land(int target);
    void OnMoved(int cell);
    void EndJump();
    void Pop();
    Routine Co_WaitAndFly();
    void RemoveNeighbours() const;

    Ref<Animator> _motions;  // not the block's own animator, which a landing would stop
    Ref<SpriteRenderer> _renderer;
    Ref<ParticleSystem> _trail;
    int _movingIndex = -1;  // the target of its jump
};
