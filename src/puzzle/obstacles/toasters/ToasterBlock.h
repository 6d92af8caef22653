#pragma once

#include <vector>

#include "puzzle/blocks/Block.h"

class Animator;

// A toaster. It never leaves its cell, and every second hit makes it throw slices of bread onto the floor.
class ToasterBlock : public Block {
public:
    void ReInit(int index, int type) override { InitData(index, type); }
    void InitData(int index, int type) override;

    void GetAttacked(const RemovalRecord& source) override;

    Ref<SpriteRenderer> GetMainRenderer() const override { return _renderer; }
    void Describe(Fields& field) override;

private:
    static constexpr int MAX_GET_ATTACK_COUNT = 2;  // hits for one throw
    static constexpr float BREAD_FLYING_TIME = 0.7f, SECONDS_BETWEEN_SLICES = 0.05f;

    Routine Co_CreateBread();
    void ThrowBread(int target);
    void GetReady();
    std::vector<int> GetBreadTarget() const;
    static bool IsAttackableTarget(int cell);

    Ref<Animator> _motions;  // not the block's own animator: a refused swap would reset it, and it shows the hits
    Ref<SpriteRenderer> _renderer;
    int _breadCount = 0;      // of one throw
    int _getAttackCount = 0;  // hits since the last throw
};
