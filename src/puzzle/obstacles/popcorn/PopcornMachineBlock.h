#pragma once

#include <vector>

#include "puzzle/blocks/Block.h"

class Animator;
class PopcornBlock;

// A popcorn machine. It never leaves its cell, and every third hit makes it throw a batch of popcorn. Nothing falls
// until the whole batch has landed.
class PopcornMachineBlock : public Block {
public:
    void ReInit(int index, int type) override { InitData(index, type); }
    void InitData(int index, int type) override;
    void Clear() override;

    void GetAttacked(const RemovalRecord& source) override;
    void Animate(int animationType) override;

    Ref<SpriteRenderer> GetMainRenderer() const override { return _renderer; }
    void Describe(Fields& field) override;

private:
    static constexpr int MAX_HIT_COUNT = 3;  // for one batch
    static constexpr int DEFAULT_MAKING_COUNT = 3;
    static constexpr float CREATE_POPCORN_DELAY_TIME = 0.3f;

    Routine Co_Rest(float seconds);
    Routine Co_StopBoard();
    void CreateNewPopcorn();
    void OnCreatePopcorn(Ref<PopcornBlock> popcorn);  // none for a piece that found no cell
    Routine Co_PlaceBatch();

    Ref<Animator> _motions;  // not the block's own animator: a refused swap would reset it, and it shows the hits
    Ref<SpriteRenderer> _renderer;
    int _currentHitCount = 0;
    int _makingCount = DEFAULT_MAKING_COUNT;  // pieces of a batch
    int _failToCreateCount = 0;
    std::vector<Ref<PopcornBlock>> _createdPopcorns;  // have landed, and wait for the rest
    RoutineHandle _rest;
};
