#pragma once

#include <vector>

#include "puzzle/blocks/Block.h"

class Animator;
class CheeseBallBlock;

// A tub of cheese balls, which falls like any block. A hit takes its lid off; the next one, or a blast, breaks it, and
// two or three balls jump onto the cells of what broke it. Nothing falls until they have landed.
class CheeseBallMachine : public Block {
public:
    void ReInit(int index, int type) override { InitData(index, type); }
    void InitData(int index, int type) override;
    void CloneData(Block& original) override;

    void GetAttacked(const RemovalRecord& source) override;
    void Remove(const RemovalRecord& source) override;

    Ref<SpriteRenderer> GetMainRenderer() const override { return _mainRenderer; }
    void Describe(Fields& field) override;

private:
    static constexpr float SECONDS_TO_POOL = 0.5f;  // after the last ball has landed

    void Show();
    void Hide();  // an effect shows it meanwhile
    Routine Co_GetAttacked();
    void GetRunOver();
    std::vector<int> GetPossibleIndice(const RemovalRecord& source) const;
    void CreateCheeseBall(const std::vector<int>& targets);
    Routine Co_WaitAndSlide(std::vector<Ref<CheeseBallBlock>> balls);

    Ref<Animator> _motions;  // not the block's own animator, which a landing would stop
    Ref<SpriteRenderer> _mainRenderer, _fxRenderer;
    RoutineHandle _gettingAttackRoutine;
};
