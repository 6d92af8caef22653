#pragma once

#include <string_view>
#include <vector>

#include "puzzle/obstacles/honey/HoneyBeeBlock.h"

class Animator;

// Honey of one to three levels. It falls and can be swapped; the last hit lets two bees out, which sting neighbours.
class HoneyBlock : public Block {
public:
    void ReInit(int index, int type) override;
    void InitData(int index, int type) override;

    void GetAttacked(const RemovalRecord& source) override;
    void Remove(const RemovalRecord& source) override;

    Ref<SpriteRenderer> GetMainRenderer() const override { return _renderer; }
    void Describe(Fields& field) override;

private:
    static constexpr size_t HONEY_BEE_BLOCK_COUNT = 2;
    static constexpr float SECONDS_BETWEEN_BEES = 0.1f;

    // What a cell is to a bee.
    enum class EPriority { NEVER = -1, BLOCK = 1, EMPTY, IMMUNE };

    Routine Co_GetAttacked();
    Routine Co_CreateHoneyBee();
    std::vector<int> GetAttackTargetIndice(
        HoneyBeeBlock::Targets& targets) const;  // fills in all that they may turn to
    static EPriority GetTargetPriority(int cell);
    void Play(int type, std::string_view label);

    Ref<Animator> _motions;  // not the block's own animator, which a landing would stop in the middle of a hit
    Ref<SpriteRenderer> _renderer;
    RoutineHandle _hitRoutine;
};
